/*
 * Keeps textures in tables by name and spreads their upload over several frames. getTexture looks
 * among the atlas pictures in mPictures first, then in mFiles, where it creates a Texture2D if
 * there is none. Textures still being decoded also enter mComing, which update works through
 * within a limit for each call. Atlases add their pictures to mPictures, while their pages live in
 * mFiles like other files. Settings are best applied before a file is first requested, because
 * applySettings loads it again otherwise.
 */
#include "engine/render/TextureManager.h"

#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/PictureDecoding.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Texture2D.h"
#include "engine/render/TextureAtlas.h"
#include "host/Clock.h"

#include <string_view>

namespace Tessaro {

namespace {

constexpr const char* kTag = "TessaroSrc.Graphics.Textures.TextureManager";

// Limits for sending pictures to the graphics card in one frame. The last picture may exceed them. Normally
// the time is limited. In a test script, the clock stands still during a frame, so the pixels are limited.
constexpr double kSecondsAFrame = 0.01;
constexpr float kPixelsAFrame = 1 << 20;
constexpr float kSmall = 1 << 16;   // pixels; up to this, decoding here is faster than waking up a thread
// Pixels. A larger picture waits for the next frame once a quarter of this frame's limit is used up.
constexpr float kLarge = 1 << 19;
constexpr std::string_view kExtensions[] = {".webp", ".png", ".jpg", ".tsrtex", ".testex", ".pvr"};

// Only a dot after the last slash counts: "a/moss.webp" becomes "a/moss", but "a.b/moss" stays.
std::string withoutExtension(const std::string& name) {
    const std::size_t dot = name.rfind('.');
    const bool isExtension = dot != std::string::npos && name.find('/', dot) == std::string::npos;
    return isExtension ? name.substr(0, dot) : name;
}

float pixelsOf(const Texture& texture) { return texture.getStorageSize().x * texture.getStorageSize().y; }

SharedPtr<Texture> makeErrorTexture() {
    constexpr std::uint8_t kColors[2][4] = {{255, 26, 85, 255}, {255, 25, 255, 255}};
    Image image{8, 8, {}, {}};
    for (int i = 0; i < 64; ++i) {
        // i / 2 changes every two columns and i / 16 every two rows: pixel 2 gives 1 + 0 and pixel
        // 16 gives 8 + 1, both odd, while pixel 18 gives 9 + 1, which is even.
        const auto& color = kColors[(i / 2 + i / 16) % 2];   // blocks of 2 x 2
        image.pixels.insert(image.pixels.end(), color, color + 4);
    }
    return ProgrammaticTexture2D::create("ERROR_TEX", std::move(image));
}

}

// Defined here because the header only declares the types in the tables, and destroying the tables
// needs their definitions.
TextureManager::TextureManager() = default;
TextureManager::~TextureManager() = default;

TextureManager* TextureManager::getManager() {
    static TextureManager* sInstance = new TextureManager;
    return sInstance;
}

const SharedPtr<Texture>& TextureManager::getErrorTexture() {
    if (!mErrorTexture)
        mErrorTexture = makeErrorTexture();
    return mErrorTexture;
}

std::string TextureManager::_fileFor(const std::string& name) const {
    for (std::string_view extension : kExtensions)
        if (name.ends_with(extension))
            return name;
    // An unknown extension is dropped only if the settings name another: with "png" there, "moss"
    // and "moss.tga" both become "moss.png".
    const std::string base = withoutExtension(name);
    const auto settings = mSettings.find(base);
    const bool isNamed = settings != mSettings.end() && !settings->second.uncompressedExtension.empty();
    return isNamed ? base + "." + settings->second.uncompressedExtension : name;
}

SharedPtr<Texture> TextureManager::getTexture(const std::string& name) {
    if (const auto picture = mPictures.find(name); picture != mPictures.end()) {
        picture->second->bindPage();
        return picture->second;
    }
    const std::string file = _fileFor(name);
    SharedPtr<Texture>& texture = mFiles[file];
    if (!texture) {
        const auto made = std::make_shared<Texture2D>(file, mSettings[withoutExtension(file)]);
        // Compressed, missing and unreadable files are already settled by the constructor. mComing
        // holds weak pointers, so a waiting texture can still be released.
        if (made->isComing())
            mComing.push_back(made);
        texture = made;
    }
    return texture;
}

void TextureManager::setAhead(bool isAhead) {
    mIsAhead = isAhead;
    PictureDecoding::setAhead(isAhead);
}

bool TextureManager::update(bool waits) {
    const bool isScript = Host::Clock::isStopped();
    const double start = Host::Clock::seconds();
    float pixels = 0;
    // The predicate does the work: true takes a texture off the list, false leaves it for a later
    // call. Textures that are gone, or that were finished by being drawn or reloaded, leave
    // without counting.
    std::erase_if(mComing, [&](const std::weak_ptr<Texture2D>& coming) {
        const SharedPtr<Texture2D> texture = coming.lock();
        if (!texture || !texture->isComing())
            return true;
        const float size = pixelsOf(*texture);
        const double passed = Host::Clock::seconds() - start;
        const double share = isScript ? pixels / kPixelsAFrame : passed / kSecondsAFrame;
        const double latest = size > kLarge ? 0.25 : 1;   // at this share of the limit, the picture waits
        // A large picture may wait until 2.5 ms of the frame's 10 have passed, others until all 10
        // have.
        const double patience = waits ? latest * kSecondsAFrame - passed : 0;
        // The share is tested first, so no time is spent waiting once the limit is reached. In a
        // script the decoder isn't asked, because finish waits for it anyway and the choice then
        // doesn't depend on the speed of decoding. With 262144 pixels sent there, the share is
        // 0.25: large pictures wait, smaller ones go on.
        if (share >= latest || !(isScript || size <= kSmall || texture->isDecoded(patience)))
            return false;
        pixels += size;
        if (mIsAhead)
            texture->finish();
        return true;
    });
    return pixels > 0;
}

float TextureManager::getPixelsComing() const {
    float pixels = 0;
    for (const std::weak_ptr<Texture2D>& coming : mComing)
        if (const SharedPtr<Texture2D> texture = coming.lock(); texture && texture->isComing())
            pixels += pixelsOf(*texture);
    return pixels;
}

bool TextureManager::isBusy() const { return getPixelsComing() > kPixelsAFrame / 2; }

void TextureManager::reloadTexture(const std::string& name) {
    if (const auto texture = mFiles.find(_fileFor(name)); texture != mFiles.end())
        texture->second->reload();
}

void TextureManager::removeTexture(const std::string& name) {
    mPictures.erase(name);
    mFiles.erase(_fileFor(name));
}

LoadStatus TextureManager::loadAtlas(const std::string& name) {
    if (mAtlases.contains(name))
        return kLoaded;
    const FileReadResult file = FileManager::getInstancePtr()->readFile(name);
    if (!file)
        return kMissing;
    const XMLDocument document(file, "ImageList");
    if (!document)
        return kWrongKind;
    TextureAtlas atlas(document);
    if (atlas.pages.empty())
        return kWrongKind;
    // emplace keeps an existing entry, so if two atlases have a picture of the same name, the one
    // loaded first provides it.
    for (const SharedPtr<Subtexture>& picture : atlas.pictures)
        mPictures.emplace(picture->getFileName(), picture);
    mAtlases.emplace(name, std::move(atlas));
    return kLoaded;
}

bool TextureManager::unloadAtlas(const std::string& name) {
    const auto atlas = mAtlases.find(name);
    if (atlas == mAtlases.end()) {
        Logger::printf(kTag, Logger::Warn, "No atlas exists with base name (%s)\n", name.c_str());
        return false;
    }
    // The name may belong to another atlas's picture, so the pointers are compared before erasing.
    for (const SharedPtr<Subtexture>& picture : atlas->second.pictures)
        if (const auto known = mPictures.find(picture->getFileName());
            known != mPictures.end() && known->second == picture)
            mPictures.erase(known);
    for (const std::string& page : atlas->second.pages)
        removeTexture(page);
    // Comes last, because both loops read from the atlas.
    mAtlases.erase(atlas);
    return true;
}

// The old atlas goes before the new file is read, so after a failure neither is loaded.
// Subtextures still held elsewhere keep their old places.
LoadStatus TextureManager::reloadAtlas(const std::string& name) {
    const std::string plain = FileManager::withoutVariant(name);
    if (mAtlases.contains(plain))
        unloadAtlas(plain);
    return loadAtlas(plain);
}

LoadStatus TextureManager::loadTextureSettings(const std::string& fileName) {
    const FileReadResult file = FileManager::getInstancePtr()->readFile(fileName);
    if (!file)
        return kMissing;
    const XMLDocument document(file, "TextureSettings");
    if (!document)
        return kWrongKind;
    for (auto texture = document.getRootIterator().getChildNamedIterator("Texture"); texture; ++texture) {
        // Starts from the defaults, so an attribute that is missing here resets what an earlier
        // file set.
        TextureSettings settings;
        settings.read(texture);
        applySettings(texture.getAttribute("name").asString(), settings);
    }
    return kLoaded;
}

void TextureManager::applySettings(const std::string& name, const TextureSettings& settings) {
    const std::string base = withoutExtension(name);
    mSettings[base] = settings;
    for (std::string_view extension : kExtensions)
        if (const auto texture = mFiles.find(base + std::string(extension)); texture != mFiles.end()) {
            // Has to precede reload, which converts the picture with the new settings.
            texture->second->setSettings(settings);
            texture->second->reload();
        }
}

void TextureManager::memoryWarning(int level) {
    if (mIgnoreMemoryWarning) {
        Logger::printf(kTag, Logger::Warn,
                       "TextureManager received memory warning, but ignoreMemoryWarning was set!\n");
        return;
    }
    const auto count = [this] { return long(mFiles.size() + mPictures.size()); };
    Logger::printf(kTag, Logger::Error, "Memory Warning (%d) cache count: %ld\n", level, count());
    releaseUnused(level & 1);
    Logger::printf(kTag, Logger::Error, "Cache count after warning: %ld\n", count());
}

void TextureManager::releaseUnused(bool all) {
    // Pages are let go first: a page used only by idle pictures then has a use count of 1 and can
    // be freed below in the same call. getTexture binds such a picture to its page again.
    for (const auto& [name, picture] : mPictures)
        if (picture.use_count() == 2)   // only this table and the atlas use it
            picture->releasePage();
    std::erase_if(mFiles, [all](const auto& entry) {
        const SharedPtr<Texture>& texture = entry.second;
        return texture.use_count() == 1 && (all || !texture->getSettings().alwaysInMemory);
    });
}

// The settings and the error texture stay.
void TextureManager::clearAll() {
    mComing.clear();
    mFiles.clear();
    mPictures.clear();
    mAtlases.clear();
}

}
