#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

class LayoutElement;
class Widget;

// Where a layout element puts its widget. Places and sizes are written in shares of the screen or of the
// parent, in pixels or in millimetres; engine/ui/README.md lists the attributes.
namespace WidgetPlacement {

// `existing` is the widget that is changed, with the aspect that "keepAspect" means; null for a new one.
Vector2 readSize(const LayoutElement& element, const Widget* existing, const Widget* parent);
// From the centre of the parent, or from the upper left corner of the screen.
Vector2 readPosition(const LayoutElement& element, const Widget* parent, Vector2 size);

}

}
