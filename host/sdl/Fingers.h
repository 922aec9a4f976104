#pragma once

#include "host/Window.h"

#include <SDL2/SDL.h>

#include <optional>
#include <vector>

namespace Host {

// The part of the window that shows the picture, in the same units as the size passed to largestIn().
struct PictureArea {
    float x = 0;
    float y = 0;
    float width = 1;
    float height = 1;

    static PictureArea largestIn(int width, int height, float proportion);   // width / height
};

// Turns touches and the mouse into fingers with small numbers. A touch that starts beside the picture is
// ignored, and a finger that leaves the picture stays at its edge.
class Fingers {
public:
    std::optional<Event> read(const SDL_Event& event, const PictureArea& area, int windowWidth,
                              int windowHeight);

    // For a window that loses the focus: it may get a false move of the pointer, and never gets the release.
    // So this lifts all fingers where they were at the last beginEvents(), and removes their later moves from
    // `events`.
    void liftAll(std::vector<Event>& events);
    void beginEvents();

private:
    struct Finger {
        SDL_FingerID id;
        Event last, before = last;   // its last event, and its last one before beginEvents()
    };
    std::optional<Event> _touch(Event::Kind kind, SDL_FingerID id, float x, float y, const PictureArea& area);

    std::vector<std::optional<Finger>> mDown{std::nullopt};   // by finger; 0 is the mouse
};

}
