/*
 * Owns the objects of a level and steps them. Ducks are also noted in two further lists, whose
 * pointers turn null once the duck is destroyed. Parents are found by name, so linkParents() can
 * only attach to what has been added by then. An object that asks for its removal during a step
 * stays until the whole step is done.
 */
#include "game/world/LevelObjects.h"

#include "engine/core/Trigonometry.h"

#include <algorithm>

namespace Fluvo {

namespace {

// Detaches an object from its parent without moving it.
void putDown(InteractiveObject& object) {
    // Read before the object leaves its parent: without one, local values are world values, so
    // writing these back keeps it in place.
    const Vector2 position = object.getWorldPosition2D(), scale = object.getWorldScale2D();
    const float angle = object.getWorldAngle();
    object.removeFromParent();
    object.setLocalPosition(position);
    object.setLocalScale(scale);
    object.setLocalAngle(angle);
}

// Two objects that carry each other would cause an endless loop.
bool isCarriedBy(const Tessaro::Node& node, const Tessaro::Node* carrier) {
    const Tessaro::Node* above = &node;
    while (above && above != carrier)
        above = above->getParent();
    return above != nullptr;
}

}

InteractiveObject& LevelObjects::add(std::unique_ptr<InteractiveObject> object) {
    if (auto* duck = dynamic_cast<StarSeed*>(object.get())) {
        mDucks.push_back(duck);
        if (duck->getKind() != StarSeed::Normal && duck->getKind() != StarSeed::Note)
            mSpecialDucks.push_back(duck);
    }
    mObjects.push_back(std::move(object));
    return *mObjects.back();
}

void LevelObjects::remove(InteractiveObject& object) {
    // Children are put down and the others told while the object still exists. The erasure below
    // destroys it, and the reference is dead from then on.
    for (const auto& other : mObjects) {
        if (other->getParent() == &object)
            putDown(*other);
        if (other.get() != &object)
            other->objectRemoved(object);
    }
    const auto found = std::find_if(mObjects.begin(), mObjects.end(),
                                    [&](const auto& other) { return other.get() == &object; });
    if (found != mObjects.end())
        mObjects.erase(found);
}

void LevelObjects::clear() {
    while (!mObjects.empty())
        remove(*mObjects.back());
}

InteractiveObject* LevelObjects::find(const std::string& name) const {
    const auto found = std::find_if(mObjects.rbegin(), mObjects.rend(),
                                    [&](const auto& object) { return object->getName() == name; });
    return found == mObjects.rend() ? nullptr : found->get();
}

void LevelObjects::linkParents() {
    for (const auto& child : mObjects) {
        const auto parent = std::find_if(mObjects.begin(), mObjects.end(), [&](const auto& object) {
            return object != child && object->getName() == child->getParentName();
        });
        if (child->getParentName().empty() || parent == mObjects.end() || isCarriedBy(**parent, child.get()))
            continue;
        const float angle = (*parent)->getWorldAngle();
        const Vector2 scale = (*parent)->getWorldScale2D();
        // The offset is turned back into the parent's own axes. With a parent at (10, 0), scale 2
        // and a quarter turn (c = 0, s = 1), a child at (10, 4) is (0, 2) away and gets the local
        // position (2, 0).
        const Vector2 away = (child->getWorldPosition2D() - (*parent)->getWorldPosition2D()) / scale;
        const float c = Tessaro::cosine(angle), s = Tessaro::sine(angle);
        const float childAngle = child->getWorldAngle();
        const Vector2 childScale = child->getWorldScale2D();
        (*parent)->addChild(child.get());
        child->setLocalPosition(Vector2(away.x * c + away.y * s, away.y * c - away.x * s));
        child->setLocalAngle(childAngle - angle);
        child->setLocalScale(childScale / scale);
    }
}

void LevelObjects::setAllDucksFlag(bool accepts) {
    for (const auto& duck : mDucks)
        if (duck)
            duck->setAcceptsParticles(accepts);
}

void LevelObjects::setDuckFlag(bool isFillVisible, int index) {
    // Ducks that are gone keep their slots, so index 2 means the third duck added even after the
    // first has left.
    for (int i = 0; i < int(mDucks.size()); ++i)
        if (const auto& duck = mDucks[std::size_t(i)]; duck && (index == -1 || index == i))
            duck->setFillVisible(isFillVisible);
}

void LevelObjects::update(float dt) {
    for (std::size_t i = 0; i < mObjects.size(); ++i)
        mObjects[i]->update(dt);
    // Backwards, because a removal only shifts objects that have been looked at already. The check
    // of the size covers a removal that takes more than one object along.
    for (std::size_t i = mObjects.size(); i-- > 0;)
        if (i < mObjects.size() && mObjects[i]->isRemovalRequested())
            remove(*mObjects[i]);
}

}
