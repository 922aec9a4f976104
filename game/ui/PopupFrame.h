#pragma once

#include "engine/core/AABB.h"

namespace Tessaro {
class Widget;
class WidgetManager;
}

namespace Fluvo {

// The background of every popup: a towel of any size that hangs on a washing line, and a dark veil over the
// screen below. These widgets come from a layout of their own and have ids from 99000 to 99300.
class PopupFrame {
public:
    static constexpr int kCloseButton = 99300;

    explicit PopupFrame(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    bool load();   // false: its layout can't be loaded, so the popup has no background
    void setVisible(bool visible, bool withCloseButton);
    void setVeil(float strength);             // 0 to 1
    void leaveOutVeil();                      // for a towel that isn't above another screen
    void layOut(const Tessaro::AABB& area);   // `area` is the towel without its hems
    Tessaro::Vector2 getHem() const;          // width and height of the hems

private:
    Tessaro::Widget& _piece(int id) const;

    Tessaro::WidgetManager& mWidgets;
    bool mLoaded = false;
};

}
