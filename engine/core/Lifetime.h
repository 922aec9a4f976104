#pragma once

#include <memory>
#include <utility>

namespace Tessaro {

// A member for objects whose callbacks may be called after they are destroyed. Callbacks made with `bind`
// then do nothing.
//
//     sound.load(path, mLifetime.bind([this](Sound& sound) { ... }));
class Lifetime {
public:
    Lifetime() = default;
    Lifetime(const Lifetime&) {}   // a copy has its own lifetime
    Lifetime& operator=(const Lifetime&) { return *this; }

    template <class F> auto bind(F function) const {
        return [token = watch(), function = std::move(function)](auto&&... arguments) mutable {
            if (!token.expired())
                function(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    std::weak_ptr<int> watch() const {   // expires when this object is destroyed
        if (!mToken)
            mToken = std::make_shared<int>(0);
        return mToken;
    }
    void end() { mToken.reset(); }   // disables the callbacks and LivePtrs created so far

private:
    mutable std::shared_ptr<int> mToken;   // created on first use
};

// A pointer to an object that it doesn't own; null once that object is gone. T needs a getLifetime().
template <class T> class LivePtr {
public:
    LivePtr() = default;
    LivePtr(T* target) : mTarget(target) {
        if (target)
            mToken = target->getLifetime().watch();
    }

    T* get() const { return mToken.expired() ? nullptr : mTarget; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    T* mTarget = nullptr;
    std::weak_ptr<int> mToken;
};

}
