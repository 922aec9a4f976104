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
    Lifetime(const Lifetime&) : Lifetime() {}   // a copy has a life of its own
    Lifetime& operator=(const Lifetime&) { return *this; }

    template <class F> auto bind(F function) const {
        return [token = std::weak_ptr<int>(mToken),
                function = std::move(function)](auto&&... arguments) mutable {
            if (!token.expired())
                function(std::forward<decltype(arguments)>(arguments)...);
        };
    }

private:
    std::shared_ptr<int> mToken = std::make_shared<int>(0);
};

}
