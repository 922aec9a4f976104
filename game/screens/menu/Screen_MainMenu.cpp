#include "game/screens/menu/Screen_MainMenu.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/render/FontManager.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "game/flow/Navigation.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"

using namespace Tessaro;

namespace Fluvo {
namespace {

constexpr float kTraceSeconds = 1.5f;
constexpr float kFingerWidth = 44;

}

Screen_MainMenu::Screen_MainMenu() : GameScreen(kScreenMainMenu) {}

void Screen_MainMenu::enter() {
    mPicture = TextureManager::getManager()->getTexture("/Fluvo/Textures/PFD2_Pattern_Gubbo_Dirt.webp");
}

void Screen_MainMenu::update(bool, float dt) {
    StartSteps::runNext();
    for (Stroke& stroke : mTrace)
        stroke.age += dt;
    while (!mTrace.empty() && mTrace.front().age > kTraceSeconds)
        mTrace.pop_front();
}

void Screen_MainMenu::draw(int pass) {
    if (pass == 0)
        return;
    const Vector2 size = screenMetrics().size;
    useScreenProjection();
    mBatch.start(BatchMode::InOrder);
    mBatch.drawQuad(mPicture, {.centre = size / 2, .size = {size.y, size.y}});
    for (const Stroke& stroke : mTrace) {
        const Color color = faded({60, 160, 220, 255}, 1 - stroke.age / kTraceSeconds);
        mBatch.drawLine(stroke.from, stroke.to, kFingerWidth, color);
        mBatch.drawCircle(stroke.to, kFingerWidth / 2, color);
    }
    mBatch.drawString(FontManager::getInstancePtr()->getFont("outlined"), "Puddlefind",
                      {size.x / 2, size.y * 0.2f}, {.align = Align::Centre, .scale = 3});
    mBatch.flush();
}

void Screen_MainMenu::back() {
    constexpr int kQuitQuestion = 7, kYesOrNo = 1;
    ScreenSettings::goDialogue({{"ID", kQuitQuestion},
                                {"DialogueType", kYesOrNo},
                                {"Header", TextManager::getString("ARE_YOU_SURE_BASIC")},
                                {"Body", TextManager::getString("QUIT_APP")}});
}

void Screen_MainMenu::touchDown(int finger, Vector2 position) { touchMoved(finger, position, position); }

void Screen_MainMenu::touchMoved(int, Vector2 position, Vector2 previous) {
    mTrace.push_back({previous, position, 0});
}

}
