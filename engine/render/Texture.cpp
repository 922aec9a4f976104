#include "engine/render/Texture.h"

#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"
#include "engine/render/TexturePixels.h"
#include "engine/render/TextureTraits.h"

#include <bit>

namespace Tessaro {

namespace {

// The sides of a texture are powers of two, which all graphics cards support. If more pixels than this would
// be unused, the texture gets the exact size of the picture instead, if the card allows that.
constexpr float kMuchWaste = 1 << 17;

bool hasMipmaps(const TextureSettings& settings) {
    return settings.minFilter != GL_NEAREST && settings.minFilter != GL_LINEAR;
}

// Copies the picture into the corner of the texture. The picture's last row and column are repeated once
// beside it: otherwise, filtering would mix unused pixels into its edges.
void fillStorage(int width, int height, const TexturePixels& picture, const TextureSettings& settings) {
    const auto [format, type] = layoutOf(settings.format);
    const auto put = [format = format, type = type](int x, int y, const TexturePixels& part) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, format, type, part.bytes.data());
    };
    const bool fits = picture.width == width && picture.height == height;
    std::vector<std::uint8_t> nothing;   // zeros for the unused pixels, which only matter for mipmaps
    if (!fits && hasMipmaps(settings))
        nothing.resize(std::size_t(width) * height * 4);

    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, format, type,
                 fits              ? picture.bytes.data()
                 : nothing.empty() ? nullptr
                                   : nothing.data());
    if (!fits) {
        const TexturePixels right = picture.getEdge(true);
        put(0, 0, picture);
        if (picture.width < width)
            put(picture.width, 0, right);
        if (picture.height < height)
            put(0, picture.height, picture.getEdge(false));
        if (picture.width < width && picture.height < height)
            put(picture.width, picture.height, right.getEdge(false));
    }
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

}

Texture::~Texture() { _release(); }

GLuint Texture::_arrive() {
    _finish();
    return mPage ? mPage->getName() : mName;
}

bool Texture::isErrorTexture() {
    _finish();
    return mPage ? mPage->isErrorTexture() : this == TextureManager::getManager()->getErrorTexture().get();
}

void Texture::setSettings(const TextureSettings& settings) {
    mSettings = settings;
    if (mName != kNoTexture)
        _bindStorage();
}

void Texture::renderingReady() {
    if (mName == kNoTexture)
        reload();
}

void Texture::_setSize(int width, int height) {
    mSize = {float(width), float(height)};
    mStorageSize = {float(std::bit_ceil(unsigned(width))), float(std::bit_ceil(unsigned(height)))};
    const float waste = mStorageSize.x * mStorageSize.y - mSize.x * mSize.y;
    if (waste > kMuchWaste && GraphicsGL::getExtensions().anySize)
        mStorageSize = mSize;
    mUVMin = {};
    mUVMax = mSize / mStorageSize;
}

void Texture::_bindStorage() {
    if (mName == kNoTexture)
        glGenTextures(1, &mName);
    TextureTraits::set(mName, {});   // unknown until the pixels are uploaded
    GraphicsGL::bindTexture(mName);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mSettings.minFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, mSettings.magFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, mSettings.wrapS);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, mSettings.wrapT);
    glTexParameteri(GL_TEXTURE_2D, GL_GENERATE_MIPMAP, hasMipmaps(mSettings));
}

void Texture::_upload(const TexturePixels& pixels) {
    mPage.reset();
    mSettings.format = pixels.format;
    _setSize(pixels.width, pixels.height);
    _bindStorage();
    fillStorage(int(mStorageSize.x), int(mStorageSize.y), pixels, mSettings);
    FrameTrace::textureChanged(mName);
    TextureTraits::set(mName, {std::uint16_t(mStorageSize.x), std::uint16_t(mStorageSize.y), pixels.isOpaque,
                               mSettings.minFilter == GL_LINEAR && mSettings.magFilter == GL_LINEAR});
}

void Texture::_release() {
    if (mName != kNoTexture)
        GraphicsGL::deleteTexture(mName);
    mName = kNoTexture;
}

void Texture::_standIn() {
    _release();
    mPage = TextureManager::getManager()->getErrorTexture();
    _setSize(int(mPage->mSize.x), int(mPage->mSize.y));
}

}
