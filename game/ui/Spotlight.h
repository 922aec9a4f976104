#pragma once

#include "engine/ui/widgets/Widget_FingerCatcher.h"

#include <initializer_list>
#include <vector>

namespace Fluvo {

// Darkens a screen, except for the widgets that explain something new. Until it is switched off, only the
// first of them can be touched.
class Spotlight : public Tessaro::Widget_FingerCatcher {
public:
    explicit Spotlight(int id);

    void shineOn(std::initializer_list<Tessaro::Widget*> widgets);
    void switchOff() { mIsOn = false; }
    bool isOn() const { return mIsOn; }

    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;
    bool acceptNewFingerDown(const Tessaro::FingerInfo& finger) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    void _raise(int layers);

    std::vector<Tessaro::LivePtr<Tessaro::Widget>> mLit;   // in front of the darkness
    bool mIsOn = false;
};

}
