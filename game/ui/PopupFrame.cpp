/*
 * Builds a popup's background out of widgets that load() adds to the popup's own widget manager,
 * and finds them there by id at each use. Until load() has succeeded, the other public methods
 * change nothing and the hem is zero. layOut() stretches nine cloth pieces around an area, then
 * hangs pegs, line and close button on the resulting edges.
 */
#include "game/ui/PopupFrame.h"

#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "game/ui/WashingLine.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kVeil = 99000;
// Rows from top to bottom. The ids run clockwise around the edge, with 99009 in the middle.
constexpr int kCloth[3][3] = {{99001, 99002, 99003}, {99008, 99009, 99004}, {99007, 99006, 99005}};
constexpr int kLine = 99200;
constexpr int kLineLayer = 2;   // between the veil and the cloth
constexpr int kPegs[] = {99201, 99202};
constexpr float kPegInset = 84;   // pixels from the side of the towel to the middle of a peg

}

bool PopupFrame::load() {
    if (mLoaded)
        return true;
    // After a failure mLoaded stays false, so the next call tries again; after a success no second
    // line is added.
    mLoaded = WidgetHelper::loadWidgetsFromFile("/Fluvo/Data/ResizablePopupWidgets.xml", mWidgets) == kLoaded;
    if (mLoaded)
        mWidgets.addWidget(std::make_unique<WashingLine>(kLine))->setLayer(kLineLayer);
    return mLoaded;
}

Widget& PopupFrame::_piece(int id) const { return mWidgets.neededWidget(id); }

void PopupFrame::setVisible(bool visible, bool withCloseButton) {
    if (!mLoaded)
        return;
    for (const auto& row : kCloth)
        for (int id : row)
            _piece(id).setVisible(visible);
    for (int id : {kVeil, kLine, kPegs[0], kPegs[1]})
        _piece(id).setVisible(visible);
    _piece(kCloseButton).setVisible(visible && withCloseButton);
}

void PopupFrame::setVeil(float strength) {
    if (!mLoaded)
        return;
    _piece(kVeil).setOpacity(strength);
    // At a strength of 1/3 the line and pegs are already opaque.
    for (int id : {kLine, kPegs[0], kPegs[1]})
        _piece(id).setOpacity(std::min(3 * strength, 1.0f));   // fully visible sooner than the veil
}

void PopupFrame::leaveOutVeil() {
    if (mLoaded)
        _piece(kVeil).setVisible(false);
}

Vector2 PopupFrame::getHem() const { return mLoaded ? _piece(kCloth[0][0]).getSize() : Vector2(); }

void PopupFrame::layOut(const AABB& area) {
    if (!mLoaded)
        return;
    const Vector2 hem = getHem();
    // Outer and inner edges of the hems. The corners get exactly the hem's size, so getHem(),
    // which measures a corner, gives the same value after every layout.
    const float x[] = {area.min.x - hem.x, area.min.x, area.max.x, area.max.x + hem.x};
    const float y[] = {area.min.y - hem.y, area.min.y, area.max.y, area.max.y + hem.y};
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            const AABB place({x[column], y[row]}, {x[column + 1], y[row + 1]});
            Widget& piece = _piece(kCloth[row][column]);
            piece.setSize(place.size());
            piece.setLocalPosition(place.centre());
        }

    // On a narrow towel a quarter of the width keeps the pegs apart: 50 pixels for a width of 200,
    // but 84 from 336 on.
    const float inset = std::min(kPegInset, (x[3] - x[0]) * 0.25f);
    _piece(kPegs[0]).setLocalPosition(Vector2(x[0] + inset, y[0]));
    _piece(kPegs[1]).setLocalPosition(Vector2(x[3] - inset, y[0]));
    if (auto* line = mWidgets.getWidget<WashingLine>(kLine))
        line->hangAt(y[0]);
    _piece(kCloseButton).setLocalPosition(Vector2(x[3] - 6, y[0] + 27));
}

}
