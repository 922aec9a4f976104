#pragma once

#include "engine/core/Message.h"

#include <functional>
#include <string>

namespace Fluvo {

// What an editor holds beside what was saved, both as they are written. Whoever leaves it behind is asked
// first.
class UnsavedWork final : private Tessaro::MessageReceiver {
public:
    explicit UnsavedWork(std::function<void()> leave);

    void save(std::string work) { mSaved = std::move(work); }
    void leave(const std::string& work);

private:
    bool messageRx(Tessaro::Message& message) override;

    const std::function<void()> mLeave;
    std::string mSaved;
};

}
