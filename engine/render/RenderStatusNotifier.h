#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// Hears of the graphics context from its construction to its end.
class RenderStatusListener {
public:
    RenderStatusListener();
    virtual ~RenderStatusListener();
    RenderStatusListener(const RenderStatusListener&) = delete;
    RenderStatusListener& operator=(const RenderStatusListener&) = delete;

    virtual void contextCreated() {}
    virtual void renderingReady() {}
    virtual void referencesStale() {}   // textures and buffers are gone with their context
};

// The shell tells it, everybody who holds something on the graphics card hears it, in the order they came.
class RenderStatusNotifier {
public:
    static RenderStatusNotifier* getInstancePtr();

    void notifyContextCreated();
    void notifyRenderingReady();
    void notifyReferencesStale();

private:
    friend class RenderStatusListener;

    ListenerList<RenderStatusListener> mListeners{"Tessaro.Rendering.RenderStatusNotifier", "Listeners"};
};

}
