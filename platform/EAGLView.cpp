/*
 * Creates the frame on first use, binds it for drawing and presents it in the window, and turns
 * the window's touch events into calls to ScreenManager.
 */
#include "platform/EAGLView.h"

#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"
#include "engine/ui/ScreenManager.h"

using namespace Tessaro;

namespace Fluvo {

void EAGLView::setFramebuffer() {
    // The frame keeps the size that the screen has at the first call.
    if (!mFramebuffer) {
        const Vector2 size = screenMetrics().size;
        mFramebuffer.emplace(int(size.x), int(size.y));
        FrameTrace::forget();
        if (mFramebuffer->status() != GL_FRAMEBUFFER_COMPLETE)
            Logger::printf("Odwin", Logger::Error, "Failed to make complete framebuffer object %x\n",
                           mFramebuffer->status());
    }
    GraphicsGL::bindFramebuffer(mFramebuffer->name());
    GraphicsGL::setViewport(0, 0, mFramebuffer->width(), mFramebuffer->height());
}

// False as long as setFramebuffer() hasn't created a frame.
bool EAGLView::presentFramebuffer() { return mFramebuffer && mWindow.present(*mFramebuffer); }

void EAGLView::touch(const Host::Event& event) {
    const Vector2 position(event.x, event.y);
    Place& last = mFingers[event.finger];
    if (event.kind == Host::Event::TouchDown)
        ScreenManager::touchDown(event.finger, position);
    else if (event.kind == Host::Event::TouchMoved)
        ScreenManager::touchMoved(event.finger, position, {last.x, last.y});
    else
        ScreenManager::touchUp(event.finger, position);
    // Stored only after the event was passed on, since touchMoved() needs the position before it.
    last = {event.x, event.y};
}

}
