/*
 * Keeps a picture in memory and uploads it as a texture. Both create() functions end in setData(),
 * which checks and stores the picture and then calls reload(); a later reload() converts and
 * uploads the stored picture again.
 */
#include "engine/render/ProgrammaticTexture2D.h"

#include "engine/core/Logger.h"
#include "engine/render/TexturePixels.h"

namespace Tessaro {

SharedPtr<ProgrammaticTexture2D> ProgrammaticTexture2D::create(const std::string& name, Image image) {
    SharedPtr<ProgrammaticTexture2D> texture(new ProgrammaticTexture2D(name));
    texture->setData(std::move(image));
    return texture;
}

SharedPtr<ProgrammaticTexture2D> ProgrammaticTexture2D::create(const std::string& name, int width, int height,
                                                               Color color) {
    Image image{width, height, {}, {}};
    for (int i = 0; i < width * height; ++i)
        image.pixels.insert(image.pixels.end(), {color.r, color.g, color.b, color.a});
    return create(name, std::move(image));
}

void ProgrammaticTexture2D::setData(Image image) {
    // A rejected picture leaves the earlier one and its texture untouched. A picture of 2 by 3
    // pixels needs exactly 24 bytes.
    if (!image || image.pixels.size() != std::size_t(image.width) * image.height * 4) {
        Logger::printf("Tessaro", Logger::Error,
                       "ProgrammaticTexture::setData ERROR - source data size does not match texture size "
                       "%dx%d\n",
                       image.width, image.height);
        return;
    }
    mImage = std::move(image);
    reload();
}

void ProgrammaticTexture2D::reload() {
    // Nothing is stored yet if setData() rejected the first picture.
    if (mImage)
        _upload(toTexturePixels(mImage, mSettings));
}

}
