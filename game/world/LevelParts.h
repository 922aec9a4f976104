#pragma once

#include "game/ground/Ground.h"
#include "game/world/GroundEdge.h"
#include "game/world/LevelEffects.h"
#include "game/world/LevelFile.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/LevelSounds.h"
#include "game/world/LevelStart.h"
#include "game/world/Spade.h"
#include "game/world/WorldListener.h"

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
    Spade spade{ground.soil, effects, sounds};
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
