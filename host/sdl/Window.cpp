#include "host/Window.h"

#include "host/FrameBuffer.h"
#include "host/OpenGL.h"
#include "host/Picture.h"
#include "host/sdl/Fingers.h"

#include <SDL2/SDL.h>

#include <cmath>
#include <csignal>
#include <cstdio>

namespace Host {
namespace {

// If the terminal from which the game was started is closed, the game quits as if its window had been closed.
void endWithTerminal() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);   // the game was started with nohup, so it keeps running
}

class SdlWindow final : public Window {
public:
    ~SdlWindow() override {
        for (SDL_GLContext context : {mMain, mLoading, mScreen})
            if (context)
                SDL_GL_DeleteContext(context);
        for (SDL_Window* window : {mHidden, mWindow})
            if (window)
                SDL_DestroyWindow(window);
        SDL_Quit();
    }

    bool open(const std::string& title, int width, int height) {
        mProportion = float(width) / height;
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // no mouse events for touches, and vice versa
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");   // other windows keep their effects
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");              // the screen may lock
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            return false;
        // X displays use EGL, as Wayland does. But if they haven't 8 bits for each colour, EGL may show wrong
        // ones, so they use GLX.
        SDL_DisplayMode mode{};
        SDL_GetDesktopDisplayMode(0, &mode);
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, SDL_BITSPERPIXEL(mode.format) == 24 ? "1" : "0");
        endWithTerminal();
        // Without a display, SDL takes this driver, and the game would run invisibly.
        if (!SDL_getenv("SDL_VIDEODRIVER") && !SDL_strcmp(SDL_GetCurrentVideoDriver(), "offscreen")) {
            SDL_SetError("there is no display");
            return false;
        }
        SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);

        SDL_Rect desktop{0, 0, width, height};
        SDL_GetDisplayUsableBounds(0, &desktop);
        constexpr int kTitleBar = 40;
        const PictureArea size = PictureArea::largestIn(desktop.w, desktop.h - kTitleBar, mProportion);
        const int anywhere = SDL_WINDOWPOS_CENTERED;
        mWindow = SDL_CreateWindow(title.c_str(), anywhere, anywhere, int(size.width), int(size.height),
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        // A surface can be current on one thread only, so the loading thread has a hidden window of its own.
        mHidden = SDL_CreateWindow("", anywhere, anywhere, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        if (!mWindow || !mHidden)
            return false;
        SDL_SetWindowMinimumSize(mWindow, 180, 320);
        mScreen = SDL_GL_CreateContext(mWindow);
        SDL_GL_SetSwapInterval(1);
        mMain = SDL_GL_CreateContext(mWindow);
        mLoading = SDL_GL_CreateContext(mHidden);
        return mScreen && mMain && mLoading && makeCurrent(Context::Main);
    }

    void setIcon(const Picture& picture) override {
        std::vector<std::uint8_t> pixels = picture.pixels;
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
            pixels.data(), picture.width, picture.height, 32, 4 * picture.width, SDL_PIXELFORMAT_RGBA32);
        SDL_SetWindowIcon(mWindow, surface);   // copies the pixels
        SDL_FreeSurface(surface);
    }

    bool makeCurrent(Context context) override {
        if (context == Context::None) {
            glFinish();
            return SDL_GL_MakeCurrent(nullptr, nullptr) == 0;
        }
        const bool isMain = context == Context::Main;
        return SDL_GL_MakeCurrent(isMain ? mWindow : mHidden, isMain ? mMain : mLoading) == 0;
    }

    std::vector<Event> takeEvents(int patience) override {
        std::vector<Event> events;
        int width = 1, height = 1;
        SDL_GetWindowSize(mWindow, &width, &height);
        const PictureArea area = PictureArea::largestIn(width, height, mProportion);
        mFingers.beginEvents();
        SDL_Event event;
        for (bool found = SDL_WaitEventTimeout(&event, patience); found; found = SDL_PollEvent(&event)) {
            if (const auto touch = mFingers.read(event, area, width, height))
                _addTouch(*touch, events);
            else if (event.type == SDL_MOUSEWHEEL)
                events.push_back({Event::Wheel, 0, 0, event.wheel.preciseY});
            else if (event.type == SDL_KEYDOWN && !event.key.repeat && event.key.keysym.sym == SDLK_F12)
                events.push_back({Event::DeveloperKey});
            else if (event.type == SDL_QUIT)
                events.push_back({Event::Quit});
            else if (event.type == SDL_KEYDOWN && !event.key.repeat &&
                     (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK))
                events.push_back({Event::Back});
            else if (event.type == SDL_TEXTINPUT)
                events.push_back({Event::Typed, 0, 0, 0, event.text.text});
            else if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_BACKSPACE)
                events.push_back({Event::Erased});
            else if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_RETURN)
                events.push_back({Event::Entered});
            else if (event.type == SDL_WINDOWEVENT && event.window.windowID == SDL_GetWindowID(mWindow))
                _readWindowEvent(event.window.event, events);
        }
        return events;
    }

    bool present(const FrameBuffer& frame) override {
        mTexture = frame.texture();
        _show();
        // Some screens, such as virtual ones, don't wait for a refresh, so this waits instead. Screens that
        // do wait are sometimes a little early.
        constexpr double kEarly = 0.8;
        if (_sinceLastFrame() < kEarly * _frameSeconds())
            keepFrame();
        mLastFrame = SDL_GetPerformanceCounter();
        return true;
    }

    void keepFrame() override {
        const double left = _frameSeconds() - _sinceLastFrame();
        if (left > 0)
            SDL_Delay(Uint32(std::ceil(left * 1000)));
        mLastFrame = SDL_GetPerformanceCounter();
    }

private:
    double _sinceLastFrame() const {
        return double(SDL_GetPerformanceCounter() - mLastFrame) / double(SDL_GetPerformanceFrequency());
    }
    double _frameSeconds() const {
        constexpr int kUsualRate = 60;
        SDL_DisplayMode mode{};
        const int display = SDL_GetWindowDisplayIndex(mWindow);
        const bool isKnown = SDL_GetCurrentDisplayMode(display, &mode) == 0 && mode.refresh_rate > 0;
        return 1.0 / (isKnown ? mode.refresh_rate : kUsualRate);
    }
    void _liftAll(std::vector<Event>& events) {
        std::vector<Event> lifted;
        mFingers.liftAll(events);
        std::swap(lifted, events);
        for (const Event& event : lifted)
            if (event.kind == Event::TouchUp && event.finger == 0 && mIsMirrored)
                _addTouch(event, events);
            else
                events.push_back(event);
    }
    // With the Alt key, the mouse acts as two fingers, which mirror each other at the centre.
    void _addTouch(const Event& touch, std::vector<Event>& events) {
        constexpr int kMouse = 0, kMirrored = 99;
        events.push_back(touch);
        if (touch.finger != kMouse)
            return;
        if (touch.kind == Event::TouchDown)
            mIsMirrored = (SDL_GetModState() & KMOD_ALT) != 0;
        if (mIsMirrored)
            events.push_back({touch.kind, kMirrored, 1 - touch.x, 1 - touch.y});
        mIsMirrored = mIsMirrored && touch.kind != Event::TouchUp;
    }
    void _readWindowEvent(int kind, std::vector<Event>& events) {
        switch (kind) {
        case SDL_WINDOWEVENT_CLOSE:   // SDL sends no quit event while the hidden window exists
            return events.push_back({Event::Quit});
        case SDL_WINDOWEVENT_FOCUS_LOST:
            _liftAll(events);
            return events.push_back({Event::FocusLost});
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return events.push_back({Event::FocusGained});
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            return events.push_back({Event::Hidden});
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
            return events.push_back({Event::Shown});
        case SDL_WINDOWEVENT_EXPOSED:
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            if (mTexture)
                _show();   // the game may not be drawing at the moment
            return;
        }
    }

    // Draws in a separate context, so that the state of the game's context doesn't change.
    void _show() {
        int width = 1, height = 1;
        SDL_GL_GetDrawableSize(mWindow, &width, &height);
        const PictureArea area = PictureArea::largestIn(width, height, mProportion);
        SDL_GL_MakeCurrent(mWindow, mScreen);
        glClearColor(0.17f, 0.09f, 0.08f, 1);   // dark brown beside the picture
        glClear(GL_COLOR_BUFFER_BIT);
        glViewport(int(area.x), int(area.y), int(area.width + 0.5f), int(area.height + 0.5f));
        const GLfloat corners[] = {-1, -1, 1, -1, -1, 1, 1, 1};
        const GLfloat texels[] = {0, 0, 1, 0, 0, 1, 1, 1};
        glEnable(GL_TEXTURE_2D);
        glBindTexture(GL_TEXTURE_2D, mTexture);
        glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_REPLACE);
        glEnableClientState(GL_VERTEX_ARRAY);
        glEnableClientState(GL_TEXTURE_COORD_ARRAY);
        glVertexPointer(2, GL_FLOAT, 0, corners);
        glTexCoordPointer(2, GL_FLOAT, 0, texels);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
        SDL_GL_SwapWindow(mWindow);
        makeCurrent(Context::Main);
    }

    SDL_Window* mWindow = nullptr;
    SDL_Window* mHidden = nullptr;
    SDL_GLContext mScreen = nullptr;
    SDL_GLContext mMain = nullptr;
    SDL_GLContext mLoading = nullptr;
    Fingers mFingers;
    bool mIsMirrored = false;   // the mouse also acts as a second finger
    float mProportion = 1;
    unsigned mTexture = 0;   // of the last frame
    Uint64 mLastFrame = 0;   // when the last frame was shown, in ticks of the performance counter
};

}

std::unique_ptr<Window> openWindow(const std::string& title, int width, int height) {
    auto window = std::make_unique<SdlWindow>();
    if (window->open(title, width, height))
        return window;
    std::fprintf(stderr, "Can't open a window: %s\n", SDL_GetError());
    return nullptr;
}

}
