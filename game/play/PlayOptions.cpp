#include "game/play/PlayOptions.h"

namespace Fluvo {

PlayOptions::PlayOptions(const Tessaro::PropertyList& p)
    : level(p.getString("Level", level)), things(p.getString("MetaFile")),
      expertOf(p.getString("NormalLevelID")), description(p.getString("Description")),
      editedFile(p.getString("ActualLevelFile")), hasPresentation(p.getBool("doPresentation")),
      skipsIntro(p.getInt("SkipIntro") == 1), offersPowerups(p.getBool("goPreLevel")),
      showsPowerupTip(p.getBool("showSmartPowerupTip")), isFromEditor(p.keyExists("CameFromEditor")),
      isWatched(p.getInt("JustWatching") == 1), isPerformanceTest(p.getInt("PerformanceTest") == 1),
      playCost(p.getFloat("finalPlayCost")), hasExtendedEnergy(p.getBool("isExtendedEnergy")) {
    if (things.size() < 2)
        things.clear();
}

}
