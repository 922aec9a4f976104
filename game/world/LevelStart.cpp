/*
 * Copies the global current level into a fresh LevelStart; soil, things, expertId and the other
 * fields not set here keep their defaults.
 */
#include "game/world/LevelStart.h"

#include "game/data/CurrentLevel.h"

namespace Fluvo {

LevelStart LevelStart::current() {
    const GameSettings::CurrentLevel& level = GameSettings::currentLevel();
    LevelStart start;
    start.id = level.id;
    start.location = level.location;
    start.type = level.type;
    start.challenge = level.challenge;
    start.character = level.character;
    start.isExpert = level.isExpert;
    start.isMystery = level.isMystery;
    start.staysUpright = level.introPending;
    return start;
}

}
