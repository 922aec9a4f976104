/*
 * Fills a message box from one News record and broadcasts what the player chose.
 * loadPropertyList() has to run before enter(), which uses the record to set the texts and
 * visibility of the widgets, then lets TowelColumn arrange them and opens the towel. Clicks and
 * dismissal both end in _answer(), which closes the box before it sends its messages.
 */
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

// Does nothing for an id that the layout lacks. The text reaches labels and buttons; the picture
// is neither, so an empty string is passed for it.
void Screen_SimplePopup::_show(int id, bool shown, const std::string& text) {
    Widget* widget = mWidgets.getWidget(id);
    if (!widget)
        return;
    widget->setVisible(shown);
    if (auto* label = dynamic_cast<Widget_Label*>(widget))
        label->setText(text);
    else if (auto* button = dynamic_cast<Widget_PushButton*>(widget)) {
        button->setText(text);
        const Color outline = mNews.buttonOutline;   // not premultiplied, as it comes from the caller
        // Alpha is divided by 255 to get a fraction: 51 becomes 0.2.
        button->textOutline = faded({outline.r, outline.g, outline.b}, outline.a / 255.0f);
    }
}

void Screen_SimplePopup::enter() {
    if (!loadLayout("/Fluvo/Data/SN_SimplePopup.xml"))
        return;
    _show(kHeading, !mNews.heading.empty(), mNews.heading);
    _show(kBody, true, mNews.words);
    _show(kPicture, !mNews.picture.empty(), "");
    _show(kSingle, mNews.type == News::kOneButton || mNews.type == News::kOneButtonAndClose, mNews.button);
    _show(kYes, mNews.type == News::kYesAndNo, mNews.yes);
    _show(kNo, mNews.type == News::kYesAndNo, mNews.no);
    if (Widget* widget = mWidgets.getWidget(kPicture); widget && !mNews.picture.empty()) {
        widget->setTexture(0, TextureManager::getManager()->getTexture(mNews.picture));
        widget->setLocalScale(mNews.pictureScale);
    }
    // Texts, visibility and the picture's scale must be set by now, as the column skips hidden
    // widgets and measures the others. The three buttons can share a row because the type shows
    // either the single one or the pair.
    TowelColumn{kTowel, kHeading, kBand, {{kPicture}, {kBody}, {kSingle, kYes, kNo}}}.layOut(mWidgets);
    openTowel(mNews.type == News::kOneButtonAndClose);
}

void Screen_SimplePopup::buttonPressed(int id) {
    if (id == kSingle || id == kYes)
        _answer(true);
    else if (id == kNo)
        _answer(false);
}

void Screen_SimplePopup::_answer(bool accepted) {
    // Once an answer has closed the box, a second click or a dismissal sends nothing more.
    if (mClosing)
        return;
    close();
    BroadcastManager* broadcast = BroadcastManager::getInstancePtr();
    // A refusal sends two messages: kNo with the ID, then kRefused without it.
    broadcast->messageTx(kGameMessages, accepted ? Messages::kYes : Messages::kNo, {{"ID", getPopupId()}});
    if (!accepted)
        broadcast->messageTx(kGameMessages, Messages::kRefused);
}

}
