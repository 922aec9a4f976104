/*
 * Shifts the layers of a widget's whole tree in a single step.
 */
#pragma once

#include "engine/ui/actions/WidgetTween.h"

namespace Tessaro {

// Raises a widget and its children by a number of layers.
class Action_WidgetPromoteLayers : public WidgetTween {
public:
    // With a duration of 0, the first step is also the last, so the shift isn't added repeatedly.
    Action_WidgetPromoteLayers(Widget& widget, int numLayers) : WidgetTween(widget, 0), mLayers(numLayers) {}

protected:
    void apply(Widget& widget, float) override {
        widget.visitTree([&](Node& node) { node.setLayer(node.getLayer() + mLayers); });
    }

private:
    int mLayers;
};

// Takes back a promotion by the same number.
class Action_WidgetDemoteLayers : public Action_WidgetPromoteLayers {
public:
    Action_WidgetDemoteLayers(Widget& widget, int numLayers)
        : Action_WidgetPromoteLayers(widget, -numLayers) {}
};

}
