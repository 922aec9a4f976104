#pragma once

#include "game/ui/ResizablePopupScreen.h"
#include "tests/driver/Json.h"

#include <map>

// Shows a layout, runs its scripts and remembers what its widgets report. What a screen of the game would set
// up, it does by rule: the children of a scrolling widget are what it scrolls, clocks are wound, counters
// count their taps, bars show what the last slider said, and characters stand at a quarter of their size.
class LayoutScreen final : public Fluvo::ResizablePopupScreen {
public:
    static constexpr int kId = 1;

    LayoutScreen() : ResizablePopupScreen(kId) {}

    Json getReports() const;   // the last one of each widget, by id

    void loadPropertyList(const Tessaro::PropertyList& properties) override;
    void enter() override {}

private:
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Tessaro::Widget& widget) override;
    void _setUp(Tessaro::Widget& widget);

    struct Report {
        Tessaro::WidgetUpdateRecord last;
        int count = 0;
    };
    std::map<int, Report> mReports;
};
