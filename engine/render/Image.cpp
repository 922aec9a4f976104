#include "engine/render/Image.h"

#include "engine/core/BinaryReader.h"
#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"

#include <algorithm>
#include <numeric>

// The library's readers of other formats hang, or write beyond their memory, if a file is damaged.
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_ONLY_BMP
#define STBI_ONLY_TGA
#define STB_IMAGE_IMPLEMENTATION
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 4096
#include <stb/stb_image.h>
#include <webp/decode.h>

namespace Tessaro {

namespace {

constexpr const char* kTag = "TessaroSrc.Graphics.Textures.Texture2D";

Image sized(int width, int height) {
    return {width, height, std::vector<std::uint8_t>(std::size_t(width) * height * 4), {}};
}

Image decodeWebp(const std::uint8_t* bytes, std::size_t size) {
    int width = 0, height = 0;
    if (!WebPGetInfo(bytes, size, &width, &height) || width > STBI_MAX_DIMENSIONS ||
        height > STBI_MAX_DIMENSIONS)
        return {};
    Image image = sized(width, height);
    if (!WebPDecodeRGBAInto(bytes, size, image.pixels.data(), image.pixels.size(), width * 4))
        return {};
    return image;
}

// The library writes beyond its own tables if a JPEG declares more than 256 Huffman codes. So check
// everything that looks like such a table: a marker, a length, then for each table an id and 16 counts.
bool hasSoundTables(const std::uint8_t* jpeg, std::size_t size) {
    for (std::size_t at = 0; at + 4 < size; ++at) {
        if (jpeg[at] != 0xff || jpeg[at + 1] != 0xc4)
            continue;
        const std::size_t end = std::min(size, at + 2 + (jpeg[at + 2] << 8 | jpeg[at + 3]));
        for (std::size_t table = at + 4; table < end;) {
            const std::uint8_t* counts = jpeg + table + 1;
            const int codes = std::accumulate(counts, std::min(counts + 16, jpeg + size), 0);
            if (codes > 256)
                return false;
            table += 17 + std::size_t(codes);
        }
    }
    return true;
}

// Removes empty data chunks from a PNG. They are allowed, but the library would copy the first one to a null
// pointer.
std::string withoutEmptyData(const std::string& png) {
    constexpr std::size_t kSignature = 8, kFrame = 12;   // length, kind and checksum around each chunk
    static const std::string kEmptyData("\0\0\0\0IDAT", 8);
    std::string kept = png.substr(0, kSignature);
    for (std::size_t at = kSignature; at < png.size();) {
        std::size_t length = 0;
        for (char byte : png.substr(at, 4))
            length = length << 8 | std::uint8_t(byte);
        if (png.compare(at, kEmptyData.size(), kEmptyData) != 0)
            kept.append(png, at, kFrame + length);
        at += kFrame + length;
    }
    return kept;
}

Image decodeStb(const std::string& file) {
    const bool isJpeg = file.starts_with('\xff');   // hardly any other file begins with this byte
    const std::string sound = file.starts_with("\x89PNG") ? withoutEmptyData(file) : file;
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(sound.data());
    if (isJpeg && !hasSoundTables(bytes, sound.size())) {
        stbi__err("bad DHT header", "Corrupt JPEG");
        return {};
    }
    int width = 0, height = 0;
    stbi_uc* pixels = stbi_load_from_memory(bytes, int(sound.size()), &width, &height, nullptr, 4);
    if (!pixels)
        return {};
    Image image{width, height, {pixels, pixels + std::size_t(width) * height * 4}, {}};
    stbi_image_free(pixels);
    return image;
}

// The file begins with a header of 16 bytes: "TESX", version 1, the pixel format, width and height in two
// bytes each, six unused bytes. The rows of pixels follow, in the layout of the graphics card.
Image decodeRaw(const std::string& file) {
    constexpr std::uint32_t kMagic = 0x58534554;
    BinaryReader reader(file);
    const bool isRaw = reader.readUInt32() == kMagic && reader.read<std::uint8_t>() == 1;
    const int format = reader.read<std::uint8_t>();
    const int width = reader.readUInt16(), height = reader.readUInt16();
    reader.skip(6);
    if (!isRaw || format > 3 || !reader.has(std::uint64_t(width) * height, format == 0 ? 4 : 2))
        return {};
    Image image = sized(width, height);
    image.readyFor = PixelFormat(format);
    if (format == 0) {
        std::copy_n(file.data() + reader.offset(), image.pixels.size(), image.pixels.begin());
        return image;
    }
    // The number of bits of red, green, blue and alpha. Red has the highest bits of a pixel.
    static constexpr int kBits[][4] = {{5, 6, 5, 0}, {5, 5, 5, 1}, {4, 4, 4, 4}};
    for (std::uint8_t* to = image.pixels.data(); to != image.pixels.data() + image.pixels.size();) {
        const int pixel = reader.readUInt16();
        int shift = 16;
        for (int bits : kBits[format - 1]) {
            shift -= bits;
            const int highest = (1 << bits) - 1;
            *to++ = bits ? std::uint8_t((pixel >> shift & highest) * 255 / highest) : 255;
        }
    }
    return image;
}

}

std::optional<std::pair<int, int>> readImageSize(const std::string& name, const std::string& file) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(file.data());
    int width = 0, height = 0;
    const bool isKnown = name.ends_with(".webp") ? WebPGetInfo(bytes, file.size(), &width, &height) != 0
                         : file.starts_with("\x89")
                             ? stbi_info_from_memory(bytes, int(file.size()), &width, &height, nullptr) != 0
                             : false;
    if (!isKnown || width > STBI_MAX_DIMENSIONS || height > STBI_MAX_DIMENSIONS)
        return std::nullopt;
    return std::pair(width, height);
}

Image decodeImage(const std::string& name, const std::string& file) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(file.data());
    if (name.ends_with(".webp")) {
        if (Image image = decodeWebp(bytes, file.size()))
            return image;
        Logger::printf(kTag, Logger::Error, "error loading webp image! --> filename:%s\n", name.c_str());
    } else if (name.ends_with(".tsrtex") || name.ends_with(".testex")) {
        if (Image image = decodeRaw(file))
            return image;
        Logger::printf(kTag, Logger::Error, "error loading tessaro raw texture --> filename:%s\n",
                       name.c_str());
    } else {
        if (Image image = decodeStb(file))
            return image;
        Logger::printf(kTag, Logger::Error, "error loading image!  reason: %s\n  --> filename:%s\n",
                       stbi_failure_reason(), name.c_str());
    }
    return {};
}

Image readImage(const std::string& path) {
    const FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (file)
        return decodeImage(path, file.bytes);
    Logger::printf(kTag, Logger::Warn, "Failed to find texture: %s\n", path.c_str());
    return {};
}

}
