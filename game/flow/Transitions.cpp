/*
 * Fills in the cover of a ScreenChange, that is its transition types, parameters and duration, and
 * hands the change to ScreenManager. Each start function replaces a cover that the caller has set
 * and returns the result of ScreenManager::change(). addLoadingText() supplies the parameters that
 * they share. startFade() and startIris() also stop the voices before they attempt the change, so
 * the voices fall silent even if it is refused.
 */
#include "game/flow/Transitions.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/VoiceOverManager.h"

#include <algorithm>

namespace Fluvo::ScreenSettings {

using Tessaro::Color;
namespace Inks = Tessaro::Inks;
using Tessaro::PropertyList;
using Tessaro::ScreenChange;
using Tessaro::ScreenManager;
using Tessaro::ScreenTransition;
using Tessaro::Vector2;

namespace {

void addLoadingText(PropertyList& properties, bool withText, Color words = Inks::kCream) {
    // The pause and the colour are set with or without the text, so the callers needn't set them;
    // the font entries are left out if there is no text.
    properties.setValueForKey("pauseLength", 0);
    properties.setValueForKey("color", Inks::kDark);
    if (!withText)
        return;
    // 0 on screens up to 320 wide and 1 from 768 on. A width of 544 gives 0.5, so the text gets
    // the scale 0.75.
    float wide = std::clamp((Tessaro::screenMetrics().size.x - 320) / 448, 0.0f, 1.0f);
    properties.setValueForKey("fontName", "normal");
    properties.setValueForKey("fontColor", words);
    properties.setValueForKey("fontText", Tessaro::TextManager::getString("LOADING"));
    properties.setValueForKey("fontPosition", Vector2(0.5f, 0.8f));
    properties.setValueForKey("fontScale", 0.5f + 0.5f * wide);
}

}

bool startFade(bool withLoadingText, float seconds, ScreenChange change) {
    VoiceOverManager::getInstancePtr()->stop();
    // The parameters start empty and are filled in place by the next call, which must therefore
    // come before the change is moved away.
    change.cover = {{ScreenTransition::kFade}, {}, seconds};
    addLoadingText(change.cover.parameters, withLoadingText);
    return ScreenManager::change(std::move(change));
}

// Unlike startFade() and startIris(), this doesn't stop the voice that is playing.
bool startWaterWipe(bool withLoadingText, ScreenChange change) {
    PropertyList properties = {{"wipeDirection", 2},
                               {"wipeDirectionOut", 3},
                               {"wipeUpSfx", "/Fluvo/Audio/UI/pfd2_WaterWipe_Up_sfx_01.wav"},
                               {"wipeDownSfx", "/Fluvo/Audio/UI/pfd2_WaterWipe_Down_sfx_01.wav"},
                               {"wipeTextureName", "/Fluvo/Textures/PFD2_global_transition_wipe.webp"},
                               {"wipeCapTextureName", "/Fluvo/Textures/PFD2_global_transition_wipe_top.webp"},
                               {"wipeScrollUVs", Vector2(1, 0)},
                               {"wipeSpawnParticles", true},
                               {"particleTextureName1", "/Fluvo/Textures/part_waterwipe_bubble1.png"},
                               {"particleTextureName2", "/Fluvo/Textures/part_waterwipe_bubble2.png"}};
    addLoadingText(properties, withLoadingText, Inks::kBark);
    change.cover = {{ScreenTransition::kWipe}, properties, kWipeSeconds};
    return ScreenManager::change(std::move(change));
}

bool startIris(ScreenChange change) {
    VoiceOverManager::getInstancePtr()->stop();
    change.cover = {{ScreenTransition::kIris}, {}, kFadeSeconds};
    addLoadingText(change.cover.parameters, true);
    return ScreenManager::change(std::move(change));
}

bool startSlides(PropertyList properties, int firstType, ScreenChange change) {
    addLoadingText(properties, true);
    properties.setValueForKey("numScreensInStack", 1);
    change.cover = {{ScreenTransition::kWidgetSlide}, properties, kSlideSeconds};
    // The types run in their order, so the extra one goes to the front. With kNoTransition the
    // slide remains the single type.
    if (firstType != kNoTransition)
        change.cover.types.insert(change.cover.types.begin(), firstType);
    return ScreenManager::change(std::move(change));
}

}
