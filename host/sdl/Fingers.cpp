/*
 * Turns SDL's touch and mouse events into events with small finger numbers and places from 0 to 1
 * within the picture. read() brings both kinds to window units, and _touch() looks up the finger
 * in mDown, where its index is its number. beginEvents() must run before each batch of events,
 * because liftAll() returns the fingers to the places saved there.
 */
#include "host/sdl/Fingers.h"

#include <algorithm>
#include <limits>

namespace Host {
namespace {

constexpr SDL_FingerID kMouse = std::numeric_limits<SDL_FingerID>::min();

}

// For a window of 1000 x 800 and a proportion of 0.5, the height is the limit: the picture is 400
// x 800, with 300 free on each side.
PictureArea PictureArea::largestIn(int width, int height, float proportion) {
    PictureArea area;
    area.width = std::min(float(width), height * proportion);
    area.height = area.width / proportion;
    area.x = (width - area.width) / 2;
    area.y = (height - area.height) / 2;
    return area;
}

std::optional<Event> Fingers::read(const SDL_Event& event, const PictureArea& area, int windowWidth,
                                   int windowHeight) {
    // SDL gives touches as fractions of the window but the mouse in window units, so touches are
    // scaled to match.
    const auto finger = [&](Event::Kind kind) {
        return _touch(kind, event.tfinger.fingerId, event.tfinger.x * windowWidth,
                      event.tfinger.y * windowHeight, area);
    };
    switch (event.type) {
    case SDL_FINGERDOWN:
        return finger(Event::TouchDown);
    case SDL_FINGERMOTION:
        return finger(Event::TouchMoved);
    case SDL_FINGERUP:
        return finger(Event::TouchUp);
    case SDL_MOUSEMOTION:
        return _touch(Event::TouchMoved, kMouse, float(event.motion.x), float(event.motion.y), area);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            return _touch(event.type == SDL_MOUSEBUTTONDOWN ? Event::TouchDown : Event::TouchUp, kMouse,
                          float(event.button.x), float(event.button.y), area);
        return {};
    default:
        return {};
    }
}

std::optional<Event> Fingers::_touch(Event::Kind kind, SDL_FingerID id, float x, float y,
                                     const PictureArea& area) {
    x = (x - area.x) / area.width;
    y = (y - area.y) / area.height;
    auto place = std::find_if(mDown.begin(), mDown.end(),
                              [id](const auto& finger) { return finger && finger->id == id; });
    const bool isNew = kind == Event::TouchDown;
    if (isNew) {
        if (place != mDown.end() || x < 0 || x > 1 || y < 0 || y > 1)
            return {};
        const auto isFree = [](const auto& finger) { return !finger; };
        // Number 0 is kept for the mouse. A touch takes the lowest free number from 1 up, so if 1
        // and 2 are down and 1 lifts, the next touch is 1 again.
        place = id == kMouse ? mDown.begin() : std::find_if(mDown.begin() + 1, mDown.end(), isFree);
        if (place == mDown.end())
            place = mDown.insert(place, std::nullopt);
    }
    // Drops moves of the mouse with no button down, and whatever follows a touch that was ignored
    // or already lifted by liftAll().
    if (place == mDown.end())
        return {};
    const Event event{kind, int(place - mDown.begin()), std::clamp(x, 0.0f, 1.0f), std::clamp(y, 0.0f, 1.0f)};
    if (isNew)
        *place = Finger{id, event};
    else if (kind == Event::TouchUp)
        *place = std::nullopt;
    else
        (*place)->last = event;
    return event;
}

void Fingers::beginEvents() {
    for (auto& finger : mDown)
        if (finger)
            finger->before = finger->last;
}

void Fingers::liftAll(std::vector<Event>& events) {
    for (auto& finger : mDown) {
        if (!finger)
            continue;
        // If a finger was at (0.5, 0.5) before this batch and then moved to (0, 0.9), it lifts at
        // (0.5, 0.5). One that went down during the batch lifts where it went down.
        Event up = finger->before;
        up.kind = Event::TouchUp;
        std::erase_if(events, [&](const Event& event) {
            return event.kind == Event::TouchMoved && event.finger == up.finger;
        });
        events.push_back(up);
        finger.reset();
    }
}

}
