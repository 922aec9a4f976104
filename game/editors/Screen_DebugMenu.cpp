/*
 * Shows switches and buttons over the screen below and puts changes into effect by building the
 * stack of screens anew. loadPropertyList picks the layout, enter loads it and asks for the build
 * data, and the answer comes back through messageRx. Leaving takes two steps: back() sets mLeaves,
 * and update closes the screen once the panel has slid out. An open editor blocks the rebuild, so
 * then the changes are made but the other screens stay as they are.
 */
#include "game/editors/Screen_DebugMenu.h"

#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_Toggle.h"
#include "game/data/DataTableManager.h"
#include "game/data/Databases.h"
#include "game/data/FluvoGame.h"
#include "game/data/Fonts.h"
#include "game/data/Messages.h"
#include "game/data/settings/Languages.h"
#include "game/editors/Screen_Editor.h"
#include "game/editors/Screen_LocationMapEditor.h"
#include "game/flow/Navigation.h"
#include "game/play/Screen_Game.h"
#include "game/screens/developer/DeveloperButtons.h"
#include "game/ui/FingerDot.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kAnimations = 53,   // this one and the next two close all other screens
    kFrameRate = 56,
    kLocations = 99,
    kPanel = 400,
    kBackground = 410,
    kReset = 420,
    kFingerDot = 425,
    kApply = 460,
    kClose = 461,
    kLanguage = 470,
    kVersion = 500
};

constexpr float kSeconds = 0.25f;   // duration of a slide

// True if an editor is open. It must stay open, since it may have unsaved changes.
bool isEditorBelow() { return Screen_Editor::find() || Screen_LocationMapEditor::find(); }

// Speeds up and slows down along half a cosine wave: 0 stays 0, 0.25 becomes about 0.15, 0.5 stays
// 0.5 and 1 stays 1.
float eased(float way) { return (1 - std::cos(std::numbers::pi_v<float> * way)) / 2; }

}

Screen_DebugMenu::Screen_DebugMenu() : WidgetScreen(kScreenDebugMenu), MessageReceiver(kGameMessages) {}

void Screen_DebugMenu::loadPropertyList(const PropertyList& p) {
    // The presence of the key counts, not its value.
    if (p.keyExists("ReloadFonts"))
        GameSettings::loadFonts();
    mShowsVersion = p.getInt("ShowVersion") == 1;
}

void Screen_DebugMenu::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_debug_menu"}});
    if (!loadLayout(mShowsVersion ? "/Fluvo/Data/SN_DebugMenu_Version.xml" : "/Fluvo/Data/SN_DebugMenu.xml"))
        return;
    // The toggle must start with the present state, since _apply passes the toggle's state back to
    // FingerDot.
    if (auto* dot = mWidgets.getWidget<Widget_Toggle>(kFingerDot))
        dot->setOn(FingerDot::isShown());
    if (auto* background = mWidgets.getWidget<Widget_Label>(kBackground))
        background->setTileAnimation({0.001f, -0.0005f});
    for (const int id : {kAnimations, kFrameRate, kLocations})
        if (Widget* way = mWidgets.getWidget(id))
            way->setEnabled(!isEditorBelow());
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskBuild, {{"verbose", 1}});
}

bool Screen_DebugMenu::messageRx(Message& message) {
    if (message.id != Messages::kBuild)
        return false;
    // Without a row the label shows -1 as the version of the database.
    DatabaseIterator row(kGameDatabase, "SELECT Value FROM Settings WHERE Name = 'DatabaseVersion'");
    const std::string version = row.next() ? row.getStringAtIndex(0) : "-1";
    if (auto* label = mWidgets.getWidget<Widget_Label>(kVersion))
        label->setText(message.properties.getString("buildInfo") + "\n" +
                       message.properties.getString("version") + "\nDB Version: " + version);
    return true;
}

// Slides the panel in, or out when the menu is closed.
void Screen_DebugMenu::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    // mIn runs from 0 to 1 in kSeconds, so a frame of 0.05 s moves it by 0.2. Leaving halfway
    // turns the slide round from where it is.
    const float before = std::exchange(mIn, std::clamp(mIn + (mLeaves ? -dt : dt) / kSeconds, 0.0f, 1.0f));
    if (Widget* panel = mWidgets.getWidget(kPanel); panel && mIn != before) {
        const Vector2 size = panel->getScaledSize();
        // Adds just the way since the last frame. The steps add up to the full way, and sliding
        // out takes back what sliding in added.
        panel->translate(Vector2(mWidgets.getScreenSize().x - size.x, -size.y) *
                         (eased(mIn) - eased(before)));
    }
    if (mLeaves && mIn == 0)
        close();
}

void Screen_DebugMenu::buttonPressed(int id) {
    if (id == kClose)
        back();
    else if (id == kApply)
        _apply();
    else if (id == kLanguage)
        _nextLanguage();
    else
        DeveloperButtons::press(id);
}

void Screen_DebugMenu::_apply() {
    const auto isOn = [&](int id) {
        const auto* toggle = mWidgets.getWidget<Widget_Toggle>(id);
        return toggle && toggle->isOn();
    };
    PropertyList properties;
    if (isOn(kReset)) {
        resetGameDatabase();
        GameSettings::chooseLanguage();
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLanguageChanged);
        AchievementManager::getInstancePtr()->resetAllAchievements();
        properties.setValueForKey("ReloadFonts", 1);
    }
    FingerDot::show(isOn(kFingerDot));
    _rebuildScreens(properties, 1, true);
}

// Creates all screens again, and restarts an open level. If an editor is open, only closes this menu.
void Screen_DebugMenu::_rebuildScreens(PropertyList properties, int dropTop, bool withLoadingText) {
    // The caller's changes, such as a new language, are in effect by now; just the rebuild is left
    // out.
    if (isEditorBelow())
        return back();
    // The choice of the level goes along in the properties, so that the level can be started again
    // after the rebuild.
    if (const Screen_Game* game = Screen_Game::find())
        game->getChoice().writeTo(properties);
    ScreenSettings::rebuildStack(properties, dropTop, withLoadingText);
}

void Screen_DebugMenu::_nextLanguage() {
    GameSettings::selectNextLanguage();
    _rebuildScreens({{"ReloadFonts", 1}}, 0, false);
}

}
