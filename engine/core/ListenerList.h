#pragma once

#include "engine/core/Logger.h"

#include <algorithm>
#include <vector>

namespace Tessaro {

// Whom to tell, in the order in which they came. It doesn't own them: each takes itself off before it dies.
// Nobody may come or go while the others are being told.
template <class Listener> class ListenerList {
public:
    // What the log calls those who are still there at the end, and where it says so.
    ListenerList(const char* tag, const char* plural) : mTag(tag), mPlural(plural) {}
    ListenerList(const ListenerList&) = delete;
    ListenerList& operator=(const ListenerList&) = delete;
    ~ListenerList() {
        if (!mListeners.empty())
            Logger::printf(mTag, Logger::Warn, "%s still present on shutdown (cnt: %d)\n", mPlural,
                           int(mListeners.size()));
    }

    void add(Listener* listener) { mListeners.push_back(listener); }
    void remove(Listener* listener) {
        const auto found = std::find(mListeners.begin(), mListeners.end(), listener);
        if (found != mListeners.end())
            mListeners.erase(found);
    }

    template <class... Parameters, class... Arguments>
    void tell(void (Listener::*operation)(Parameters...), Arguments... arguments) const {
        for (Listener* listener : mListeners)
            (listener->*operation)(arguments...);
    }
    void tellBackwards(void (Listener::*operation)()) const {
        for (auto listener = mListeners.rbegin(); listener != mListeners.rend(); ++listener)
            ((*listener)->*operation)();
    }

private:
    std::vector<Listener*> mListeners;
    const char* mTag;
    const char* mPlural;
};

}
