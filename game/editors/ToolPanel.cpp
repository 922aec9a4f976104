/*
 * Moves the panel by one row over kSeconds and fades the arrow that an end of the range makes
 * useless. slide() only records the move, and update() carries it out frame by frame.
 * layoutLoaded() has to run first, because the row height stays 0 until then and the panel
 * wouldn't move.
 */
#include "game/editors/ToolPanel.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::Widget;

namespace {

constexpr float kSeconds = 0.15f;   // duration of a slide

}

void ToolPanel::layoutLoaded() {
    const Widget* upper = mWidgets.getWidget(kUpperTool);
    const Widget* lower = mWidgets.getWidget(kLowerTool);
    if (upper && lower)
        mRowHeight = lower->getWorldPosition2D().y - upper->getWorldPosition2D().y;
}

void ToolPanel::slide(int direction) {
    const int row = mRow + direction;
    if (mTimeLeft > 0 || row < 0 || row > kLastRow)
        return;
    mRow = row;
    mDirection = direction;
    mTimeLeft = kSeconds;
}

void ToolPanel::update(float dt) {
    Widget* panel = mWidgets.getWidget(kPanel);
    if (mTimeLeft <= 0 || !panel)
        return;
    const float before = mTimeLeft;
    mTimeLeft = std::max(mTimeLeft - dt, 0.0f);
    // Each frame moves its share of a row: 0.03 s of 0.15 s is a fifth. As the time left stops at
    // 0, the shares add up to one row even if the last frame is long.
    panel->translate({0, -mRowHeight * float(mDirection) * (before - mTimeLeft) / kSeconds});
    const float left = mTimeLeft / kSeconds;
    const auto fade = [&](int arrow, float opacity) {
        if (Widget* widget = mWidgets.getWidget(arrow)) {
            widget->setOpacity(opacity);
            widget->setVisible(opacity > 0);
        }
    };
    const bool isUp = mDirection > 0;
    // mRow is already the destination. Arriving at row 0 fades kDown out, and going up from 0 to 1
    // fades it in again. At the other end, 3 and 2 do the same for kUp.
    if (mRow == 0 || mRow == kLastRow)
        fade(mRow == 0 ? kDown : kUp, left);
    else if (mRow == (isUp ? 1 : kLastRow - 1))
        fade(isUp ? kDown : kUp, 1 - left);
}

}
