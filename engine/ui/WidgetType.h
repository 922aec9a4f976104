#pragma once

#include <memory>
#include <string>

namespace Tessaro {

class Widget;

// The kinds of widgets. Layout files use these names.
enum WidgetType : int {
    WT_CLASSIC_CONTROLS = 0,
    WT_PUSH_BUTTON = 1,
    WT_TIMED_BUTTON = 2,
    WT_SPINNER = 3,
    WT_COLOR_PICKER = 4,
    WT_ICON_LIST = 5,
    WT_CANVAS = 6,
    WT_MANIPULATOR = 7,   // only a name, there is no such widget
    WT_TOGGLE = 8,
    WT_SLIDER = 9,
    WT_LABEL = 10,
    WT_PROGRESS_BAR = 11,
    WT_MOVING_TEXT_BOX = 12,
    WT_SLIDEWHEEL = 13,
    WT_SCROLLABLE_SET = 14,
    WT_SCROLLABLE_GROUP = 15,
    WT_GROUP = 16,
    WT_FINGER_CATCHER = 17,
    WT_SCORE_COUNTER = 18,
    WT_SCROLLABLE_CAMERA = 19,
    WT_ANIMATION = 20,
    WT_NUMBER_SPINNER = 21
};

bool findWidgetType(const std::string& name, WidgetType& type);   // false for an unknown name

// A new widget of that type, without place and size; null for WT_MANIPULATOR.
std::unique_ptr<Widget> makeWidget(WidgetType type, int id);

}
