#include "game/data/Icons.h"

namespace Fluvo::GameSettings {

namespace {

// "%" becomes the kind of screen.
std::string iconFile(std::string name, bool onPauseScreen) {
    name.replace(name.find('%'), 1, onPauseScreen ? "_pause" : "_ingame");
    return "/Fluvo/Textures/" + name + ".png";
}

// By number; some belong to challenges that no level has any more.
const char* const kChallengeIcons[] = {
    "PFD2_UI%_icon_avoidit",    "PFD2_UI%_icon_upsidedown", "PFD2_UI%_icon_avoidit",
    "ui_challenges_Detonator%", "PFD2_UI%_icon_driller",    "ui_icon_grabber%",
    "PFD2_UI%_icon_gueststar",  "PFD2_UI%_icon_melody",     "ui_icon_sponge%",
    "PFD2_UI%_icon_duckswap",   "PFD2_UI%_icon_avoidit",    "PFD2_UI%_icon_oneline",
};

}

std::string getChallengeIcon(ChallengeType challenge, bool onPauseScreen) {
    bool known = challenge >= 0 && challenge < int(std::size(kChallengeIcons));
    return iconFile(kChallengeIcons[known ? challenge : kNoChallenge], onPauseScreen);
}

std::string getLevelIcon(Character character, LevelType type, ChallengeType challenge, bool onPauseScreen) {
    if (challenge != kNoChallenge)
        return getChallengeIcon(challenge, onPauseScreen);
    if (type == kDuckRush)
        return iconFile("PFD2_UI%_icon_duckrush", onPauseScreen);
    return iconFile("PFD2_UI%_icon_" + characterToString(character), onPauseScreen);
}

}
