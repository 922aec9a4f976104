/*
 * Shows icons in rows inside a window that scrolls up and down, and reports the value of an icon
 * that is tapped. A touch remembers the icon below it; moving turns the touch into a scroll, while
 * lifting without moving selects. _centreOf() and _indexAt() are inverse to each other and share
 * one measure of cells, so they must change together. mScroll.position is 0 at the top and falls
 * to _lowest() at the bottom.
 */
#include "engine/ui/widgets/Widget_IconList.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/ui/Inks.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetPlacement.h"

#include <algorithm>
#include <utility>

namespace Tessaro {

void Widget_IconList::setLayout(Vector2 iconSize, int iconsPerRow, int height, int edgePadding,
                                int iconPadding) {
    mIconSize = iconSize;
    mIconsPerRow = iconsPerRow;
    mEdgePadding = edgePadding;
    mIconPadding = iconPadding;
    // The width follows from the icons, with padding only between them: 3 icons of 64 pixels,
    // padding 8 and edge 10 give 192 + 16 + 20 = 228. Rows that don't fit the given height are
    // reached by scrolling.
    setSize({float(iconsPerRow) * iconSize.x + float(iconPadding * (iconsPerRow - 1) + 2 * edgePadding),
             float(height)});
}

void Widget_IconList::addIcon(SharedPtr<Texture> texture, int value) {
    mIcons.push_back({std::move(texture), value});
}

// The scroll position that shows the last row, or 0 if everything fits. 10 icons in rows of 3 need
// 4 rows; at 64 + 8 pixels each, that is 288. A height of 200 with edges of 10 leaves 180, so the
// result is -108.
float Widget_IconList::_lowest() const {
    if (mIconsPerRow <= 0)
        return 0;
    const int rows = (int(mIcons.size()) + mIconsPerRow - 1) / mIconsPerRow;
    const float content = (mIconSize.y + float(mIconPadding)) * float(rows);
    return std::min(getScaledSize().y - float(2 * mEdgePadding) - content, 0.f);
}

// Relative to the widget's centre, with the scrolling included. Needs mIconsPerRow above 0, as it
// divides by it.
Vector2 Widget_IconList::_centreOf(int index) const {
    const Vector2 cell = mIconSize + Vector2(1, 1) * float(mIconPadding);
    const Vector2 first = (mIconSize - getScaledSize()) * 0.5f + Vector2(1, 1) * float(mEdgePadding);
    return first + cell * Vector2(float(index % mIconsPerRow), float(index / mIconsPerRow)) +
           Vector2(0, mScroll.position);
}

// Takes a place relative to the centre of the unrotated widget and returns -1 if no icon is there.
// The padding to the right of an icon and below it counts as part of that icon.
int Widget_IconList::_indexAt(Vector2 place) const {
    const Vector2 cell = mIconSize + Vector2(1, 1) * float(mIconPadding);
    if (mIconsPerRow <= 0 || cell.x <= 0 || cell.y <= 0)
        return -1;
    place = (place + getScaledSize() * 0.5f - Vector2(1, 1) * float(mEdgePadding) -
             Vector2(0, mScroll.position)) /
            cell;
    // floor() turns -0.5 into -1, where a plain cast would give column 0.
    const int column = int(std::floor(place.x));
    const int index = column + int(std::floor(place.y)) * mIconsPerRow;
    // The column needs its own test: in rows of 3, column 3 would otherwise count as the first
    // icon of the next row.
    return column >= 0 && column < mIconsPerRow && index >= 0 && index < int(mIcons.size()) ? index : -1;
}

void Widget_IconList::grabbed(const FingerInfo& finger) {
    // Turns the touch back by the widget's angle, because _indexAt() knows nothing of rotation.
    const float angle = -getOrientedWorldAngle();
    const Vector2 p = finger.position - getWorldPosition2D();
    mPressed = _indexAt(
        {p.x * std::cos(angle) - p.y * std::sin(angle), p.x * std::sin(angle) + p.y * std::cos(angle)});
    // The finger takes over from a list that still rolls or is on its way to the selection.
    mScroll.stop();
    mScrollsToSelection = false;
}

void Widget_IconList::dragged(const FingerInfo& finger) {
    if (finger.state == FingerInfo::kMoved)
        mPressed = -1;   // a drag selects nothing
    mScroll.follow(stepAlong(finger), speedAlong(finger));
}

void Widget_IconList::releaseFingerUp(const FingerInfo& finger) {
    // Still set only if the finger hit an icon and hasn't moved since. What is reported is the
    // icon's value, not its index.
    if (mPressed >= 0) {
        mSelected = std::exchange(mPressed, -1);
        reportTap({.flag = true, .number = mIcons[mSelected].value});
    }
    HeldWidget::releaseFingerUp(finger);
}

bool Widget_IconList::turnWheel(float notches) {
    // One notch scrolls by one row. The wheel is ignored while a finger holds the list.
    return isEnabled() && !isHeld() && mScroll.turnWheel(notches * (mIconSize.y + float(mIconPadding)));
}

bool Widget_IconList::update(WidgetUpdateRecord&, float dt) {
    // Set anew in each frame, since added icons or another size change the lower end.
    mScroll.setEnds(_lowest(), 1);
    mScroll.update(dt, isHeld());
    // Moves the list by two icon heights per second until the selected icon is wholly inside the
    // window. Without a selection, `middle` and `half` are 0, so _centreOf() isn't asked for index
    // -1.
    if (mScrollsToSelection) {
        const float room = getScaledSize().y * 0.5f - float(mEdgePadding);
        const float middle = mSelected < 0 ? 0 : _centreOf(mSelected).y;
        const float half = mSelected < 0 ? 0 : mIconSize.y * 0.5f;
        if (middle - half < -room)
            mScroll.position += 2 * dt * mIconSize.y;
        else if (middle + half > room)
            mScroll.position -= 2 * dt * mIconSize.y;
        else
            mScrollsToSelection = false;
    }
    return false;
}

void Widget_IconList::paint(const WidgetPainter& painter) const {
    const float edge = float(mEdgePadding);
    if (hasTexture(kBox))
        painter.picture(getTexture(kBox),
                        {.centre = {7, 0}, .size = painter.size + Vector2(2 * edge + 14, 2 * edge)});
    else
        painter.plain({.size = painter.size, .color = Inks::kHollow});
    _paintScrollBar(painter);

    const Vector2 window = painter.size - Vector2(2 * edge, 2 * edge);
    // Begins after the scroll bar is drawn, as the bar lies outside this window.
    const SpriteBatch::Clip clip(painter.batch, painter.toScreen(Rect::around({}, window)));
    for (int i = 0; i < int(mIcons.size()) && mIconsPerRow > 0; ++i) {
        const Vector2 centre = _centreOf(i);
        // Skips icons that lie wholly above or below the window.
        if (std::fabs(centre.y) > (window.y + mIconSize.y) * 0.5f)
            continue;
        const Vector2 markSize = mIconSize + Vector2(2, 2) * float(mIconPadding);
        if (i == mSelected && hasTexture(kMark))
            painter.picture(getTexture(kMark), {.centre = centre, .size = markSize, .layer = 1});
        else if (i == mSelected)
            painter.plain({.centre = centre, .size = markSize, .color = Inks::kCoral, .layer = 1});
        painter.picture(mIcons[i].texture, {.centre = centre, .size = mIconSize, .layer = 2});
    }
}

void Widget_IconList::_paintScrollBar(const WidgetPainter& painter) const {
    constexpr float kWidth = 12;
    const float x = (painter.size.x + kWidth) * 0.5f;
    if (!hasTexture(kBox))   // the picture of the box contains the track
        painter.plain({.centre = {x, 0}, .size = {kWidth, painter.size.y}, .color = Inks::kHollow});

    const float room = painter.size.y - float(2 * mEdgePadding);
    if (room <= 0)
        return;
    const float lowest = _lowest();
    // The thumb is to the track as the window is to the content. With a room of 180 and a lowest
    // position of -108, the length is 180 * 180 / 288 = 112.5. If everything fits, the thumb fills
    // the track.
    const float length = room * room / (room - lowest);
    const float travel = room - length;
    // In the same example `travel` is 67.5, so the thumb's centre goes from -33.75 at position 0
    // to 33.75 at -108. Clamping keeps it on the track if the list is past an end.
    const float place =
        lowest < 0 ? std::clamp((mScroll.position / lowest - 0.5f) * travel, -travel * 0.5f, travel * 0.5f)
                   : 0;
    const WidgetPainter::Quad thumb = {
        .centre = {x, place}, .size = {kWidth - 6, std::floor(length)}, .layer = 1};
    if (hasTexture(kThumb)) {
        painter.picture(getTexture(kThumb), thumb);
    } else {
        WidgetPainter::Quad plain = thumb;
        plain.color = Inks::kCream;
        painter.plain(plain);
    }
}

void Widget_IconList::readProperties(const PropertyList& properties) {
    HeldWidget::readProperties(properties);
    // Runs after the base class has read its properties, because the height is taken from
    // getSize(). The width is computed anew.
    setLayout(properties.getVector2("IconSize", mIconSize), properties.getInt("IconsPerRow", mIconsPerRow),
              int(getSize().y), properties.getInt("EdgePadding", mEdgePadding),
              properties.getInt("IconPadding", mIconPadding));
}

void Widget_IconList::readLayout(const LayoutElement& element) {
    Vector2 iconSize = mIconSize;
    element.readPartSize("iconSizeMM", "iconSize", "forceIconAspect", iconSize);
    float height = getSize().y;
    // Millimetres win over a share of the screen: without them, a `listHeight` of 0.5 on a screen
    // 960 pixels high gives 480. With neither, the height stays.
    if (float millimetres = 0; element.read("listHeightMM", millimetres) && millimetres >= 0)
        height = millimetres * screenMetrics().pixelsPerMM;
    else if (float share = 0; element.read("listHeight", share))
        height = share * screenMetrics().size.y;
    setLayout(iconSize, element.getInt("iconsPerRow", mIconsPerRow), int(height),
              element.getInt("edgePadding", mEdgePadding), element.getInt("iconPadding", mIconPadding));
    // These attributes need the size, which is known only now.
    static constexpr const char* kNeedSize[] = {"justifyWidget", "justifyWidgetByParent", "parentLineUpX",
                                                "parentLineUpY"};
    if (std::ranges::any_of(kNeedSize, [&](const char* name) { return element.has(name); })) {
        setLocalPosition(WidgetPlacement::readPosition(element, getParentWidget(), getSize()));
        snapshotAuthoredPosition();
    }

    static constexpr std::pair<const char*, Slot> kPictures[] = {
        {"texBGName", kBox}, {"texScrollBarName", kThumb}, {"texIconHilightName", kMark}};
    for (const auto& [name, slot] : kPictures)
        if (SharedPtr<Texture> texture; element.readTexture(name, texture))
            setTexture(slot, texture);
    SharedPtr<Texture> icon;
    // Stops at the first number without a picture: icon0, icon1 and icon3 give two icons. The
    // number becomes the value that a tap reports.
    for (int i = 0; element.readTexture(("icon" + std::to_string(i)).c_str(), icon); ++i)
        addIcon(icon, i);
}

}
