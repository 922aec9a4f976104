#pragma once

#include "engine/core/Rect.h"
#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"

#include <array>
#include <vector>

namespace Tessaro {

// A wheel of numbers. It rolls on when it is released, and stops at a number. Every number that passes the
// middle is reported as `number`; an empty row is -1.
class Widget_NumberSpinner : public HeldWidget {
public:
    enum Slot { kFrame = 0, kCell = 1, kNumbers = 2 };

    Widget_NumberSpinner(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setRange(int minimum, int maximum, bool blankEntry);
    bool turnWheel(float notches) override;   // one number per notch
    int getValue() const { return mValues.empty() ? -1 : mValues[mIndex]; }
    // The place of a digit in the picture of all digits, in pixels.
    void setGlyphCell(int digit, const Rect& cell, Vector2 pictureSize);

    bool update(WidgetUpdateRecord& record, float dt) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override { return acceptNewFingerDown(finger); }
    void readLayout(const LayoutElement& element) override;

    Vector2 cellPadding;   // fractions of the size
    float visibleRows = 7;

protected:
    void paint(const WidgetPainter& painter) const override;
    void grabbed(const FingerInfo&) override { mRoll.stop(); }
    void dragged(const FingerInfo& finger) override;

private:
    float _rowHeight(float height) const { return height * (1 - 2 * cellPadding.y) / visibleRows; }
    int _wrapped(int index) const;
    void _paintNumber(const WidgetPainter& painter, int number, float y, float height) const;

    struct Glyph {
        Rect part;
        float aspect = 0;
    };
    std::array<Glyph, 10> mGlyphs;
    std::vector<int> mValues;
    int mIndex = 0;
    Scroller mRoll;   // in rows, downwards
};

}
