/*
 * Turns a level's description into what a World needs to start it. Fields that aren't set here
 * keep their defaults, such as the presentation, which is on, and the editor, which is off.
 */
#include "game/world/loading/LevelStart.h"

#include "engine/core/StringHelper.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/levels/LevelInfo.h"

namespace Fluvo {

LevelStart LevelStart::of(const LevelDescription& level) {
    LevelStart start;
    start.soil = level.soil;
    start.things = level.things;
    start.id = level.id;
    start.expertId = level.isExpert() ? level.choice.id : "";
    start.location = level.location;
    start.type = level.type;
    start.challenge = level.challenge;
    start.character = level.character;
    start.isExpert = level.isExpert();
    start.isMystery = level.isMystery();
    // A level of order 0 needs no lost things to qualify; the others do.
    start.hasCollectibles = !level.isMystery() && !level.isExpert() &&
                            (level.order == 0 || GameSettings::hasLostThings(level.location, level.order));
    return start;
}

std::string LevelStart::getThingsFile() const {
    return things.empty() ? Tessaro::StringHelper::changeExtension(soil, ".xml") : things;
}

}
