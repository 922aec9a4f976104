#include "engine/ui/WidgetType.h"

#include "engine/ui/widgets/Widget_Canvas.h"
#include "engine/ui/widgets/Widget_FingerCatcher.h"
#include "engine/ui/widgets/Widget_Group.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"

namespace Tessaro {

namespace {

template <class Kind> std::unique_ptr<Widget> make(int id) {
    return std::make_unique<Kind>(id, Vector2(), Vector2());
}

struct Kind {
    WidgetType type;
    const char* name;
    std::unique_ptr<Widget> (*make)(int id);
};

// By type.
constexpr Kind kKinds[] = {
    {WT_CLASSIC_CONTROLS, "WT_CLASSIC_CONTROLS", nullptr},
    {WT_PUSH_BUTTON, "WT_PUSH_BUTTON", make<Widget_PushButton>},
    {WT_TIMED_BUTTON, "WT_TIMED_BUTTON", nullptr},
    {WT_SPINNER, "WT_SPINNER", nullptr},
    {WT_COLOR_PICKER, "WT_COLOR_PICKER", nullptr},
    {WT_ICON_LIST, "WT_ICON_LIST", nullptr},
    {WT_CANVAS, "WT_CANVAS", make<Widget_Canvas>},
    {WT_MANIPULATOR, "WT_MANIPULATOR", nullptr},
    {WT_TOGGLE, "WT_TOGGLE", nullptr},
    {WT_SLIDER, "WT_SLIDER", nullptr},
    {WT_LABEL, "WT_LABEL", make<Widget_Label>},
    {WT_PROGRESS_BAR, "WT_PROGRESS_BAR", nullptr},
    {WT_MOVING_TEXT_BOX, "WT_MOVING_TEXT_BOX", nullptr},
    {WT_SLIDEWHEEL, "WT_SLIDEWHEEL", nullptr},
    {WT_SCROLLABLE_SET, "WT_SCROLLABLE_SET", nullptr},
    {WT_SCROLLABLE_GROUP, "WT_SCROLLABLE_GROUP", nullptr},
    {WT_GROUP, "WT_GROUP", make<Widget_Group>},
    {WT_FINGER_CATCHER, "WT_FINGER_CATCHER", make<Widget_FingerCatcher>},
    {WT_SCORE_COUNTER, "WT_SCORE_COUNTER", nullptr},
    {WT_SCROLLABLE_CAMERA, "WT_SCROLLABLE_CAMERA", nullptr},
    {WT_ANIMATION, "WT_ANIMATION", nullptr},
    {WT_NUMBER_SPINNER, "WT_NUMBER_SPINNER", nullptr},
};

}

bool findWidgetType(const std::string& name, WidgetType& type) {
    for (const Kind& kind : kKinds)
        if (name == kind.name) {
            type = kind.type;
            return true;
        }
    return false;
}

const char* getWidgetTypeName(WidgetType type) { return kKinds[type].name; }

std::unique_ptr<Widget> makeWidget(WidgetType type, int id) {
    return kKinds[type].make ? kKinds[type].make(id) : nullptr;
}

}
