#pragma once

#include "engine/ui/Widget.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

// An invisible widget that keeps others together: its children, and the widgets that follow it (see
// getOffsetToWidget). They move and scale with it.
class Widget_Group : public Widget {
public:
    Widget_Group(int id, Vector2 position, Vector2 size) : Widget(id, WT_GROUP, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    using Widget::setLocalScale;
    void setLocalScale(const Vector3& scale) override {
        Widget::setLocalScale(scale);
        scaleFollowers();
    }
};

}
