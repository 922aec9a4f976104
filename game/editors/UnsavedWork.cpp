/*
 * Runs an action at once if the work equals the text last saved. Otherwise the action waits in
 * mThen while a dialogue asks the player, and messageRx() runs or discards it when the answer
 * arrives.
 */
#include "game/editors/UnsavedWork.h"

#include "engine/files/TextManager.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"

#include <utility>

namespace Fluvo {

using Tessaro::TextManager::getString;

void UnsavedWork::drop(const std::string& work, const char* question, std::function<void()> then) {
    if (work == mSaved)
        return then();
    mThen = std::move(then);
    ScreenSettings::goDialogue({.id = Messages::kUnsavedWorkQuestion,
                                .type = Dialogue::kYesOrNo,
                                .heading = getString("ARE_YOU_SURE_BASIC"),
                                .words = getString(question)});
}

bool UnsavedWork::messageRx(Tessaro::Message& message) {
    const bool isYes = message.id == Messages::kYes;
    // Other dialogues answer with the same messages, so the ID must match too.
    if (!mThen || (!isYes && message.id != Messages::kNo) ||
        message.properties.getInt("ID") != Messages::kUnsavedWorkQuestion)
        return false;
    // mThen is emptied before the call, so the action can itself call drop() and store a new one.
    if (const auto then = std::exchange(mThen, nullptr); isYes)
        then();
    return true;
}

}
