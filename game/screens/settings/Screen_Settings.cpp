/*
 * Runs the main page of the settings: two toggles that change stored settings at once, and buttons
 * that open the pages in kPages. enter() sets the toggles from the stored settings, and
 * onWidgetUpdated() flips those settings and brings the marks up to date. The way out is
 * dismiss(), which tells the main menu whether a kProfileClosed message has come in.
 */
#include "game/screens/settings/Screen_Settings.h"

#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Toggle.h"
#include "game/data/FluvoGame.h"
#include "game/data/Fonts.h"
#include "game/data/Messages.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kBack = 2,
    kMusic = 5,
    kMusicMark = 8,
    kSound = 9,
    kSoundMark = 12,
    kLegal = 15,
    kSupport = 16
};
constexpr int kSwitchSound = 10;

struct Page {
    int button;
    const char* name;
    const char* screen;
    const char* setting;   // null: the page has no settings
    void (*open)(Vector2 origin);
};

void openSupport(Vector2 origin) { ScreenSettings::goPopup(kScreenCustomerService, origin); }

// The ids 15 and 16 are also kLegal and kSupport, so a change of these ids has to be made in both
// places.
const Page kPages[] = {
    {13, "language_button", "screen_languages", "language", ScreenSettings::goLanguages},
    {14, "credits_button", "screen_credits", "credits", ScreenSettings::goCredits},
    {15, "legal_button", "screen_legal", nullptr, ScreenSettings::goLegal},
    {16, "customer_service_button", "screen_customer_service", nullptr, openSupport},
    {17, "profile_button", "screen_profile", "profile", ScreenSettings::goSettingsProfilePage},
};

void logNavigation(const char* button, const char* to) {
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action",
        {{"button_pressed", button}, {"from_location", "screen_settings"}, {"to_location", to}});
}

}

Screen_Settings::Screen_Settings() : ResizablePopupScreen(kScreenSettings), MessageReceiver(kGameMessages) {}

bool Screen_Settings::messageRx(Message& message) {
    // Once true, this stays true: later messages of other kinds can't clear it before dismiss()
    // reads it.
    mReturnWithAgeGate = mReturnWithAgeGate || message.id == Messages::kProfileClosed;
    return message.id == Messages::kProfileClosed;
}

void Screen_Settings::loadPropertyList(const PropertyList& properties) {
    if (properties.keyExists("ReloadFonts"))   // the language has changed
        GameSettings::loadFonts();
}

void Screen_Settings::enter() {
    const bool loaded = loadLayout("/Fluvo/Data/SN_Settings.xml");
    // Sent even if the layout failed to load. Everything after the check needs the widgets.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskSignedIn);
    if (!loaded)
        return;
    for (auto [id, on] :
         {std::pair{kMusic, GameSettings::isMusicOn()}, {kSound, GameSettings::areSoundEffectsOn()}})
        if (auto* toggle = mWidgets.getWidget<Widget_Toggle>(id))
            toggle->setOn(on);
    if (!GameSettings::isAgeOver12()) {
        // Children don't get the support button. The legal button beside it moves to the middle of the row.
        mWidgets.neededWidget(kSupport).setVisible(false);
        // Halfway between the two: with x at 100 and 200, the legal button goes to 150. The hidden
        // button still supplies its position.
        mWidgets.neededWidget(kLegal).setLocalPosition(
            lerp(mWidgets.neededWidget(kLegal).getLocalPosition2D(),
                 mWidgets.neededWidget(kSupport).getLocalPosition2D(), 0.5f));
    }
    _showMarks();
    openTowel();
}

void Screen_Settings::_showMarks() {
    mWidgets.neededWidget(kMusicMark).setVisible(GameSettings::isMusicOn());
    mWidgets.neededWidget(kSoundMark).setVisible(GameSettings::areSoundEffectsOn());
}

void Screen_Settings::_switchSound() {
    GameSettings::setSoundEffectsOn(!GameSettings::areSoundEffectsOn());
    // Played after the change, so the sound meets the new setting.
    SoundManager::getInstancePtr()->playSound(kSwitchSound);
}

void Screen_Settings::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    // The stored setting is flipped, not read from the toggle, so the toggle has to start out in
    // step with it, as enter() arranges.
    if (id == kMusic)
        GameSettings::setMusicOn(!GameSettings::isMusicOn());
    else if (id == kSound)
        _switchSound();
    else
        return ResizablePopupScreen::onWidgetUpdated(id, record, widget);
    _showMarks();
}

void Screen_Settings::buttonPressed(int id) {
    if (id == kBack) {
        logNavigation("back_button", "screen_main_menu");
        return dismiss();
    }
    for (const Page& page : kPages) {
        if (id != page.button)
            continue;
        logNavigation(page.name, page.screen);
        // The legal and support pages have null here and log only the navigation.
        if (page.setting)
            FluvoGame::getInstancePtr()->logEvent(
                "game_action", {{"context", "settings"}, {"action", "change"}, {"type", page.setting}});
        page.open(mWidgets.neededWidget(id).getWorldPosition2D());
    }
}

void Screen_Settings::dismiss() {
    // The call that finds mClosing false sets it and goes on. Later calls stop here, so a double
    // press can't ask for the main menu twice.
    if (std::exchange(mClosing, true))
        return;
    ScreenSettings::goMainMenu({.asksAgain = mReturnWithAgeGate});
}

}
