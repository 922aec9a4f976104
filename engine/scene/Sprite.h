#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Node.h"
#include "engine/scene/SpriteAnimation.h"

#include <functional>
#include <map>

namespace Tessaro {

class Sprite;
class SpriteBatch;

struct SpriteEvent {
    enum Code { kStarted = 1, kFinished = 4, kLooped = 8, kKey = 32 };

    Sprite& sprite;
    SpriteAnimation& animation;
    int code;
    int value = -1;   // for kKey: the value given to addEvent()
};

// A picture in the scene, or several flip-books, one of which is shown. The node's scale multiplies the size
// of the frame: the `size` given with a texture, or the size that a sprite file gives.
class Sprite : public Node {
public:
    explicit Sprite(std::string name = {}, Vector2 position = {}, Vector2 size = {1, 1}, int layer = 0,
                    float angle = 0);
    Sprite(std::string name, SharedPtr<Texture> texture, Vector2 position, Vector2 size,
           const std::string& animationName = "default", int layer = 0, float angle = 0);

    Sprite(const Sprite&) = delete;
    Sprite& operator=(const Sprite&) = delete;

    // Adds every animation of a ".sprite" file. Files are read once and shared.
    bool loadFromFile(const std::string& path);
    void addAnimation(SharedPtr<const SpriteFrames> frames);   // the first one becomes the current one

    SpriteAnimation* getAnimation(const std::string& name);   // null if there is none
    SpriteAnimation* getCurrentAnimation() { return mCurrent; }
    const SpriteAnimation* getCurrentAnimation() const { return mCurrent; }

    // Null if there is no animation of that name; the current one then stays.
    SpriteAnimation* setCurrentAnimation(const std::string& name);
    SpriteAnimation* playAnimation(const std::string& name, float startTime = 0);
    SpriteAnimation* playAnimation(const std::string& name, PlaybackMode mode, float startTime);

    virtual void update(float dt);
    virtual void draw(SpriteBatch& batch) const;

    void setColor(Color color) { mColor = color; }   // multiplies the frames' colours
    Color getColor() const { return mColor; }

    std::function<void(const SpriteEvent&)> onEvent;

private:
    std::map<std::string, SpriteAnimation, std::less<>> mAnimations;
    SpriteAnimation* mCurrent = nullptr;
    Color mColor;
};

}
