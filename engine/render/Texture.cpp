#include "engine/render/Texture.h"

#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"
#include "engine/render/TexturePixels.h"

#include <bit>

namespace Tessaro {

Texture::~Texture() { _release(); }

bool Texture::isErrorTexture() const {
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
    mUVMin = {};
    mUVMax = mSize / mStorageSize;
}

void Texture::_bindStorage() {
    if (mName == kNoTexture)
        glGenTextures(1, &mName);
    GraphicsGL::bindTexture(mName);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mSettings.minFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, mSettings.magFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, mSettings.wrapS);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, mSettings.wrapT);
    const bool mipmaps = mSettings.minFilter != GL_NEAREST && mSettings.minFilter != GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_GENERATE_MIPMAP, mipmaps);
}

void Texture::_upload(Image image) {
    mPage.reset();
    if (image.readyFor)
        mSettings.format = *image.readyFor;
    _setSize(image.width, image.height);
    _bindStorage();
    const TexturePixels pixels = toTexturePixels(std::move(image), mSettings);
    const auto [format, type] = layoutOf(mSettings.format);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), pixels.width, pixels.height, 0, format, type,
                 pixels.bytes.data());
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
