/*
 * Translates challenge numbers to and from the texts for titles, statistics and icons, by one
 * table that the functions search. Unknown numbers and missing names fall back to fixed entries,
 * so a lookup always has a result.
 */
#include "game/data/levels/ChallengeType.h"

#include <algorithm>
#include <iterator>

namespace Fluvo {

namespace {

struct Challenge {
    int type;
    const char* icon;
    const char* nameKey = "";
    const char* analytics = "unknown";
};
// No level uses the challenges 3 and 8.
const Challenge kChallenges[] = {
    {kNoChallenge, "PFD2_UI%_icon_avoidit"},
    {kUpsideDown, "PFD2_UI%_icon_upsidedown", "UPSIDEDOWN_NAME", "upsidedown"},
    {3, "ui_challenges_Detonator%"},
    {kDrillFinger, "PFD2_UI%_icon_driller", "DRILLFINGER_NAME", "drillfinger"},
    {kVacuumFinger, "ui_icon_grabber%", "VACUFINGER_NAME", "vacufinger"},
    {kGoalSwap, "PFD2_UI%_icon_gueststar", "GOALSWAP_NAME", "goalswap"},
    {kFerraChallenge, "PFD2_UI%_icon_melody", "FERRACHALLENGE_NAME", "ferra_challenge"},
    {8, "ui_icon_sponge%"},
    {kDuckSwap, "PFD2_UI%_icon_duckswap", "DUCKSWAP_NAME", "duckswap"},
    {kZeroDuck, "PFD2_UI%_icon_avoidit", "ZERODUCK_NAME", "zeroduck"},
    {kOneLine, "PFD2_UI%_icon_oneline", "ONELINE_NAME", "oneline"},
};

const Challenge& find(ChallengeType type) {
    const auto found = std::ranges::find(kChallenges, int(type), &Challenge::type);
    // The entry of kNoChallenge has to stay first, as a number that isn't in the table ends here.
    return found == std::end(kChallenges) ? kChallenges[0] : *found;
}

}

ChallengeType challengeTypeFromNameKey(const std::string& key) {
    if (key == "None")
        return kNoChallenge;
    const auto found = std::ranges::find(kChallenges, key, &Challenge::nameKey);
    // Entries without a name have an empty key, so an empty text would find the first,
    // kNoChallenge; the test makes it kUpsideDown like other unknown keys.
    return found == std::end(kChallenges) || key.empty() ? kUpsideDown : ChallengeType(found->type);
}

std::string challengeTypeToNameKey(ChallengeType challenge) {
    const std::string key = find(challenge).nameKey;
    // kNoChallenge gives "UPSIDEDOWN_NAME", which reads back as kUpsideDown.
    return key.empty() ? find(kUpsideDown).nameKey : key;
}

std::string challengeTypeToAnalyticsName(ChallengeType challenge) { return find(challenge).analytics; }

std::string challengeTypeToIcon(ChallengeType challenge) { return find(challenge).icon; }

}
