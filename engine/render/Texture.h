#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "engine/render/RenderStatusNotifier.h"
#include "engine/render/TextureSettings.h"

#include <string>

namespace Tessaro {

struct TexturePixels;

// A picture on the graphics card, or a part of a larger one there. Get it by name from TextureManager, and
// keep the pointer. The picture's first row is at v = getUVMin().y.
class Texture : private RenderStatusListener {
public:
    static constexpr GLuint kNoTexture = 0xFFFFFFFF;

    ~Texture() override;

    const std::string& getFileName() const { return mFileName; }
    Vector2 getSize() const { return mSize; }                 // the size at which the picture is drawn
    Vector2 getStorageSize() const { return mStorageSize; }   // the size of the whole texture, in pixels
    Vector2 getUVMin() const { return mUVMin; }
    Vector2 getUVMax() const { return mUVMax; }
    Vector2 getOffset() const { return mOffset; }   // for atlas pictures: added to a sprite frame's offset
    bool isErrorTexture();                          // the chequered one that replaces missing pictures

    // The GL name, for drawing. Waits for a picture that is still being decoded. kNoTexture if the texture
    // has no data on the graphics card.
    GLuint getName() { return mPage ? mPage->getName() : mName != kNoTexture ? mName : _arrive(); }

    const TextureSettings& getSettings() const { return mSettings; }
    void setSettings(const TextureSettings& settings);   // filters change at once, pixels only after `reload`
    virtual void reload() {}                             // loads the picture again

protected:
    explicit Texture(std::string fileName) : mFileName(std::move(fileName)) {}

    void _setSize(int width, int height);   // the texture has sides of powers of two, unless that wastes much
    void _bindStorage();                    // creates the GL texture if there is none
    void _upload(const TexturePixels& pixels);
    void _standIn();   // shows the error texture instead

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
    SharedPtr<Texture> mPage;   // the atlas page or error texture that is drawn instead; null: none

private:
    virtual void _finish() {}   // waits until the texture can be drawn
    GLuint _arrive();
    void _release();
};

}
