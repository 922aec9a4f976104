/*
 * A button that tracks whether it is pressed, reports taps, and draws a picture with a fitted
 * text. The finger methods report through reportTap() and change mPressed through _setPressed(),
 * which can pass the state on to parent and child buttons. From mPressed and the enabled state,
 * _look() picks the colours; update() hands offsets and text colours to children and linked
 * labels, and paint() draws either one picture or nine pieces with the text over it.
 */
#include "engine/ui/widgets/Widget_PushButton.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/render/Texture.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"

#include <algorithm>

namespace Tessaro {

Widget_PushButton::Widget_PushButton(int id, Vector2 position, Vector2 size)
    : Widget(id, WT_PUSH_BUTTON, position, size) {
    setFontName("normal");
}

Widget_PushButton::Widget_PushButton(int id, Vector2 position, Vector2 size, SharedPtr<Texture> normal,
                                     bool fireOnPress)
    : Widget_PushButton(id, position, size) {
    setTexture(kNormal, std::move(normal));
    this->fireOnPress = fireOnPress;
}

// The copy starts without fingers and without linked labels. Sharing the labels would let two
// buttons set the colour and offset of the same label in every update.
std::unique_ptr<Widget> Widget_PushButton::clone(int id) const {
    auto copy = cloneOf(*this, id);
    copy->clearFingerState();
    static_cast<Widget_PushButton&>(*copy).mLinkedLabels.clear();
    return copy;
}

float Widget_PushButton::getTextScale() const {
    return mText.fitInto(getFont(), getSize() - textPadding).scale;
}

void Widget_PushButton::attachWidget(Widget& widget) { getOffsetToWidget(widget); }

// The button doesn't own the label; update() skips links that have become empty.
void Widget_PushButton::linkLabel(Widget& label) { mLinkedLabels.push_back(&label); }

void Widget_PushButton::setLocalScale(const Vector3& scale) {
    Widget::setLocalScale(scale);
    scaleFollowers();
}

// A second finger on a held button is refused, unless the button fires on press: then each
// accepted press reports again. In that mode the flag is true for a press and false for its end;
// otherwise a completed tap reports true.
bool Widget_PushButton::_press() {
    if (isHeld() && !fireOnPress)
        return false;
    if (fireOnPress && isEnabled())
        reportTap({.flag = true});
    _setPressed(true);
    return true;
}

void Widget_PushButton::releaseFingerUp(const FingerInfo&) {
    if (isEnabled())
        reportTap({.flag = !fireOnPress});
    _setPressed(false);
}

// An ordinary button drops the tap when the finger slides off. One that fires on press still has
// to report the end of the press.
bool Widget_PushButton::releaseFingerLeft(const FingerInfo&) {
    if (fireOnPress && isEnabled())
        reportTap({.flag = false});
    _setPressed(false);
    return true;
}

void Widget_PushButton::_setPressed(bool pressed) {
    // This check ends the recursion. mPressed changes before the state is passed on, so when a
    // parent and a child pass it to each other, the call that comes back finds nothing to do.
    if (mPressed == pressed)
        return;
    mPressed = pressed;
    if (propagateToChildren)
        visitTree([pressed](Node& node) {
            if (auto* button = dynamic_cast<Widget_PushButton*>(&node))
                button->_setPressed(pressed);
        });
    if (propagateToParent)
        if (auto* button = dynamic_cast<Widget_PushButton*>(getParent()))
            button->_setPressed(pressed);
}

// Disabled takes precedence over pressed.
const Widget_PushButton::Look& Widget_PushButton::_look() const {
    return !isEnabled() ? disabled : mPressed ? pressed : normal;
}

bool Widget_PushButton::update(WidgetUpdateRecord&, float dt) {
    const Look& look = _look();
    // The offset follows mPressed even when the button is disabled, while the text colour comes
    // from the look.
    const Vector2 offset = (mPressed ? pressed : normal).textOffset;
    // Direct children only get the offset; the linked labels below, which can be anywhere in the
    // tree, also get the text colour.
    for (Node* child = getFirstChild(); child; child = child->getNextSibling())
        if (Widget* widget = child->asWidget())
            widget->setDrawOffset(offset);
    for (const LivePtr<Widget>& linked : mLinkedLabels)
        if (linked) {
            linked->setDrawOffset(offset);
            if (auto* label = dynamic_cast<Widget_Label*>(linked.get()))
                label->textColor = look.text;
        }
    mScrolled += uvScroll * (dt * 60);
    return false;
}

void Widget_PushButton::paint(const WidgetPainter& painter) const {
    // Without a normal picture or pieces, the text isn't drawn either.
    if (!hasTexture(kNormal) && !ninePieces)
        return;
    const Look& look = _look();
    // A picture made for the disabled state is drawn untinted. Without one, the normal or pressed
    // picture gets the disabled colour. A missing pressed picture is replaced by the normal one in
    // the pressed colour.
    const bool hasOwnPicture = !isEnabled() && hasTexture(kDisabled);
    const int slot = hasOwnPicture ? kDisabled : mPressed && hasTexture(kPressed) ? kPressed : kNormal;
    const Color face = hasOwnPicture ? Color() : look.face;
    if (ninePieces)
        _paintPieces(painter, slot, face);
    else
        painter.picture(getTexture(slot),
                        {.size = painter.size, .color = face, .part = {mScrolled, uvScale}});

    const BitmapFont* font = getFont();
    const FittedText::Fit& fit = mText.fitInto(font, getSize() - textPadding);
    const Vector2 offset = (mPressed ? pressed : normal).textOffset;
    const Vector2 scale = getWorldScale2D();
    // Centre alignment covers the width only, so the text moves up by half its height.
    const Vector2 place = (offset - Vector2(0, fit.size.y * 0.5f)) * scale;
    SpriteBatch::TextStyle style = {
        .color = textOutline, .align = Align::Centre, .scale = fit.scale * scale.y, .layer = 1};
    // The outline is the same text drawn four times, shifted diagonally by 2 pixels before
    // scaling. It comes before the text so that the text lies over it.
    if (textOutline.a > 0)
        for (Vector2 side : {Vector2(-2, -2), Vector2(2, -2), Vector2(-2, 2), Vector2(2, 2)})
            painter.text(font, fit.text, place + side * scale, style);
    style.color = look.text;
    mText.paint(painter, font, place, style);
}

// Cuts the button into three rows and three columns. The corners keep their size while the middle
// parts stretch, so a wide button doesn't distort its edges.
void Widget_PushButton::_paintPieces(const WidgetPainter& painter, int slot, Color face) const {
    const SharedPtr<Texture> texture = getTexture(slot);
    if (!texture)
        return;
    // Where the pictures are cut. The lower edge is thicker than the upper one; in the pressed picture, it is
    // the other way round.
    static constexpr float kColumns[] = {0, 0.3299f, 0.67011f, 1};
    static constexpr float kRows[2][4] = {{0, 0.31068f, 0.63107f, 1}, {0, 0.36893f, 0.68932f, 1}};
    // Used as an index below. The disabled picture shares the cuts and corner sizes of the normal
    // one.
    const bool isDown = slot == kPressed;
    // Copies, because cut() moves the inner cuts of the picture when space is tight.
    float columns[4], rows[4];
    std::copy_n(kColumns, 4, columns);
    std::copy_n(kRows[isDown], 4, rows);
    const Vector2 picture = texture->getSize();
    const Corners& wanted = corners[isDown];
    // Without a given size, a corner is as large as in the picture: a share of 0.33 of 100 pixels
    // is 33.
    const auto sizeOf = [](float given, float share, float whole) {
        return given > 0 ? given : share * whole;
    };

    // Computes the cuts from one edge of the button to the other. If the corners don't fit, only their outer
    // parts are shown.
    const auto cut = [](float(&at)[4], float(&picture)[4], float first, float last, float size, float scale) {
        // Two corners of 30 on a size of 40 are shown to 2/3: each gets 20, the middle vanishes,
        // and picture cuts at 0.33 and 0.67 move out to 0.22 and 0.78.
        const bool tight = first + last > size;
        const float shown = tight ? size / (first + last) : 1;
        at[0] = -0.5f * size * scale;
        at[1] = at[0] + first * scale * shown;
        at[3] = -at[0];
        at[2] = tight ? at[1] : at[3] - last * scale;
        picture[1] *= shown;
        picture[2] = 1 - (1 - picture[2]) * shown;
    };
    float x[4];
    float y[4];
    const Vector2 scale = getWorldScale2D();
    cut(x, columns, sizeOf(wanted.left, kColumns[1], picture.x),
        sizeOf(wanted.right, 1 - kColumns[2], picture.x), getSize().x, scale.x);
    cut(y, rows, sizeOf(wanted.top, rows[1], picture.y), sizeOf(wanted.bottom, 1 - rows[2], picture.y),
        getSize().y, scale.y);
    for (int row = 0; row < 3; ++row) {
        // An exact comparison works here, since cut() copies the one value to the other when space
        // is tight.
        if (y[row] == y[row + 1])
            continue;   // there is no room between the corners
        // One strip covers the three pieces of a row: at each of the 4 cuts, a lower and then an
        // upper corner. A middle column without width collapses and draws nothing.
        WidgetPainter::Vertex strip[8];
        for (int column = 0; column < 4; ++column)
            for (int upper : {0, 1})
                strip[2 * column + upper] = {
                    {x[column], y[row + 1 - upper]}, {columns[column], rows[row + 1 - upper]}, face};
        painter.strip(texture, strip, 8);
    }
}

void Widget_PushButton::readLayout(const LayoutElement& element) {
    element.read("ninePieces", ninePieces);
    // Corner sizes are fractions of the screen's width, for heights as well: 0.02 on a screen 1000
    // wide is 20 pixels.
    const auto readCorner = [&](const char* name, float& pixels) {
        if (element.read(name, pixels))
            pixels *= screenMetrics().size.x;
    };
    readCorner("topSize", corners[kNormal].top);
    readCorner("bottomSize", corners[kNormal].bottom);
    readCorner("leftSize", corners[kNormal].left);
    readCorner("rightSize", corners[kNormal].right);
    readCorner("topHilightSize", corners[kPressed].top);
    readCorner("bottomHilightSize", corners[kPressed].bottom);
    readCorner("leftHilightSize", corners[kPressed].left);
    readCorner("rightHilightSize", corners[kPressed].right);

    SharedPtr<Texture> texture;
    if (element.readTexture("texNormalName", texture))
        setTexture(kNormal, texture);
    if (element.readTexture("texHilightName", texture))
        setTexture(kPressed, texture);
    if (element.readTexture("texDisabledName", texture))
        setTexture(kDisabled, texture);
    std::string words;
    if (element.read("font", words))
        setFontName(words);
    if (element.readWords("text", "textNT", words))
        setText(words);
    if (float scale = 0; element.read("textScale", scale) && scale != 0)
        setTextScale(scale);
    element.read("reactOnDown", fireOnPress);
    if (float degrees = 0; element.read("angleDegrees", degrees))
        setAngleDegrees(degrees);

    // The highlight colour also serves as the pressed text colour, until textHilightColorRGB below
    // replaces it. The order matters.
    if (element.read("hilightColorRGB", pressed.face))
        pressed.text = pressed.face;
    element.read("textColorRGB", normal.text);
    element.read("textHilightColorRGB", pressed.text);
    element.read("disabledColorRGB", disabled.face);
    element.read("disabledTextColorRGB", disabled.text);

    const Vector2 size = getScaledSize();
    const auto readPadding = [&](const char* pixels, const char* share, bool horizontal, bool vertical) {
        float padding = 0;
        // The pixel key wins, and the share is tried only without it. A share of 0.1 on a button
        // of 200 x 50 gives 20 across and 5 down. If both are missing, the old padding stays.
        const bool relative = !element.read(pixels, padding) && element.read(share, padding);
        if (!relative && !element.has(pixels))
            return;
        if (horizontal)
            textPadding.x = padding * (relative ? size.x : 1);
        if (vertical)
            textPadding.y = padding * (relative ? size.y : 1);
    };
    // The keys for one direction come after the general one so that they can override it.
    readPadding("edgePadding", "edgePaddingRelative", true, true);
    readPadding("edgePaddingH", "edgePaddingRelativeH", true, false);
    readPadding("edgePaddingV", "edgePaddingRelativeV", false, true);

    const auto readOffset = [&](const char* pixels, const char* share, Vector2& offset) {
        // As with the padding, pixels win over shares. Only an offset that was read as a share is
        // multiplied by the size.
        if (!element.read(pixels, offset) && element.read(share, offset))
            offset = offset * size;
    };
    readOffset("textOffset", "textOffsetRelative", normal.textOffset);
    readOffset("textHilightOffset", "textHilightOffsetRelative", pressed.textOffset);
    element.read("recursivePressUp", propagateToParent);
    element.read("recursivePressDown", propagateToChildren);
}

}
