#include "host/Window.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

TEST(Window, IsNoneWithoutADisplay) {
    if (std::filesystem::exists("/dev/dri/card0"))
        GTEST_SKIP() << "a window needs no desktop here";
    for (const char* variable : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"})
        unsetenv(variable);
    EXPECT_EQ(Host::openWindow("", 9, 16), nullptr);
}
