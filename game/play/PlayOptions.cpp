/*
 * Reads the options of a play from a property list, once, when they are constructed. The options
 * stored as integers are on only if they are exactly 1.
 */
#include "game/play/PlayOptions.h"

namespace Fluvo {

PlayOptions::PlayOptions(const Tessaro::PropertyList& p)
    : hasPresentation(p.getBool("doPresentation")), skipsIntro(p.getInt("SkipIntro") == 1),
      hasSeenEntrance(p.getBool("HasSeenEntrance")), offersPowerups(p.getBool("goPreLevel")),
      showsPowerupTip(p.getBool("showSmartPowerupTip")), isWatched(p.getInt("JustWatching") == 1),
      isPerformanceTest(p.getInt("PerformanceTest") == 1), playCost(p.getFloat("finalPlayCost")),
      hasExtendedEnergy(p.getBool("isExtendedEnergy")) {}

}
