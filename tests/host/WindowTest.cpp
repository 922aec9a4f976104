/*
 * Checks that a window can't be opened without a display, and that closing, typing and pointing
 * arrive as events of the game. Each scenario opens an offscreen window, puts SDL events into the
 * queue or raises a signal, and then looks at takeEvents(). It reports by its exit code, because
 * EXPECT_EXIT runs it in a child process. So the environment, the signal and the window of one
 * scenario don't touch the other tests.
 */
#include "host/Window.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace {

TEST(Window, CantBeOpenedWithoutADisplay) {
    if (std::filesystem::exists("/dev/dri/card0"))
        GTEST_SKIP() << "a window needs no desktop here";
    // SDL must find neither a desktop nor a driver that was chosen by hand.
    for (const char* variable : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"})
        unsetenv(variable);
    EXPECT_EQ(Host::openWindow("", 9, 16), nullptr);
}

std::unique_ptr<Host::Window> openUnseen() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::unique_ptr<Host::Window> window = Host::openWindow("", 9, 16);
    // The code 2 tells a window that didn't open from events that were wrong, which give 1.
    if (!window)
        std::_Exit(2);
    return window;
}

// Exits with 0 if the game is told to end.
[[noreturn]] void endWhenToldTo(Host::Window& window) {
    const std::vector<Host::Event> events = window.takeEvents();
    std::_Exit(std::any_of(events.begin(), events.end(),
                           [](const Host::Event& event) { return event.kind == Host::Event::Quit; })
                   ? 0
                   : 1);
}

[[noreturn]] void closeWindow() {
    const auto window = openUnseen();
    SDL_Event close{};
    close.type = SDL_WINDOWEVENT;
    // Opening the window leaves its context current, so SDL can name the window here without help
    // from Host::Window.
    close.window.windowID = SDL_GetWindowID(SDL_GL_GetCurrentWindow());
    close.window.event = SDL_WINDOWEVENT_CLOSE;
    SDL_PushEvent(&close);
    endWhenToldTo(*window);
}

[[noreturn]] void closeTerminal() {
    const auto window = openUnseen();
    // By default this signal would kill the process. The exit code 0 is only reached if it was
    // caught and became a Quit event.
    std::raise(SIGHUP);
    endWhenToldTo(*window);
}

[[noreturn]] void typeText() {
    const auto window = openUnseen();
    SDL_Event typed{};
    typed.type = SDL_TEXTINPUT;
    // Two bytes in UTF-8, which must arrive together as one text.
    std::strcpy(typed.text.text, "ü");
    SDL_PushEvent(&typed);
    SDL_Event key{};
    key.type = SDL_KEYDOWN;
    key.key.keysym.sym = SDLK_BACKSPACE;
    SDL_PushEvent(&key);
    std::string heard;
    // Erasing is noted as "<", so the comparison also checks that it comes after the letter.
    for (const Host::Event& event : window->takeEvents())
        heard += event.kind == Host::Event::Typed ? event.text : event.kind == Host::Event::Erased ? "<" : "";
    std::_Exit(heard == "ü<" ? 0 : 1);
}

// With Alt, the mouse is also a second finger, mirrored at the centre.
[[noreturn]] void editLevels() {
    const auto window = openUnseen();
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    // Set for SDL as a whole, since mouse events carry no modifier keys.
    SDL_SetModState(KMOD_ALT);
    SDL_Event mouse{};
    mouse.button.button = SDL_BUTTON_LEFT;
    // In the middle across and a quarter down, so the mirrored finger has the same x and is three
    // quarters down.
    mouse.button.x = width / 2;
    mouse.button.y = height / 4;
    for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
        mouse.type = type;
        SDL_PushEvent(&mouse);
    }
    SDL_Event wheel{};
    wheel.type = SDL_MOUSEWHEEL;
    wheel.wheel.preciseY = 2;
    SDL_PushEvent(&wheel);
    SDL_Event key{};
    key.type = SDL_KEYDOWN;
    key.key.keysym.sym = SDLK_F12;
    SDL_PushEvent(&key);
    std::string heard;
    for (const Host::Event& event : window->takeEvents())
        if (event.kind <= Host::Event::DeveloperKey)
            heard += std::to_string(event.kind) + ":" + std::to_string(std::lround(event.y * 4)) + " ";
    std::_Exit(heard == "0:1 0:3 2:1 2:3 3:8 5:0 " ? 0 : 1);
}

TEST(Window, ReportsTheInputThatEditorsNeed) { EXPECT_EXIT(editLevels(), testing::ExitedWithCode(0), ""); }

TEST(Window, ReportsTypedText) { EXPECT_EXIT(typeText(), testing::ExitedWithCode(0), ""); }

TEST(Window, ItsCloseButtonEndsTheGame) { EXPECT_EXIT(closeWindow(), testing::ExitedWithCode(0), ""); }

TEST(Window, EndsTheGameWhenItsTerminalIsClosed) {
    EXPECT_EXIT(closeTerminal(), testing::ExitedWithCode(0), "");
}

}
