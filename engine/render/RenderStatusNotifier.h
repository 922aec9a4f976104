#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// Base class for objects that must know when the graphics context is created or lost.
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

// Called by the code in platform/. Notifies all listeners, in the order of their construction.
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
