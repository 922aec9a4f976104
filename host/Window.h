#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Host {

class FrameBuffer;
struct Picture;

// The OpenGL contexts of the main thread and the loading thread. They share textures and buffers, but not
// vertex-array objects and frame buffers.
enum class Context { None, Main, Loading };

struct Event {
    enum Kind {
        TouchDown,
        TouchMoved,
        TouchUp,
        Wheel,   // of the mouse; y is the distance, positive away from the player
        Back,
        DeveloperKey,
        FocusLost,
        FocusGained,
        Hidden,
        Shown,
        LowMemory,
        Quit,
        Typed,     // see `text`
        Erased,    // the character before the cursor
        Entered,   // the Enter key
    };
    Kind kind;
    int finger = 0;   // the mouse is finger 0
    float x = 0;      // in the picture, 0 to 1 from the top left
    float y = 0;
    std::string text = {};   // in UTF-8
};

// Shows frames and reports touches.
class Window {
public:
    virtual ~Window() = default;

    virtual void setIcon(const Picture&) {}   // for the desktop's list of windows

    // Makes the context current on the calling thread. Only the loading thread uses `Loading`. `None`
    // releases the thread's context, and first waits for the GPU, so that the other thread can use what was
    // loaded.
    virtual bool makeCurrent(Context context) = 0;
    virtual std::vector<Event> takeEvents(int patience = 0) = 0;   // milliseconds to wait for the first one
    // Shows the frame as large as possible, and waits for the screen's refresh if it has one.
    virtual bool present(const FrameBuffer& frame) = 0;
    virtual void keepFrame() {}   // waits as long as present(), and shows nothing new
};

// Both functions make the main context current. If one fails, it logs a line and returns null. Width and
// height give the proportions of the picture.
std::unique_ptr<Window> openWindow(const std::string& title, int width, int height);
std::unique_ptr<Window> openOffscreen();   // needs no display: for tests, pictures and scripts

}
