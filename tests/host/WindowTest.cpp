#include "host/Window.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

namespace {

TEST(Window, IsNoneWithoutADisplay) {
    if (std::filesystem::exists("/dev/dri/card0"))
        GTEST_SKIP() << "a window needs no desktop here";
    for (const char* variable : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"})
        unsetenv(variable);
    EXPECT_EQ(Host::openWindow("", 9, 16), nullptr);
}

// Ends with 0 when the program hears that its window was closed.
[[noreturn]] void closeWindow() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = Host::openWindow("", 9, 16);
    if (!window)
        std::_Exit(2);
    SDL_Event close{};
    close.type = SDL_WINDOWEVENT;
    close.window.windowID = SDL_GetWindowID(SDL_GL_GetCurrentWindow());
    close.window.event = SDL_WINDOWEVENT_CLOSE;
    SDL_PushEvent(&close);
    const std::vector<Host::Event> events = window->takeEvents();
    std::_Exit(std::any_of(events.begin(), events.end(),
                           [](const Host::Event& event) { return event.kind == Host::Event::Quit; })
                   ? 0
                   : 1);
}

TEST(Window, ItsCloseButtonEndsTheGame) { EXPECT_EXIT(closeWindow(), testing::ExitedWithCode(0), ""); }

}
