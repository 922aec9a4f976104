#pragma once

#include "game/data/Kinds.h"

#include <string>

namespace Fluvo {
enum ChallengeType : int;
}

namespace Fluvo::GameSettings {

// The icon of a level: that of its challenge, else that of the duck rush, else that of its character. Each
// icon has a version for pause screens.
std::string getLevelIcon(Character character, LevelType type, ChallengeType challenge = {},
                         bool onPauseScreen = false);
std::string getChallengeIcon(ChallengeType challenge, bool onPauseScreen = false);

}
