#include "game/editors/UnsavedWork.h"

#include "engine/files/TextManager.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

using Tessaro::TextManager::getString;

UnsavedWork::UnsavedWork(std::function<void()> leave)
    : MessageReceiver(Tessaro::kGameMessages), mLeave(std::move(leave)) {}

void UnsavedWork::leave(const std::string& work) {
    constexpr int kYesOrNo = 1;
    if (work == mSaved)
        return mLeave();
    ScreenSettings::goDialogue({{"ID", Messages::kLeaveEditorQuestion},
                                {"DialogueType", kYesOrNo},
                                {"Header", getString("ARE_YOU_SURE_BASIC")},
                                {"Body", getString("EDITOR_LEAVE")}});
}

bool UnsavedWork::messageRx(Tessaro::Message& message) {
    if (message.id != Messages::kYes || message.properties.getInt("ID") != Messages::kLeaveEditorQuestion)
        return false;
    mLeave();
    return true;
}

}
