/*
 * Owns the sprites of an object and the extra nodes that make some of them pump, while the scene
 * tree refers to them by plain pointers. Each plane has its own list, and a sprite's index is its
 * place in that list, in order of adding. Pumps work through the tree: addPump() puts a node
 * between owner and sprite, and pump() then scales only that node.
 */
#include "game/objects/ObjectSprites.h"

#include "engine/core/Trigonometry.h"

namespace Fluvo {

Vector2 frameSize(const Sprite& sprite) {
    const Tessaro::SpriteAnimation* animation = sprite.getCurrentAnimation();
    const Tessaro::SpriteFrame* frame = animation ? animation->getCurrentFrame() : nullptr;
    return frame ? frame->size : Vector2();
}

Sprite& ObjectSprites::add(Tessaro::Node& owner, const Look& look) {
    auto sprite = std::make_unique<Sprite>("IO_Sprite");
    sprite->setLocalPosition(look.position);
    sprite->setLocalAngle(look.angle);
    sprite->setVisible(look.isVisible);
    sprite->loadFromFile(look.file);
    // The reference animation has to be current before the frame is measured below, because the
    // scale is worked out from the frame on show.
    if (!look.sizeReference.empty())
        sprite->setCurrentAnimation(look.sizeReference);
    if (Tessaro::SpriteAnimation* first = sprite->getCurrentAnimation())
        first->play();
    const Vector2 frame = frameSize(*sprite);
    // A size of 4 by 2 and a frame of 100 by 50 give a scale of 0.04 both ways. Without a frame
    // the sprite keeps its scale, which avoids a division by zero.
    if (frame.x != 0 && frame.y != 0)
        sprite->setLocalScale(look.size / frame);
    return add(owner, std::move(sprite), look.plane, look.layer);
}

Sprite& ObjectSprites::add(Tessaro::Node& owner, std::unique_ptr<Sprite> sprite, Plane plane, int layer) {
    owner.addChild(sprite.get());
    mSprites[plane].push_back({std::move(sprite), layer});
    return *mSprites[plane].back().sprite;
}

void ObjectSprites::clear() {
    for (Plane plane : {Background, Foreground}) {
        mSprites[plane].clear();
        mPumps[plane].clear();
    }
}

Sprite* ObjectSprites::get(Plane plane, int index) const {
    return index >= 0 && index < count(plane) ? mSprites[plane][std::size_t(index)].sprite.get() : nullptr;
}

void ObjectSprites::play(int index, const char* animation) const {
    if (Sprite* sprite = get(Foreground, index))
        sprite->playAnimation(animation);
}

void ObjectSprites::addPump(Tessaro::Node& owner, Plane plane, int index, Vector2 pivot) {
    Sprite* sprite = get(plane, index);
    if (!sprite)
        return;
    // Taken before the sprite gets its new parent, so that it can be put back at the same place in
    // the world. The node must already hang on the owner when worldToLocal() is called.
    const Vector2 place = sprite->getWorldPosition2D();
    auto node = std::make_unique<Tessaro::Node>("PumpOffsetNode");
    node->setLocalPosition(pivot);
    owner.addChild(node.get());
    node->addChild(sprite);
    sprite->setLocalPosition(node->worldToLocal(place));
    mPumps[plane].push_back(std::move(node));
}

void ObjectSprites::pump(float time) {
    for (Plane plane : {Foreground, Background})
        for (std::size_t i = 0; i < mPumps[plane].size(); ++i) {
            // Width grows while height shrinks, by up to a fifth, and each pump is a quarter of a
            // cycle ahead of the one before. At time 0 the first has scale (1, 1) and the second
            // (1.2, 0.8).
            const float swell = Tessaro::sine(time * 10 + float(i) * Tessaro::kPi / 2) * 0.2f;
            mPumps[plane][i]->setLocalScale(Vector2(1 + swell, 1 - swell));
        }
}

void ObjectSprites::update(float dt) {
    for (Plane plane : {Foreground, Background})
        for (const Entry& entry : mSprites[plane])
            entry.sprite->update(dt);
}

// Goes through one layer only, so the caller sets the order of layers by its calls. Within a
// layer, sprites added later are drawn later.
void ObjectSprites::draw(Tessaro::SpriteBatch& batch, Plane plane, int layer) const {
    for (const Entry& entry : mSprites[plane])
        if (entry.layer == layer)
            entry.sprite->draw(batch);
}

Tessaro::AABB ObjectSprites::bounds() const {
    Tessaro::AABB bounds;
    for (Plane plane : {Background, Foreground})
        for (const Entry& entry : mSprites[plane]) {
            const Vector2 centre = entry.sprite->getWorldPosition2D();
            // The half size is taken along the world's axes, whatever the sprite's angle. A sprite
            // without a frame adds just its centre.
            const Vector2 half = frameSize(*entry.sprite) * entry.sprite->getWorldScale2D() * 0.5f;
            bounds.expandToInclude(centre - half);
            bounds.expandToInclude(centre + half);
        }
    return bounds;
}

}
