#pragma once

#include "game/ground/Ground.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/WorldListener.h"
#include "game/world/effects/LevelEffects.h"
#include "game/world/effects/LevelSounds.h"
#include "game/world/fingers/SoilCutter.h"
#include "game/world/loading/LevelFile.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/painting/GroundEdge.h"

#include <memory>

namespace Fluvo {

// What the classes that run a level share. World owns it.
struct LevelParts {
    static constexpr Vector2 kNowhere = {-1, -1};

    const LevelStart start;
    const LevelFile file;
    WorldListener* const listener;   // null if nothing listens
    Ground ground;
    LevelSounds sounds = {};
    LevelEffects effects = {};
    SoilCutter cutter{ground.soil, effects, sounds};
    LevelObjects objects = {};
    std::unique_ptr<LevelFriend> resident = {};   // null in a level without a friend
    GroundEdge edge = {};                         // above the soil
    AABB camera = ground.field.play;              // what the player sees
    Vector2 focus = kNowhere;                     // the middle of the friend; kNowhere without one

    const LevelRules& rules() const { return file.rules; }
    Character character() const { return file.rules.guest.value_or(start.character); }
    float cellSize() const { return ground.soil.grid().absoluteCellSize().x; }
};

}
