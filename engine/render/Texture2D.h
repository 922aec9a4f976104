#pragma once

#include "engine/render/Texture.h"

#include <memory>

namespace Tessaro {

class PictureDecoding;

// A texture that comes from a file. TextureManager makes them. Its size is known at once, its picture comes
// as soon as it is decoded; who draws it earlier waits.
class Texture2D : public Texture {
public:
    Texture2D(std::string fileName, const TextureSettings& settings);
    ~Texture2D() override;

    bool isComing() const { return mComing != nullptr; }
    bool isDecoded(double patience) const;   // within so many seconds
    void finish();                           // waits for the picture
    void reload() override;                  // at once, picture and all

    // All pixels that files have brought to the graphics card so far: who counts a frame's sees whether it
    // was a long one, on any machine.
    static long getPixelCount();

private:
    void _finish() override { finish(); }
    void _load();
    bool _loadCompressed();

    std::unique_ptr<PictureDecoding> mComing;
};

}
