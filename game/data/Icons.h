#pragma once

#include "game/data/Kinds.h"

#include <string>

namespace Fluvo {
enum ChallengeType : int;
}

namespace Fluvo::GameSettings {

// The icon for what a level asks of the player: its challenge, else the duck rush, else its character. Pause
// screens have icons of their own.
std::string getLevelIcon(Character character, LevelType type, ChallengeType challenge = {},
                         bool onPauseScreen = false);
std::string getChallengeIcon(ChallengeType challenge, bool onPauseScreen = false);

}
