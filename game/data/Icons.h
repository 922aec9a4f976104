#pragma once

#include "game/data/Kinds.h"

#include <string>

namespace Fluvo {
enum ChallengeType : int;
}

namespace Fluvo::GameSettings {

// The picture that stands for what a level asks: its challenge, else the duck rush, else its character. Pause
// screens have pictures of their own.
std::string getLevelIcon(Character character, LevelType type, ChallengeType challenge = {},
                         bool onPauseScreen = false);
std::string getChallengeIcon(ChallengeType challenge, bool onPauseScreen = false);

}
