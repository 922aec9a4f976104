#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Host {

class FrameBuffer;
struct Picture;

// The two contexts share textures and buffers. Vertex-array and frame-buffer objects belong to the one that
// made them.
enum class Context { None, Main, Loading };

struct Event {
    enum Kind {
        TouchDown,
        TouchMoved,
        TouchUp,
        Wheel,   // of the mouse; y is how far, and above 0 away from the player
        Back,
        DeveloperKey,
        FocusLost,
        FocusGained,
        Hidden,
        Shown,
        LowMemory,
        Quit,
        Typed,     // text
        Erased,    // the character before
        Entered,   // the line is done
    };
    Kind kind;
    int finger = 0;   // the mouse is finger 0
    float x = 0;      // of the picture, 0 to 1 from the top left
    float y = 0;
    std::string text = {};   // in UTF-8
};

// Where frames go and touches come from.
class Window {
public:
    virtual ~Window() = default;

    virtual void setIcon(const Picture&) {}   // where the desktop lists its windows

    // For the calling thread; the loading thread uses its own context only. None waits for what was drawn and
    // loaded, so the other thread finds it.
    virtual bool makeCurrent(Context context) = 0;
    virtual std::vector<Event> takeEvents(int patience = 0) = 0;   // milliseconds to wait for the first
    // Shows the frame as large as fits; waits for the screen's refresh where there is one.
    virtual bool present(const FrameBuffer& frame) = 0;
    virtual void keepFrame() {}   // as long as presenting it again would take
};

// Both make the main context current. Null, with a line on the standard error, where the machine has none.
std::unique_ptr<Window> openWindow(const std::string& title, int width,
                                   int height);   // proportions of the picture
std::unique_ptr<Window> openOffscreen();          // needs no display: for tests, pictures and scripts

}
