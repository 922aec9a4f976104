#pragma once

#include <memory>
#include <string>

namespace Tessaro {

class Widget;

// Layout files name the kinds with these words.
enum WidgetType {
    WT_CLASSIC_CONTROLS = 0,
    WT_PUSH_BUTTON = 1,
    WT_TIMED_BUTTON = 2,
    WT_SPINNER = 3,
    WT_COLOR_PICKER = 4,
    WT_ICON_LIST = 5,
    WT_CANVAS = 6,
    WT_MANIPULATOR = 7,   // a word without a widget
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

bool findWidgetType(const std::string& name, WidgetType& type);   // false: no such word

// A fresh widget of that kind, without place and size; null for the word without a widget.
std::unique_ptr<Widget> makeWidget(WidgetType type, int id);

}
