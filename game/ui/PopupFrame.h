#pragma once

#include "engine/core/AABB.h"

namespace Tessaro {
class Widget;
class WidgetManager;
}

namespace Fluvo {

// What every popup lies on: a veil over the game, a washing line, and on it a towel of any size. Its widgets
// come from one layout that all popups share; ids from 99000 to 99300 are its own.
class PopupFrame {
public:
    static constexpr int kCloseButton = 99300;

    explicit PopupFrame(Tessaro::WidgetManager& widgets) : mWidgets(widgets) {}

    bool load();   // a popup without it shows its widgets alone
    void setVisible(bool visible, bool withCloseButton);
    void setVeil(float strength);             // 0 to 1
    void leaveOutVeil();                      // for a towel that hangs in a screen of its own
    void layOut(const Tessaro::AABB& area);   // the cloth inside its hems
    Tessaro::Vector2 getHem() const;          // how far the towel reaches beyond that area

private:
    Tessaro::Widget& _piece(int id) const;

    Tessaro::WidgetManager& mWidgets;
    bool mLoaded = false;
};

}
