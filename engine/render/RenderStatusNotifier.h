#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// Is told what happens to the graphics context, from its construction to its destruction.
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

// Called by the shell. It tells everything that has data on the graphics card, in the order of construction.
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
