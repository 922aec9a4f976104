/*
 * Builds a nickname from single key presses: buttonPressed() edits mName, and update() copies it
 * to the label when the two differ. The done button sends the name, then empties it and closes the
 * towel.
 */
#include "game/screens/settings/Screen_Nickname.h"

#include "engine/core/Message.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kName = 4, kDone = 5, kFirstDigit = 6, kFirstLetter = 16, kDelete = 42 };

}

void Screen_Nickname::update(bool isTop, float dt) {
    SettingsPage::update(isTop, dt);
    if (auto* label = mWidgets.getWidget<Widget_Label>(kName); label && label->getText() != mName)
        label->setText(mName);
}

void Screen_Nickname::buttonPressed(int id) {
    if (id == kDone) {
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kNicknameChosen,
                                                      {{"NickName", mName}, {"FabricateID", true}});
        mName.clear();
        closeTowel();
    } else if (id == kDelete) {
        if (!mName.empty())
            mName.pop_back();
    } else if (id >= kFirstDigit && id < kDelete && int(mName.size()) < GameSettings::kLongestNickname) {
        // The ids follow the order of the characters: 9 gives '0' + 3 = '3', and 18 gives 'A' + 2
        // = 'C'.
        mName += char(id < kFirstLetter ? '0' + id - kFirstDigit : 'A' + id - kFirstLetter);
    }
}

}
