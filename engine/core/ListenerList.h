#pragma once

#include "engine/core/Logger.h"

#include <cstddef>
#include <vector>

namespace Tessaro {

// Whom to tell, in the order in which they came. It doesn't own them: each takes itself off before it dies.
// They may come and go while the others are being told; who comes is told, too.
template <class Listener> class ListenerList {
public:
    // What the log calls those who are still there at the end, and where it says so.
    ListenerList(const char* tag, const char* plural) : mTag(tag), mPlural(plural) {}
    ListenerList(const ListenerList&) = delete;
    ListenerList& operator=(const ListenerList&) = delete;
    ~ListenerList() {
        if (!mListeners.empty())
            Logger::printf(mTag, Logger::Warn, "%s still present on shutdown (cnt: %d)\n", mPlural, size());
    }

    int size() const { return int(mListeners.size()); }
    void add(Listener* listener) { mListeners.push_back(listener); }
    bool remove(const Listener* listener) {   // false: it wasn't there
        for (auto found = mListeners.begin(); found != mListeners.end(); ++found)
            if (*found == listener) {
                if (mPasses > 0)
                    *found = nullptr;   // nobody moves up before all are told
                else
                    mListeners.erase(found);
                return true;
            }
        return false;
    }

    // Asks one after the other, until one answers true.
    template <class Ask> void offer(Ask ask) {
        ++mPasses;
        for (std::size_t i = 0; i < mListeners.size(); ++i)
            if (mListeners[i] && ask(*mListeners[i]))
                break;
        _endPass();
    }
    template <class... Parameters, class... Arguments>
    void tell(void (Listener::*operation)(Parameters...), Arguments... arguments) {
        offer([&](Listener& listener) {
            (listener.*operation)(arguments...);
            return false;
        });
    }
    void tellBackwards(void (Listener::*operation)()) {
        ++mPasses;
        for (std::size_t i = mListeners.size(); i-- > 0;)
            if (mListeners[i])
                (mListeners[i]->*operation)();
        _endPass();
    }

private:
    void _endPass() {
        if (--mPasses == 0)
            std::erase(mListeners, nullptr);
    }

    std::vector<Listener*> mListeners;   // null where one left during a pass
    int mPasses = 0;                     // nested
    const char* mTag;
    const char* mPlural;
};

}
