/*
 * Draws one of several flip-book animations as a textured rectangle placed by a scene node. The
 * animations are kept by name, and mCurrent points into that map, or is null until one is added;
 * update() and draw() then do nothing. update() advances the current animation and reports its
 * results through onEvent, while draw() turns the current frame into four world-space corners for
 * the batch.
 */
#include "engine/scene/Sprite.h"

#include "engine/core/Assert.h"
#include "engine/render/SpriteBatch.h"
#include "engine/scene/SpriteManager.h"

namespace Tessaro {

Sprite::Sprite(std::string name, Vector2 position, Vector2 size, int layer, float angle)
    : Node(std::move(name)) {
    Node::setLayer(layer);
    Node::setLocalPosition(position);
    Node::setLocalScale(size);
    Node::setLocalAngle(angle);
}

// The size goes into the only frame and the node's scale stays {1, 1}; otherwise, it would be
// multiplied in twice.
Sprite::Sprite(std::string name, SharedPtr<Texture> texture, Vector2 position, Vector2 size,
               const std::string& animationName, int layer, float angle)
    : Sprite(std::move(name), position, {1, 1}, layer, angle) {
    TESSARO_ASSERT(texture);
    SpriteFrames frames{
        .name = animationName, .frames = {{.size = size, .texture = std::move(texture)}}, .sequence = {0}};
    addAnimation(std::make_shared<const SpriteFrames>(std::move(frames)));
}

bool Sprite::loadFromFile(const std::string& path) {
    auto description = SpriteManager::getInstancePtr()->getDescription(path);
    if (!description)
        return false;
    for (const auto& frames : *description)
        addAnimation(frames);
    return true;
}

void Sprite::addAnimation(SharedPtr<const SpriteFrames> frames) {
    std::string name = frames->name;
    // Map entries don't move when others are added, and an existing name is assigned in place, so
    // mCurrent stays valid either way.
    SpriteAnimation& added =
        mAnimations.insert_or_assign(std::move(name), SpriteAnimation(std::move(frames))).first->second;
    if (mAnimations.size() == 1)
        mCurrent = &added;
}

SpriteAnimation* Sprite::getAnimation(const std::string& name) {
    auto found = mAnimations.find(name);
    return found == mAnimations.end() ? nullptr : &found->second;
}

SpriteAnimation* Sprite::setCurrentAnimation(const std::string& name) {
    SpriteAnimation* wanted = getAnimation(name);
    if (wanted)
        mCurrent = wanted;
    return wanted;
}

SpriteAnimation* Sprite::playAnimation(const std::string& name, float startTime) {
    SpriteAnimation* wanted = getAnimation(name);
    return wanted ? playAnimation(name, wanted->getPlaybackMode(), startTime) : nullptr;
}

SpriteAnimation* Sprite::playAnimation(const std::string& name, PlaybackMode mode, float startTime) {
    SpriteAnimation* wanted = setCurrentAnimation(name);
    if (!wanted)
        return nullptr;
    // The mode stays with the animation, so a later call without a mode uses it again.
    wanted->setPlaybackMode(mode);
    wanted->play(startTime);
    if (onEvent)
        onEvent({*this, *wanted, SpriteEvent::kStarted});
    return wanted;
}

void Sprite::update(float dt) {
    if (!mCurrent)
        return;
    int value = -1;
    SpriteAnimation& updated = *mCurrent;
    SpriteAnimation::Result result = updated.update(dt, value);
    if (result != SpriteAnimation::kNothing && onEvent)
        onEvent({*this, updated, result, value});
}

namespace {

// Treats 255 as 1: 255 leaves the other factor unchanged, and 128 with 128 gives 64. The
// multiplication is done in int, so it can't overflow.
std::uint8_t product(std::uint8_t a, std::uint8_t b) { return std::uint8_t(a * b / 255); }

}

void Sprite::draw(SpriteBatch& batch) const {
    const SpriteFrame* frame = isVisible() && mCurrent ? mCurrent->getCurrentFrame() : nullptr;
    if (!frame)
        return;
    Color color = {product(mColor.r, frame->color.r), product(mColor.g, frame->color.g),
                   product(mColor.b, frame->color.b), product(mColor.a, frame->color.a)};
    Vector2 half = frame->size * 0.5f;
    SpriteBatch::Vertex corners[4];
    // In zigzag order, as a strip needs it to form two triangles. The corner {-1, 1} gets the
    // texture coordinates {0, 1}. The offset is added before childToWorld(), so it turns and
    // scales with the node.
    const Vector2 kCorners[4] = {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
    for (int i = 0; i < 4; ++i)
        corners[i] = {childToWorld(Vector3(frame->offset + half * kCorners[i])).xy(),
                      {kCorners[i].x * 0.5f + 0.5f, kCorners[i].y * 0.5f + 0.5f},
                      color};
    batch.drawStrip(frame->texture, corners, 4, getLayer(), ColorMode::Multiply, getWorldPosition().z);
}

}
