#include "game/screens/settings/Screen_Languages.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "game/data/Fonts.h"
#include "game/data/Messages.h"
#include "game/data/settings/Languages.h"
#include "game/flow/Navigation.h"
#include "game/ui/WidgetTemplates.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

// kButton, with kName and kMark on it, is the template for all languages. kRightOf and kBelow only show where
// the next buttons to its right and below it belong.
enum Widgets { kButton = 4, kName = 5, kMark = 6, kRightOf = 7, kBelow = 8 };
constexpr int kFirstCopy = 30, kCopyIds = 3;

// The names of languages are pictures, since no font has the letters of all languages.
SharedPtr<Texture> nameOf(int language) {
    return TextureManager::getManager()->getTexture("/Fluvo/Textures/PFD2_language_" +
                                                    TextManager::getLanguageCode(language) + ".webp");
}

}

Screen_Languages::Screen_Languages()
    : SettingsPage({kScreenLanguages, "screen_languages", "/Fluvo/Data/SN_Languages.xml"}),
      mChosen(TextManager::getCurrentLanguage()) {}

void Screen_Languages::loadPropertyList(const PropertyList& properties) {
    if (properties.keyExists("ReloadFonts"))
        GameSettings::loadFonts();
    SettingsPage::loadPropertyList(properties);
}

void Screen_Languages::prepare() {
    Widget& button = mWidgets.neededWidget(kButton);
    const Vector2 first = button.getLocalPosition2D();
    const Vector2 step(mWidgets.neededWidget(kRightOf).getLocalPosition2D().x - first.x,
                       mWidgets.neededWidget(kBelow).getLocalPosition2D().y - first.y);
    const int count = int(GameSettings::getLanguages().size());
    for (int i = 0; i < count; ++i) {
        const int id = kFirstCopy + kCopyIds * i;
        Widget* copy = ScreenSettings::copyWidgetTree(mWidgets, button, id, mWidgets.getRoot());
        const bool isAlone = i == count - 1 && i % 2 == 0;   // centred, since it has no neighbour
        copy->setLocalPosition(first + step * Vector2(isAlone ? 0.5f : float(i % 2), float(i / 2)));
        mWidgets.neededWidget(id + kName - kButton).setTexture(0, nameOf(GameSettings::getLanguages()[i]));
    }
    for (int id = kButton; id <= kBelow; ++id)
        mWidgets.neededWidget(id).setVisible(false);
    _showMarks();
}

void Screen_Languages::_showMarks() {
    int mark = kFirstCopy + kMark - kButton;
    for (int language : GameSettings::getLanguages()) {
        mWidgets.neededWidget(mark).setVisible(language == mChosen);
        mark += kCopyIds;
    }
}

void Screen_Languages::buttonPressed(int id) {
    const std::size_t button = std::size_t(id - kFirstCopy) / kCopyIds;
    if (id < kFirstCopy || button >= GameSettings::getLanguages().size())
        return;
    mChosen = GameSettings::getLanguages()[button];
    Logger::printf("Fluvo", Logger::Info, "[Screen_Languages] Country Code selected:%s\n",
                   TextManager::getLanguageCode(mChosen).c_str());
    _showMarks();
}

void Screen_Languages::closeTowel() {
    if (!mClosing)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kVoicesDownload);
    SettingsPage::closeTowel();
}

bool Screen_Languages::_isNew() const { return mChosen != TextManager::getCurrentLanguage(); }

void Screen_Languages::onAnimationFinished(bool opened, bool closed) {
    if (closed && _isNew())
        return ScreenSettings::goSettings(true);
    SettingsPage::onAnimationFinished(opened, closed);
}

// By now, the settings are covered. Before, their old texts would lose all letters that the new fonts lack.
void Screen_Languages::exit() {
    if (_isNew())
        GameSettings::selectLanguage(mChosen);
}

}
