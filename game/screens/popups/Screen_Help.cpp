/*
 * Lets the player choose between a visual hint and written tips. enter() and buttonPressed() both
 * look at whether hints are left, as this changes what the main button means. The choice waits in
 * mWanted until the popup has closed; then the hint is paid for and the message sent.
 */
#include "game/screens/popups/Screen_Help.h"

#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Messages.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"

namespace Fluvo {

using namespace Tessaro;
using GameSettings::hints;

namespace {

constexpr const char* kLayout = "/Fluvo/Data/SN_Help.xml";

}

void Screen_Help::enter() {
    const std::string words = GameSettings::powerupTutorial().showHint().key;
    if (hints().isEmpty())
        return show({"VISUAL_HINT_SN_TITLE", "HINT_NONE_LEFT", "TEXT_HINTS_NAME", "OK"});
    show({"VISUAL_HINT_SN_TITLE", words, "HINT_SHOW", "TEXT_HINTS_NAME"}, kLayout);
    if (auto* button = mWidgets.getWidget<Widget_PushButton>(kMainButton); button && !hints().isShown())
        button->setText(TextManager::getString("HINT_SHOW") + " (" + std::to_string(hints().getCount()) +
                        ")");
}

void Screen_Help::buttonPressed(int id) {
    // With no hints left, the main button gives the tips and the other one just closes, so mWanted
    // can't become kShowHint.
    const int tips = hints().isEmpty() ? kMainButton : kOtherButton;
    mWanted = id == tips ? Messages::kShowTextHint : id == kMainButton ? Messages::kShowHint : 0;
    closeTowel();
}

void Screen_Help::onAnimationFinished(bool opened, bool closed) {
    NoticePopup::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    GameSettings::powerupTutorial().hide();
    if (mWanted == Messages::kShowHint) {
        // The check has to precede markShown(), or the hint would never be paid for.
        if (!hints().isShown())
            hints().useOne();
        hints().markShown();
        hints().setInUse(true);
    }
    if (mWanted)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, mWanted);
}

}
