#pragma once

namespace Tessaro {

class GameScreen;
class Widget;

// What happened to a widget in this frame. The header of each kind tells which values it sets.
struct WidgetUpdateRecord {
    bool flag = false;   // pressed, tapped, switched on
    float value = 0;     // of a slider, a bar, a dial; the seconds left
    float detail = 0;    // the speed of a dial or wheel; the share of the time that is left
    int number = 0;      // the icon or number that was chosen; how many fingers
    int gesture = 0;     // of a canvas or a finger catcher
};

// What became of a finger and the widget that held it.
enum WidgetFingerEvent {
    kFingerDown = 0,            // went down on the widget, which took it
    kFingerEntered = 1,         // slid onto the widget, which took it
    kFingerLeft = 2,            // slid off and was let go
    kFingerReleasedMoved = 3,   // let go inside, while it moved
    kFingerReleasedStill = 4,   // let go inside, while it rested
    kFingerUp = 5,              // lifted
    kFingerLost = 6             // taken over by another widget
};

// Is told what happens to the widgets of one manager. Usually this is the screen that they are on.
class WidgetListener {
public:
    virtual void onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget);
    virtual void onWidgetFingerEvent(Widget& widget, WidgetFingerEvent event);
    virtual GameScreen* getScreen();   // for scripts that close the screen; null if it isn't one

protected:
    ~WidgetListener() = default;
};

inline void WidgetListener::onWidgetUpdated(int, WidgetUpdateRecord&, Widget&) {}
inline void WidgetListener::onWidgetFingerEvent(Widget&, WidgetFingerEvent) {}
inline GameScreen* WidgetListener::getScreen() { return nullptr; }

}
