#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/Vector2.h"

#include <vector>

namespace Tessaro {

class Widget;

// Lets scripts control a screen that has a frame around its widgets.
class PopupControl {
public:
    // The frame grows until it surrounds `background`, and the widgets in `content` grow with the frame.
    virtual void showFrame(Widget& background, const std::vector<LivePtr<Widget>>& content, Vector2 margin,
                           bool withCloseButton, float seconds) = 0;
    virtual void hideFrame(const std::vector<LivePtr<Widget>>& content, float seconds) = 0;
    virtual bool isOpening() const = 0;
    virtual bool isClosing() const = 0;

protected:
    ~PopupControl() = default;
};

}
