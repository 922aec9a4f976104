#include "engine/render/RenderStatusNotifier.h"

#include "engine/core/Logger.h"
#include "engine/render/GraphicsGL.h"

#include <algorithm>

namespace Tessaro {

RenderStatusListener::RenderStatusListener() {
    RenderStatusNotifier::getInstancePtr()->mListeners.push_back(this);
}

RenderStatusListener::~RenderStatusListener() {
    std::erase(RenderStatusNotifier::getInstancePtr()->mListeners, this);
}

RenderStatusNotifier* RenderStatusNotifier::getInstancePtr() {
    static RenderStatusNotifier* sInstance = new RenderStatusNotifier;
    return sInstance;
}

void RenderStatusNotifier::notifyContextCreated() {
    GraphicsGL::reset();
    for (RenderStatusListener* listener : mListeners)
        listener->contextCreated();
}

void RenderStatusNotifier::notifyRenderingReady() {
    for (RenderStatusListener* listener : mListeners)
        listener->renderingReady();
}

void RenderStatusNotifier::notifyReferencesStale() {
    Logger::printf("Tessaro.Rendering.RenderStatusNotifier", Logger::Verbose,
                   "Notified OGL references are stale\n");
    for (RenderStatusListener* listener : mListeners)
        listener->referencesStale();
}

}
