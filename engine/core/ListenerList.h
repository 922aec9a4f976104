#pragma once

#include "engine/core/Logger.h"

#include <cstddef>
#include <vector>

namespace Tessaro {

// Listeners, in the order they were added. Not owned: each removes itself before it is destroyed. Listeners
// may be added and removed during a call. `offer` and `tell` then call the new ones, too; `tellBackwards`
// doesn't.
template <class Listener> class ListenerList {
public:
    // `tag` and `plural` are used in the warning about listeners that are left when the list is destroyed.
    ListenerList(const char* tag, const char* plural) : mTag(tag), mPlural(plural) {}
    ListenerList(const ListenerList&) = delete;
    ListenerList& operator=(const ListenerList&) = delete;
    ~ListenerList() {
        if (!mListeners.empty())
            Logger::printf(mTag, Logger::Warn, "%s still present on shutdown (cnt: %d)\n", mPlural, size());
    }

    int size() const { return int(mListeners.size()); }
    void add(Listener* listener) { mListeners.push_back(listener); }
    bool remove(const Listener* listener) {   // false: it wasn't in the list
        for (auto found = mListeners.begin(); found != mListeners.end(); ++found)
            if (*found == listener) {
                if (mPasses > 0)
                    *found = nullptr;   // keeps the indices valid during the calls
                else
                    mListeners.erase(found);
                return true;
            }
        return false;
    }

    // Calls `ask` for each listener until `ask` returns true.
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

    std::vector<Listener*> mListeners;   // null: removed during a call
    int mPasses = 0;                     // calls in progress; they may be nested
    const char* mTag;
    const char* mPlural;
};

}
