#pragma once

#include "engine/render/Texture.h"

#include <memory>

namespace Tessaro {

class PictureDecoding;

// A texture from a file, created by TextureManager. Its size is known at once; the picture is decoded in the
// background. If the texture is drawn before the picture is ready, the game waits for it.
class Texture2D : public Texture {
public:
    Texture2D(std::string fileName, const TextureSettings& settings);
    ~Texture2D() override;

    bool isComing() const { return mComing != nullptr; }
    bool isDecoded(double patience) const;   // waits for up to `patience` seconds
    void finish();                           // waits for the picture and uploads it
    void reload() override;                  // waits for the picture, too

    // The number of pixels from files that were sent to the graphics card so far. It measures the loading
    // work of a frame and, unlike a time, doesn't depend on the machine.
    static long getPixelCount();

private:
    void _finish() override { finish(); }
    void _load();
    bool _loadCompressed();

    std::unique_ptr<PictureDecoding> mComing;
};

}
