#pragma once

#include "host/FrameBuffer.h"
#include "host/Window.h"

#include <map>
#include <optional>

namespace Fluvo {

// The frame that the game draws into, in the size of its own pixels, and the way of a finger to the screens.
class EAGLView {
public:
    explicit EAGLView(Host::Window& window) : mWindow(window) {}

    void setFramebuffer();   // from here on everything is drawn into the frame; the first call makes it
    bool presentFramebuffer();
    const Host::FrameBuffer& getFramebuffer() const { return *mFramebuffer; }

    void touch(const Host::Event& event);   // a cancelled finger is lifted

private:
    struct Place {
        float x, y;
    };

    Host::Window& mWindow;
    std::optional<Host::FrameBuffer> mFramebuffer;
    std::map<int, Place> mFingers;   // where each was last
};

}
