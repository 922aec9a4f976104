#pragma once

#include "engine/ui/actions/WidgetTween.h"

#include <string>
#include <utility>

namespace Tessaro {

// Sets the text of a label or push button. `displayText` is a key, or the text itself if there is no such
// key.
class Action_WidgetSetDisplayText : public WidgetTween {
public:
    Action_WidgetSetDisplayText(Widget& widget, std::string displayText)
        : WidgetTween(widget, 0), mText(std::move(displayText)) {}

protected:
    void apply(Widget& widget, float) override;

private:
    std::string mText;
};

}
