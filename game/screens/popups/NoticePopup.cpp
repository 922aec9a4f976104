/*
 * Fills the layout of a popup with texts, pictures and gifts, arranges its parts in a column and
 * opens it. Subclasses need a single call to show(), which does these steps in this order, so that
 * the column is laid out when its contents are complete. Apart from the gifts, parts that a layout
 * lacks are skipped.
 */
#include "game/screens/popups/NoticePopup.h"

#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/ui/TowelColumn.h"

namespace Fluvo {

using namespace Tessaro;

void NoticePopup::show(const Texts& texts, const std::string& layout) {
    if (!loadLayout(layout))
        return;
    // Placeholders are replaced in the heading and the words, but not in the paragraphs or on the
    // buttons.
    for (auto [id, key] : {std::pair{kHeading, &texts.heading}, {kWords, &texts.words}})
        if (auto* label = mWidgets.getWidget<Widget_Label>(id))
            label->setText(StringHelper::replaceTokens(TextManager::getString(*key), texts.values));
    std::string more;
    for (const std::string& key : texts.more)
        more += (more.empty() ? "" : "\n\n") + TextManager::getString(key);
    // Without paragraphs, the label keeps the text from its layout.
    if (auto* label = mWidgets.getWidget<Widget_Label>(kExtra); label && !more.empty())
        label->setText(more);
    for (auto [id, key] : {std::pair{kMainButton, &texts.mainButton}, {kOtherButton, &texts.otherButton}})
        if (auto* button = mWidgets.getWidget<Widget_PushButton>(id)) {
            button->setText(TextManager::getString(*key));
            button->setVisible(!key->empty());
        }
    if (Widget* picture = mWidgets.getWidget(kPicture); picture && !texts.picture.empty()) {
        picture->setTexture(0, TextureManager::getManager()->getTexture(texts.picture));
        picture->setVisible(true);
    }
    if (!texts.gifts.empty())
        _showGifts(texts.gifts);
    TowelColumn{kTowel,
                kHeading,
                kBand,
                {{kPicture}, {kWords}, {kGifts}, {kExtra}, {kMainButton}, {kOtherButton}, {kLastButton}}}
        .layOut(mWidgets);
    openTowel();
}

// Needs the layout SN_Gifts.xml.
void NoticePopup::_showGifts(const std::vector<GameSettings::Gift>& gifts) {
    constexpr float kWidth = 86;   // of a gift, in pixels
    constexpr float kPictureScale = 0.85f;
    mWidgets.neededWidget(kGifts).setVisible(true);
    // Centres the row: three gifts stand at -86, 0 and 86, two at -43 and 43. The size is
    // unsigned, so the list mustn't be empty, which show() checks.
    float x = -kWidth * float(gifts.size() - 1) / 2;
    for (int i = 0; const GameSettings::Gift& gift : gifts) {
        // Gift number i uses the widgets 21 + i and 31 + i. With more than ten gifts, the pictures
        // would run into the numbers of the amounts.
        Widget& picture = mWidgets.neededWidget(kFirstPicture + i);
        picture.setTexture(0, TextureManager::getManager()->getTexture(gift.picture));
        picture.setSize(picture.getTexture(0)->getSize() * kPictureScale);
        auto& amount = mWidgets.neededWidget<Widget_Label>(kFirstAmount + i++);
        amount.setText("+" + std::to_string(gift.amount));
        for (Widget* part : {&picture, static_cast<Widget*>(&amount)}) {
            part->translate({x, 0});
            part->setVisible(true);
        }
        x += kWidth;
    }
}

}
