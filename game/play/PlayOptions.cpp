#include "game/play/PlayOptions.h"

#include "game/data/CurrentLevel.h"
#include "game/data/LevelInfo.h"
#include "host/Folders.h"

#include <algorithm>

namespace Fluvo {

PlayOptions::PlayOptions(const Tessaro::PropertyList& p)
    : level(p.getString("Level", kTestLevel)), things(p.getString("MetaFile")),
      expertOf(p.getString("NormalLevelID")), description(p.getString("Description")),
      editedFile(p.getString("ActualLevelFile")), hasPresentation(p.getBool("doPresentation")),
      skipsIntro(p.getInt("SkipIntro") == 1), offersPowerups(p.getBool("goPreLevel")),
      showsPowerupTip(p.getBool("showSmartPowerupTip")), isFromEditor(p.keyExists("CameFromEditor")),
      isWatched(p.getInt("JustWatching") == 1), isPerformanceTest(p.getInt("PerformanceTest") == 1),
      playCost(p.getFloat("finalPlayCost")), hasExtendedEnergy(p.getBool("isExtendedEnergy")) {
    if (things.size() < 2)
        things.clear();
}

LevelStart PlayOptions::makeStart(bool isRetry) const {
    LevelStart start = LevelStart::current();
    start.soil = level;
    start.things = things;
    start.expertId = expertOf;
    start.isInEditor = isFromEditor;
    start.hasPresentation = hasPresentation && !isRetry;
    const auto& current = GameSettings::currentLevel();
    start.hasCollectibles = !current.isMystery && !current.isExpert &&
                            (!GameSettings::levelExists(current.id) ||
                             GameSettings::hasLostThings(current.location, current.order));
    return start;
}

Tessaro::PropertyList PlayOptions::describeLevel() const {
    const auto& current = GameSettings::currentLevel();
    return {{"levelName", current.name},           {"levelOrder", current.order},
            {"levelType", int(current.type)},      {"challengeType", int(current.challenge)},
            {"storyline", int(current.character)}, {"description", description}};
}

// Challenges, mystery ducks and nights have hints of their own.
std::string PlayOptions::getHintsPath() const {
    const auto& current = GameSettings::currentLevel();
    const std::string& file = isFromEditor && !editedFile.empty() ? editedFile
                              : things.empty()                    ? level
                                                                  : things;
    std::string base = file.substr(0, file.rfind('.'));
    if (current.type == kChallengeLevel) {
        base = file.substr(0, file.rfind('/') + 1) + current.id;
        if (current.isExpert)
            base.erase(std::min(base.rfind('_'), base.size()));
    } else if (current.isMystery) {
        base += "_Myst";
    } else if (current.isExpert) {
        base += "_Night";
    }
    return (isFromEditor ? Host::folders().documents + "/" : "") + base + "_hints.xml";
}

}
