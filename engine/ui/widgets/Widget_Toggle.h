#pragma once

#include "engine/ui/Inks.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetType.h"

namespace Tessaro {

class SoundEffectInstance;

// A switch. Every change is reported once, with the state as `flag`. It can switch back by itself, after a
// time or when its sound has ended. Until then, it can't be tapped.
class Widget_Toggle : public Widget {
public:
    enum Slot { kOn = 0, kOff = 1 };
    enum Labels { kBothSides = 0, kStacked = 1 };

    Widget_Toggle(int id, Vector2 position, Vector2 size) : Widget(id, WT_TOGGLE, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override;

    bool isOn() const { return mOn; }
    void setOn(bool on) { mOn = on; }   // not reported

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool releaseFingerMoved(const FingerInfo&) override { return false; }
    bool releaseFingerStayed(const FingerInfo&) override { return false; }
    void readLayout(const LayoutElement& element) override;

    std::string onText;   // shown beside the switch
    std::string offText;
    Color textColor = Inks::kBark;
    float textScale = 1;
    Labels labels = kBothSides;
    float resetDelay = 0;   // seconds until it switches back; 0 or less: after `sound`, if there is one
    int sound = -1;         // a sound group; -1: none

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    void _flip();

    bool mOn = false;
    bool mChanged = false;
    float mRevertIn = 0;   // seconds, while it counts down
    SharedPtr<SoundEffectInstance> mRevertAfter;
};

}
