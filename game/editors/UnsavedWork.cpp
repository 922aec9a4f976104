#include "game/editors/UnsavedWork.h"

#include "engine/files/TextManager.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

using Tessaro::TextManager::getString;

void UnsavedWork::drop(const std::string& work, const char* question, std::function<void()> then) {
    constexpr int kYesOrNo = 1;
    if (work == mSaved)
        return then();
    mThen = std::move(then);
    ScreenSettings::goDialogue({{"ID", Messages::kUnsavedWorkQuestion},
                                {"DialogueType", kYesOrNo},
                                {"Header", getString("ARE_YOU_SURE_BASIC")},
                                {"Body", getString(question)}});
}

bool UnsavedWork::messageRx(Tessaro::Message& message) {
    if (message.id != Messages::kYes || message.properties.getInt("ID") != Messages::kUnsavedWorkQuestion)
        return false;
    mThen();
    return true;
}

}
