#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Inks.h"
#include "engine/ui/Sides.h"

#include <string>

namespace Tessaro {

// A number on a picture (slot 0) whose digits roll: into place, one after another, or all together, like
// those of a water meter. A tap is reported with `flag`.
class Widget_ScoreCounter : public HeldWidget {
public:
    Widget_ScoreCounter(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setValue(int value);                   // stands there at once
    void rollTo(int value);                     // from what it shows
    void countTo(int value, float perSecond);   // from what it shows, as a water meter does
    bool isRolling() const { return mRolling < int(mTarget.size()) || mCount < mGoal; }
    const std::string& getShownText() const { return mShown; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    void releaseFingerUp(const FingerInfo&) override { reportTap({.flag = true}); }
    void readLayout(const LayoutElement& element) override;

    int places = 1;           // filled with zeros
    float digitSpacing = 0;   // between their middles; 0: as wide as they are
    float textScale = 1;
    Sides padding;   // pixels
    Color textColor = Inks::kBark;
    Color textureColor;
    float speed = 12;          // digits per second
    float settleTime = 0.2f;   // seconds, in which a digit falls back into its place
    bool rollsDown = true;     // and the digits from left to right; up and from right to left without

protected:
    void paint(const WidgetPainter& painter) const override;
    void dragged(const FingerInfo&) override {}

private:
    enum State { kSpinning, kSlowing, kSettling };

    void _roll(float dt);
    void _nextDigit();
    int _rollingPlace() const;   // in the text

    struct Turn {
        int digit;
        float way;   // to the next one
        bool fromAbove;
    };
    Turn _turnAt(int place) const;   // from the right

    std::string mShown = "0";
    std::string mTarget = "0";
    int mRolling = 1;   // which of the digits, in their order; past the last: none
    State mState = kSpinning;
    float mOffset = 0;   // of the rolling digit, in digits
    float mTime = 0;     // in this state
    double mCount = 0;   // while it counts up
    double mGoal = 0;
    float mCountSpeed = 0;
};

}
