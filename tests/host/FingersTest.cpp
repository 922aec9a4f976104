// Touches and the mouse become fingers on the picture, wherever that is in the window.

#include "host/sdl/Fingers.h"

#include <gtest/gtest.h>

namespace {

using Host::Event;

// A window of 1000 x 800 shows a picture of 1 : 2 as 400 x 800, 300 from the left.
class FingersTest : public testing::Test {
protected:
    // Keeps what was found in mEvents too, because liftAll() works on the list of events that were
    // read so far.
    std::string read(const SDL_Event& event) {
        const auto found = mFingers.read(event, Host::PictureArea::largestIn(1000, 800, 0.5f), 1000, 800);
        if (!found)
            return "nothing";
        mEvents.push_back(*found);
        return print(found);
    }
    static std::string print(const std::optional<Event>& found) {
        // Indexed by the kind of the event, so the order must match the first three kinds of
        // Event. The caller must pass an event that exists.
        const char* kinds[] = {"down", "moved", "up"};
        char text[64];
        std::snprintf(text, sizeof text, "%s %d %g %g", kinds[found->kind], found->finger, found->x,
                      found->y);
        return text;
    }
    std::string mouse(Uint32 type, int x, int y, Uint8 button = SDL_BUTTON_LEFT) {
        SDL_Event event{};
        event.type = type;
        // Motion and button events are different members of the SDL_Event union, so the position
        // must go into the one that belongs to the type.
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.x = x;
            event.button.y = y;
            event.button.button = button;
        }
        return read(event);
    }
    // Here x and y are shares of the whole window, as SDL reports touches, while the results are
    // shares of the picture.
    std::string finger(Uint32 type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        return read(event);
    }

    Host::Fingers mFingers;
    std::vector<Event> mEvents;
};

TEST_F(FingersTest, TheMouseIsAFingerWhileItIsPressed) {
    EXPECT_EQ(mouse(SDL_MOUSEMOTION, 500, 400), "nothing");
    EXPECT_EQ(mouse(SDL_MOUSEBUTTONDOWN, 100, 400), "nothing") << "beside the picture";
    EXPECT_EQ(mouse(SDL_MOUSEBUTTONDOWN, 500, 400, SDL_BUTTON_RIGHT), "nothing");
    EXPECT_EQ(mouse(SDL_MOUSEBUTTONDOWN, 500, 400), "down 0 0.5 0.5");
    // (400 - 300) / 400 = 0.25 across and 200 / 800 = 0.25 down.
    EXPECT_EQ(mouse(SDL_MOUSEMOTION, 400, 200), "moved 0 0.25 0.25");
    EXPECT_EQ(mouse(SDL_MOUSEMOTION, 0, 200), "moved 0 0 0.25") << "held at the edge";
    // 900 lies beyond the right edge of the picture at 700, so x is held at 1.
    EXPECT_EQ(mouse(SDL_MOUSEBUTTONUP, 900, 800), "up 0 1 1");
    EXPECT_EQ(mouse(SDL_MOUSEMOTION, 500, 400), "nothing");
}

TEST_F(FingersTest, FingersKeepTheirNumbers) {
    EXPECT_EQ(finger(SDL_FINGERDOWN, 77, 0.5f, 0.5f), "down 1 0.5 0.5");
    // 0.3 of the window is pixel 300, the left edge of the picture. Number 0 belongs to the mouse,
    // so touches count from 1.
    EXPECT_EQ(finger(SDL_FINGERDOWN, 12, 0.3f, 0), "down 2 0 0");
    EXPECT_EQ(finger(SDL_FINGERUP, 77, 0.5f, 0.5f), "up 1 0.5 0.5");
    EXPECT_EQ(finger(SDL_FINGERMOTION, 12, 0.7f, 1), "moved 2 1 1");
    // Number 1 was free again after the first finger had been lifted.
    EXPECT_EQ(finger(SDL_FINGERDOWN, 78, 0.5f, 0.5f), "down 1 0.5 0.5");
}

// When another window takes the focus, the pointer jumps to the corner, and its release isn't reported.
TEST_F(FingersTest, FingersAreLiftedWhereTheyWereWhenTheFocusIsLost) {
    mouse(SDL_MOUSEBUTTONDOWN, 500, 400);
    mouse(SDL_MOUSEMOTION, 400, 200);
    // Marks where the fingers are before the next batch of events. The mouse is at 0.25, 0.25
    // here, and liftAll() goes back to that place.
    mFingers.beginEvents();
    mEvents.clear();
    finger(SDL_FINGERDOWN, 12, 0.5f, 0.5f);
    mouse(SDL_MOUSEMOTION, 0, 0);
    mFingers.liftAll(mEvents);
    std::string told;
    for (const Event& event : mEvents)
        told += print(event) + ", ";
    // The jump to the corner leaves no move behind. The touch began within this batch, so it is
    // lifted where it went down.
    EXPECT_EQ(told, "down 1 0.5 0.5, up 0 0.25 0.25, up 1 0.5 0.5, ");
    EXPECT_EQ(mouse(SDL_MOUSEMOTION, 500, 400), "nothing")
        << "the button is still held, but no longer counts";
    EXPECT_EQ(mouse(SDL_MOUSEBUTTONUP, 500, 400), "nothing");
}

}
