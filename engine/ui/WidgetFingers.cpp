/*
 * Matches touches to widgets: each touch has a record with a state and at most one holder, the
 * widget that gets its callbacks. Touch events mainly change the records; `update` then informs
 * the holders and offers free fingers to the widgets beneath them, and `endOfFrame` turns this
 * frame's movement into rest. A lift is handled at once, even for a touch that no frame has seen
 * yet. Lifted records stay in the map as kUp until `sweep`, because callbacks can reach this code
 * while a loop runs over the map.
 */
#include "engine/ui/WidgetFingers.h"

#include "engine/core/Logger.h"
#include "engine/render/SpriteBatch.h"
#include "engine/ui/WidgetManager.h"

#include <algorithm>

namespace Tessaro {

namespace {
constexpr const char* kTag = "com.varnel.Ostrel.TessaroSrc.Graphics.GUI.WidgetManager";
}

void WidgetFingers::touchDown(int fingerId, Vector2 position) {
    // The same id is left out here, so that a repeated touch-down gets as far as the replacement
    // below. Without `multiTouch`, a second finger gets no record, so its later moves and its lift
    // end in the "not found" branches.
    const bool busy = std::any_of(mFingers.begin(), mFingers.end(), [&](const auto& entry) {
        return entry.first != fingerId && entry.second.state != FingerInfo::kUp;
    });
    if (busy && !multiTouch)
        return;
    // A lifted finger that hasn't been swept yet still has its entry. It is reused without a
    // warning.
    const auto [entry, isNew] = mFingers.try_emplace(fingerId);
    FingerInfo& finger = entry->second;
    if (!isNew && finger.state != FingerInfo::kUp) {
        Logger::printf(kTag, Logger::Warn,
                       "WidgetManager::touchDown WARNING - new finger with same ID [%d] as existing finger!  "
                       "removing old finger!\n",
                       fingerId);
        // The old holder must get its release before the record is overwritten, or it would wait
        // for a lift that can't come any more.
        _lift(finger);
    }
    finger = FingerInfo();
    finger.id = fingerId;
    finger.position = finger.previousPosition = finger.start = position;
}

void WidgetFingers::touchMoved(int fingerId, Vector2 position, Vector2 previousPosition) {
    const auto entry = mFingers.find(fingerId);
    if (entry == mFingers.end() || entry->second.state == FingerInfo::kUp) {
        Logger::printf(kTag, Logger::Warn, "touchMoved ERROR - moved finger not found in map! %d\n",
                       fingerId);
        return;
    }
    // Add up all movements in this frame. Each one starts at `previousPosition`, not at `finger.position`,
    // because a camera may have moved the coordinates in between.
    FingerInfo& finger = entry->second;
    // Example in x: 4 units are stored and an event goes from 114 to 120. The sum is 10, so
    // `position` becomes 120 and `previousPosition` 110, wherever the finger was before the
    // coordinates shifted.
    const Vector2 movement = finger.movement() + position - previousPosition;
    finger.position = position;
    // A new finger stays new and has no movement until a widget has been asked about it. It is
    // therefore offered as a touch-down at its latest position, while `start` keeps the place
    // where it went down.
    finger.previousPosition = finger.state == FingerInfo::kNew ? position : position - movement;
    if (finger.state != FingerInfo::kNew)
        finger.state = FingerInfo::kMoved;
}

void WidgetFingers::touchUp(int fingerId, Vector2 position) {
    const auto entry = mFingers.find(fingerId);
    if (entry == mFingers.end() || entry->second.state == FingerInfo::kUp) {
        Logger::printf(kTag, Logger::Warn,
                       "touchUp WARNING - removed finger not found in map! [%d]  fingerCount:%d\n", fingerId,
                       int(mFingers.size()));
        return;
    }
    entry->second.position = position;
    _lift(entry->second);
}

// Ends a touch in three steps: deliver what the holder or the widgets below haven't heard yet,
// mark the finger as up, then tell the remaining holder. A tap between two frames thus gives its
// widget a normal down and up. The first step can change or clear the holder, so it is read again
// afterwards.
void WidgetFingers::_lift(FingerInfo& finger) {
    if (finger.holder && finger.state == FingerInfo::kMoved)
        _tellHolder(finger);   // the finger may have left the widget since the last frame
    else if (!finger.holder && finger.state == FingerInfo::kNew)
        _offer(finger);
    finger.state = FingerInfo::kUp;
    // The holder is cleared before the callback, so `isHolding` no longer counts this finger if
    // the widget asks during it.
    if (Widget* holder = std::exchange(finger.holder, nullptr)) {
        holder->releaseFingerUp(finger);
        _report(*holder, kFingerUp);
    }
}

void WidgetFingers::releaseAll() {
    // Records are only marked here, not erased, so this may be called from a widget's callback
    // while `update` loops over the map.
    for (auto& [id, finger] : mFingers) {
        finger.state = FingerInfo::kUp;
        if (Widget* holder = std::exchange(finger.holder, nullptr))
            holder->notifyFingerLost(finger);
    }
    mTaps.clear();
}

// The finger itself stays down without a holder. Once it moves, `update` can offer it to another
// widget.
void WidgetFingers::release(Widget& widget) {
    for (auto& [id, finger] : mFingers)
        if (finger.holder == &widget) {
            finger.holder = nullptr;
            widget.notifyFingerLost(finger);
        }
    forget(widget);
    widget.clearFingerState();
}

// Calls nothing on the widget and just compares its address, so no finger or tap refers to it
// afterwards.
void WidgetFingers::forget(const Widget& widget) {
    for (auto& [id, finger] : mFingers)
        if (finger.holder == &widget)
            finger.holder = nullptr;
    std::erase_if(mTaps, [&](const Tap& tap) { return tap.widget == &widget; });
}

bool WidgetFingers::isHolding(const Widget& widget) const {
    return std::ranges::any_of(mFingers, [&](const auto& entry) { return entry.second.holder == &widget; });
}

// If there are several taps with the same `flag` between two frames, the listener is only told about the last
// one.
void WidgetFingers::addTap(const Widget& widget, const WidgetUpdateRecord& tap) {
    // A widget has at most two entries, one for each value of `flag`. A replaced tap keeps its
    // place in the queue.
    for (Tap& earlier : mTaps)
        if (earlier.widget == &widget && earlier.record.flag == tap.flag) {
            earlier.record = tap;
            return;
        }
    mTaps.push_back({&widget, tap});
}

bool WidgetFingers::takeTap(const Widget& widget, WidgetUpdateRecord& tap) {
    // New taps go to the end, so the first match is the oldest. Just one is removed per call; a
    // second one waits for the next call.
    const auto found = std::ranges::find(mTaps, &widget, &Tap::widget);
    if (found == mTaps.end())
        return false;
    tap = found->record;
    mTaps.erase(found);
    return true;
}

void WidgetFingers::sweep() {
    std::erase_if(mFingers, [](const auto& entry) { return entry.second.state == FingerInfo::kUp; });
}

void WidgetFingers::draw(SpriteBatch& batch, const SharedPtr<Texture>& marker, float size) const {
    for (const auto& [id, finger] : mFingers)
        batch.drawQuad(marker, {.centre = finger.position, .size = {size, size}});
}

// Two passes are needed: a moving finger that its holder lets go in the first pass is free in the
// second, and so can enter a neighbouring widget in the same frame.
void WidgetFingers::update(float dt) {
    for (auto& [id, finger] : mFingers) {
        // This comes before the callbacks, so that they find the velocity of the current frame.
        finger.measureVelocity(dt);
        if (finger.holder)
            _tellHolder(finger);
    }
    for (auto& [id, finger] : mFingers) {
        // Resting fingers aren't offered. A widget that appears beneath one gets it at the
        // earliest when it moves, and then as an entering finger, not as a touch-down.
        if (!finger.holder && (finger.state == FingerInfo::kNew || finger.state == FingerInfo::kMoved))
            _offer(finger);
        if (finger.state == FingerInfo::kNew)
            finger.state = FingerInfo::kStill;
    }
}

void WidgetFingers::endOfFrame() {
    for (auto& [id, finger] : mFingers) {
        // Run any earlier, this would wipe out the movement before the widgets' own update could
        // read it.
        finger.previousPosition = finger.position;
        if (finger.state == FingerInfo::kMoved)
            finger.state = FingerInfo::kStill;
    }
}

// Asks the holder whether it keeps the finger. A widget that may take the finger over comes first,
// and then the old holder isn't asked at all. A resting finger can be outside too, if the widget
// has moved or shrunk.
void WidgetFingers::_tellHolder(FingerInfo& finger) {
    const bool moved = finger.state == FingerInfo::kMoved;
    if (moved && _handOver(finger))
        return;
    Widget& holder = *finger.holder;
    const bool inside = holder.getTouchBounds().contains(finger.position);
    const bool letGo = !inside ? holder.releaseFingerLeft(finger)
                       : moved ? holder.releaseFingerMoved(finger)
                               : holder.releaseFingerStayed(finger);
    // The callback may itself have released or removed the widget, or passed the finger on. Then
    // there is nothing left to clear or report here.
    if (!letGo || finger.holder != &holder)
        return;
    finger.holder = nullptr;
    _report(holder, !inside ? kFingerLeft : moved ? kFingerReleasedMoved : kFingerReleasedStill);
}

// A widget with a lower priority number than the holder may take the finger from it.
bool WidgetFingers::_handOver(FingerInfo& finger) {
    // Kept in a local because `finger.holder` already names the new widget when the old one is
    // told.
    Widget* const holder = finger.holder;
    return _ask(finger.position, [&](Widget& widget) {
        // With a holder of priority 5, a widget of priority 0 is asked, but another one of
        // priority 5 isn't. The priority is compared first, so a widget that can't win gets no
        // callback.
        if (widget.getPriority() >= holder->getPriority() || !widget.acceptNewFingerEntered(finger))
            return false;
        finger.holder = &widget;
        holder->notifyFingerLost(finger);
        _report(*holder, kFingerLost);
        _report(widget, kFingerEntered);
        return true;
    });
}

void WidgetFingers::_offer(FingerInfo& finger) {
    const bool isNew = finger.state == FingerInfo::kNew;
    _ask(finger.position, [&](Widget& widget) {
        if (!(isNew ? widget.acceptNewFingerDown(finger) : widget.acceptNewFingerEntered(finger)))
            return false;
        finger.holder = &widget;
        // The finger has been delivered as a touch-down, so the listener already sees it as
        // resting when it gets the report.
        if (isNew)
            finger.state = FingerInfo::kStill;
        _report(widget, isNew ? kFingerDown : kFingerEntered);
        return true;
    });
}

// Calls `question` for the widgets at a point, in the order of their priority, until one call returns true.
template <class Question> bool WidgetFingers::_ask(Vector2 point, Question&& question) {
    // The list is moved out of the member because `question` runs widget and listener code that
    // may lead to another `_ask`. That call then fills a list of its own instead of changing the
    // one in this loop.
    std::vector<Widget*> found = std::move(mFound);
    found.clear();
    mManager.visitWidgets([&](Widget& widget) {
        // upper_bound puts equal priorities behind each other in the order of the visit: 2, 0, 2
        // becomes 0, first 2, second 2.
        if (widget.isVisible() && widget.getTouchBounds().contains(point))
            found.insert(std::upper_bound(found.begin(), found.end(), &widget,
                                          [](const Widget* a, const Widget* b) {
                                              return a->getPriority() < b->getPriority();
                                          }),
                         &widget);
    });
    const bool taken = std::any_of(found.begin(), found.end(), [&](Widget* widget) {
        // An earlier question may have removed a widget from the manager. It then has no manager
        // and is passed over.
        return widget->getManager() == &mManager && question(*widget);
    });
    mFound = std::move(found);
    return taken;
}

void WidgetFingers::_report(Widget& widget, WidgetFingerEvent event) {
    if (WidgetListener* listener = mManager.getListener())
        listener->onWidgetFingerEvent(widget, event);
}

}
