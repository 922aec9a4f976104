#pragma once

#include "engine/ui/actions/WidgetTween.h"

#include <string>
#include <utility>

namespace Tessaro {

// The text of that key, or the words themselves when there is none. For labels and push buttons.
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
