#pragma once

#include "engine/render/SpriteBatch.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/WidgetListener.h"
#include "engine/ui/WidgetManager.h"
#include "tests/driver/Json.h"

#include <map>

// Shows a layout and remembers what its widgets report. What a screen of the game would set up, it does by
// rule: the children of a scrolling widget are what it scrolls, clocks are wound, counters count their taps,
// bars show what the last slider said, and characters stand at a quarter of their size.
class LayoutScreen final : public Tessaro::GameScreen, Tessaro::WidgetListener {
public:
    static constexpr int kId = 1;

    LayoutScreen() : GameScreen(kId) {}

    Json getReports() const;   // the last one of each widget, by id

    void loadPropertyList(const Tessaro::PropertyList& properties) override;
    void enter() override {}
    void exit() override {}
    void update(bool, float dt) override { mWidgets.update(dt); }
    void draw(int pass) override;
    void touchDown(int finger, Tessaro::Vector2 place) override { mWidgets.touchDown(finger, place); }
    void touchMoved(int finger, Tessaro::Vector2 place, Tessaro::Vector2 previous) override {
        mWidgets.touchMoved(finger, place, previous);
    }
    void touchUp(int finger, Tessaro::Vector2 place) override { mWidgets.touchUp(finger, place); }
    Tessaro::WidgetManager* getWidgetManager() override { return &mWidgets; }

private:
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Tessaro::Widget& widget) override;
    GameScreen* getScreen() override { return this; }
    void _setUp(Tessaro::Widget& widget);

    Tessaro::WidgetManager mWidgets{this};
    Tessaro::SpriteBatch mBatch;
    struct Report {
        Tessaro::WidgetUpdateRecord last;
        int count = 0;
    };
    std::map<int, Report> mReports;
};
