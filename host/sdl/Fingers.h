#pragma once

#include "host/Window.h"

#include <SDL2/SDL.h>

#include <optional>
#include <vector>

namespace Host {

// The part of the window that shows the picture, in the window's own units.
struct PictureArea {
    float x = 0;
    float y = 0;
    float width = 1;
    float height = 1;

    static PictureArea largestIn(int width, int height, float proportion);   // width / height
};

// Turns touches and the mouse into fingers with small numbers. One that comes down beside the picture is
// nobody's; one that leaves the picture stays at its edge.
class Fingers {
public:
    std::optional<Event> read(const SDL_Event& event, const PictureArea& area, int windowWidth,
                              int windowHeight);

    // A window that loses the focus is told of a pointer that jumps, and never of its release. So all go up
    // where they were before these events, and what `events` has of their moves is taken back.
    void liftAll(std::vector<Event>& events);
    void beginEvents();

private:
    struct Finger {
        SDL_FingerID id;
        Event last, before = last;   // of its events, and that before the present ones
    };
    std::optional<Event> _touch(Event::Kind kind, SDL_FingerID id, float x, float y, const PictureArea& area);

    std::vector<std::optional<Finger>> mDown{std::nullopt};   // the mouse is the first
};

}
