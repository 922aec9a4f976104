/*
 * Lays out a grid of computed colours and turns a touch into the index of a cell. _select() stores
 * the index when the finger goes down or up, depending on fireOnUp, and update() reports the
 * choice once. Painting and choosing both measure the grid with _cell(), so they must keep the
 * same origin and row order.
 */
#include "engine/ui/widgets/Widget_ColorPicker.h"

#include "engine/core/ColorTools.h"
#include "engine/ui/Inks.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"

#include <algorithm>
#include <utility>

namespace Tessaro {

std::unique_ptr<Widget> Widget_ColorPicker::clone(int id) const { return cloneOf(*this, id); }

// With 8 columns and 4 rows, columns 0 to 6 take hues in steps of 360 / 7 degrees, column 7 has no
// saturation, and the rows have the values 1, 0.8, 0.6 and 0.4. A single column gets hue 0 at full
// saturation, not greys.
Color Widget_ColorPicker::colorAt(int index) const {
    const int hues = std::max(columns - 1, 1);
    const int column = index % std::max(columns, 1);
    const float value = 1 - 0.8f * float(index / std::max(columns, 1)) / float(std::max(rows, 1));
    return colorFromHSV(360 * float(column) / float(hues), column == hues ? 0 : 1, value);
}

void Widget_ColorPicker::_select(Vector2 point) {
    const Vector2 cell = _cell();
    if (cell.x <= 0 || cell.y <= 0)
        return;
    // Moves the origin from the widget's centre to the grid's upper left corner and counts in
    // cells: 45 pixels at a cell width of 20 is column 2. Clamping gives touches on the padding to
    // the nearest cell.
    const Vector2 place =
        (point - getWorldPosition2D() + getScaledSize() * 0.5f - Vector2(1, 1) * edgePadding) / cell;
    mSelected = std::clamp(int(place.x), 0, columns - 1) + std::clamp(int(place.y), 0, rows - 1) * columns;
    mChanged = true;
}

bool Widget_ColorPicker::acceptNewFingerDown(const FingerInfo& finger) {
    if (!isEnabled())
        return false;
    if (!fireOnUp)
        _select(finger.position);
    return true;
}

void Widget_ColorPicker::releaseFingerUp(const FingerInfo& finger) {
    if (fireOnUp)
        _select(finger.position);
}

bool Widget_ColorPicker::update(WidgetUpdateRecord& record, float) {
    record.number = mSelected;
    return std::exchange(mChanged, false);
}

void Widget_ColorPicker::paint(const WidgetPainter& painter) const {
    painter.picture(getTexture(kBackground), {.size = painter.size});
    const Vector2 cell = _cell();
    const Vector2 swatch = cell - Vector2(1, 1) * edgeAmount;
    for (int i = 0; i < columns * rows; ++i) {
        // Relative to the widget's centre: with 8 columns, column 0 lies 3.5 cells to the left.
        const Vector2 centre = (Vector2(float(i % columns), float(i / columns)) -
                                Vector2(float(columns - 1), float(rows - 1)) * 0.5f) *
                               cell;
        // The mark fills the whole cell below the swatch, so it shows as a frame half of
        // edgeAmount wide.
        if (i == mSelected && hasTexture(kMark))
            painter.picture(getTexture(kMark), {.centre = centre, .size = cell, .layer = 1});
        else if (i == mSelected)
            painter.plain({.centre = centre, .size = cell, .color = Inks::kBark, .layer = 1});
        const WidgetPainter::Quad quad = {.centre = centre, .size = swatch, .color = colorAt(i), .layer = 2};
        hasTexture(kSwatch) ? painter.picture(getTexture(kSwatch), quad) : painter.plain(quad);
    }
}

void Widget_ColorPicker::readLayout(const LayoutElement& element) {
    constexpr int kMost = 100;   // columns or rows
    // At least one column and row, because _cell() divides by them and _select() clamps to count -
    // 1.
    if (int count = 0; element.read("columnCount", count))
        columns = std::clamp(count, 1, kMost);
    if (int count = 0; element.read("rowCount", count))
        rows = std::clamp(count, 1, kMost);
    element.read("edgeAmount", edgeAmount);
    element.read("edgePadding", edgePadding);
    static constexpr std::pair<const char*, Slot> kPictures[] = {
        {"texBGName", kBackground}, {"texSwatchName", kSwatch}, {"texSwatchHilightName", kMark}};
    for (const auto& [name, slot] : kPictures)
        if (SharedPtr<Texture> texture; element.readTexture(name, texture))
            setTexture(slot, texture);
    element.read("fireOnUp", fireOnUp);
}

}
