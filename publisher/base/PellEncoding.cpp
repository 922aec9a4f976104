/*
 * Turns bytes into text and back, compresses, hashes and encrypts them, and builds the bodies of
 * requests. The functions keep no state between calls, and each pair shares its constants, such as
 * the alphabet or the window size, so one must not change without the other. Binary results are
 * held in std::string and may contain zero bytes.
 */
#include "publisher/base/PellEncoding.h"

#include "host/Device.h"

#include <nettle/arcfour.h>
#include <nettle/md5.h>
#include <nettle/sha1.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>

namespace PellUtils {
namespace {

constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::size_t kLine = 64;
constexpr int kRawWindow = -15;   // the largest window; below 0: without a header
constexpr std::size_t kStep = 16384;

const std::uint8_t* bytesOf(std::string_view text) {
    return reinterpret_cast<const std::uint8_t*>(text.data());
}

template <std::size_t Size> std::string hexadecimal(const std::array<std::uint8_t, Size>& bytes) {
    std::string text;
    for (const std::uint8_t byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

}

std::string base64Encode(std::string_view bytes) {
    std::string text;
    for (std::size_t at = 0; at < bytes.size(); at += 3) {
        // 48 bytes make a line of 64 letters. The break is added before the next group, so 48
        // bytes get none and 49 get one.
        if (at > 0 && at % (kLine / 4 * 3) == 0)
            text += "\r\n";
        const std::size_t count = std::min<std::size_t>(bytes.size() - at, 3);
        std::uint32_t group = 0;
        for (std::size_t i = 0; i < 3; ++i)
            group = group << 8 | (i < count ? std::uint8_t(bytes[at + i]) : 0);
        // A group of `count` bytes has count + 1 letters, and "=" fills up the rest. The single
        // byte "A" becomes "QQ==".
        for (std::size_t i = 0; i < 4; ++i)
            text += i <= count ? kLetters[group >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::string base64Decode(std::string_view text) {
    std::string bytes;
    std::uint32_t group = 0;
    int bits = 0;
    for (const char letter : text) {
        const std::size_t value = kLetters.find(letter);
        if (value == std::string_view::npos)
            continue;
        // Old bits may run out at the top, since fewer than 8 of them are still needed. For
        // "QQ==", the group is 16 << 6 | 16 = 1040 with 12 bits; 1040 >> 4 is 65, an "A", and the
        // last 4 bits are dropped.
        group = group << 6 | std::uint32_t(value);
        bits += 6;
        if (bits >= 8) {
            bits -= 8;
            bytes += char(group >> bits);
        }
    }
    return bytes;
}

std::string zlibDeflate(std::string_view bytes) {
    // Empty input stays empty in both directions, whereas deflate() would write an end mark even
    // for no data.
    if (bytes.empty())
        return {};
    constexpr int kMemory = 9;
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kRawWindow, kMemory, Z_DEFAULT_STRATEGY);
    // With room for the largest possible result, one call with Z_FINISH is enough, and no loop is
    // needed.
    std::string result(deflateBound(&stream, uLong(bytes.size())), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = uInt(result.size());
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

std::optional<std::string> zlibInflate(std::string_view bytes) {
    if (bytes.empty())
        return "";
    constexpr std::size_t kLargest = 16 << 20;   // bytes; a damaged text could expand to more
    z_stream stream{};
    inflateInit2(&stream, kRawWindow);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::string result;
    int state = Z_OK;
    while (state == Z_OK && result.size() < kLargest) {
        result.resize(result.size() + kStep);
        // resize() may move the text, so the pointer is set again in each round. Z_OK means that
        // the step was filled or that the input has run out. In the second case the next call
        // makes no progress and returns Z_BUF_ERROR, which ends the loop.
        stream.next_out = reinterpret_cast<Bytef*>(result.data() + result.size() - kStep);
        stream.avail_out = kStep;
        state = inflate(&stream, Z_SYNC_FLUSH);
    }
    result.resize(stream.total_out);
    inflateEnd(&stream);
    // Also the way out for data that hasn't ended when the limit is reached.
    if (state != Z_STREAM_END)
        return std::nullopt;
    return result;
}

std::string md5(std::string_view bytes) {
    std::array<std::uint8_t, MD5_DIGEST_SIZE> digest;
    md5_ctx context;
    md5_init(&context);
    md5_update(&context, bytes.size(), bytesOf(bytes));
    md5_digest(&context, digest.size(), digest.data());
    return hexadecimal(digest);
}

std::string sha1(std::string_view bytes) {
    std::array<std::uint8_t, SHA1_DIGEST_SIZE> digest;
    sha1_ctx context;
    sha1_init(&context);
    sha1_update(&context, bytes.size(), bytesOf(bytes));
    sha1_digest(&context, digest.size(), digest.data());
    return hexadecimal(digest);
}

std::string rc4(std::string_view key, std::string_view bytes) {
    std::string result(bytes);
    arcfour_ctx context;
    // Bytes of the key beyond the cipher's maximum are ignored.
    arcfour_set_key(&context, std::min<std::size_t>(key.size(), ARCFOUR_MAX_KEY_SIZE), bytesOf(key));
    arcfour_crypt(&context, bytes.size(), reinterpret_cast<std::uint8_t*>(result.data()), bytesOf(bytes));
    return result;
}

std::string generateUUID() {
    // The places below need 32 hexadecimal digits without dashes.
    std::string text = Host::Device::newIdentifier();
    text[12] = '4';   // version 4, a random one
    // The variant must be 8, 9, a or b. The two lowest bits of the old digit's character choose
    // it: "7" is 0x37, and 0x37 & 3 = 3 gives "b".
    text[16] = "89ab"[text[16] & 3];
    // From back to front, so that a new dash doesn't shift the places that are still to come.
    for (const std::size_t place : {20, 16, 12, 8})
        text.insert(place, 1, '-');
    return text;
}

std::string encodeURIComponent(std::string_view text) {
    std::string result;
    for (const char letter : text) {
        const bool isPlain = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
                             (letter >= '0' && letter <= '9') ||
                             std::string_view("-_.~").find(letter) != std::string_view::npos;
        if (isPlain) {
            result += letter;
            continue;
        }
        result += '%';
        // A char may be negative, and & 15 removes the copies of its sign: the byte 0xC3 gives
        // "%C3".
        for (const int digit : {(letter >> 4) & 15, letter & 15})
            result += "0123456789ABCDEF"[digit];
    }
    return result;
}

std::string decodeURIComponent(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        int code = 0;
        const char* digits = text.data() + i + 1;
        // Both digits must be there and be read; otherwise the "%" stays as it is, as in "100%" or
        // "%4z". A "+" isn't turned into a space.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            result += char(code);
            i += 2;
        } else {
            result += text[i];
        }
    }
    return result;
}

std::string httpBodyFromParams(const PellFields& params) {
    std::string body;
    // Encoding keys and values keeps a "&" or "=" inside them from splitting a pair.
    for (const auto& [key, value] : params)
        body += (body.empty() ? "" : "&") + encodeURIComponent(key) + "=" +
                encodeURIComponent(value.isText() ? value.getText() : value.print());
    return body;
}

}
