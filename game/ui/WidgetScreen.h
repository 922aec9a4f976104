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

// A screen made of widgets: the base of nearly all. Its widgets get its touches, are drawn in its last pass
// and make the sounds of buttons. A small one is a layout and the answers to its buttons:
//
//     void enter() override { loadLayout("/Fluvo/Data/SN_LoadingOverlay.xml"); }
//     void buttonPressed(int id) override { if (id == 1) close(); }
class WidgetScreen : public Tessaro::GameScreen, protected Tessaro::WidgetListener {
public:
    explicit WidgetScreen(int screenId) : GameScreen(screenId) {}

    void exit() override {}
    void covered() override { mWidgets.releaseAllFingers(); }
    void update(bool isTop, float dt) override;   // the timeline, then the widgets
    void draw(int pass) override;                 // nothing in pass 0
    void touchDown(int fingerId, Vector2 position) override { mWidgets.touchDown(fingerId, position); }
    void touchMoved(int fingerId, Vector2 position, Vector2 previous) override {
        mWidgets.touchMoved(fingerId, position, previous);
    }
    void touchUp(int fingerId, Vector2 position) override { mWidgets.touchUp(fingerId, position); }
    void back() override { close(); }
    Tessaro::WidgetManager* getWidgetManager() override { return &mWidgets; }

protected:
    bool loadLayout(const std::string& path);   // false, with a line in the log, when it can't be read
    void close();                               // pops this screen, once
    void drawWidgets();

    // A click on a push button, unless another one in the same frame has led elsewhere. Who wants to hear of
    // the other kinds overrides onWidgetUpdated.
    virtual void buttonPressed(int) {}
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;
    void onWidgetFingerEvent(Widget& widget, Tessaro::WidgetFingerEvent event) override;
    virtual void playWidgetSound(Widget& widget, Tessaro::WidgetFingerEvent event);
    GameScreen* getScreen() override { return this; }

    Tessaro::WidgetManager mWidgets{this};
    Tessaro::SpriteBatch mBatch;
};

}
