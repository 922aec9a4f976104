#include "engine/render/Texture2D.h"

#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/render/GraphicsGL.h"

#include <algorithm>
#include <cstring>

namespace Tessaro {

Texture2D::Texture2D(std::string fileName, const TextureSettings& settings) : Texture(std::move(fileName)) {
    mSettings = settings;
    reload();
}

void Texture2D::reload() {
    if (mFileName.ends_with(".pvr")) {
        if (!_loadCompressed())
            _standIn();
    } else if (Image image = readImage(mFileName)) {
        _upload(std::move(image));
    } else {
        _standIn();
    }
}

// The PowerVR container, version 2: a header of 52 bytes, then blocks that only some graphics cards read.
bool Texture2D::_loadCompressed() {
    const FileReadResult file = FileManager::getInstancePtr()->readFile(mFileName);
    const auto word = [&file](std::size_t offset) {
        std::uint32_t value = 0;
        std::memcpy(&value, file.data() + offset, 4);
        return value;
    };
    constexpr std::size_t kHeader = 52;
    constexpr std::uint32_t kMaxSide = 8192;
    if (file.size() >= kHeader && std::memcmp(file.data() + 44, "PVR!", 4) == 0) {
        const std::uint32_t height = word(4), width = word(8), kind = word(16) & 255;
        const bool fourBits = kind == 0x19;
        const std::size_t size =
            std::size_t(std::max(width / (fourBits ? 4 : 8), 2u)) * std::max(height / 4, 2u) * 8;
        const bool isSound = (fourBits || kind == 0x18) && width && height && width <= kMaxSide &&
                             height <= kMaxSide && size <= file.size() - kHeader;
        if (isSound && GraphicsGL::getExtensions().compressedTextures) {
            const GLenum format =
                (word(40) ? GL_COMPRESSED_RGBA_PVRTC_4BPPV1_IMG : GL_COMPRESSED_RGB_PVRTC_4BPPV1_IMG) +
                (fourBits ? 0 : 1);
            _setSize(int(width), int(height));
            _bindStorage();
            glCompressedTexImage2D(GL_TEXTURE_2D, 0, format, int(width), int(height), 0, GLsizei(size),
                                   file.data() + kHeader);
            return true;
        }
    }
    Logger::printf("TessaroSrc.Graphics.Textures.Texture2D", Logger::Error,
                   "error loading compressed image! --> filename:%s\n", mFileName.c_str());
    return false;
}

}
