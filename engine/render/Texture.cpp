#include "engine/render/Texture.h"

#include "engine/render/GraphicsGL.h"
#include "engine/render/TextureManager.h"

#include <bit>

namespace Tessaro {

Texture::~Texture() { _release(); }

bool Texture::isErrorTexture() const {
    const Texture* error = TextureManager::getManager()->getErrorTexture().get();
    return this == error || mPage.get() == error;
}

void Texture::setSettings(const TextureSettings& settings) {
    mSettings = settings;
    if (mName == kNoTexture)
        return;
    GraphicsGL::bindTexture(mName);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, settings.minFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, settings.magFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, settings.wrapS);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, settings.wrapT);
}

void Texture::invalidate() { mName = kNoTexture; }

void Texture::_create() {
    _release();
    glGenTextures(1, &mName);
    setSettings(mSettings);
}

void Texture::_release() {
    if (mName != kNoTexture)
        GraphicsGL::deleteTexture(mName);
    mName = kNoTexture;
}

void Texture::_setSize(int width, int height) {
    mSize = {float(width), float(height)};
    mStorageSize = {float(std::bit_ceil(unsigned(width))), float(std::bit_ceil(unsigned(height)))};
    mUVMin = {};
    mUVMax = mSize / mStorageSize;
}

}
