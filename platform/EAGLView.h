#pragma once

#include "host/FrameBuffer.h"
#include "host/Window.h"

#include <map>
#include <optional>

namespace Fluvo {

// Has the frame that the game draws into, and passes touches on to the screens.
class EAGLView {
public:
    explicit EAGLView(Host::Window& window) : mWindow(window) {}

    void setFramebuffer();   // everything is then drawn into the frame; the first call creates it
    bool presentFramebuffer();
    const Host::FrameBuffer& getFramebuffer() const { return *mFramebuffer; }

    void touch(const Host::Event& event);

private:
    struct Place {
        float x, y;
    };

    Host::Window& mWindow;
    std::optional<Host::FrameBuffer> mFramebuffer;
    std::map<int, Place> mFingers;   // the last position of each finger
};

}
