/*
 * Plays the animations of one skeleton actor at a time, picked with buttons from a fixed table.
 * Entering the screen looks for the first actor that has a file. A change of actor replaces the
 * whole object and then steps to an animation, so actor and name label change together. If the
 * layout can't be loaded, no actor is made, and update and draw allow for that.
 */
#include "game/screens/developer/Screen_AnimationTest.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/render/Projection.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_Toggle.h"
#include "game/flow/Navigation.h"
#include "game/ui/ScreenIds.h"

#include <iterator>
#include <string>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kNext = 0,
    kPrevious = 1,
    kBack = 2,
    kRepeats = 3,
    kCrossFades = 4,
    kName = 5,
    kNextAgain = 6,
    kHold = 7,
    kPreviousActor = 8,
    kNextActor = 9
};
constexpr int kActorLayer = 9;   // widgets of higher layers are drawn over the actor
constexpr int kMusic = 1;

struct Actor {
    const char* skeleton;
    const char* animations;
};
// Actors whose files don't exist are skipped.
constexpr Actor kActors[] = {
    {"Gubbo_gubbo_bind-P", "Gubbo_Gubbo"},
    {"Grumbo_grumbo_bind-P", "Grumbo_Grumbo"},
    {"Ferra_ferra_rig-P", "Ferra_Ferra"},
    {"MainMenu_gubbo", "MainMenu_MainMenu"},
    {"MainMenu_grumbo", "MainMenu_MainMenu"},
    {"MainMenu_ferra", "MainMenu_MainMenu"},
    {"DuckRush_Gbbo_gubbo", "DuckRush_Gbbo_DuckRush_Gbbo"},
    {"LocationsGubbo_gubbo_bind_map-P", "LocationsGubbo_LocationsGubbo"},
    {"LocationsGrumbo_grumbo_bind_map-P", "LocationsGrumbo_LocationsGrumbo"},
    {"LocationsFerra_ferra_rig_map-P", "LocationsFerra_LocationsFerra"},
    {"MapMinigate_mini_gate_wood", "MapMinigate_MapMinigate"},
    {"Map4bayou_loc4_Bayou_Skeleton-P", "Map4bayou_Map4bayou"},
    {"main_menu_idle_gubbo", "main_menu_idle_main_menu_idle"},
    {"PFD2_map_1_sewer_map_skeleton", "PFD2_map_1_sewer_PFD2_map_1_sewer"},
    {"PFD_map_2_soap_map_2_skeleton", "PFD_map_2_soap_PFD_map_2_soap"},
    {"PFD_map_3_beach_map_3_skeleton", "PFD_map_3_beach_PFD_map_3_beach"},
    {"gubbo_locations_gubbo_bind_map-P", "gubbo_locations_gubbo_locations"},
    {"ferra_locations_ferra_rig_map-P", "ferra_locations_ferra_locations"},
    {"grumbo_location_grumbo_bind_map-P", "grumbo_location_grumbo_location"},
    {"fireflies_PFD2_firefly_whole-P", "fireflies_fireflies"},
    {"Mistery_Duck_Pres_MysteryDuck-P-P", "Mistery_Duck_Pres_Mistery_Duck_Pres"},
};
constexpr int kActorCount = int(std::size(kActors));

std::string skeletonOf(int actor) {
    return std::string("/Fluvo/Skeletons/") + kActors[actor].skeleton + ".skeleton";
}

}

Screen_AnimationTest::Screen_AnimationTest() : WidgetScreen(kScreenAnimationTest) {}
Screen_AnimationTest::~Screen_AnimationTest() = default;

void Screen_AnimationTest::enter() {
    SoundManager::getInstancePtr()->playMusic(kMusic);
    if (loadLayout("/Fluvo/Data/SN_AnimationTest.xml"))
        _showActor(0);
}

// A step of 0 tries the current actor first. Adding kActorCount before the remainder keeps the
// index from going negative: from 0 with step -1, (0 - 1 + 21) % 21 is 20, the last entry. The
// loop makes at most one round, so it ends even if no file exists.
void Screen_AnimationTest::_showActor(int step) {
    for (int tried = 0; tried < kActorCount; ++tried) {
        mShown = (mShown + step + kActorCount) % kActorCount;
        if (FileManager::getInstancePtr()->fileExists(skeletonOf(mShown)))
            break;
        // The search goes on in the same direction past missing files. A step of 0 has to become 1
        // here, or the same entry would be tried again.
        step = step < 0 ? -1 : 1;
    }
    mActor = std::make_unique<SkeletonActor>();
    mActor->load("Actor" + std::to_string(mShown), skeletonOf(mShown),
                 std::string("/Fluvo/Animations/") + kActors[mShown].animations + ".xml");
    // Actors are drawn for a small screen and a y axis that points up, so they must be scaled and flipped.
    const Vector2 screen = screenMetrics().size;
    // The factor grows with the screen's diagonal: 1024 by 768 has a length of 1280, which gives a
    // scale of about 1.15.
    const float scale = screen.length() * 0.0009f;
    mActor->setScene(screen * Vector2(0.5f, 0.55f), {}, {scale, -scale}, true);
    // The new actor hasn't been told to play anything yet. This starts an animation and fills in
    // the name.
    _stepAnimation(true);
}

void Screen_AnimationTest::_stepAnimation(bool forward) {
    // The toggles are read here and have no branch in buttonPressed, so a change takes effect with
    // the next animation that is started, not with the current one.
    const ActorPlay how = {.mode = mWidgets.neededWidget<Widget_Toggle>(kRepeats).isOn() ? ActorPlay::kRepeat
                                                                                         : ActorPlay::kOnce,
                           .loops = -1,
                           .crossFade = mWidgets.neededWidget<Widget_Toggle>(kCrossFades).isOn()};
    const std::string name = mActor->stepAnimation(forward, how);
    mWidgets.neededWidget<Widget_Label>(kName).setText(std::string(kActors[mShown].skeleton) + "\n" + name);
}

void Screen_AnimationTest::buttonPressed(int id) {
    if (id == kNext || id == kPrevious || id == kNextAgain)
        _stepAnimation(id != kPrevious);
    else if (id == kPreviousActor || id == kNextActor)
        _showActor(id == kNextActor ? 1 : -1);
    else if (id == kHold)
        mIsHeld = !mIsHeld;
    else if (id == kBack)
        back();
}

void Screen_AnimationTest::update(bool isTop, float dt) {
    // Holding freezes the actor alone. The widgets are still updated below.
    if (mActor && !mIsHeld)
        mActor->update(dt);
    WidgetScreen::update(isTop, dt);
}

void Screen_AnimationTest::draw(int pass) {
    if (pass == 0)
        return;
    useScreenProjection();
    mBatch.start();
    // The order decides what covers what: first layers 0 to 9, then the actor, then the layers
    // from 10 up.
    mWidgets.drawLayers(mBatch, 0, kActorLayer);
    if (mActor)
        mActor->draw(mBatch);
    mWidgets.drawLayers(mBatch, kActorLayer + 1, -1);
    mBatch.flush();
}

void Screen_AnimationTest::back() {
    // Just the first call leaves the screen; further ones, such as a second press while it closes,
    // do nothing.
    if (!std::exchange(mClosing, true))
        ScreenSettings::goMainMenu();
}

}
