/*
 * Turns a Dialogue into a popup with buttons and reports which answer was given. The dialogue's
 * type picks a row of kKinds, and that row tells enter() which buttons and picture to show and
 * dismiss() what the back key means. Button presses and the back key meet in _closeWith(), which
 * stores the answer and starts the closing animation. The answer is sent from
 * onAnimationFinished(), once the popup has closed, so mDialogue and mAnswer have to stay
 * unchanged until then.
 */
#include "game/screens/popups/Screen_Dialogue.h"

#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Messages.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/StoryLayout.h"
#include "game/ui/TowelColumn.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kIgnored = 0;   // the back key does nothing
enum Widgets {
    kBand = 10,
    kPanel = 20,
    kHeader = 100,
    kBody = 110,
    kImage = 120,
    kLeft = 300,
    kRight = 310,
    kBottom = 320,
    kShareClose = 400,
    kShareButton = 410
};
constexpr float kCloseSeconds = 0.5f;

}

// How the types of dialogue differ. `left`, `right` and `bottom` are the text keys of the buttons; empty:
// there is no such button.
struct Screen_Dialogue::Kind {
    const char* left;
    const char* right;
    const char* bottom;
    bool shares;
    bool showsImage;
    int back;   // answer that the back key gives
    bool takesOwnTexts = false;
};

// The row number is the numeric value of Dialogue::type, so the order of the rows has to follow
// that enumeration. A row that leaves out the last value doesn't take the caller's button texts.
const Screen_Dialogue::Kind Screen_Dialogue::kKinds[] = {
    {"", "", "OK", false, true, Messages::kLater},
    {"YES", "NO", "", false, true, Messages::kNo, true},
    {"YES", "NO", "RATE_LATER", false, false, Messages::kLater},
    {"", "", "", true, true, kIgnored},
    {"OK", "SETTINGS", "", false, false, kIgnored},
};

const Screen_Dialogue::Kind& Screen_Dialogue::_kind() const {
    // A type outside the table gets the nearest row instead of reading past the array: with five
    // rows, 7 gives row 4 and -1 gives row 0.
    return kKinds[std::clamp(int(mDialogue.type), 0, int(std::size(kKinds)) - 1)];
}

Screen_Dialogue::Screen_Dialogue() : ResizablePopupScreen(kScreenDialogue), mAnswer(Messages::kLater) {}

void Screen_Dialogue::_setButton(int id, const std::string& text) {
    // A layout without this button is accepted and skipped. Visibility follows the text, so an
    // empty text is how a button is removed.
    if (auto* button = mWidgets.getWidget<Widget_PushButton>(id)) {
        button->setText(text);
        button->setVisible(!text.empty());
    }
}

std::string Screen_Dialogue::_findLayout() const {
    const std::string layout = "/Fluvo/Data/SN_Dialogue.xml";
    if (!mDialogue.isVexo)
        return layout;
    return StoryLayout::orElse(!mDialogue.picture.empty() ? "/Fluvo/Data/SN_Dialogue_Image_vexo.xml"
                                                          : "/Fluvo/Data/SN_Dialogue_Vexo.xml",
                               layout);
}

void Screen_Dialogue::enter() {
    if (!loadLayout(_findLayout()))
        return;
    const Kind& kind = _kind();
    // The caller's text wins only if the kind takes own texts and the text isn't empty. With
    // "Sure" for yes and nothing for no, the second row shows "Sure" beside the translation of
    // "NO".
    const auto setAnswer = [&](int id, const char* key, const std::string& own) {
        _setButton(id, kind.takesOwnTexts && !own.empty() ? own : TextManager::getString(key));
    };
    setAnswer(kLeft, kind.left, mDialogue.yes);
    setAnswer(kRight, kind.right, mDialogue.no);
    _setButton(kBottom, TextManager::getString(kind.bottom));
    // Of the rows above, this concerns just the one with "RATE_LATER", which has a left and a
    // bottom button. The bottom one borrows the textures of the right one, for both the normal and
    // the pressed state.
    if (*kind.left && *kind.bottom)   // only one button is highlighted
        for (int slot : {Widget_PushButton::kNormal, Widget_PushButton::kPressed})
            mWidgets.neededWidget(kBottom).setTexture(slot, mWidgets.neededWidget(kRight).getTexture(slot));
    mWidgets.neededWidget(kShareClose).setVisible(kind.shares);
    mWidgets.neededWidget(kShareButton).setVisible(kind.shares && !mDialogue.hidesShareButton);
    if (mDialogue.hidesShareButton)   // the close button has the row to itself
        mWidgets.neededWidget(kShareClose)
            .setLocalPosition(mWidgets.neededWidget(kPanel).getLocalPosition2D());
    mWidgets.neededWidget<Widget_Label>(kHeader).setText(mDialogue.heading);
    mWidgets.neededWidget<Widget_Label>(kBody).setText(mDialogue.words);
    // Both the kind and the caller have to want a picture. The widget takes the size of the
    // texture, so pictures of different shapes keep their proportions.
    if (kind.showsImage && !mDialogue.picture.empty()) {
        Widget& image = mWidgets.neededWidget(kImage);
        image.setTexture(0, TextureManager::getManager()->getTexture(mDialogue.picture));
        image.setSize(image.getTexture(0)->getSize());
        image.setVisible(true);
    }
    // Comes after the texts, the visibility and the picture size are set, so that the column is
    // laid out from the final state of the widgets.
    TowelColumn{
        kPanel, kHeader, kBand, {{kImage}, {kBody}, {kLeft, kRight, kShareButton, kShareClose}, {kBottom}}}
        .layOut(mWidgets);
    openTowel(false, kPanel);
}

void Screen_Dialogue::buttonPressed(int id) {
    static const std::pair<int, int> kAnswers[] = {{kLeft, Messages::kYes},
                                                   {kRight, Messages::kNo},
                                                   {kBottom, Messages::kLater},
                                                   {kShareClose, Messages::kLater},
                                                   {kShareButton, Messages::kShare}};
    // This message goes out at the press itself, while the answer kLater follows after the closing
    // animation.
    if (id == kBottom && mDialogue.turnsPicture)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kCardClosed);
    for (auto [button, answer] : kAnswers)
        if (id == button)
            _closeWith(answer);
}

void Screen_Dialogue::dismiss() {
    // For the kinds with kIgnored the back key has no effect, and the popup stays until a button
    // is pressed.
    if (_kind().back != kIgnored)
        _closeWith(_kind().back);
}

void Screen_Dialogue::_closeWith(int answer) {
    // The exchange returns the old value, so the first answer counts: a second press during the
    // closing animation neither replaces mAnswer nor starts another close.
    if (std::exchange(mClosing, true))
        return;
    mAnswer = answer;
    startClose(kCloseSeconds);
}

void Screen_Dialogue::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    // A negative number means that the dialogue isn't about a duck. Any answer but kYes is passed
    // on as false.
    if (mDialogue.duck >= 0)
        ShelfItems::meetDuck(mDialogue.duck, mAnswer == Messages::kYes);
    // The ID lets the receiver tell its own dialogue from others that send the same answers. For
    // kShare, the heading "Hello" and the words "World" make the message "Hello-World #PFD".
    PropertyList answer = {{"ID", mDialogue.id}};
    if (mAnswer == Messages::kShare)
        answer.setValueForKey("message", mDialogue.heading + "-" + mDialogue.words + " #PFD");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, mAnswer, answer);
}

}
