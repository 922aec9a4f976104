/*
 * Moves a single text through a padded box in one of four directions, over a picture. update()
 * only adds up the distance in mWay; paint() turns it into a place, because the length of a round
 * depends on the current text, font, scale and size.
 */
#include "engine/ui/widgets/Widget_MovingTextBox.h"

#include "engine/render/BitmapFont.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

#include <cmath>

namespace Tessaro {

Widget_MovingTextBox::Widget_MovingTextBox(int id, Vector2 position, Vector2 size)
    : Widget(id, WT_MOVING_TEXT_BOX, position, size) {
    setFontName("normal");
}

void Widget_MovingTextBox::setText(const std::string& text) {
    mText = text;
    mWay = 0;
}

bool Widget_MovingTextBox::update(WidgetUpdateRecord&, float dt) {
    // The sum isn't wrapped here. A negative speed makes the text run backwards.
    mWay += speed * dt;
    return false;
}

void Widget_MovingTextBox::paint(const WidgetPainter& painter) const {
    painter.picture(getTexture(0), {.size = painter.size, .color = textureColor});
    if (!getFont() || mText.empty())
        return;
    const Vector2 corner = painter.size * Vector2(padding.left - 0.5f, padding.top - 0.5f);
    const Vector2 room =
        painter.size * Vector2(1 - padding.left - padding.right, 1 - padding.top - padding.bottom);
    const Vector2 words = getFont()->measureString(mText, textScale);
    const bool sideways = direction == kLeft || direction == kRight;
    // A round takes the text from just outside one edge to just outside the other: a room of 200
    // and a text of 50 make 250.
    const float round = sideways ? room.x + words.x : room.y + words.y;
    if (round <= 0)
        return;
    // floor() keeps the result from 0 up to the round for negative distances too: with a round of
    // 250, 260 gives 10 and -10 gives 240.
    const float way = mWay - round * std::floor(mWay / round);
    // The text is centred on both axes first, then the axis of movement is overwritten.
    Vector2 place = corner + (room - words) * 0.5f;
    (sideways ? place.x : place.y) = direction == kLeft    ? corner.x + room.x - way
                                     : direction == kRight ? corner.x - words.x + way
                                     : direction == kUp    ? corner.y + room.y - way
                                                           : corner.y - words.y + way;
    // The clip has a name so that it lasts until the text is drawn; it hides what sticks out of
    // the padded box.
    const SpriteBatch::Clip clip(painter.batch, painter.toScreen(Rect{corner, room}));
    painter.text(getFont(), mText, place, {.color = textColor, .scale = textScale, .layer = 1});
}

void Widget_MovingTextBox::readLayout(const LayoutElement& element) {
    if (SharedPtr<Texture> texture; element.readTexture("texBGName", texture))
        setTexture(0, texture);
    std::string word;
    if (element.read("font", word))
        setFontName(word);
    if (element.readWords("text", "textNT", word))
        setText(word);
    if (element.read("textMoveDirection", word))
        direction = word == "right" ? kRight : word == "up" ? kUp : word == "down" ? kDown : kLeft;
    element.readSides("textPadding", padding);
    // A speed of almost zero counts as not given and leaves the old one. Negative speeds pass.
    if (float given = 0; element.read("speed", given) && std::fabs(given) >= 0.000001f)
        speed = given;
    element.read("textColorRGB", textColor);
    element.read("bgBlendColorRGB", textureColor);
    if (float scale = 0; element.read("textScale", scale) && scale != 0)
        textScale = scale;
}

}
