/*
 * Keeps one program-wide flag that addTo() reads at the moment of the call, so a later show()
 * doesn't reach widget managers set up before.
 */
#include "game/ui/FingerDot.h"

#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetManager.h"

namespace Fluvo::FingerDot {

namespace {

bool sIsShown = false;

}

void show(bool isShown) { sIsShown = isShown; }
bool isShown() { return sIsShown; }

void addTo(Tessaro::WidgetManager& widgets) {
    if (sIsShown)
        widgets.showFingers(
            Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/PFD2_UI_dot_chosen.webp"));
}

}
