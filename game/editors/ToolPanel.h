#pragma once

#include "engine/ui/WidgetManager.h"

namespace Fluvo {

// The panel of the level editor. Two arrows move it up and down by one row of tools. At each end, one arrow
// disappears.
class ToolPanel {
public:
    explicit ToolPanel(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    enum { kUp = 3, kDown = 4 };
    void layoutLoaded();
    void slide(int direction);   // 1 up, -1 down; ignored at the ends, and during a slide
    void update(float dt);

private:
    enum { kPanel = 9, kUpperTool = 10, kLowerTool = 20 };
    static constexpr int kLastRow = 3;

    Tessaro::WidgetManager& mWidgets;
    float mRowHeight = 0;   // pixels
    float mTimeLeft = 0;
    int mRow = 1;
    int mDirection = 1;
};

}
