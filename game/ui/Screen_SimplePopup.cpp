#include "game/ui/Screen_SimplePopup.h"

#include "engine/core/Message.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Messages.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/TowelColumn.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBand = 2, kSingle = 102, kYes = 103, kNo = 104, kBody = 105, kPicture = 106, kHeading = 107 };

}

Screen_SimplePopup::Screen_SimplePopup() : ResizablePopupScreen(kScreenSimplePopup) {}

void Screen_SimplePopup::_show(int id, bool shown, const char* textKey) {
    Widget* widget = mWidgets.getWidget(id);
    if (!widget)
        return;
    widget->setVisible(shown);
    if (auto* label = dynamic_cast<Widget_Label*>(widget))
        label->setText(mProperties.getString(textKey));
    else if (auto* button = dynamic_cast<Widget_PushButton*>(widget))
        button->setText(mProperties.getString(textKey));
}

void Screen_SimplePopup::enter() {
    if (!loadLayout("/Fluvo/Data/SN_SimplePopup.xml"))
        return;
    const int type = mProperties.getInt("type");
    const std::string picture = mProperties.getString("imageTexture");
    _show(kHeading, mProperties.keyExists("header"), "header");
    _show(kBody, true, "text");
    _show(kPicture, !picture.empty(), "");
    _show(kSingle, type == kOneButton || type == kOneButtonAndClose, "buttonText");
    _show(kYes, type == kYesAndNo, "yesButtonText");
    _show(kNo, type == kYesAndNo, "noButtonText");
    if (Widget* widget = mWidgets.getWidget(kPicture); widget && !picture.empty()) {
        widget->setTexture(0, TextureManager::getManager()->getTexture(picture));
        widget->setLocalScale(mProperties.getVector2("imageSize", {1, 1}));
    }
    TowelColumn{kTowel, kHeading, kBand, {{kPicture}, {kBody}, {kSingle, kYes, kNo}}}.layOut(mWidgets);
    openTowel(type == kOneButtonAndClose);
}

void Screen_SimplePopup::buttonPressed(int id) {
    if (id == kSingle || id == kYes)
        _answer(true);
    else if (id == kNo)
        _answer(false);
}

void Screen_SimplePopup::_answer(bool accepted) {
    if (mClosing)
        return;
    close();
    BroadcastManager* broadcast = BroadcastManager::getInstancePtr();
    broadcast->messageTx(kGameMessages, accepted ? Messages::kYes : Messages::kNo, {{"ID", getPopupId()}});
    if (!accepted)
        broadcast->messageTx(kGameMessages, Messages::kRefused);
}

}
