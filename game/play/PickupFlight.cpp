/*
 * Shows the thing to find in a level as a dark shape, and lets it fly there when it is dug out.
 * levelStarted() chooses the thing and prepares its place, start() notes where the flight begins,
 * and update() moves the picture until the time is over. setVisible() shows the place until the
 * attempt has a collectible, then the thing itself.
 */
#include "game/play/PickupFlight.h"

#include "engine/core/Trigonometry.h"
#include "engine/data/DatabaseManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/DataTableManager.h"
#include "game/objects/Collectible.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/LevelSounds.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

enum Widgets { kPlace = 105, kThing = 106, kBadge = 107 };
constexpr float kSeconds = 2;
constexpr int kSound = 430;   // plus the number of the friend

constexpr Tessaro::Color kMissing = {52, 34, 48};   // shows only the shape of the thing

Tessaro::SharedPtr<Tessaro::Texture> picture(const std::string& name) {
    return Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
}

// The picture from the collection. Things that aren't in the collection look as they do in the soil.
Tessaro::SharedPtr<Tessaro::Texture> pictureOf(const Collectible& thing) {
    Tessaro::DatabaseIterator found(
        kGameDatabase, "SELECT Texture FROM CollectibleInfo WHERE CollectibleID = ?", {thing.getId()});
    if (found.next())
        return picture(found.getStringAtIndex(0));
    // Each step may give null, and then there is no picture.
    const Sprite* body = thing.sprites().get(ObjectSprites::Background, 1);
    const Tessaro::SpriteAnimation* animation = body ? body->getCurrentAnimation() : nullptr;
    const Tessaro::SpriteFrame* frame = animation ? animation->getCurrentFrame() : nullptr;
    return frame ? frame->texture : nullptr;
}

}

void PickupFlight::levelStarted() {
    mTimeLeft = 0;
    mWanted = -1;
    mStage.world->objects().forEach<Collectible>([this](const Collectible& thing) {
        // forEach() visits all the things, so the first one that the player doesn't own is kept
        // and the later ones are passed over.
        if (mWanted >= 0 || thing.isOwned())
            return;
        mWanted = thing.getId();
        if (Tessaro::Widget* place = mStage.widgets.getWidget(kPlace))
            place->setTexture(0, pictureOf(thing));
    });
    _showBadge(false);
    if (auto* place = mStage.widgets.getWidget<Tessaro::Widget_Label>(kPlace)) {
        // The flight ends at this size. Opacity and color are set again because update() has faded
        // the place during an earlier flight.
        mSizeTo = place->getSize();
        place->setOpacity(1);
        place->textureColor = kMissing;
    }
}

void PickupFlight::_showBadge(bool isFound) const {
    if (Tessaro::Widget* badge = mStage.widgets.getWidget(kBadge))
        badge->setTexture(0, picture(isFound ? "found_badge_full.webp" : "found_badge.webp"));
}

void PickupFlight::setVisible(bool visible) const {
    mStage.setVisible({kPlace}, visible && mWanted >= 0 && mStage.attempt.getCollectible() < 0);
    // The badge belongs to both states: the thing is still wanted, or it has been found. With
    // neither, all three widgets stay hidden.
    mStage.setVisible({kBadge}, visible && (mWanted >= 0 || mStage.attempt.getCollectible() >= 0));
    mStage.setVisible({kThing}, visible && mStage.attempt.getCollectible() >= 0);
}

void PickupFlight::start(const CollectibleReport& thing) {
    const Tessaro::Camera& camera = mStage.camera.camera();
    // Position and size are turned into screen values once, so the start of the flight stays fixed
    // on the screen even if the camera moves.
    mFrom = camera.worldToScreen(thing.position);
    mSizeFrom = camera.worldSizeToScreen(thing.size);
    mTimeLeft = kSeconds;
    if (auto* flying = mStage.widgets.getWidget<Tessaro::Widget_Label>(kThing)) {
        flying->textureColor = thing.color;
        // The picture is taken from the object with the same ID, so the thing must still be among
        // the level's objects at this time.
        mStage.world->objects().forEach<Collectible>([&](const Collectible& found) {
            if (found.getId() == thing.id)
                flying->setTexture(0, pictureOf(found));
        });
    }
    mStage.setVisible({kBadge, kThing}, true);
    playLevelSound(kSound + mStage.world->character());
}

// The thing stays where it was found for half a second, then it flies.
void PickupFlight::update(float dt) {
    if (mTimeLeft <= 0)
        return;
    // Stopping at exactly 0 makes the last frame put the thing right on its place, with its full
    // target size.
    mTimeLeft = std::max(mTimeLeft - dt, 0.0f);
    Tessaro::Widget* place = mStage.widgets.getWidget(kPlace);
    Tessaro::Widget* flying = mStage.widgets.getWidget(kThing);
    if (!place || !flying)
        return;
    // `way` is the part of the path that is still ahead. From 2 to 1.5 seconds left it is 1, so
    // the thing rests; at 0.75 it is about 0.29, and at 0 it is 0. The thing starts fast and slows
    // down at the end.
    const float way = 1 - std::cos(std::min(mTimeLeft / 1.5f, 1.0f) * Tessaro::kPi / 2);
    flying->setLocalPosition(Tessaro::lerp(place->getLocalPosition2D(), mFrom, way));
    flying->setSize(Tessaro::lerp(mSizeTo, mSizeFrom, way));
    // The dark shape fades while the thing still rests: 1 at 2 seconds left, 0.5 at 1.75 and 0
    // from 1.5 on.
    place->setOpacity(std::clamp(2 * mTimeLeft - 3, 0.0f, 1.0f));
    if (mTimeLeft > 0)
        return;
    // This happens once per flight, as the next call returns at the top. The thing stays visible
    // in the place of the shape.
    place->setVisible(false);
    _showBadge(true);
}

}
