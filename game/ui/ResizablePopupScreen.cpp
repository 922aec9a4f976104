/*
 * Runs opening, refitting and closing as one kind of animation between two rectangles, mFrom and
 * mTo. The start functions choose the target and the state through _start(); update() then
 * advances the progress, and _layOut() derives mCurrent from it, fits the frame to it and carries
 * the content along. When the progress reaches 1, the state changes and onAnimationFinished() is
 * called, which closes the screen after a normal closing. For a real opening, startOpen() has to
 * follow startShow() before the next update().
 */
#include "game/ui/ResizablePopupScreen.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kOpenSound = 400;
constexpr int kCloseSound = 401;

// How the size of an opening popup changes: slightly too large, slightly too small, then right. x is a
// fraction of the duration, y a fraction of the final size.
constexpr Vector2 kOpens[] = {{0, 0}, {0.3f, 1.017f}, {0.6f, 0.989f}, {1, 1}};

// Goes in straight lines between the points of the table: t = 0.15 is halfway to the first peak
// and gives 0.5085. The index stops at 3, so t = 1 stays on the last line.
float easeOpen(float t) {
    int i = 1;
    while (i < 3 && t >= kOpens[i].x)
        ++i;
    const Vector2 from = kOpens[i - 1], to = kOpens[i];
    return from.y + (to.y - from.y) * (t - from.x) / (to.x - from.x);
}

// easeOpen() in reverse.
float easeClosed(float t) { return 1 - easeOpen(1 - t); }

float areaOf(const AABB& box) { return box.valid ? box.size().x * box.size().y : 0; }

}

ResizablePopupScreen::ResizablePopupScreen(int screenId, Vector2 margin)
    : WidgetScreen(screenId), mMargin(margin) {
    _growFrom(screenMetrics().size / 2);
}

void ResizablePopupScreen::_growFrom(Vector2 point) {
    // A square of 2 by 2 pixels: the point (100, 50) gives (99, 49) to (101, 51).
    mCollapse = AABB(point - Vector2(1, 1), point + Vector2(1, 1));
}

void ResizablePopupScreen::loadPropertyList(const PropertyList& properties) {
    if (properties.keyExists("PresentationOrigin"))
        _growFrom(properties.getVector2("PresentationOrigin"));
}

// Content

void ResizablePopupScreen::addContentWidget(Widget* widget, bool scaleOnOpen, bool scaleOnClose,
                                            bool fitFrameInside) {
    if (!widget)
        return;
    mContent.expandToInclude(widget->getDrawRect());
    mContentWidgets.push_back({widget, scaleOnOpen, scaleOnClose});
    // Once one widget asks for this it stays set, even after clearContentWidgets().
    mFitFrameInside = mFitFrameInside || fitFrameInside;
}

void ResizablePopupScreen::addContentWidget(int id, bool scaleOnOpen, bool scaleOnClose,
                                            bool fitFrameInside) {
    addContentWidget(mWidgets.getWidget(id), scaleOnOpen, scaleOnClose, fitFrameInside);
}

void ResizablePopupScreen::clearContentWidgets() {
    // Comes first because the saved places and scales are lost with the list.
    _restoreContent();
    mContent = {};
    mContentWidgets.clear();
}

void ResizablePopupScreen::centerContent() {
    // Call this while no content is moving: the places saved by _moveContent() don't get the
    // offset, and would undo the shift.
    Vector2 offset = screenMetrics().size / 2 - mContent.centre();
    for (Content& content : mContentWidgets)
        if (content.widget)
            content.widget->translate(offset);
    mContent = AABB(mContent.min + offset, mContent.max + offset);
}

// Opening and closing

void ResizablePopupScreen::openTowel(bool withCloseButton, int towelId) {
    std::vector<LivePtr<Widget>> content;
    // Takes the direct children of the root; what is inside a group moves with it. The list is
    // made before showFrame() loads the frame, so the frame's pieces aren't taken for content.
    for (Tessaro::Node* node = mWidgets.getRoot().getFirstChild(); node; node = node->getNextSibling())
        if (auto* widget = dynamic_cast<Widget*>(node); widget && widget->getWidgetNameAsInt() != towelId)
            content.push_back(widget);
    Widget& towel = mWidgets.neededWidget(towelId);
    showFrame(towel, content, mMargin, withCloseButton, kOpenSeconds);
    SoundManager::getInstancePtr()->playSound(kOpenSound);
}

void ResizablePopupScreen::refitTowel() {
    if (!isOpen())
        return;
    // Relies on the towel being the first entry, as showFrame() adds it before the other widgets.
    mContent = mContentWidgets.front().widget->getDrawRect();
    startOpen(mCloseButton, kOpenSeconds);
}

void ResizablePopupScreen::closeTowel() {
    if (mClosing)
        return;
    mClosing = true;
    // Without this, a popup that the script had hidden before would stay open after its closing
    // animation.
    mIsHiddenByScript = false;
    startClose(kOpenSeconds);
    SoundManager::getInstancePtr()->playSound(kCloseSound);
}

void ResizablePopupScreen::showFrame(Widget& background, const std::vector<LivePtr<Widget>>& content,
                                     Vector2 margin, bool withCloseButton, float seconds) {
    clearContentWidgets();
    // The list is empty here, so this makes the collapsed square the target, and startOpen() below
    // takes that as its starting rectangle.
    startShow(withCloseButton);
    addContentWidget(&background, false, false, true);
    const AABB towel = mContent;
    for (const LivePtr<Widget>& widget : content)
        addContentWidget(widget.get(), true, true, false);
    // The other widgets have widened mContent, but the towel alone decides the size of the frame.
    mContent = towel;
    mMargin = margin;
    startOpen(withCloseButton, seconds);
}

void ResizablePopupScreen::hideFrame(const std::vector<LivePtr<Widget>>& content, float seconds) {
    clearContentWidgets();
    for (const LivePtr<Widget>& widget : content)
        addContentWidget(widget.get(), false, true, false);
    // If closeTowel() was called before, the screen still closes at the end of this animation.
    mIsHiddenByScript = !mClosing;
    startClose(seconds);
}

void ResizablePopupScreen::startShow(bool withCloseButton) {
    mCloseButton = withCloseButton;
    // Has to come before _frameAround(), which needs the size of the hems.
    mFrame.load();
    _start(kPlaced, mContentWidgets.empty() ? mCollapse : _frameAround(mContent), 0);
}

void ResizablePopupScreen::startOpen(bool withCloseButton, float seconds) {
    mCloseButton = withCloseButton;
    // The first update() after startShow() turns kPlaced into kOpen. From then on this is a refit,
    // which moves the frame but not the content.
    _start(mState == kPlaced ? kOpening : kRefitting, _frameAround(mContent), seconds);
}

void ResizablePopupScreen::startClose(float seconds) { _start(kClosing, mCollapse, seconds); }

void ResizablePopupScreen::_start(State state, const AABB& to, float seconds) {
    // Puts the content back where the layout had it, so that the next animation saves those places
    // and not those of a half-finished one.
    _restoreContent();
    // An animation that hasn't advanced yet doesn't count as interrupted. The next one then starts
    // from its target, not from an outdated mCurrent.
    const bool isInterrupted = mAnimating && mProgress > 0;
    mFrom = isInterrupted ? mCurrent : mTo;
    mTo = to;
    mState = state;
    // Players who change their mind don't wait: the further an animation was, the shorter the next one is.
    // After a quarter of it, the next one usually takes no time at all.
    mDuration = isInterrupted ? seconds - mProgress : seconds;
    mProgress = 0;
    mAnimating = true;
}

AABB ResizablePopupScreen::_frameAround(AABB content) const {
    content.min -= mMargin;
    content.max += mMargin;
    if (!mFitFrameInside)
        return content;
    const Vector2 hem = mFrame.getHem();
    const Vector2 size = content.size();
    // The hems are added outside this area, so it shrinks by them: content of 300 by 200 with hems
    // of 20 gives 260 by 160. Content no larger than two hems keeps its size, as the area would
    // otherwise turn inside out.
    if (size.x > 2 * hem.x && size.y > 2 * hem.y)
        content = AABB(content.min + hem, content.max - hem);
    return content;
}

void ResizablePopupScreen::update(bool isTop, float dt) {
    _updateAnimation(dt);
    WidgetScreen::update(isTop, dt);
}

void ResizablePopupScreen::_updateAnimation(float dt) {
    if (!mAnimating)
        return;
    // An interruption can make the duration negative: 0.25 less a progress of 0.4 is -0.15, and
    // the animation ends in this update. At a progress of 0.1, 0.15 seconds are left.
    mProgress = mDuration > 0 ? std::min(mProgress + dt / mDuration, 1.0f) : 1;
    mAnimating = mProgress < 1;
    // Repeated at each step, so setFrameVisible(false) has no lasting effect during an animation
    // unless onAnimationStep(), which runs later, calls it.
    mFrame.setVisible(true, mCloseButton);
    _layOut(mProgress);
    if (mAnimating)
        return;

    // The new state is set before the callback, so an override can start another animation there
    // without having its state overwritten.
    const State ended = mState;
    mState = ended == kClosing ? kClosed : kOpen;
    if (ended == kClosing)
        mFrame.setVisible(false, false);
    onAnimationFinished(ended == kOpening, ended == kClosing);
}

void ResizablePopupScreen::_layOut(float t) {
    // A refit runs evenly, without the overshoot of an opening.
    const float e = mState == kOpening ? easeOpen(t) : mState == kClosing ? easeClosed(t) : t;
    mCurrent =
        mFrom.valid && mTo.valid ? AABB(lerp(mFrom.min, mTo.min, e), lerp(mFrom.max, mTo.max, e)) : mTo;
    Vector2 half = mCurrent.size() / 2;
    const Vector2 centre = mCurrent.min + half;
    half = {std::trunc(half.x), std::trunc(half.y)};   // whole pixels, so that the pieces meet
    mFrame.layOut(AABB(centre - half, centre + half));
    if (mState == kOpening || mState == kClosing)
        mFrame.setVeil(mState == kOpening ? t : 1 - t);
    // An opening normally ends at the larger rectangle and a closing starts there, so that is the
    // one the layout's places belong to. After closing, the content stays shrunk and transparent;
    // restoring it would show it again at full size.
    if (t < 1)
        _moveContent(areaOf(mFrom) >= areaOf(mTo) ? mFrom : mTo, mState == kOpening ? t : 1 - t);
    else if (mState != kClosing)
        _restoreContent();
    else
        _moveContent(mFrom, 0);
    _coverTowel();
    onAnimationStep(t);
}

bool ResizablePopupScreen::_movesNow(const Content& content) const {
    return (mState == kOpening && content.scaleOnOpen) || (mState == kClosing && content.scaleOnClose);
}

// Moves and scales the content together with the towel. `reference` is the towel's area for which the layout
// places the content.
void ResizablePopupScreen::_moveContent(const AABB& reference, float opacity) {
    // If the towel has half its width, a widget 100 pixels right of the centre is drawn 50 pixels
    // from it, at half its scale.
    const Vector2 ratio = mCurrent.size() / reference.size();
    for (Content& content : mContentWidgets) {
        if (!content.widget || !_movesNow(content))
            continue;
        Widget& widget = *content.widget.get();
        // Saved at the first step alone. Later steps start from these values too, or the scaling
        // would add up.
        if (!content.moving) {
            content.moving = true;
            content.position = widget.getLocalPosition2D();
            content.scale = widget.getLocalScale2D();
        }
        // The offset of the parent, to convert between local places and those on the screen. This
        // holds for parents that aren't scaled or turned.
        const Vector2 parent = widget.getWorldPosition2D() - widget.getLocalPosition2D();
        const Vector2 fromCentre = content.position + parent - reference.centre();
        widget.setLocalPosition(mCurrent.centre() + fromCentre * ratio - parent);
        widget.setLocalScale(content.scale * ratio);
        widget.setOpacity(opacity);
    }
}

void ResizablePopupScreen::_restoreContent() {
    for (Content& content : mContentWidgets) {
        // Widgets that weren't moved are left alone, and the flag is cleared even if the widget no
        // longer exists.
        if (!std::exchange(content.moving, false) || !content.widget)
            continue;
        content.widget->setLocalPosition(content.position);
        content.widget->setLocalScale(content.scale);
        content.widget->setOpacity(1);
    }
}

void ResizablePopupScreen::onAnimationFinished(bool, bool closed) {
    // An override that doesn't call this keeps the screen open after closing.
    if (closed && !mIsHiddenByScript)
        ScreenManager::change({.closes = {this}});
}

// Touches

bool ResizablePopupScreen::_isBeside(Vector2 position) const {
    // mCurrent leaves out the hems, which belong to the towel for touches.
    const Vector2 hem = mFrame.getHem();
    return isOpen() && !AABB(mCurrent.min - hem, mCurrent.max + hem).contains(position);
}

void ResizablePopupScreen::touchDown(int fingerId, Vector2 position) {
    // Set before the base class handles the touch, as a widget that reacts clears the flag in
    // onWidgetFingerEvent().
    mTapsBeside = _isBeside(position);
    WidgetScreen::touchDown(fingerId, position);
}

void ResizablePopupScreen::touchUp(int fingerId, Vector2 position) {
    WidgetScreen::touchUp(fingerId, position);
    // Both ends of the touch must be beside the towel. The flag is used up even if the finger is
    // lifted elsewhere.
    if (std::exchange(mTapsBeside, false) && _isBeside(position))
        tappedBeside();
}

void ResizablePopupScreen::onWidgetFingerEvent(Widget& widget, WidgetFingerEvent event) {
    mTapsBeside = false;
    WidgetScreen::onWidgetFingerEvent(widget, event);
}

// Special widgets

void ResizablePopupScreen::setSilentWidgetIds(int silentId, int coverId) {
    mSilentId = silentId;
    mCoverId = coverId;
}

void ResizablePopupScreen::_coverTowel() {
    Widget* cover = mWidgets.getWidget(mCoverId);
    if (!cover)
        return;
    cover->setSize(mCurrent.size() + mFrame.getHem() * 2);
    cover->setLocalPosition(mCurrent.centre());
}

void ResizablePopupScreen::playWidgetSound(Widget& widget, WidgetFingerEvent event) {
    const int id = widget.getWidgetNameAsInt();
    if (id != mSilentId && id != mCoverId)
        WidgetScreen::playWidgetSound(widget, event);
}

void ResizablePopupScreen::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    // From closeTowel() on, buttons have no effect, so a popup isn't answered again while it
    // shrinks.
    if (mClosing)
        return;
    if (id == PopupFrame::kCloseButton && record.flag && !ScreenManager::isChanging())
        dismiss();
    else
        WidgetScreen::onWidgetUpdated(id, record, widget);
}

void ResizablePopupScreen::lerpWidgetBetween(int targetId, int fromId, int toId, bool position, bool scale,
                                             float t) {
    Widget* target = mWidgets.getWidget(targetId);
    Widget* from = mWidgets.getWidget(fromId);
    Widget* to = mWidgets.getWidget(toId);
    if (!target || !from || !to)
        return;
    // Halfway between widths of 100 and 300, a target whose own width is 50 gets a scale of 4.
    if (scale)
        target->setLocalScale(lerp(from->getScaledSize(), to->getScaledSize(), t) / target->getSize());
    if (position) {
        const Vector2 parent = target->getWorldPosition2D() - target->getLocalPosition2D();
        target->setLocalPosition(lerp(from->getWorldPosition2D(), to->getWorldPosition2D(), t) - parent);
    }
}

}
