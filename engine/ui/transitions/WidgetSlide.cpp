#include "engine/core/ScreenMetrics.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/ScreenTransition.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/transitions/TransitionKinds.h"

#include <algorithm>

namespace Tessaro {

namespace {

// The widgets of the top screens leave the view, one after another, and those of the new screens come in from
// the opposite side. Nothing is covered: screens below, such as a background, stay visible.
// Parameters: slideDirection, numScreensInStack (how many screens take part, from the top),
// highestWidgetIndex (widgets with higher ids stay), slideStagger (seconds between two widgets), startPos
// (distance of the movement, in sizes of the view), widgetSlideIn, widgetSlideOut.
class WidgetSlide : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override;
    State update(float dt) override;
    bool hidesAll() const override { return false; }

private:
    struct Slider {
        LivePtr<Widget> widget;
        Vector2 offset;   // how far the transition has moved the widget so far
    };
    void _gather();
    void _place(float away, float side);

    Vector2 mDirection;
    float mStagger = 0;
    int mScreens = 1;
    int mHighestId = -1;
    bool mSlideOut = true;
    bool mSlideIn = true;
    bool mChanged = false;   // the screens have changed
    std::vector<Slider> mSliders;
};

void WidgetSlide::start(const PropertyList& parameters, float duration) {
    ScreenTransition::start(parameters, duration);
    mDirection = parameters.getVector2("slideDirection", {0, -1}) *
                 parameters.getVector2("startPos", {1, 1}) * screenMetrics().size;
    mStagger = parameters.getFloat("slideStagger", 0.03f);
    mScreens = parameters.getInt("numScreensInStack", 1);
    mHighestId = parameters.getInt("highestWidgetIndex", -1);
    mSlideOut = parameters.getBool("widgetSlideOut", true);
    mSlideIn = parameters.getBool("widgetSlideIn", true);
    if (mSlideOut)
        _gather();
}

void WidgetSlide::_gather() {
    int size = ScreenManager::getStackSize();
    for (int i = std::max(0, size - mScreens); i < size; i++) {
        WidgetManager* widgets = ScreenManager::getScreenAt(i)->getWidgetManager();
        if (!widgets)
            continue;
        for (Node* node = widgets->getRoot().getFirstChild(); node; node = node->getNextSibling())
            if (Widget* widget = node->asWidget())
                if (mHighestId < 0 || widget->getWidgetNameAsInt() <= mHighestId)
                    mSliders.push_back({widget, {}});
    }
}

// `away` is 0 for widgets in their places and 1 for widgets outside of the view; `side` is 1 or -1, for
// opposite sides. Only the change of the offset is applied, so that scripts can move a widget at the same
// time.
void WidgetSlide::_place(float away, float side) {
    const float last = std::min(mStagger * mSliders.size() / std::max(mDuration / 2, 0.001f), 0.5f);
    for (std::size_t i = 0; i < mSliders.size(); i++) {
        const float t = std::clamp((away - last * i / mSliders.size()) / (1 - last), 0.0f, 1.0f);
        const Vector2 offset = mDirection * (t * t * side);
        if (Widget* widget = mSliders[i].widget.get())
            widget->translate(offset - mSliders[i].offset);
        mSliders[i].offset = offset;
    }
}

ScreenTransition::State WidgetSlide::update(float dt) {
    const State state = ScreenTransition::update(dt);
    if (state == kCovering && mSlideOut)
        _place(getCoverage(), 1);
    if (state != kUncovering && state != kFinished)
        return state;
    if (!std::exchange(mChanged, true)) {
        _place(0, 1);   // puts back the widgets of screens that haven't closed
        mSliders.clear();
        if (mSlideIn)
            _gather();
    }
    _place(state == kFinished ? 0 : getCoverage(), -1);
    return state;
}

}

std::unique_ptr<ScreenTransition> makeWidgetSlide() { return std::make_unique<WidgetSlide>(); }

}
