/*
 * Works out where the parts of the open panel are, what lies under a point, and what to draw at a
 * given time. open() and close() just note the time and direction of the slide, and getParts()
 * computes the offset from that, so nothing has to be advanced between frames. The times have to
 * come from one clock. Hits are tested against the panel's final place, not against the sliding
 * one.
 */
#include "publisher/panel/PellWebViewController.h"

#include "publisher/base/PellLog.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kBar = 44, kFrame = 4, kLogoWidth = 120, kSpinner = 20;
constexpr std::uint32_t kGrey = 0xe5e5e5, kRed = 0xa60000;

}

// An unknown transition is kept after the warning, and getParts() then slides the panel in from
// below.
PellWebViewController::PellWebViewController(const std::string& transition) : mTransition(transition) {
    if (!transition.empty() && transition != "slideFromLeft" && transition != "slideFromRight")
        PellLog::warning("invalid custom transition (%@) using OS default", transition);
}

void PellWebViewController::resize(int width, int height) {
    mWidth = width;
    mHeight = height;
}

void PellWebViewController::open(double now) {
    mStart = now;
    mIsClosing = false;
}

// The slide-out starts from the panel's final place, even if it was still sliding in.
void PellWebViewController::close(double now) {
    mStart = now;
    mIsClosing = true;
}

// In a window of 800 by 600 the page is at 4, 44 and measures 792 by 552.
PellWebViewController::Place PellWebViewController::getPage() const {
    return {kFrame, kBar, mWidth - 2 * kFrame, mHeight - kBar - kFrame};
}

PellWebViewController::Place PellWebViewController::_placeOf(Target button) const {
    switch (button) {
    case Logo:
        return {(mWidth - kLogoWidth) / 2, 0, kLogoWidth, kBar};
    case Close:
        return {mWidth - kBar, 0, kBar, kBar};
    case Menu:
        return {0, 0, kBar, kBar};
    // With a page 792 wide and a field at x 10 of width 600, the button covers the remaining 182.
    case Send: {   // the page draws this button, to the right of the text field
        const PellWebTextField::Bounds& text = field.bounds;
        const Place page = getPage();
        const double x = text.x + text.width;
        return {page.x + x, page.y + text.y, page.width - x, double(text.height)};
    }
    default:
        return getPage();
    }
}

PellWebViewController::Target PellWebViewController::at(double x, double y) const {
    if (mIsClosing)
        return Nothing;
    // The logo comes first, so it wins where it overlaps the other two, in windows narrower than
    // 208. A menu button without a menu gives Nothing.
    for (const Target button : {Logo, Close, Menu})
        if (_placeOf(button).contains(x, y))
            return button == Menu && !hasMenu ? Nothing : button;
    // Tested before the page, because the button lies within it and would otherwise be reported as
    // Page.
    if (field.isVisible && field.supportsSendButton && _placeOf(Send).contains(x, y))
        return Send;
    return getPage().contains(x, y) ? Page : Nothing;
}

std::vector<PellPanelPart> PellWebViewController::getParts(double now, bool isLoading) const {
    const auto picture = [this](Target button, const char* name) {
        const Place place = _placeOf(button);
        return PellPanelPart{PellPanelPart::Picture, place.x, place.y, place.width, place.height, name};
    };
    const Place page = getPage();
    // Ordered from back to front: the grey background, the page, the red frame, and then the bar
    // with its buttons.
    std::vector<PellPanelPart> parts = {
        {PellPanelPart::Colour, 0, 0, mWidth, mHeight, {}, kGrey},
        {PellPanelPart::Page, page.x, page.y, page.width, page.height},
        {PellPanelPart::Colour, 0, kBar, kFrame, mHeight - kBar, {}, kRed},
        {PellPanelPart::Colour, mWidth - kFrame, kBar, kFrame, mHeight - kBar, {}, kRed},
        {PellPanelPart::Colour, 0, mHeight - kFrame, mWidth, kFrame, {}, kRed},
        {PellPanelPart::Picture, 0, 0, mWidth, kBar, "toolbar-background"},
        picture(Logo, "toolbar-logo"),
        picture(Close, "toolbar-close"),
        picture(Menu, hasMenu ? "toolbar-menu" : "toolbar-menu-disabled"),
    };
    // Centred in the area below the bar: in a window of 800 by 600 its corner is at 390, 312.
    if (isLoading)
        parts.push_back({PellPanelPart::Spinner, (mWidth - kSpinner) / 2, (mHeight + kBar - kSpinner) / 2,
                         kSpinner, kSpinner});
    // The part points to the field itself, so it has to be used before the controller is
    // destroyed.
    if (field.isVisible)
        parts.push_back({PellPanelPart::Field, page.x + field.bounds.x, page.y + field.bounds.y,
                         double(field.bounds.width), double(field.bounds.height),
                         field.value.empty() ? field.placeholder : field.value, field.style.fontColor,
                         &field});
    // The panel slows down as it arrives, and speeds up as it leaves.
    const double passed = std::clamp((now - mStart) / kDuration, 0.0, 1.0);
    // After 0.1 of 0.5 seconds, an opening panel is still 0.64 of the way out, while a closing one
    // has moved by 0.04.
    const double away = mIsClosing ? std::pow(passed, 2) : std::pow(1 - passed, 2);
    // The parts move by the same distance, so they keep their places relative to each other.
    for (PellPanelPart& part : parts) {
        if (mTransition == "slideFromLeft")
            part.x -= away * mWidth;
        else if (mTransition == "slideFromRight")
            part.x += away * mWidth;
        else
            part.y += away * mHeight;
    }
    return parts;
}
