#include "engine/ui/widgets/Widget_ScoreCounter.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/BitmapFont.h"
#include "engine/ui/WidgetPainter.h"

#include <cmath>
#include <utility>

namespace Tessaro {

Widget_ScoreCounter::Widget_ScoreCounter(int id, Vector2 position, Vector2 size)
    : HeldWidget(id, WT_SCORE_COUNTER, position, size) {
    setFontName("normal");
}

void Widget_ScoreCounter::setValue(int value) {
    mShown = mTarget = std::to_string(value);
    mRolling = int(mTarget.size());
    mOffset = 0;
}

void Widget_ScoreCounter::rollTo(int value) {
    mTarget = std::to_string(value);
    // The digits that are there stay in their places, ones below ones.
    if (mShown.size() > mTarget.size())
        mShown.erase(0, mShown.size() - mTarget.size());
    mShown.insert(0, mTarget.size() - mShown.size(), '0');
    for (std::size_t i = 0; i < mTarget.size(); ++i)
        if (mTarget[i] == '-' || mShown[i] == '-')
            mShown[i] = mTarget[i];
    mRolling = -1;
    _nextDigit();
}

int Widget_ScoreCounter::_rollingPlace() const {
    return rollsDown ? mRolling : int(mTarget.size()) - 1 - mRolling;
}

void Widget_ScoreCounter::_nextDigit() {
    do
        ++mRolling;
    while (isRolling() && mShown[_rollingPlace()] == mTarget[_rollingPlace()]);
    mState = kSpinning;
    mOffset = mTime = 0;
}

// The right digit comes in with half a turn to go, slows down, overshoots by half a turn and falls back.
void Widget_ScoreCounter::_roll(float dt) {
    mTime += dt;
    if (mState == kSpinning) {
        mOffset += speed * dt;
        char& digit = mShown[_rollingPlace()];
        while (mOffset > 0.5f && mState == kSpinning) {
            mOffset -= 1;
            digit = digit == '9' ? '0' : char(digit + 1);
            if (digit == mTarget[_rollingPlace()]) {
                mState = kSlowing;
                mTime = 0;
            }
        }
    } else if (mState == kSlowing) {
        const float length = 2 / speed;   // seconds to come to rest within one digit
        const float way = std::min(mTime / length, 1.f);
        mOffset = 2 * way - way * way - 0.5f;
        if (way >= 1) {
            mState = kSettling;
            mTime = 0;
        }
    } else if (mTime < settleTime) {
        mOffset = 0.25f + 0.25f * std::cos(kPi * mTime / settleTime);
    } else {
        _nextDigit();
    }
}

bool Widget_ScoreCounter::update(WidgetUpdateRecord& record, float dt) {
    if (isRolling() && speed > 0)
        _roll(dt);
    record.flag = std::exchange(mTapped, false);
    return record.flag;
}

void Widget_ScoreCounter::releaseFingerUp(const FingerInfo& finger) {
    mTapped |= isHeld();
    HeldWidget::releaseFingerUp(finger);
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

    // All digits are as wide as the widest, so nothing moves sideways while they roll.
    const float width = font->measureString("0", textScale).x;
    const float height = font->getLineHeight() * textScale;
    const float rest = corner.y + (room.y - height) * 0.5f;
    const Color color = isEnabled() ? textColor : faded(textColor, 0.4f);
    const auto write = [&](char digit, float x, float y) {
        painter.text(font, {&digit, 1}, {x, y},
                     {.color = color, .align = Align::Centre, .scale = textScale, .layer = 1});
    };
    float x = corner.x + (room.x - width * float(mShown.size() - 1)) * 0.5f;
    for (int i = 0; i < int(mShown.size()); ++i, x += width) {
        if (!isRolling() || i != _rollingPlace()) {
            write(mShown[i], x, rest);
            continue;
        }
        const int digit = mShown[i] - '0';
        const float row = rollsDown ? room.y : -room.y;
        for (int neighbour : {-1, 0, 1})   // the next digit follows from above, or from below
            write(char('0' + (digit + neighbour + 10) % 10), x, rest + (mOffset - float(neighbour)) * row);
    }
}

}
