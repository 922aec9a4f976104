// Unusual cases on the pages of the settings. tests/scripts/settings.txt plays the usual ones.

#include "engine/core/Message.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Messages.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/ui/ScreenIds.h"
#include "platform/ScreenList.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestListener.h"
#include "tests/TestTables.h"

#include <gtest/gtest.h>

#include <string>

using namespace Fluvo;
using namespace Tessaro;

namespace {

// Opens the real pages and works them by touches and messages. Each test gets its own tables, and
// TearDown() shuts the screens down, so no page is left open for the next test.
class SettingsPages : public testing::Test {
protected:
    const Hush hush;   // the pictures aren't baked here
    TestTables tables;

    static void SetUpTestSuite() {
        TestCanvas::window();
        FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
    }
    void SetUp() override { ScreenManager::addScreenLoader(ScreenList::find, 50); }
    void TearDown() override { ScreenManager::shutDown(); }

    static void open(int id) {
        ScreenManager::pushScreen(id);
        ScreenManager::commitScreenChanges();
        run(1);
    }
    static void run(float seconds) {
        for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
            ScreenManager::update(1 / 60.0f);
    }
    static Widget& widget(int id) { return *ScreenManager::peekTop()->getWidgetManager()->getWidget(id); }
    static std::string text(int id) { return dynamic_cast<Widget_Label&>(widget(id)).getText(); }
    // Unlike a bare touch, this also runs 0.1 seconds, so the page has handled the tap when it
    // returns.
    static void tap(int id) {
        const Vector2 at = widget(id).getWorldPosition2D() / screenMetrics().size;
        ScreenManager::touchDown(0, at);
        ScreenManager::touchUp(0, at);
        run(0.1f);
    }
    static void send(int id, const PropertyList& properties) {
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, id, properties);
        run(0.1f);
    }
};

}

TEST_F(SettingsPages, ANicknameHasAtMostTwentyOneLetters) {
    open(kScreenNickname);
    constexpr int kDelete = 42, kDone = 5, kA = 16, kNine = 15;
    tap(kDelete);
    for (int i = 0; i < 21; ++i)
        tap(kA);
    // The name already has 21 letters, so this one is ignored. After one is deleted, the 9 fits
    // and the name is 20 times A and a 9.
    tap(kNine);
    EXPECT_EQ(text(4), std::string(21, 'A'));
    tap(kDelete);
    tap(kNine);
    // The listener must exist before the tap, or it would miss the message.
    TestListener chosen(kGameMessages, Messages::kNicknameChosen);
    tap(kDone);
    EXPECT_EQ(chosen.last.getString("NickName"), std::string(20, 'A') + "9");
}

TEST_F(SettingsPages, VoicesAreSilentWithoutSound) {
    constexpr int kSound = 8;
    // Both settings are switched on first, so the first tap on the button turns the sound off.
    GameSettings::setSoundEffectsOn(true);
    GameSettings::setVoiceOn(true);
    open(kScreenAudio);
    tap(kSound);
    // The voice setting itself is still on. Its volume is 0 only because the sound effects are
    // off.
    EXPECT_EQ(SoundManager::getInstancePtr()->getVoiceOverVolume(), 0);
    tap(kSound);
    EXPECT_EQ(SoundManager::getInstancePtr()->getVoiceOverVolume(), 1);
}

TEST_F(SettingsPages, TheCreditsCanShowAnyVersion) {
    open(kScreenCredits);
    auto& line = dynamic_cast<Widget_Label&>(widget(4));
    line.setText("Version %s");
    // The version replaces the %s of the label's text, and its own percent signs must come out
    // unchanged instead of being read as a format.
    send(Messages::kVersion, {{"version", "%n%s 1.0"}});
    EXPECT_EQ(line.getText(), "Version %n%s 1.0");

    line.setText("%s");
    // Each ü has two bytes in UTF-8, so this text has 200. At most 127 fit, which is 63 letters
    // and a half, so the text must end after 63 letters or 126 bytes.
    std::string umlauts;
    for (int i = 0; i < 100; ++i)
        umlauts += "ü";
    send(Messages::kVersion, {{"version", umlauts}});
    EXPECT_EQ(line.getText(), umlauts.substr(0, 126)) << "127 bytes would cut a character in two";
}

TEST_F(SettingsPages, SupportIsOnlyForAdultsWithAConnection) {
    constexpr int kWrite = 5, kHelp = 8;
    // At 12, the player sees neither button. At 13, the page can be used.
    GameSettings::setAge(12);
    open(kScreenCustomerService);
    EXPECT_FALSE(widget(kWrite).isVisible() || widget(kHelp).isVisible());
    ScreenManager::popAllScreens();

    GameSettings::setAge(13);
    open(kScreenCustomerService);
    TestListener letters(kGameMessages, Messages::kWriteToSupport);
    send(Messages::kConnection, {{"IsConnected", 1}});
    EXPECT_EQ(letters.count, 0) << "the player didn't ask for it";
    // The player asks twice and a connection is reported twice, but only one letter may come of
    // it.
    for (int i = 0; i < 2; ++i) {
        tap(kWrite);
        send(Messages::kConnection, {{"IsConnected", 1}});
    }
    EXPECT_EQ(letters.count, 1) << "one e-mail at a time";
    send(Messages::kConnection, {{"IsConnected", 0}, {"IsConnectedToWifi", 0}});
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenDialogue);
}

TEST_F(SettingsPages, OnlyOneOfTwoButtonsInAFrameCounts) {
    constexpr int kLanguage = 13, kCredits = 14;
    open(kScreenSettings);
    // The helper tap() would run some frames after each button. Here both touches come before the
    // next update, and only one page may open on top of the settings.
    for (int id : {kLanguage, kCredits}) {
        const Vector2 at = widget(id).getWorldPosition2D() / screenMetrics().size;
        ScreenManager::touchDown(0, at);
        ScreenManager::touchUp(0, at);
    }
    run(0.1f);
    EXPECT_EQ(ScreenManager::getStackSize(), 2);
}
