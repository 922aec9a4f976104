#include "engine/render/ProgrammaticTexture2D.h"

#include <algorithm>

namespace Tessaro {

ProgrammaticTexture2D::ProgrammaticTexture2D(std::string name) : Texture(std::move(name)) {}

SharedPtr<ProgrammaticTexture2D> ProgrammaticTexture2D::create(const std::string& name, const Image& image) {
    SharedPtr<ProgrammaticTexture2D> texture(new ProgrammaticTexture2D(name));
    texture->setData(image);
    return texture;
}

SharedPtr<ProgrammaticTexture2D> ProgrammaticTexture2D::create(const std::string& name, int width, int height,
                                                               Color color) {
    Image image{width, height, {}};
    for (int i = 0; i < width * height; ++i)
        image.pixels.insert(image.pixels.end(), {color.r, color.g, color.b, color.a});
    return create(name, image);
}

void ProgrammaticTexture2D::setData(const Image& image) {
    mImage = image;
    reload();
}

void ProgrammaticTexture2D::reload() {
    _setSize(mImage.width, mImage.height);
    _create();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, int(mStorageSize.x), int(mStorageSize.y), 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, nullptr);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, mImage.width, mImage.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    mImage.pixels.data());
}

}
