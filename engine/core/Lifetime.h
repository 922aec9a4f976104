#pragma once

#include <memory>
#include <utility>

namespace Tessaro {

// A member of whoever hands out callbacks that may come late. What it bound does nothing once it is gone.
//
//     sound.load(path, mLifetime.bind([this](Sound& sound) { ... }));
class Lifetime {
public:
    Lifetime() = default;
    Lifetime(const Lifetime&) {}   // a copy has a life of its own
    Lifetime& operator=(const Lifetime&) { return *this; }

    template <class F> auto bind(F function) const {
        return [token = watch(), function = std::move(function)](auto&&... arguments) mutable {
            if (!token.expired())
                function(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    std::weak_ptr<int> watch() const {   // expires with this
        if (!mToken)
            mToken = std::make_shared<int>(0);
        return mToken;
    }
    void end() { mToken.reset(); }   // before its owner goes

private:
    mutable std::shared_ptr<int> mToken;   // made for the first who asks
};

// A pointer to something with a getLifetime(), that somebody else owns: null once it is gone.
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
