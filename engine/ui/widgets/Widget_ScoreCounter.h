#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Inks.h"
#include "engine/ui/Sides.h"

#include <string>

namespace Tessaro {

// A number on a picture (slot 0). Its digits roll into place one after another (rollTo), or it counts up like
// a water meter (countTo). A tap is reported with `flag`.
class Widget_ScoreCounter : public HeldWidget {
public:
    Widget_ScoreCounter(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setValue(int value);                   // shows it at once
    void rollTo(int value);                     // from the shown number, digit by digit
    void countTo(int value, float perSecond);   // up from the shown number; a lower value is shown at once
    bool isRolling() const { return mRolling < int(mTarget.size()) || mCount < mGoal; }
    const std::string& getShownText() const { return mShown; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    void releaseFingerUp(const FingerInfo&) override { reportTap({.flag = true}); }
    void readLayout(const LayoutElement& element) override;

    int places = 1;           // shows at least this many digits, with zeros in front
    float digitSpacing = 0;   // between the middles of two digits; 0: the width of a digit
    float textScale = 1;
    Sides padding;   // pixels
    Color textColor = Inks::kBark;
    Color textureColor;
    float speed = 12;          // digits per second
    float settleTime = 0.2f;   // seconds in which a digit falls back into its place
    bool rollsDown = true;     // true: down, the leftmost digit first; false: up, the rightmost first

protected:
    void paint(const WidgetPainter& painter) const override;
    void dragged(const FingerInfo&) override {}

private:
    enum State { kSpinning, kSlowing, kSettling };

    void _roll(float dt);
    void _nextDigit();
    int _rollingPlace() const;   // index in the text

    struct Turn {
        int digit;
        float way;   // how far it has turned to the next one, 0 to 1
        bool fromAbove;
    };
    Turn _turnAt(int place) const;   // `place` counts from the right

    std::string mShown = "0";
    std::string mTarget = "0";
    int mRolling = 1;   // index of the rolling digit, in the order of rolling; after the last one: none
    State mState = kSpinning;
    float mOffset = 0;   // of the rolling digit, in digits
    float mTime = 0;     // seconds in this state
    double mCount = 0;   // the number that countTo() has reached
    double mGoal = 0;
    float mCountSpeed = 0;
};

}
