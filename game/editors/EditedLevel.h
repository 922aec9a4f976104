#pragma once

#include "game/editors/LevelDocument.h"
#include "game/world/World.h"
#include "game/world/loading/LevelStart.h"

#include <memory>
#include <vector>

namespace Fluvo {

class InteractiveObject;

// Shows a document as the game would build it. Call follow() after a thing was moved or turned, and build()
// after any other change.
class EditedLevel {
public:
    // Builds a level, and returns its document.
    LevelDocument open(const LevelStart& start, const LevelFile& file);
    void build(LevelDocument& document);

    bool isOpen() const { return mWorld != nullptr; }
    World& world() { return *mWorld; }
    const World& world() const { return *mWorld; }
    float cellSize() const { return mWorld->cellSize(); }
    InteractiveObject* objectOf(int thing) const;   // null: it isn't visible
    Tessaro::AABB boxOf(int thing) const;   // of its shapes, or of its picture; not valid if it has neither
    void follow(const LevelDocument& document, int thing) const;
    int pick(const LevelDocument& document, Vector2 point) const;   // -1: nothing

private:
    void _build(const LevelFile& file);
    void _match(LevelDocument& document);

    LevelStart mStart;
    std::unique_ptr<World> mWorld;
    std::vector<InteractiveObject*> mObjects;   // one for each thing; null: it isn't visible
};

}
