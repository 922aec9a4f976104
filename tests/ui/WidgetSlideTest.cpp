/*
 * Checks a slide of widgets by moving it along in steps of 0.05 and noting how far up and down one
 * widget travels. Two screens come from a single template; a loader hands out their makers, and
 * the screen manager, which is static and shared, runs the transition. The first pass replaces
 * screen 500 by 501, the second slides 501 out and in again.
 */
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Group.h"

#include <gtest/gtest.h>

using namespace Tessaro;

namespace {

class OneWidget : public GameScreen {
public:
    using GameScreen::GameScreen;
    void enter() override {
        widgets.addWidget(std::make_unique<Widget_Group>(1, Vector2(100, 100), Vector2(50, 50)));
    }
    void exit() override {}
    void update(bool, float dt) override { widgets.update(dt); }
    void draw(int) override {}
    WidgetManager* getWidgetManager() override { return &widgets; }

    WidgetManager widgets;
};

template <int id> std::unique_ptr<GameScreen> make() { return std::make_unique<OneWidget>(id); }

// Asks for the top screen anew at each call, so the same loop measures the old widget first and
// the new one after the swap.
float height() { return ScreenManager::peekTop()->getWidgetManager()->getWidget(1)->getWorldPosition2D().y; }

}

TEST(WidgetSlide, MovesOldWidgetsOutAndNewOnesIn) {
    ScreenManager::addScreenLoader(
        [](int id) -> ScreenManager::ScreenMaker { return id == 500 ? make<500> : make<501>; }, 50);
    ScreenManager::pushScreen(500);
    ScreenManager::commitScreenChanges();
    ScreenManager::update(0);

    for (bool changes : {true, false}) {
        if (changes) {
            ScreenManager::popAllScreens();
            ScreenManager::pushScreen(501);
        }
        ScreenManager::startTransition(ScreenTransition::kWidgetSlide, {{"slideDirection", Vector2(0, -1)}},
                                       1);
        // Both start at 0, so reaching -1000 and 1000 needs real travel beyond the resting place
        // at 100.
        float highest = 0, lowest = 0;
        while (ScreenManager::isTransitionActive()) {
            ScreenManager::update(0.05f);
            highest = std::min(highest, height());
            lowest = std::max(lowest, height());
        }
        EXPECT_LT(highest, -1000) << "out at the top";
        EXPECT_GT(lowest, 1000) << "in from below";
        EXPECT_NEAR(height(), 100, 0.01f);
    }
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), 501);
    ScreenManager::shutDown();
}
