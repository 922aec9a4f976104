/*
 * Passes news of the graphics context on to the registered listeners. A RenderStatusListener adds
 * itself on construction and removes itself on destruction, both through the single notifier.
 */
#include "engine/render/RenderStatusNotifier.h"

#include "engine/core/Logger.h"
#include "engine/render/GraphicsGL.h"

namespace Tessaro {

RenderStatusListener::RenderStatusListener() { RenderStatusNotifier::getInstancePtr()->mListeners.add(this); }

RenderStatusListener::~RenderStatusListener() {
    RenderStatusNotifier::getInstancePtr()->mListeners.remove(this);
}

RenderStatusNotifier* RenderStatusNotifier::getInstancePtr() {
    // Never deleted, so that listeners destroyed while the program exits can still remove
    // themselves.
    static RenderStatusNotifier* sInstance = new RenderStatusNotifier;
    return sInstance;
}

void RenderStatusNotifier::notifyContextCreated() {
    // The remembered states must match the new context before a listener uses it.
    GraphicsGL::reset();
    mListeners.tell(&RenderStatusListener::contextCreated);
}

void RenderStatusNotifier::notifyRenderingReady() { mListeners.tell(&RenderStatusListener::renderingReady); }

void RenderStatusNotifier::notifyReferencesStale() {
    Logger::printf("Tessaro.Rendering.RenderStatusNotifier", Logger::Verbose,
                   "Notified OGL references are stale\n");
    mListeners.tell(&RenderStatusListener::referencesStale);
}

}
