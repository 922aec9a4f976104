/*
 * Shows a list of numbers as an endless wheel. Fingers and the mouse wheel move mRoll, whose
 * position counts rows; update() lets it come to rest on a whole row and derives mIndex from it,
 * and paint() draws the neighbouring rows around that index. Both wrap around the ends of mValues.
 */
#include "engine/ui/widgets/Widget_NumberSpinner.h"

#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

#include <cmath>
#include <string>

namespace Tessaro {

Widget_NumberSpinner::Widget_NumberSpinner(int id, Vector2 position, Vector2 size)
    : HeldWidget(id, WT_NUMBER_SPINNER, position, size) {
    setRange(1, 99, true);
    mRoll.glide = 0.95f;
}

// The index and the roll position must be reset together, since update() computes the one from the
// other. A minimum above the maximum without a blank entry leaves the list empty, which update()
// and paint() check for.
void Widget_NumberSpinner::setRange(int minimum, int maximum, bool blankEntry) {
    mValues.clear();
    mIndex = 0;
    mRoll.position = 0;
    if (blankEntry)
        mValues.push_back(-1);
    for (int value = minimum; value <= maximum; ++value)
        mValues.push_back(value);
}

void Widget_NumberSpinner::setGlyphCell(int digit, const Rect& cell, Vector2 pictureSize) {
    // Stored as fractions of the picture plus an aspect ratio, so a digit can be drawn at any
    // height.
    if (digit >= 0 && digit <= 9 && cell.size.y > 0)
        mGlyphs[digit] = {{cell.corner / pictureSize, cell.size / pictureSize}, cell.size.x / cell.size.y};
}

void Widget_NumberSpinner::dragged(const FingerInfo& finger) {
    // mRoll counts rows, so pixels are divided by the row height.
    if (const float row = _rowHeight(getScaledSize().y); row > 0)
        mRoll.follow(stepAlong(finger) / row, speedAlong(finger) / row);
}

bool Widget_NumberSpinner::turnWheel(float notches) {
    return isEnabled() && !isHeld() && mRoll.turnWheel(notches);
}

// In C++, the remainder of a negative number is negative, hence the second step: with 100 entries,
// -1 becomes 99. The list must not be empty.
int Widget_NumberSpinner::_wrapped(int index) const {
    const int count = int(mValues.size());
    return (index % count + count) % count;
}

bool Widget_NumberSpinner::update(WidgetUpdateRecord& record, float dt) {
    const float row = _rowHeight(getScaledSize().y);
    if (mValues.empty() || row <= 0)
        return false;
    mRoll.slowest = 20 / row;
    mRoll.update(dt, isHeld());
    // Pulls towards the nearest row only after the roll has run out; earlier, it would work
    // against the finger or the glide.
    if (!isHeld() && !mRoll.isPlaying() && mRoll.speed == 0)
        mRoll.settle(std::round(mRoll.position), dt, 0.2f, 0.01f);
    const int before = mIndex;
    // Rolling down brings earlier entries to the middle, hence the minus: with 100 entries,
    // position 1.2 gives index 99.
    mIndex = _wrapped(-int(std::lround(mRoll.position)));
    record.number = mValues[mIndex];
    return mIndex != before;
}

void Widget_NumberSpinner::paint(const WidgetPainter& painter) const {
    painter.picture(getTexture(kFrame), {.size = painter.size});
    const Vector2 window = painter.size * (Vector2(1, 1) - cellPadding * 2);
    const float row = _rowHeight(painter.size.y);
    if (mValues.empty() || row <= 0)
        return;
    const SpriteBatch::Clip clip(painter.batch, painter.toScreen(Rect::around({}, window)));
    // One row more than fits on each side, for rows that are partly visible: 7 visible rows give a
    // reach of 4, so 9 are drawn.
    const int reach = int(visibleRows / 2) + 1;
    const float offset = mRoll.position - std::round(mRoll.position);
    for (int i = -reach; i <= reach; ++i) {
        const float y = (float(i) + offset) * row;
        painter.picture(getTexture(kCell), {.centre = {0, y}, .size = {window.x, row}, .layer = 1});
        _paintNumber(painter, mValues[_wrapped(mIndex + i)], y, row * 0.8f);
    }
}

void Widget_NumberSpinner::_paintNumber(const WidgetPainter& painter, int number, float y,
                                        float height) const {
    // Blank rows end here. A minus sign would also index outside mGlyphs.
    if (number < 0)
        return;
    const std::string digits = std::to_string(number);
    float width = 0;
    for (char digit : digits)
        width += mGlyphs[digit - '0'].aspect * height;
    float x = -width * 0.5f;
    for (char digit : digits) {
        const Glyph& glyph = mGlyphs[digit - '0'];
        const Vector2 size(glyph.aspect * height, height);
        painter.picture(getTexture(kNumbers),
                        {.centre = {x + size.x * 0.5f, y}, .size = size, .layer = 2, .part = glyph.part});
        x += size.x;
    }
}

void Widget_NumberSpinner::readLayout(const LayoutElement& element) {
    SharedPtr<Texture> texture;
    if (element.readTexture("frameTexName", texture))
        setTexture(kFrame, texture);
    if (element.readTexture("cellTexName", texture))
        setTexture(kCell, texture);
    // The digit cells and the padding below belong to this picture, so without it the earlier
    // settings stay. Keys read after this point would be skipped too.
    if (!element.readTexture("numberTexName", texture))
        return;
    setTexture(kNumbers, texture);
    cellPadding = {0.03f, 0.01f};
    static constexpr int kCells[10][2] = {{0, 27},   {29, 17},  {47, 23},  {73, 25}, {100, 24}, {127, 22},
                                          {151, 25}, {178, 21}, {201, 26}, {229, 27}};   // x, width
    for (int digit = 0; digit < 10; ++digit)
        setGlyphCell(digit, {{float(kCells[digit][0]), 0}, {float(kCells[digit][1]), 37}}, {256, 64});
}

}
