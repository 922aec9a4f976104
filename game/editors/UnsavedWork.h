#pragma once

#include "engine/core/Message.h"

#include <functional>
#include <string>

namespace Fluvo {

// Compares the content of an editor with what was saved, and asks before changes are lost.
class UnsavedWork final : private Tessaro::MessageReceiver {
public:
    UnsavedWork() : MessageReceiver(Tessaro::kGameMessages) {}

    void save(std::string work) { mSaved = std::move(work); }
    // Calls `then`, which drops the work. If there are unsaved changes, asks the player first.
    void drop(const std::string& work, const char* question, std::function<void()> then);

private:
    bool messageRx(Tessaro::Message& message) override;

    std::function<void()> mThen;
    std::string mSaved;
};

}
