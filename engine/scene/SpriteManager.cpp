#include "engine/scene/SpriteManager.h"

#include "engine/core/Trigonometry.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/Sprite.h"

#include <algorithm>

namespace Tessaro {

namespace {

Color scaled(Color c, float factor) {
    auto part = [factor](std::uint8_t channel) {
        return std::uint8_t(std::clamp(channel * factor, 0.f, 255.f));
    };
    return {part(c.r), part(c.g), part(c.b), part(c.a)};
}

// `scale` multiplies the size of the picture.
SpriteFrame frameOf(const std::string& picture, Vector2 offset, Vector2 scale, float angle, Color color) {
    SharedPtr<Texture> texture = TextureManager::getManager()->getTexture(picture);
    return {offset + texture->getOffset(), texture->getSize() * scale, angle, color, texture};
}

SpriteFrame readFrame(const XMLNodeIterator& element, const std::string& basePath) {
    if (!element.hasAttribute("name"))
        return {.color = {0, 0, 0, 0}};
    PropertyList values = element.getAttributes();
    Color color;
    if (values.keyExists("color")) {
        color = values.getColor("color");
        color.a = 255;
    }
    if (values.keyExists("alphaPercent"))
        color = scaled(color, values.getFloat("alphaPercent"));
    float angle =
        values.keyExists("angleDeg") ? values.getFloat("angleDeg") * kDegree : values.getFloat("angleRad");
    return frameOf(basePath + values.getString("name"), values.getVector2("offset"),
                   values.getVector2("scale", {1, 1}), angle, color);
}

SharedPtr<const SpriteFrames> readAnimation(const XMLNodeIterator& element) {
    PropertyList values = element.getAttributes();
    if (std::string atlas = values.getString("atlas"); !atlas.empty())
        TextureManager::getManager()->loadAtlas(atlas);
    SpriteFrames frames;
    frames.name = values.getString("name");
    frames.playbackMode = playbackModeFromName(values.getString("playbackMode"));
    frames.framesPerSecond = std::max(values.getFloat("fps", 1), 0.001f);
    frames.loopCount = values.getInt("loopCount", -1);
    std::string basePath = values.getString("textureBasePath");
    for (auto frame = element.getChildNamedIterator("Frame"); frame; ++frame) {
        Property repeat;
        int slots = frame.getAttribute("repeat", repeat) ? std::max(repeat.asInt() + 1, 1) : 1;
        frames.sequence.insert(frames.sequence.end(), slots, int(frames.frames.size()));
        frames.frames.push_back(readFrame(frame, basePath));
    }
    return std::make_shared<const SpriteFrames>(std::move(frames));
}

}

SpriteManager* SpriteManager::getInstancePtr() {
    static SpriteManager sManager;
    return &sManager;
}

SharedPtr<const SpriteManager::Description> SpriteManager::getDescription(const std::string& name) {
    if (auto known = mEntries.find(name); known != mEntries.end())
        return known->second.description;
    FileReadResult file = FileManager::getInstancePtr()->readFile(name);
    if (!file)
        return nullptr;
    XMLDocument document(file.data(), file.size(), "Sprite");
    if (!document)
        return nullptr;
    Description description;
    auto root = document.getRootIterator();
    for (auto animation = root.getChildNamedIterator("Animation"); animation; ++animation)
        description.push_back(readAnimation(animation));
    Entry& entry = mEntries[name];
    entry.description = std::make_shared<const Description>(std::move(description));
    return entry.description;
}

std::unique_ptr<Sprite> SpriteManager::createSprite(const std::string& name) {
    auto sprite = std::make_unique<Sprite>(name);
    sprite->loadFromFile(name);
    return sprite;
}

}
