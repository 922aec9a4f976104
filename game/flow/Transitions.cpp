#include "game/flow/Transitions.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/VoiceOverManager.h"

#include <algorithm>

namespace Fluvo::ScreenSettings {

using Tessaro::Color;
using Tessaro::PropertyList;
using Tessaro::ScreenManager;
using Tessaro::ScreenTransition;
using Tessaro::Vector2;

namespace {

constexpr Color kInk(44, 23, 20);   // never black, which would tear a hole
constexpr Color kBark(59, 34, 25);
constexpr Color kCream(252, 236, 206);

void addLoadingText(PropertyList& properties, bool withText, Color words = kCream) {
    properties.setValueForKey("pauseLength", 0);
    properties.setValueForKey("color", kInk);
    if (!withText)
        return;
    float wide = std::clamp((Tessaro::screenMetrics().size.x - 320) / 448, 0.0f, 1.0f);
    properties.setValueForKey("fontName", "normal");
    properties.setValueForKey("fontColor", words);
    properties.setValueForKey("fontText", Tessaro::TextManager::getString("LOADING"));
    properties.setValueForKey("fontPosition", Vector2(0.5f, 0.8f));
    properties.setValueForKey("fontScale", 0.5f + 0.5f * wide);
}

}

void startFade(bool withLoadingText, float seconds) {
    VoiceOverManager::getInstancePtr()->stop();
    PropertyList properties;
    addLoadingText(properties, withLoadingText);
    ScreenManager::startTransition(ScreenTransition::kFade, properties, seconds);
}

void startWaterWipe(bool withLoadingText) {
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
    addLoadingText(properties, withLoadingText, kBark);
    ScreenManager::startTransition(ScreenTransition::kWipe, properties, 2);
}

void startSlides(PropertyList properties, int firstType) {
    addLoadingText(properties, true);
    properties.setValueForKey("numScreensInStack", 1);
    if (firstType == kNoTransition)
        return ScreenManager::startTransition(ScreenTransition::kWidgetSlide, properties, 1);
    ScreenManager::startTransitions({firstType, ScreenTransition::kWidgetSlide}, properties, 1);
}

void startIris() {
    VoiceOverManager::getInstancePtr()->stop();
    PropertyList properties;
    addLoadingText(properties, true);
    ScreenManager::startTransition(ScreenTransition::kIris, properties, 0.5f);
}

}
