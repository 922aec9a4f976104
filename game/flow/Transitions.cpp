#include "game/flow/Transitions.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/VoiceOverManager.h"

#include <algorithm>

namespace Fluvo::ScreenSettings {

using Tessaro::Color;
using Tessaro::PropertyList;
using Tessaro::ScreenChange;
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

bool startFade(bool withLoadingText, float seconds, ScreenChange change) {
    VoiceOverManager::getInstancePtr()->stop();
    change.cover = {{ScreenTransition::kFade}, {}, seconds};
    addLoadingText(change.cover.parameters, withLoadingText);
    return ScreenManager::change(std::move(change));
}

bool startWaterWipe(bool withLoadingText, ScreenChange change) {
    constexpr float kSeconds = 2;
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
    change.cover = {{ScreenTransition::kWipe}, properties, kSeconds};
    return ScreenManager::change(std::move(change));
}

bool startIris(ScreenChange change) {
    VoiceOverManager::getInstancePtr()->stop();
    change.cover = {{ScreenTransition::kIris}, {}, 0.5f};
    addLoadingText(change.cover.parameters, true);
    return ScreenManager::change(std::move(change));
}

bool startSlides(PropertyList properties, int firstType, ScreenChange change) {
    addLoadingText(properties, true);
    properties.setValueForKey("numScreensInStack", 1);
    change.cover = {{ScreenTransition::kWidgetSlide}, properties, 1};
    if (firstType != kNoTransition)
        change.cover.types.insert(change.cover.types.begin(), firstType);
    return ScreenManager::change(std::move(change));
}

}
