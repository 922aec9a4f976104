/*
 * Provides OpenGL through EGL without any surface. openOffscreen() makes two contexts that share
 * their objects, one for drawing and one for loading, and leaves the main one current on the
 * calling thread.
 */
#include "host/Window.h"

#include "host/OpenGL.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <cstdio>

namespace Host {
namespace {

// A window that shows nothing: frames stay in their frame buffers.
class Offscreen final : public Window {
public:
    ~Offscreen() override {
        if (mDisplay == EGL_NO_DISPLAY)
            return;
        // A context that is still current would not be destroyed until it is released.
        makeCurrent(Context::None);
        for (EGLContext context : {mMain, mLoading})
            if (context != EGL_NO_CONTEXT)
                eglDestroyContext(mDisplay, context);   // the display stays open: the whole process shares it
    }

    bool open() {
        const auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        if (getDisplay)
            mDisplay = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        // Without the extension mDisplay is still EGL_NO_DISPLAY, and eglInitialize() fails.
        if (!eglInitialize(mDisplay, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_API))
            return false;
        mMain = eglCreateContext(mDisplay, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, nullptr);
        // Created with mMain as its partner, so that textures loaded in one context can be used in
        // the other.
        mLoading = eglCreateContext(mDisplay, EGL_NO_CONFIG_KHR, mMain, nullptr);
        return mLoading != EGL_NO_CONTEXT && makeCurrent(Context::Main);
    }

    bool makeCurrent(Context context) override {
        // Completes the commands before the thread gives up its context, so that another context
        // finds finished objects. glFinish() needs a current context, hence the check.
        if (context == Context::None && eglGetCurrentContext() != EGL_NO_CONTEXT)
            glFinish();
        // The order must match the values of Context, which serve as the index.
        const EGLContext contexts[] = {EGL_NO_CONTEXT, mMain, mLoading};
        return eglMakeCurrent(mDisplay, EGL_NO_SURFACE, EGL_NO_SURFACE, contexts[int(context)]);
    }

    std::vector<Event> takeEvents(int) override { return {}; }
    bool present(const FrameBuffer&) override { return true; }

private:
    EGLDisplay mDisplay = EGL_NO_DISPLAY;
    EGLContext mMain = EGL_NO_CONTEXT;
    EGLContext mLoading = EGL_NO_CONTEXT;
};

}

std::unique_ptr<Window> openOffscreen() {
    auto window = std::make_unique<Offscreen>();
    if (window->open())
        return window;
    // The error is read while the window still exists, because the EGL calls of its destructor
    // would replace it.
    std::fprintf(stderr, "Can't open OpenGL without a window: EGL error %x\n", unsigned(eglGetError()));
    return nullptr;
}

}
