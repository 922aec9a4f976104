#pragma once

#include "engine/render/Texture.h"

#include <memory>

namespace Tessaro {

class PictureDecoding;

// A texture from a file. TextureManager creates them. The size is known at once, but the picture is decoded
// in the background. If the texture is drawn before that, the game waits for the picture.
class Texture2D : public Texture {
public:
    Texture2D(std::string fileName, const TextureSettings& settings);
    ~Texture2D() override;

    bool isComing() const { return mComing != nullptr; }
    bool isDecoded(double patience) const;   // waits for up to `patience` seconds
    void finish();                           // waits for the picture and uploads it
    void reload() override;                  // waits for the picture, too

    // The number of pixels from files that the graphics card has received so far. Unlike the time, this
    // measures the loading work of a frame independently of the machine.
    static long getPixelCount();

private:
    void _finish() override { finish(); }
    void _load();
    bool _loadCompressed();

    std::unique_ptr<PictureDecoding> mComing;
};

}
