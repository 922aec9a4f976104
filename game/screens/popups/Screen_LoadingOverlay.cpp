/*
 * Passes the screen's id on; enter only loads the layout.
 */
#include "game/screens/popups/Screen_LoadingOverlay.h"

#include "game/ui/ScreenIds.h"

namespace Fluvo {

Screen_LoadingOverlay::Screen_LoadingOverlay() : WidgetScreen(kScreenLoadingOverlay) {}

}
