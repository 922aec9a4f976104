/*
 * Turns the attributes of a layout element into the size and the centre of a widget. In both
 * functions, later steps replace or adjust what earlier ones gave, so their order decides which
 * attribute wins. The size must be known first, because readPosition() needs it to line up edges.
 */
#include "engine/ui/WidgetPlacement.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/StringHelper.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/Widget.h"

namespace Tessaro::WidgetPlacement {

Vector2 readSize(const LayoutElement& element, const Widget* existing, const Widget* parent) {
    Vector2 size;
    if (element.readMillimetres("sizeMM", size) && size != Vector2())
        return size;   // a physical size, the same on all devices
    size = {};
    element.readPixels("size", size);
    if (Vector2 share; parent && element.read("sizeByParentSize", share))
        size = parent->getSize() * share;

    // The ratio is width by height. keepAspect beats forceAspect, but only if there is an existing
    // widget whose height isn't 0. Unless the basis is the height, the width stays: 100 with a
    // ratio of 2 gives a height of 50.
    if (element.has("forceAspect") || element.has("keepAspect")) {
        float aspect = 1;
        element.readRatio("forceAspect", aspect);
        if (existing && element.isTrue("keepAspect") && existing->getSize().y != 0)
            aspect = existing->getSize().x / existing->getSize().y;
        const std::string basis = StringHelper::toLowerCase(element.getText("aspectBasis"));
        if (basis == "y" || basis == "height")
            size.x = size.y * aspect;
        else if (aspect != 0)
            size.y = size.x / aspect;
    }
    if (element.isTrue("isScreenBase") && size.x > 0 && size.y > 0) {
        const Vector2 screen = screenMetrics().size;
        const float aspect = size.x / size.y;
        // The largest size of this ratio that fits on the screen: 100 x 100 becomes 800 x 800 on a
        // screen of 1000 x 800.
        size = screen.x / size.x >= screen.y / size.y ? Vector2(aspect * screen.y, screen.y)
                                                      : Vector2(screen.x, screen.x / aspect);
    }
    return size;
}

Vector2 readPosition(const LayoutElement& element, const Widget* parent, Vector2 size) {
    constexpr Vector2 kMiddle(0.5f, 0.5f);
    Vector2 position;
    Vector2 share;
    if (parent) {
        const Vector2 room = parent->getSize();
        if (element.isTrue("parentSizeOffsetX"))
            position.x += room.x;
        if (element.isTrue("parentSizeOffsetY"))
            position.y += room.y;
        // Half of both widths puts the widget edge to edge with its parent: 100 and 40 give 70.
        if (element.isTrue("parentLineUpX"))
            position.x += (room.x + size.x) * 0.5f;
        if (element.isTrue("parentLineUpY"))
            position.y += (room.y + size.y) * 0.5f;
        // Both variants replace the sums above. In a parent 100 wide, a share of 0 puts the centre
        // of a widget 40 wide at -50, on the edge, or with justifyWidgetByParent at -30, just
        // inside.
        if (element.read("posByParentSize", share))
            position = (share - kMiddle) * room;
        else if (element.read("justifyWidgetByParent", share))
            position = (share - kMiddle) * (room - size);
    }
    if (element.read("justifyWidget", share)) {
        // This is a place on the screen, and it replaces all of the above. A share of 1 puts a
        // widget 40 wide at 980 on a screen 1000 wide.
        position = share * screenMetrics().size + (kMiddle - share) * size;
        if (parent && parent->getWorldScale2D().x != 0 && parent->getWorldScale2D().y != 0)
            position = parent->worldToLocal(position);
    }
    Vector2 offset;
    element.readPixels("pos", offset);
    return position + offset;
}

}
