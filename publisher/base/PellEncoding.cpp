#include "publisher/base/PellEncoding.h"

#include "host/Device.h"

#include <zlib.h>

#include <array>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <numeric>

namespace PellUtils {
namespace {

constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::size_t kLine = 64;
constexpr int kRawWindow = -15;   // the largest window; below 0: without a header
constexpr std::size_t kStep = 16384;

std::string hexadecimal(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes)
        for (const int digit : {(byte >> 4) & 15, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

// MD5 and SHA-1 first append this padding: a mark, zeros, and the length in bits.
std::string padded(std::string_view bytes, bool bigEnd) {
    std::string text(bytes);
    text += '\x80';
    text.resize((text.size() + 8 + 63) / 64 * 64 - 8);
    const std::uint64_t bits = std::uint64_t(bytes.size()) * 8;
    for (int i = 0; i < 8; ++i)
        text += char(bits >> 8 * (bigEnd ? 7 - i : i));
    return text;
}

std::uint32_t wordAt(std::string_view bytes, std::size_t at, bool bigEnd) {
    std::uint32_t word = 0;
    for (std::size_t i = 0; i < 4; ++i)
        word |= std::uint32_t(std::uint8_t(bytes[at + i])) << 8 * (bigEnd ? 3 - i : i);
    return word;
}

template <std::size_t Count> std::string digest(const std::array<std::uint32_t, Count>& words, bool bigEnd) {
    std::string bytes;
    for (const std::uint32_t word : words)
        for (int i = 0; i < 4; ++i)
            bytes += char(word >> 8 * (bigEnd ? 3 - i : i));
    return hexadecimal(bytes);
}

}

std::string base64Encode(std::string_view bytes) {
    std::string text;
    for (std::size_t at = 0; at < bytes.size(); at += 3) {
        if (at > 0 && at % (kLine / 4 * 3) == 0)
            text += "\r\n";
        const std::size_t count = std::min<std::size_t>(bytes.size() - at, 3);
        std::uint32_t group = 0;
        for (std::size_t i = 0; i < 3; ++i)
            group = group << 8 | (i < count ? std::uint8_t(bytes[at + i]) : 0);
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
    if (bytes.empty())
        return {};
    constexpr int kMemory = 9;
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kRawWindow, kMemory, Z_DEFAULT_STRATEGY);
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
        stream.next_out = reinterpret_cast<Bytef*>(result.data() + result.size() - kStep);
        stream.avail_out = kStep;
        state = inflate(&stream, Z_SYNC_FLUSH);
    }
    result.resize(stream.total_out);
    inflateEnd(&stream);
    if (state != Z_STREAM_END)
        return std::nullopt;
    return result;
}

std::string md5(std::string_view bytes) {
    constexpr int kTurns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    std::array<std::uint32_t, 4> state = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    const std::string text = padded(bytes, false);
    for (std::size_t block = 0; block < text.size(); block += 64) {
        auto [a, b, c, d] = state;
        for (std::uint32_t i = 0; i < 64; ++i) {
            const std::uint32_t mixes[] = {(b & c) | (~b & d), (d & b) | (~d & c), b ^ c ^ d, c ^ (b | ~d)};
            const std::uint32_t places[] = {i, 5 * i + 1, 3 * i + 5, 7 * i};
            const auto sine = std::uint32_t(std::floor(std::abs(std::sin(double(i + 1))) * 4294967296.0));
            const std::uint32_t sum =
                a + mixes[i / 16] + sine + wordAt(text, block + places[i / 16] % 16 * 4, false);
            a = d;
            d = c;
            c = b;
            b += std::rotl(sum, kTurns[i / 16][i % 4]);
        }
        state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
    }
    return digest(state, false);
}

std::string sha1(std::string_view bytes) {
    constexpr std::uint32_t kRounds[] = {0x5a827999, 0x6ed9eba1, 0x8f1bbcdc, 0xca62c1d6};
    std::array<std::uint32_t, 5> state = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0};
    const std::string text = padded(bytes, true);
    for (std::size_t block = 0; block < text.size(); block += 64) {
        std::uint32_t words[80];
        for (std::size_t i = 0; i < 80; ++i)
            words[i] = i < 16 ? wordAt(text, block + i * 4, true)
                              : std::rotl(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);
        auto [a, b, c, d, e] = state;
        for (std::size_t i = 0; i < 80; ++i) {
            const std::uint32_t mixes[] = {(b & c) | (~b & d), b ^ c ^ d, (b & c) | (b & d) | (c & d),
                                           b ^ c ^ d};
            const std::uint32_t next = std::rotl(a, 5) + mixes[i / 20] + e + kRounds[i / 20] + words[i];
            e = d;
            d = c;
            c = std::rotl(b, 30);
            b = a;
            a = next;
        }
        state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d, state[4] + e};
    }
    return digest(state, true);
}

std::string rc4(std::string_view key, std::string_view bytes) {
    std::array<std::uint8_t, 256> state;
    std::iota(state.begin(), state.end(), std::uint8_t(0));
    for (std::size_t i = 0, j = 0; i < state.size() && !key.empty(); ++i) {
        j = (j + state[i] + std::uint8_t(key[i % key.size()])) % state.size();
        std::swap(state[i], state[j]);
    }
    std::string result(bytes);
    std::uint8_t i = 0, j = 0;
    for (char& byte : result) {
        j = std::uint8_t(j + state[++i]);
        std::swap(state[i], state[j]);
        byte = char(byte ^ state[std::uint8_t(state[i] + state[j])]);
    }
    return result;
}

std::string generateUUID() {
    std::string text = Host::Device::newIdentifier();
    text[12] = '4';   // version 4, a random one
    text[16] = "89ab"[text[16] & 3];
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
    for (const auto& [key, value] : params)
        body += (body.empty() ? "" : "&") + encodeURIComponent(key) + "=" +
                encodeURIComponent(value.isText() ? value.getText() : value.print());
    return body;
}

}
