/*
 * Draws a whole number whose digits turn like wheels, and moves them frame by frame. setValue(),
 * rollTo() and countTo() set up the state, update() advances either the count or the one rolling
 * digit, and paint() asks _turnAt() how far each digit has turned. A count goes first: while
 * mCount is below mGoal, no digit rolls. During a roll mShown holds the digits as they are drawn,
 * but during a count it already holds the final number.
 */
#include "engine/ui/widgets/Widget_ScoreCounter.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/BitmapFont.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace Tessaro {

Widget_ScoreCounter::Widget_ScoreCounter(int id, Vector2 position, Vector2 size)
    : HeldWidget(id, WT_SCORE_COUNTER, position, size) {
    setFontName("normal");
}

// Makes both texts equal and puts mRolling behind the last digit, which ends any roll or count
// under way.
void Widget_ScoreCounter::setValue(int value) {
    mShown = mTarget = std::to_string(value);
    mRolling = int(mTarget.size());
    mOffset = 0;
    mCount = mGoal = value;
}

void Widget_ScoreCounter::countTo(int value, float perSecond) {
    // Must be read before setValue(), which overwrites mShown.
    const double from = std::atoi(mShown.c_str());
    setValue(value);
    // With 50 shown, a value of 80 starts at 50, but a value of 20 gives min(50, 20) = 20. That
    // equals mGoal, so nothing is left to count.
    mCount = std::min(from, mGoal);
    mCountSpeed = perSecond;
}

void Widget_ScoreCounter::rollTo(int value) {
    mTarget = std::to_string(value);
    // Ends a running count, which would keep update() from rolling.
    mCount = mGoal = value;
    // Align the old digits with the new ones at the right.
    if (mShown.size() > mTarget.size())
        mShown.erase(0, mShown.size() - mTarget.size());
    // For a target of 120, "7" becomes "007"; for 56, "1234" has been cut to "34". Equal lengths
    // let one index serve both texts.
    mShown.insert(0, mTarget.size() - mShown.size(), '0');
    // A minus sign can't roll, so its place takes the target at once: from -5 to 12, "-5" becomes
    // "15", and only the 5 still rolls.
    for (std::size_t i = 0; i < mTarget.size(); ++i)
        if (mTarget[i] == '-' || mShown[i] == '-')
            mShown[i] = mTarget[i];
    mRolling = -1;
    _nextDigit();
}

// Gives a valid index only while mRolling is within the text. With three digits and rollsDown
// false, mRolling 0 gives index 2.
int Widget_ScoreCounter::_rollingPlace() const {
    return rollsDown ? mRolling : int(mTarget.size()) - 1 - mRolling;
}

void Widget_ScoreCounter::_nextDigit() {
    // Skips the places that are right already. isRolling() has to be tested first, because it
    // stops the search before an index behind the text is used.
    do
        ++mRolling;
    while (isRolling() && mShown[_rollingPlace()] == mTarget[_rollingPlace()]);
    mState = kSpinning;
    mOffset = mTime = 0;
}

// The digit spins until the target digit is half a digit away. The target digit then slows down, goes half a
// digit too far, and falls back.
void Widget_ScoreCounter::_roll(float dt) {
    mTime += dt;
    if (mState == kSpinning) {
        mOffset += speed * dt;
        char& digit = mShown[_rollingPlace()];
        // Half a turn of one digit looks the same as minus half a turn of the next, so the step
        // isn't visible. A long frame can pass several digits, but the loop stops at the target.
        while (mOffset > 0.5f && mState == kSpinning) {
            mOffset -= 1;
            digit = digit == '9' ? '0' : char(digit + 1);
            if (digit == mTarget[_rollingPlace()]) {
                mState = kSlowing;
                mTime = 0;
            }
        }
    } else if (mState == kSlowing) {
        const float length = 2 / speed;   // seconds for slowing down within one digit
        const float way = std::min(mTime / length, 1.f);
        // Runs from -0.5 to 0.5. It starts at the full spinning speed, since 2 / length is
        // `speed`, and ends at speed 0, so there is no jerk.
        mOffset = 2 * way - way * way - 0.5f;
        if (way >= 1) {
            mState = kSettling;
            mTime = 0;
        }
    } else if (mTime < settleTime) {
        // Half a cosine wave, from 0.5 down to 0, which joins the end of slowing down.
        mOffset = 0.25f + 0.25f * std::cos(kPi * mTime / settleTime);
    } else {
        _nextDigit();
    }
}

bool Widget_ScoreCounter::update(WidgetUpdateRecord&, float dt) {
    // A speed of 0 or less freezes a roll, which also keeps _roll() from dividing by 0.
    if (mCount < mGoal)
        mCount = std::min(mCount + double(mCountSpeed) * dt, mGoal);
    else if (isRolling() && speed > 0)
        _roll(dt);
    return false;
}

Widget_ScoreCounter::Turn Widget_ScoreCounter::_turnAt(int place) const {
    if (mCount < mGoal) {
        const double unit = std::pow(10, place);
        const double whole = std::floor(mCount / unit);
        // A digit turns only while all digits to its right pass from 9 to 0. For the tens at 19.3,
        // 19.3 - 10 - 9 = 0.3, so the 1 is 0.3 on its way to 2; at 15 the result is -4, which
        // counts as 0.
        const double way = mCount - whole * unit - (unit - 1);   // above 0 when this digit is about to change
        return {int(std::fmod(whole, 10)), float(std::max(way, 0.0)), false};
    }
    const int inText = int(mShown.size()) - 1 - place;
    // Places in front of the text are the zeros that `places` asks for.
    const int digit = inText < 0 ? 0 : mShown[inText] - '0';
    const bool isTurning = mRolling < int(mTarget.size()) && inText == _rollingPlace();
    return {digit, isTurning ? mOffset : 0, rollsDown};
}

void Widget_ScoreCounter::paint(const WidgetPainter& painter) const {
    constexpr Color kPressed(128, 128, 128);
    painter.picture(getTexture(0), {.size = painter.size, .color = isHeld() ? kPressed : textureColor});
    const BitmapFont* font = getFont();
    if (!font)
        return;
    const Vector2 corner = painter.size * -0.5f + Vector2(padding.left, padding.top);
    const Vector2 room = painter.size - Vector2(padding.left + padding.right, padding.top + padding.bottom);
    const SpriteBatch::Clip clip(painter.batch, painter.toScreen(Rect{corner, room}));

    // All digits get the same width, so that nothing moves sideways while they roll.
    const float width = digitSpacing > 0 ? digitSpacing : font->measureString("0", textScale).x;
    const float height = font->getLineHeight() * textScale;
    const float rest = corner.y + (room.y - height) * 0.5f;
    const Color color = isEnabled() ? textColor : faded(textColor, 0.4f);
    const auto write = [&](char letter, float x, float y) {
        painter.text(font, {&letter, 1}, {x, y},
                     {.color = color, .align = Align::Centre, .scale = textScale, .layer = 1});
    };
    const int count = std::max(places, int(mShown.size()));
    // x is the middle of a digit, so the row spans count - 1 widths: three digits with a width of
    // 20 in a room of 100 stand at 30, 50 and 70.
    float x = corner.x + (room.x - width * float(count - 1)) * 0.5f;
    for (int i = 0; i < count; ++i, x += width) {
        const int inText = i - (count - int(mShown.size()));
        // The sign never turns, and _turnAt() could not make a digit of it.
        if (inText >= 0 && mShown[inText] == '-') {
            write('-', x, rest);
            continue;
        }
        const Turn turn = _turnAt(count - 1 - i);
        // Neighbours stand one room height apart, so one digit leaves as the other enters. The
        // previous digit is needed while the offset is negative, and the + 10 makes 9 the one
        // before 0.
        for (int neighbour : {-1, 0, 1})
            if (neighbour == 0 || turn.way != 0)
                write(char('0' + (turn.digit + neighbour + 10) % 10), x,
                      rest + (turn.way - float(neighbour)) * (turn.fromAbove ? room.y : -room.y));
    }
}

void Widget_ScoreCounter::readLayout(const LayoutElement& element) {
    if (std::string name; element.read("font", name))
        setFontName(name);
    if (SharedPtr<Texture> texture; element.readTexture("texBGName", texture))
        setTexture(0, texture);
    element.readSides("padding", padding);
    element.read("places", places);
    element.read("digitSpacing", digitSpacing);
    element.read("textScale", textScale);
    element.read("textColorRGB", textColor);
}

}
