/*
 * Builds the path of the picture that stands for a level. A challenge's icon wins over the level
 * type's, and that over the character's; every choice ends in iconFile.
 */
#include "game/data/Icons.h"

#include "game/data/levels/ChallengeType.h"

namespace Fluvo::GameSettings {

namespace {

// Replaces "%" by the kind of screen.
std::string iconFile(std::string name, bool onPauseScreen) {
    // The name must contain a "%", or replace throws std::out_of_range. "PFD2_UI%_icon_duckrush"
    // becomes "PFD2_UI_pause_icon_duckrush" on a pause screen.
    name.replace(name.find('%'), 1, onPauseScreen ? "_pause" : "_ingame");
    return "/Fluvo/Textures/" + name + ".png";
}

}

std::string getChallengeIcon(ChallengeType challenge, bool onPauseScreen) {
    return iconFile(challengeTypeToIcon(challenge), onPauseScreen);
}

std::string getLevelIcon(Character character, LevelType type, ChallengeType challenge, bool onPauseScreen) {
    if (challenge != kNoChallenge)
        return getChallengeIcon(challenge, onPauseScreen);
    if (type == kDuckRush)
        return iconFile("PFD2_UI%_icon_duckrush", onPauseScreen);
    return iconFile("PFD2_UI%_icon_" + characterToString(character), onPauseScreen);
}

}
