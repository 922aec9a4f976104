#pragma once

#include "engine/core/AABB.h"

namespace Tessaro {
class Widget;
class WidgetManager;
}

namespace Fluvo {

// The background of every popup: a veil over the game, a washing line, and on it a towel of any size. All
// popups load its widgets from the same layout; their ids are between 99000 and 99300.
class PopupFrame {
public:
    static constexpr int kCloseButton = 99300;

    explicit PopupFrame(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    bool load();   // false: the popup shows only its own widgets
    void setVisible(bool visible, bool withCloseButton);
    void setVeil(float strength);             // 0 to 1
    void leaveOutVeil();                      // for a towel that doesn't cover another screen
    void layOut(const Tessaro::AABB& area);   // `area` is the towel without its hems
    Tessaro::Vector2 getHem() const;          // width and height of the hems

private:
    Tessaro::Widget& _piece(int id) const;

    Tessaro::WidgetManager& mWidgets;
    bool mLoaded = false;
};

}
