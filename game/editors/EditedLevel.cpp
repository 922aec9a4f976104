/*
 * Keeps a game world beside an edited document, and pairs each thing of the document with the
 * object that the world made from it. open() and build() both make a new world and then match it
 * with the document. The pointers in mObjects belong to that world and share their indices with
 * the document's things, so a thing that is added, removed or moved in the list needs build().
 * follow() only shifts an object that exists already.
 */
#include "game/editors/EditedLevel.h"

#include "engine/core/Trigonometry.h"
#include "game/editors/ThingPictures.h"
#include "game/ground/Ground.h"
#include "game/world/LevelObjects.h"
#include "game/world/loading/ObjectPlacement.h"

namespace Fluvo {

LevelDocument EditedLevel::open(const LevelStart& start, const LevelFile& file) {
    mStart = start;
    // The world comes first, since its ground has the grid on which the document places its
    // things.
    _build(file);
    LevelDocument document(file, mWorld->ground().soil.grid());
    document.isDuckRush = mWorld->getStart().type == kDuckRush;
    _match(document);
    return document;
}

void EditedLevel::build(LevelDocument& document) {
    _build(document.toView());
    _match(document);
}

void EditedLevel::_build(const LevelFile& file) {
    // These pointers lead into the old world, so they go before it does.
    mObjects.clear();
    // Without this, the new world would be made while the old one still exists.
    mWorld.reset();
    mWorld = std::make_unique<World>(mStart, nullptr, file);
    // In the editor, objects move alone, even if others carry them in the game.
    for (const auto& object : mWorld->objects().all())
        if (object->getParent()) {
            // Read before the object leaves its parent, whose transform is part of these values.
            // Set again as local values, they keep the object where it was.
            const Vector2 position = object->getWorldPosition2D(), scale = object->getWorldScale2D();
            const float angle = object->getWorldAngle();
            object->removeFromParent();
            object->setLocalPosition(position);
            object->setLocalScale(scale);
            object->setLocalAngle(angle);
        }
}

void EditedLevel::_match(LevelDocument& document) {
    const char* const kShower = ObjectPlacement::kShowerName;
    if (const InteractiveObject* shower = mWorld->objects().find(kShower))
        document.addOfGame(kShower, shower->getDefinitionFile(), shower->getWorldPosition2D());
    constexpr std::size_t kLongestName = 47;   // longer names of objects are cut off
    const auto& all = mWorld->objects().all();
    // Each search starts behind the last match, so two things with the same name get two different
    // objects. A thing without a match leaves `next` alone.
    std::size_t next = 0;
    for (const LevelDocument::Thing& thing : document.things()) {
        mObjects.push_back(nullptr);
        if (thing.isOfGame) {
            mObjects.back() = mWorld->objects().find(thing.name);
            continue;
        }
        // For a thing that isn't seen, the loop doesn't run, and its null stays.
        for (std::size_t i = next; i < all.size() && document.isSeen(thing); ++i)
            if (thing.name.empty() ? all[i]->getDefinitionFile() == thing.definition
                                   : all[i]->getName() == thing.name.substr(0, kLongestName)) {
                mObjects.back() = all[i].get();
                next = i + 1;
                break;
            }
    }
}

InteractiveObject* EditedLevel::objectOf(int thing) const {
    // A negative index becomes a huge unsigned number, and so gives null, too.
    return std::size_t(thing) < mObjects.size() ? mObjects[std::size_t(thing)] : nullptr;
}

Tessaro::AABB EditedLevel::boxOf(int thing) const {
    const InteractiveObject* object = objectOf(thing);
    if (!object || object->shapes().bounds().valid)
        return object ? object->shapes().bounds() : Tessaro::AABB();
    const ThingPicture picture = ThingPicture::of(object->getDefinitionFile());
    // The picture's size counts cells: one of 4 by 2, with cells of 10, reaches 20 and 10 from the
    // middle.
    const Vector2 place = object->getWorldPosition2D(), half = picture.size * (cellSize() / 2);
    return picture.texture ? Tessaro::AABB(place - half, place + half) : Tessaro::AABB();
}

void EditedLevel::follow(const LevelDocument& document, int thing) const {
    InteractiveObject* object = objectOf(thing);
    if (!object)
        return;
    object->setLocalPosition(document.thing(thing).position);
    // The document has degrees, the object radians.
    object->setLocalAngle(document.thing(thing).angle * Tessaro::kDegree);
    object->refreshShapes(true);
}

int EditedLevel::pick(const LevelDocument& document, Vector2 point) const {
    // Backwards, because bringTo() puts the foremost thing at the end.
    for (int i = int(mObjects.size()) - 1; i >= 0; --i) {
        const InteractiveObject* object = objectOf(i);
        if (!object || !document.isSeen(document.thing(i)))
            continue;
        const ObjectShapes& shapes = object->shapes();
        const int shape = shapes.findContaining(point);
        const bool isOnWind = shape == object->wind().shape();   // the wind doesn't hide what is in it
        // An object with shapes must be hit on one of them. Its box counts only if it has none.
        if (shapes.count() > 0 ? shape >= 0 && !isOnWind : boxOf(i).contains(point))
            return i;
    }
    return -1;
}

}
