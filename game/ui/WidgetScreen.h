#pragma once

#include "engine/render/SpriteBatch.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/WidgetListener.h"
#include "engine/ui/WidgetManager.h"

#include <string>

namespace Fluvo {

using Tessaro::PropertyList;
using Tessaro::Vector2;
using Tessaro::Widget;

// The base class of nearly all screens. Its widgets receive the touches, are drawn in the last pass, and play
// the sounds of buttons. A small screen only needs a layout and the actions of its buttons:
//
//     void enter() override { loadLayout("/Fluvo/Data/SN_LoadingOverlay.xml"); }
//     void buttonPressed(int id) override { if (id == 1) close(); }
class WidgetScreen : public Tessaro::GameScreen, protected Tessaro::WidgetListener {
public:
    explicit WidgetScreen(int screenId) : GameScreen(screenId) {}

    void exit() override {}
    void covered() override { mWidgets.releaseAllFingers(); }
    void update(bool isTop, float dt) override;   // updates the timeline, then the widgets
    void draw(int pass) override;                 // draws nothing in pass 0
    void touchDown(int fingerId, Vector2 position) override { mWidgets.touchDown(fingerId, position); }
    void touchMoved(int fingerId, Vector2 position, Vector2 previous) override {
        mWidgets.touchMoved(fingerId, position, previous);
    }
    void touchUp(int fingerId, Vector2 position) override { mWidgets.touchUp(fingerId, position); }
    void back() override { close(); }
    Tessaro::WidgetManager* getWidgetManager() override { return &mWidgets; }

protected:
    bool loadLayout(const std::string& path);   // false: the file can't be read (logged)
    void close();                               // further calls do nothing
    void drawWidgets();

    // Called for a click on a push button, unless another button in the same frame has changed the screens.
    // For other kinds of widgets, override onWidgetUpdated.
    virtual void buttonPressed(int) {}
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;
    void onWidgetFingerEvent(Widget& widget, Tessaro::WidgetFingerEvent event) override;
    virtual void playWidgetSound(Widget& widget, Tessaro::WidgetFingerEvent event);
    GameScreen* getScreen() override { return this; }

    Tessaro::WidgetManager mWidgets{this};
    Tessaro::SpriteBatch mBatch;
};

}
