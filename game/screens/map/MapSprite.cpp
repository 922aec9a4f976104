/*
 * Wraps an animated sprite in a widget: update() advances the animation, and paint() moves the
 * sprite to where the widget is before drawing it.
 */
#include "game/screens/map/MapSprite.h"

#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

namespace Fluvo {

using namespace Tessaro;

// The size comes from the frame shown first, doubled to leave room around it: 100 x 80 with an
// offset of (-10, 20) gives 220 x 200. Without a frame it stays zero.
MapSprite::MapSprite(int id, Vector2 position, const std::string& file, const std::string& animation)
    : Widget(id, WT_GROUP, position, {}), mFile(file), mAnimation(animation) {
    mSprite.loadFromFile("/Fluvo/Sprites/" + file);
    mSprite.playAnimation(animation);
    if (const SpriteAnimation* shown = mSprite.getCurrentAnimation())
        if (const SpriteFrame* frame = shown->getCurrentFrame())
            setSize((frame->size + Vector2(std::fabs(frame->offset.x), std::fabs(frame->offset.y))) * 2);
}

// The copy loads the file again and starts the animation from its beginning.
std::unique_ptr<Widget> MapSprite::clone(int id) const {
    auto copy = std::make_unique<MapSprite>(id, getLocalPosition2D(), mFile, mAnimation);
    copy->setLayer(getLayer());
    copy->setLocalScale(getLocalScale2D());
    return copy;
}

bool MapSprite::update(WidgetUpdateRecord&, float dt) {
    mSprite.update(dt);
    return false;
}

void MapSprite::paint(const WidgetPainter& painter) const {
    mSprite.setLocalPosition(painter.centre);
    // The world scale includes that of the parents.
    mSprite.setLocalScale(getWorldScale2D());
    mSprite.setLayer(painter.layer);
    mSprite.setColor(faded({}, painter.opacity));
    mSprite.draw(painter.batch);
}

}
