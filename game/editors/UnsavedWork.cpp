#include "game/editors/UnsavedWork.h"

#include "engine/files/TextManager.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"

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
    if (message.id != Messages::kYes || message.properties.getInt("ID") != Messages::kUnsavedWorkQuestion)
        return false;
    mThen();
    return true;
}

}
