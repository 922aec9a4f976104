#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "engine/render/TextureSettings.h"

#include <string>

namespace Tessaro {

// A picture on the graphics card, or the part of one that holds it. What is drawn asks TextureManager for it
// by name and keeps the pointer. The first row of a picture has the v of the UV minimum.
class Texture {
public:
    static constexpr GLuint kNoTexture = 0xFFFFFFFF;

    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    const std::string& getFileName() const { return mFileName; }
    Vector2 getSize() const { return mSize; }                 // of the picture, as it is drawn
    Vector2 getStorageSize() const { return mStorageSize; }   // of the texture that holds it, in pixels
    Vector2 getUVMin() const { return mUVMin; }
    Vector2 getUVMax() const { return mUVMax; }
    Vector2 getOffset() const { return mOffset; }   // from where an atlas picture is asked to be drawn
    bool isErrorTexture() const;                    // the chequered one that stands in for what is missing

    // kNoTexture while it has nothing on the card.
    GLuint getName() const { return (mPage ? mPage.get() : this)->mName; }

    const TextureSettings& getSettings() const { return mSettings; }
    void
    setSettings(const TextureSettings& settings);   // filters and wrapping count at once, the rest on reload

    virtual void reload() {}     // from its source
    virtual void invalidate();   // the context was lost, and the texture with it

protected:
    explicit Texture(std::string fileName) : mFileName(std::move(fileName)) {}

    void _create();    // a new texture with the filters and wrapping of the settings, bound
    void _release();   // deletes what is on the card
    void _setSize(int width, int height);   // and a storage of powers of two

    std::string mFileName;
    TextureSettings mSettings;
    GLuint mName = kNoTexture;
    Vector2 mSize;
    Vector2 mStorageSize;
    Vector2 mUVMin;
    Vector2 mUVMax;
    Vector2 mOffset;
    SharedPtr<Texture> mPage;   // whose storage it shares
};

}
