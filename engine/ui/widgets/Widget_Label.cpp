/*
 * Draws a picture that can repeat and drift, with a text fitted between the paddings on top of it.
 * Setters and layout keys store the values, update() moves the picture, and paint() asks mText for
 * a fit into _textBox(). The getters for scale and size use the same fit, so their results are
 * those before the world scale, which paint() applies.
 */
#include "engine/ui/widgets/Widget_Label.h"

#include "engine/render/Texture.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

#include <cmath>

namespace Tessaro {

Widget_Label::Widget_Label(int id, Vector2 position, Vector2 size) : Widget(id, WT_LABEL, position, size) {}

Widget_Label::Widget_Label(int id, Vector2 position, Vector2 size, SharedPtr<Texture> background,
                           const std::string& text, const std::string& font)
    : Widget_Label(id, position, size) {
    setTexture(0, std::move(background));
    setFontName(font);
    setText(text);
}

float Widget_Label::getTextScale() const { return mText.fitInto(getFont(), _textBox()).scale; }
Vector2 Widget_Label::getTextSize() const { return mText.fitInto(getFont(), _textBox()).size; }

// Paddings are fractions of the size: a width of 200 with 0.1 on the left and right leaves 160.
Vector2 Widget_Label::_textBox() const {
    return getSize() * Vector2(1 - padding.left - padding.right, 1 - padding.top - padding.bottom);
}

bool Widget_Label::update(WidgetUpdateRecord&, float dt) {
    tileOffset += mTileAnimation * (dt * 60);
    // Whole repeats look the same, so just the fraction is kept: 1.25 becomes 0.25, and -0.25
    // becomes 0.75. The offset stays small however long the label runs.
    tileOffset -= {std::floor(tileOffset.x), std::floor(tileOffset.y)};
    return false;
}

void Widget_Label::paint(const WidgetPainter& painter) const {
    painter.picture(getTexture(0),
                    {.size = painter.size, .color = textureColor, .part = {tileOffset, tiles}});

    const BitmapFont* font = getFont();
    const FittedText::Fit& fit = mText.fitInto(font, _textBox());
    if (fit.text.empty())
        return;
    static constexpr Align kAligns[] = {Align::Left, Align::Centre, Align::Right};
    const Vector2 scale = getWorldScale2D();
    const Vector2 start = getSize() * Vector2(padding.left - 0.5f, padding.top - 0.5f);
    const Vector2 room = _textBox();
    // The side (0, 1 or 2) times a half picks the start, middle or end of the room. Align deals
    // with the text's width, but its height must be taken off here: a text 10 high in a room of 40
    // starts at 0, 15 or 30.
    const Vector2 place =
        start + Vector2(room.x * 0.5f * float(horizontal), (room.y - fit.size.y) * 0.5f * float(vertical));
    mText.paint(painter, font, place * scale,
                {.color = textColor, .align = kAligns[horizontal], .scale = fit.scale * scale.y, .layer = 1});
}

void Widget_Label::readLayout(const LayoutElement& element) {
    std::string word;
    if (element.read("font", word))
        setFontName(word);
    if (element.readWords("text", "textNT", word))
        setText(word);
    SharedPtr<Texture> texture;
    if (element.readTexture("texBGName", texture))
        setTexture(0, texture);

    if (element.read("valign", word))
        vertical = word == "top" ? kStart : word == "bottom" ? kEnd : kMiddle;
    if (element.read("halign", word))
        horizontal = word == "left" ? kStart : word == "right" ? kEnd : kMiddle;
    // The padding keys go from general to specific, and a later one replaces what an earlier one
    // set, so their order matters.
    if (float all = 0; element.read("textPadding", all))
        padding = {all, all, all, all};
    element.readSides("padding", padding);
    if (element.read("paddingV", padding.top))
        padding.bottom = padding.top;
    if (element.read("paddingH", padding.left))
        padding.right = padding.left;

    if (float degrees = 0; element.read("angleDegrees", degrees))
        setAngleDegrees(degrees);
    element.read("bgBlendColorRGBA", textureColor);
    // With a ratio of 1 the repeats are square: 4 across a label of 200 x 100 give 2 down.
    if (element.read("numTiles", tiles))
        if (float ratio = 0; element.readRatio("tileForceAspect", ratio) && ratio > 0 && getSize().y > 0)
            tiles.y = tiles.x * getSize().y / getSize().x * ratio;
    element.read("tileOffset", tileOffset);
    element.read("tileAnimation", mTileAnimation);
    element.read("textColorRGB", textColor);
    if (float scale = 0; element.read("textScale", scale) && scale != 0)
        setTextScale(scale);
}

}
