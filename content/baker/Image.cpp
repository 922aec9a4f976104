/*
 * Turns an Image into the bytes of a WebP or PNG file, in memory. The encoders hand their output
 * piece by piece to a writer, which collects it, and a failure becomes an exception. The general
 * function only looks at the end of the path, in lower case, and passes the image on.
 */
#include "content/baker/Image.h"

#include <stdexcept>

#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>
#include <webp/encode.h>

namespace Baker {

std::string encodeWebp(const Image& image) {
    // Drawings have flat colours and sharp edges, so lossless files are smaller and cleaner than lossy ones.
    WebPConfig config;
    WebPPicture picture;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&picture) || !WebPConfigLosslessPreset(&config, 4))
        throw std::runtime_error("the installed libwebp isn't the version that the baker was built with");
    // Lossless encoding works on ARGB pixels, not on the YUV planes that are the default.
    picture.use_argb = 1;
    picture.width = image.width;
    picture.height = image.height;
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &writer;
    const bool isWritten = WebPPictureImportRGBA(&picture, image.pixels.data(), image.width * 4) &&
                           WebPEncode(&config, &picture);
    // The bytes are copied before the writer is cleared, and the error is thrown only after both
    // are freed, so a failure leaks nothing.
    std::string bytes(reinterpret_cast<char*>(writer.mem), writer.size);
    WebPMemoryWriterClear(&writer);
    WebPPictureFree(&picture);
    if (!isWritten)
        throw std::runtime_error("WebP error " + std::to_string(picture.error_code));
    return bytes;
}

std::string encodePng(const Image& image) {
    std::string bytes;
    const auto append = [](void* target, void* data, int size) {
        static_cast<std::string*>(target)->append(static_cast<char*>(data), std::size_t(size));
    };
    // The last argument is the length of a row in bytes, 4 for each pixel.
    if (!stbi_write_png_to_func(append, &bytes, image.width, image.height, 4, image.pixels.data(),
                                image.width * 4))
        throw std::runtime_error("the PNG can't be written");
    return bytes;
}

std::string encode(const Image& image, const std::string& path) {
    if (path.ends_with(".png"))
        return encodePng(image);
    if (path.ends_with(".webp"))
        return encodeWebp(image);
    throw std::runtime_error(path + " is neither a .png nor a .webp");
}

}
