#pragma once

namespace Tessaro {

class GameScreen;
class Widget;

// What happened to a widget in this frame. The header of each kind tells which values it sets.
struct WidgetUpdateRecord {
    bool flag = false;   // pressed, tapped, switched on
    float value = 0;     // the value of a slider, bar or dial; of a timed button: the seconds left
    float detail = 0;   // the speed of a dial or wheel; of a timed button: the share of the time that is left
    int number = 0;     // the icon or number that was chosen; of a finger catcher: the number of fingers
    int gesture = 0;    // of a canvas or a finger catcher
};

// What a finger did on a widget.
enum WidgetFingerEvent {
    kFingerDown = 0,            // went down on the widget, which took it
    kFingerEntered = 1,         // slid onto the widget, which took it
    kFingerLeft = 2,            // slid off and was let go
    kFingerReleasedMoved = 3,   // the widget let go of a moving finger
    kFingerReleasedStill = 4,   // the widget let go of a resting finger
    kFingerUp = 5,              // lifted
    kFingerLost = 6             // taken over by another widget
};

// A listener is told what happens to the widgets of one manager. Usually, it is the screen with these
// widgets.
class WidgetListener {
public:
    virtual void onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget);
    virtual void onWidgetFingerEvent(Widget& widget, WidgetFingerEvent event);
    virtual GameScreen* getScreen();   // for scripts; null if the listener isn't a screen

protected:
    ~WidgetListener() = default;
};

inline void WidgetListener::onWidgetUpdated(int, WidgetUpdateRecord&, Widget&) {}
inline void WidgetListener::onWidgetFingerEvent(Widget&, WidgetFingerEvent) {}
inline GameScreen* WidgetListener::getScreen() { return nullptr; }

}
