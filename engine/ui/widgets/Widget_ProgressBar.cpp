/*
 * Draws a background and a fill whose length follows a value from 0 to 1, with an optional end
 * picture. setValue() stores the value and raises mChanged, and the next update() reports the
 * change and lowers it. paint() works out the length of the fill and how much of its picture to
 * show.
 */
#include "engine/ui/widgets/Widget_ProgressBar.h"

#include "engine/render/Texture.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Tessaro {

Widget_ProgressBar::Widget_ProgressBar(int id, Vector2 position, Vector2 size, SharedPtr<Texture> background,
                                       SharedPtr<Texture> fill, FillMode fillMode, float margin)
    : Widget_ProgressBar(id, position, size) {
    this->fillMode = fillMode;
    setTexture(kBackground, std::move(background));
    setTexture(kFill, std::move(fill));
    // The margin is the total for both sides: 0.1 leaves a bar of 0.9 of the size.
    margins = {margin / 2, margin / 2, margin / 2, margin / 2};
}

void Widget_ProgressBar::setValue(float value) {
    // Clamping would let NaN through, so it is caught first and shows a full bar.
    mValue = std::isnan(value) ? 1 : std::clamp(value, 0.f, 1.f);
    mChanged = true;
}

bool Widget_ProgressBar::update(WidgetUpdateRecord& record, float) {
    record.value = mValue;
    return std::exchange(mChanged, false);
}

void Widget_ProgressBar::paint(const WidgetPainter& painter) const {
    painter.picture(getTexture(kBackground), {.size = painter.size, .color = color});
    const Vector2 full =
        painter.size * Vector2(1 - margins.left - margins.right, 1 - margins.top - margins.bottom);
    const Vector2 aside = painter.size * Vector2(margins.left - margins.right, margins.top - margins.bottom);
    // The part of the picture's width that the filled length shows. At a value of 0.4, kClamp
    // uncovers the first 0.4 of it, kRepeat with a step of 0.1 shows 4 copies, and kStretch
    // squeezes in the whole picture. A step of 0 or less also gives 1.
    const float shown = fillMode == kClamp                      ? mValue
                        : fillMode == kRepeat && repeatStep > 0 ? mValue / repeatStep
                                                                : 1;
    float filled = mValue * full.x;
    const float start = aside.x - full.x * 0.5f;
    if (const SharedPtr<Texture> end = getTexture(kFillEnd)) {
        // The end keeps its proportions unless the fill is shorter: a picture of 20 x 40 on a bar
        // 30 high is 15 wide, but only 10 if just 10 are filled.
        const float width = std::min(end->getSize().x / end->getSize().y * full.y, filled);
        filled -= width;
        painter.picture(end, {.centre = {start + filled + width * 0.5f, aside.y},
                              .size = {width, full.y},
                              .color = color,
                              .layer = 1});
    }
    // The fill gave up some length to the end picture, so it shows less of its own picture by the
    // same share and isn't squeezed. With 60 filled and an end of 15, that is 45 / 60 = 0.75.
    const float covered = mValue * full.x > 0 ? filled / (mValue * full.x) : 0;
    painter.picture(getTexture(kFill), {.centre = {start + filled * 0.5f, aside.y},
                                        .size = {filled, full.y},
                                        .color = color,
                                        .layer = 1,
                                        .part = {{0, 0}, {shown * covered, 1}}});
}

void Widget_ProgressBar::readProperties(const PropertyList& properties) {
    Widget::readProperties(properties);
    minValue = properties.getFloat("Min", minValue);
    maxValue = properties.getFloat("Max", maxValue);
    repeatStep = properties.getFloat("RepeatStep", repeatStep);
    // An unknown word means kStretch here, but kClamp in readLayout().
    if (const Property* mode = properties.getValueForKey("FillMode"))
        fillMode = mode->asString() == "clamp" ? kClamp : mode->asString() == "repeat" ? kRepeat : kStretch;
    color = properties.getColor("Color", color);
}

void Widget_ProgressBar::readLayout(const LayoutElement& element) {
    SharedPtr<Texture> texture;
    // Stops at the first number that is missing, so a gap hides the textures after it.
    for (int slot = kBackground; element.readTexture(("texName" + std::to_string(slot)).c_str(), texture);
         ++slot)
        setTexture(slot, texture);
    element.readSides("fillPadding", margins);
    if (std::string word; element.read("fillMode", word))
        fillMode = word == "stretch" ? kStretch : word == "repeat" ? kRepeat : kClamp;
    element.read("repeatStep", repeatStep);
}

}
