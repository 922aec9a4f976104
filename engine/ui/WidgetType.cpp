/*
 * Maps the names of widget types to their values, and the values to new widgets, with one table
 * for both. The value that findWidgetType() finds for a name can be passed to makeWidget(). The
 * first searches the rows by name, but the second uses the type as an index, so the position of
 * each row must equal its enumeration value.
 */
#include "engine/ui/WidgetType.h"

#include "engine/ui/widgets/Widget_Animation.h"
#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_ClassicControls.h"
#include "engine/ui/widgets/Widget_ColorPicker.h"
#include "engine/ui/widgets/Widget_FingerCatcher.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_IconList.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_MovingTextBox.h"
#include "engine/ui/widgets/Widget_NumberSpinner.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScoreCounter.h"
#include "engine/ui/widgets/Widget_ScrollableCamera.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "engine/ui/widgets/Widget_ScrollableSet.h"
#include "engine/ui/widgets/Widget_SlideWheel.h"
#include "engine/ui/widgets/Widget_Slider.h"
#include "engine/ui/widgets/Widget_Spinner.h"
#include "engine/ui/widgets/Widget_TimedButton.h"
#include "engine/ui/widgets/Widget_Toggle.h"

namespace Tessaro {

namespace {

// Gives the constructors of all widget classes one signature, so that the table can hold them as
// plain function pointers. A class in the table therefore needs a constructor that takes an id and
// two vectors.
template <class Kind> std::unique_ptr<Widget> make(int id) {
    return std::make_unique<Kind>(id, Vector2(), Vector2());
}

struct Kind {
    WidgetType type;
    const char* name;
    // Null for a type that has a name but no class.
    std::unique_ptr<Widget> (*make)(int id);
};

// In the order of WidgetType.
constexpr Kind kKinds[] = {
    {WT_CLASSIC_CONTROLS, "WT_CLASSIC_CONTROLS", make<Widget_ClassicControls>},
    {WT_PUSH_BUTTON, "WT_PUSH_BUTTON", make<Widget_PushButton>},
    {WT_TIMED_BUTTON, "WT_TIMED_BUTTON", make<Widget_TimedButton>},
    {WT_SPINNER, "WT_SPINNER", make<Widget_Spinner>},
    {WT_COLOR_PICKER, "WT_COLOR_PICKER", make<Widget_ColorPicker>},
    {WT_ICON_LIST, "WT_ICON_LIST", make<Widget_IconList>},
    {WT_CANVAS, "WT_CANVAS", make<Widget_Canvas>},
    {WT_MANIPULATOR, "WT_MANIPULATOR", nullptr},
    {WT_TOGGLE, "WT_TOGGLE", make<Widget_Toggle>},
    {WT_SLIDER, "WT_SLIDER", make<Widget_Slider>},
    {WT_LABEL, "WT_LABEL", make<Widget_Label>},
    {WT_PROGRESS_BAR, "WT_PROGRESS_BAR", make<Widget_ProgressBar>},
    {WT_MOVING_TEXT_BOX, "WT_MOVING_TEXT_BOX", make<Widget_MovingTextBox>},
    {WT_SLIDEWHEEL, "WT_SLIDEWHEEL", make<Widget_SlideWheel>},
    {WT_SCROLLABLE_SET, "WT_SCROLLABLE_SET", make<Widget_ScrollableSet>},
    {WT_SCROLLABLE_GROUP, "WT_SCROLLABLE_GROUP", make<Widget_ScrollableGroup>},
    {WT_GROUP, "WT_GROUP", make<Widget_Group>},
    {WT_FINGER_CATCHER, "WT_FINGER_CATCHER", make<Widget_FingerCatcher>},
    {WT_SCORE_COUNTER, "WT_SCORE_COUNTER", make<Widget_ScoreCounter>},
    {WT_SCROLLABLE_CAMERA, "WT_SCROLLABLE_CAMERA", make<Widget_ScrollableCamera>},
    {WT_ANIMATION, "WT_ANIMATION", make<Widget_Animation>},
    {WT_NUMBER_SPINNER, "WT_NUMBER_SPINNER", make<Widget_NumberSpinner>},
};

}

bool findWidgetType(const std::string& name, WidgetType& type) {
    // The comparison is exact, including upper and lower case.
    for (const Kind& kind : kKinds)
        if (name == kind.name) {
            // Written only on a match, so after an unknown name the caller's variable still has
            // its old value.
            type = kind.type;
            return true;
        }
    return false;
}

std::unique_ptr<Widget> makeWidget(WidgetType type, int id) {
    // The index isn't checked, so the type must be one of the enumeration's values. With a row out
    // of order, this would create a widget of the wrong class, although findWidgetType() would
    // still give the right type.
    return kKinds[type].make ? kKinds[type].make(id) : nullptr;
}

}
