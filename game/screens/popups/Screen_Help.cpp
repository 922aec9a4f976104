#include "game/screens/popups/Screen_Help.h"

#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Inventory.h"
#include "game/data/Messages.h"
#include "game/data/PowerupTutorial.h"

namespace Fluvo {

using namespace Tessaro;
using GameSettings::hints;

void Screen_Help::enter() {
    const std::string words = GameSettings::powerupTutorial().showHint().key;
    if (hints().isEmpty())
        return show({"VISUAL_HINT_SN_TITLE", "HINT_NONE_LEFT", "OK", ""});
    show({"VISUAL_HINT_SN_TITLE", words, "HINT_SHOW", "NO"});
    if (auto* button = mWidgets.getWidget<Widget_PushButton>(kMainButton); button && !hints().isShown())
        button->setText(TextManager::getString("HINT_SHOW") + " (" + std::to_string(hints().getCount()) +
                        ")");
}

void Screen_Help::buttonPressed(int id) {
    mIsHintWanted = id == kMainButton && !hints().isEmpty();
    back();
}

void Screen_Help::onAnimationFinished(bool opened, bool closed) {
    NoticePopup::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    GameSettings::powerupTutorial().hide();
    if (!mIsHintWanted)
        return;
    if (!hints().isShown())
        hints().useOne();
    hints().markShown();
    hints().setInUse(true);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kShowHint);
}

}
