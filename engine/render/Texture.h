#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "engine/render/RenderStatusNotifier.h"
#include "engine/render/TextureSettings.h"

#include <string>

namespace Tessaro {

struct TexturePixels;

// A picture on the graphics card, or the part of one that holds it. What is drawn asks TextureManager for it
// by name and keeps the pointer. The first row of a picture has the v of the UV minimum.
class Texture : private RenderStatusListener {
public:
    static constexpr GLuint kNoTexture = 0xFFFFFFFF;

    ~Texture() override;

    const std::string& getFileName() const { return mFileName; }
    Vector2 getSize() const { return mSize; }                 // of the picture, as it is drawn
    Vector2 getStorageSize() const { return mStorageSize; }   // of what holds it, in pixels
    Vector2 getUVMin() const { return mUVMin; }
    Vector2 getUVMax() const { return mUVMax; }
    Vector2 getOffset() const { return mOffset; }   // by which an atlas asks to draw it aside
    bool isErrorTexture();                          // the chequered one that stands in for what is missing

    // For whoever draws it: a picture that is still being decoded is waited for. kNoTexture while it has
    // nothing on the card.
    GLuint getName() { return mPage ? mPage->getName() : mName != kNoTexture ? mName : _arrive(); }

    const TextureSettings& getSettings() const { return mSettings; }
    void setSettings(const TextureSettings& settings);   // sampling changes at once, pixels with a reload
    virtual void reload() {}                             // from its source

protected:
    explicit Texture(std::string fileName) : mFileName(std::move(fileName)) {}

    void _setSize(int width, int height);   // with a storage of powers of two, unless that wastes much
    void _bindStorage();                    // made first where there is none
    void _upload(const TexturePixels& pixels);
    void _standIn();   // with the error texture

    void renderingReady() override;
    void referencesStale() override { mName = kNoTexture; }

    std::string mFileName;
    TextureSettings mSettings;
    GLuint mName = kNoTexture;
    Vector2 mSize;
    Vector2 mStorageSize;
    Vector2 mUVMin;
    Vector2 mUVMax;
    Vector2 mOffset;
    SharedPtr<Texture> mPage;   // the texture that it is a part of

private:
    virtual void _finish() {}   // what is still to be done until it can be drawn
    GLuint _arrive();
    void _release();
};

}
