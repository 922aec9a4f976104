#pragma once

#include "engine/scene/CurveManager.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"

namespace Fluvo {

inline Tessaro::SharedPtr<Tessaro::Curve> bounceCurve() {
    return Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml");
}

// Makes a widget swell and settle, to draw attention to it.
class Action_Bounce : public Tessaro::Action_NodeScaleByCurve {
public:
    Action_Bounce(Tessaro::Widget& widget, float seconds, float strength = 1)
        : Action_NodeScaleByCurve(widget, bounceCurve(), strength, seconds) {}
};

}
