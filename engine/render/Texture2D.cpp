/*
 * Loads a texture from a picture file in two steps. _load reads the file, sets the size and hands
 * the bytes to a PictureDecoding; finish takes the pixels from it and uploads them. mComing
 * connects the steps: it is set from the start of decoding until finish, and null otherwise. A
 * .pvr file skips the second step, as _loadCompressed sends its blocks to OpenGL directly.
 * Failures end in _standIn.
 */
#include "engine/render/Texture2D.h"

#include "engine/core/BinaryReader.h"
#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/PictureDecoding.h"

#include <algorithm>
#include <atomic>
#include <utility>

namespace Tessaro {

namespace {
constexpr const char* kTag = "TessaroSrc.Graphics.Textures.Texture2D";

// Compressed formats with four bits for each pixel. The next number is the same format with two bits.
constexpr GLenum kPvrtcRgb = 0x8c00, kPvrtcRgba = 0x8c02;

std::atomic<long> sPixelCount = 0;
}

Texture2D::Texture2D(std::string fileName, const TextureSettings& settings) : Texture(std::move(fileName)) {
    mSettings = settings;
    _load();
}

Texture2D::~Texture2D() = default;

void Texture2D::reload() {
    _load();
    finish();
}

void Texture2D::_load() {
    // Drops a decoding left from an earlier load, so that finish can't upload its old result.
    mComing.reset();
    if (mFileName.ends_with(".pvr")) {
        if (!_loadCompressed())
            _standIn();
        return;
    }
    FileReadResult file = FileManager::getInstancePtr()->readFile(mFileName);
    if (!file) {
        Logger::printf(kTag, Logger::Warn, "Failed to find texture: %s\n", mFileName.c_str());
        return _standIn();
    }
    const auto size = readImageSize(mFileName, file.bytes);
    const std::size_t bytes = size ? std::size_t(size->first) * std::size_t(size->second) * 4 : 0;
    mComing = std::make_unique<PictureDecoding>(mFileName, std::move(file.bytes), mSettings, bytes);
    // Without a size nothing can be set in advance, so the picture is finished here and isn't
    // queued by the manager.
    if (!size)
        return finish();
    _setSize(size->first, size->second);
}

long Texture2D::getPixelCount() { return sPixelCount; }

bool Texture2D::isDecoded(double patience) const { return mComing && mComing->isDone(patience); }

void Texture2D::finish() {
    if (!mComing)
        return;
    const TexturePixels pixels = std::exchange(mComing, nullptr)->take();
    if (pixels.bytes.empty())
        return _standIn();
    _upload(pixels);
    sPixelCount += long(mStorageSize.x * mStorageSize.y);
}

// The PowerVR container, version 2: a header of 52 bytes, then blocks that only some graphics cards read.
bool Texture2D::_loadCompressed() {
    constexpr std::uint32_t kMaxSide = 4096, kMagic = 0x21525650;   // "PVR!"
    const FileReadResult file = FileManager::getInstancePtr()->readFile(mFileName);
    BinaryReader header(file.bytes);
    header.skip(4);
    const std::uint32_t height = header.readUInt32(), width = header.readUInt32();
    header.skip(4);
    const std::uint32_t kind = header.readUInt32() & 255;
    header.skip(20);
    const bool hasAlpha = header.readUInt32() != 0;
    const bool isPvr = header.readUInt32() == kMagic;
    header.skip(4);

    const bool fourBits = kind == 0x19;
    // A block has 8 bytes and covers 4 x 4 pixels, or 8 x 4 with two bits, and there are at least
    // two blocks each way: 64 x 64 with four bits takes 16 * 16 * 8 = 2048 bytes.
    const std::uint32_t size = std::max(width / (fourBits ? 4 : 8), 2u) * std::max(height / 4, 2u) * 8;
    // The sides are unsigned, so a side of 0 wraps around in `- 1` and fails the test too.
    if (isPvr && (fourBits || kind == 0x18) && width - 1 < kMaxSide && height - 1 < kMaxSide &&
        header.has(size) && GraphicsGL::getExtensions().compressedTextures) {
        const GLenum format = (hasAlpha ? kPvrtcRgba : kPvrtcRgb) + !fourBits;
        // getName prefers mPage, so an error texture left there by an earlier load would hide the
        // new picture.
        mPage.reset();
        _setSize(int(width), int(height));
        _bindStorage();
        glCompressedTexImage2D(GL_TEXTURE_2D, 0, format, int(width), int(height), 0, int(size),
                               file.data() + header.offset());
        return true;
    }
    Logger::printf(kTag, Logger::Error, "error loading compressed image! --> filename:%s\n",
                   mFileName.c_str());
    return false;
}

}
