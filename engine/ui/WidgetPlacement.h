#pragma once

#include "engine/core/Vector2.h"

namespace Tessaro {

class LayoutElement;
class Widget;

// Reads the place and size of a widget from its layout element. They are given as fractions of the screen or
// of the parent, in pixels, or in millimetres; engine/ui/README.md lists the attributes.
namespace WidgetPlacement {

// `existing` is the widget that the element changes, or null for a new widget. The attribute "keepAspect"
// keeps the aspect ratio of `existing`.
Vector2 readSize(const LayoutElement& element, const Widget* existing, const Widget* parent);
// Relative to the centre of the parent, or without a parent to the upper left corner of the screen.
Vector2 readPosition(const LayoutElement& element, const Widget* parent, Vector2 size);

}

}
