#include "game/screens/popups/Screen_Dialogue.h"

#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Messages.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/StoryLayout.h"
#include "game/ui/TowelColumn.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kIgnored = 0;   // in place of an answer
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

// By "DialogueType": the keys of the buttons' texts, none where there is no button.
struct Screen_Dialogue::Kind {
    const char* left;
    const char* right;
    const char* bottom;
    bool shares;
    bool showsImage;
    int back;                     // the answer of the back key
    bool takesOwnTexts = false;   // "YesText" and "NoText"
};

const Screen_Dialogue::Kind Screen_Dialogue::kKinds[] = {
    {"", "", "OK", false, true, Messages::kLater},
    {"YES", "NO", "", false, true, Messages::kNo, true},
    {"YES", "NO", "RATE_LATER", false, false, Messages::kLater},
    {"", "", "", true, true, kIgnored},
    {"OK", "SETTINGS", "", false, false, kIgnored},
};

Screen_Dialogue::Screen_Dialogue() : ResizablePopupScreen(kScreenDialogue), mAnswer(Messages::kLater) {}

void Screen_Dialogue::_setButton(int id, const std::string& text) {
    if (auto* button = mWidgets.getWidget<Widget_PushButton>(id)) {
        button->setText(text);
        button->setVisible(!text.empty());
    }
}

// "VexoUI" asks for the look of the second story.
std::string Screen_Dialogue::_findLayout() const {
    const std::string layout = "/Fluvo/Data/SN_Dialogue.xml";
    if (!mProperties.keyExists("VexoUI"))
        return layout;
    return StoryLayout::orElse(mProperties.keyExists("Image") ? "/Fluvo/Data/SN_Dialogue_Image_vexo.xml"
                                                              : "/Fluvo/Data/SN_Dialogue_Vexo.xml",
                               layout);
}

void Screen_Dialogue::enter() {
    if (!loadLayout(_findLayout()))
        return;
    const int type = std::clamp(mProperties.getInt("DialogueType"), 0, int(std::size(kKinds)) - 1);
    const Kind& kind = kKinds[type];
    const auto setAnswer = [&](int id, const char* key, const char* property) {
        const std::string own = kind.takesOwnTexts ? mProperties.getString(property) : "";
        _setButton(id, own.empty() ? TextManager::getString(key) : own);
    };
    setAnswer(kLeft, kind.left, "YesText");
    setAnswer(kRight, kind.right, "NoText");
    _setButton(kBottom, TextManager::getString(kind.bottom));
    if (*kind.left && *kind.bottom)   // one button leads on, the others are cream
        for (int slot : {Widget_PushButton::kNormal, Widget_PushButton::kPressed})
            mWidgets.neededWidget(kBottom).setTexture(slot, mWidgets.neededWidget(kRight).getTexture(slot));
    mWidgets.neededWidget(kShareClose).setVisible(kind.shares);
    mWidgets.neededWidget(kShareButton).setVisible(kind.shares && !mProperties.keyExists("NoTwitter"));
    for (auto [id, text] : {std::pair{kHeader, "Header"}, {kBody, "Body"}})
        mWidgets.neededWidget<Widget_Label>(id).setText(mProperties.getString(text));
    if (kind.showsImage && mProperties.keyExists("Image")) {
        Widget& image = mWidgets.neededWidget(kImage);
        image.setTexture(0, TextureManager::getManager()->getTexture(mProperties.getString("Image")));
        image.setSize(image.getTexture(0)->getSize());
        image.setVisible(true);
    }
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
    if (id == kBottom && mProperties.keyExists("ChangeTexture"))
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kCardClosed);
    for (auto [button, answer] : kAnswers)
        if (id == button)
            _closeWith(answer);
}

void Screen_Dialogue::dismiss() {
    const int type = std::clamp(mProperties.getInt("DialogueType"), 0, int(std::size(kKinds)) - 1);
    if (kKinds[type].back != kIgnored)
        _closeWith(kKinds[type].back);
}

void Screen_Dialogue::_closeWith(int answer) {
    if (std::exchange(mClosing, true))
        return;
    mAnswer = answer;
    startClose(kCloseSeconds);
}

void Screen_Dialogue::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    PropertyList answer = {{"ID", mProperties.getInt("ID", -1)}};
    if (mAnswer == Messages::kShare)
        answer.setValueForKey("message", mProperties.getString("Header") + "-" +
                                             mProperties.getString("Body") + " #PFD");
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, mAnswer, answer);
}

}
