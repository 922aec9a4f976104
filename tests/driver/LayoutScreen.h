#pragma once

#include "game/ui/ResizablePopupScreen.h"
#include "publisher/base/PellValue.h"

#include <map>

// Shows a layout, runs its scripts and remembers what its widgets report. Instead of the code that each
// screen of the game has, simple rules set up the widgets: scrolling widgets scroll their children, clocks
// run, counters count their taps, bars show the value of the last slider, and characters have a quarter of
// their size.
class LayoutScreen final : public Fluvo::ResizablePopupScreen {
public:
    static constexpr int kId = 1;

    LayoutScreen() : ResizablePopupScreen(kId) {}

    PellFields getReports() const;   // the last report of each widget, by id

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
