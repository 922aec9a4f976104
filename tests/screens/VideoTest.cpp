// The screen that plays films, without the shell: which messages it sends, and what taps do.

#include "engine/core/Message.h"
#include "engine/files/FileManager.h"
#include "engine/render/RenderStatusNotifier.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/LevelProgress.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/ScreenIds.h"
#include "platform/ScreenList.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestTables.h"

#include <algorithm>

using namespace Fluvo;
using namespace Tessaro;

namespace {

class Next final : public GameScreen {
public:
    explicit Next(int id) : GameScreen(id) {}
    void enter() override {}
    void exit() override {}
    void update(bool, float) override {}
    void draw(int) override {}
};
template <int id> std::unique_ptr<GameScreen> make() { return std::make_unique<Next>(id); }

// Opens the video screen with a film and listens on kGameMessages in place of the shell, so `told`
// and `shrinks` hold what was sent, in order. Empty screens stand in for the game and the map,
// where a film can lead.
class Video : public testing::Test, MessageReceiver {
protected:
    Video() : MessageReceiver(kGameMessages) {
        TestCanvas::window();
        ScreenManager::addScreenLoader(ScreenList::find, 50);
        ScreenManager::addScreenLoader(
            [](int id) -> ScreenManager::ScreenMaker {
                return id == kScreenGame          ? make<kScreenGame>
                       : id == kScreenLocationMap ? make<kScreenLocationMap>
                                                  : nullptr;
            },
            40);
        // Two different values, neither of them 0, show that both volumes come back and aren't
        // mixed up. They have to be set before the film starts, because it mutes the music.
        SoundManager::getInstancePtr()->setMusicVolume(0.5f);
        SoundManager::getInstancePtr()->setSoundEffectVolume(0.75f);
        show({.file = "film.mp4", .level = "s_new_beginnings"});
    }
    ~Video() override {
        // The screens go first, because the video screen works with the volumes of the sound
        // manager.
        ScreenManager::shutDown();
        SoundManager::destroyInstance();
    }

    bool messageRx(Message& message) override {
        told.push_back(message.id);
        if (message.id == Messages::kShrinkMovie)
            shrinks.push_back(message.properties.getFloat("ShrinkHeight"));
        return false;
    }
    static void show(const Film& film) {
        // Closes whatever is open, so a test can replace the film of the constructor with its own.
        ScreenManager::change({.closesAll = true, .opens = {{kScreenVideo, toProperties(film)}}});
        run(0.1f);
    }
    long count(int id) const { return std::count(told.begin(), told.end(), id); }
    static void run(float seconds) {
        for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
            ScreenManager::update(1 / 60.0f);
    }
    static void tap() {
        // The finger stays down for 3 frames, so the screen gets updates between touch and
        // release.
        ScreenManager::touchDown(0, {0.5f, 0.5f});
        run(0.05f);
        ScreenManager::touchUp(0, {0.5f, 0.5f});
        run(0.05f);
    }
    static bool isPromptSeen() {
        return ScreenManager::peekTop()->getWidgetManager()->getWidget(2)->isVisible();
    }

    const Hush hush;
    TestTables tables;
    std::vector<int> told;
    std::vector<float> shrinks;
};

TEST_F(Video, TheFirstTapShowsAPromptAndTheSecondSkips) {
    EXPECT_EQ(count(Messages::kPlayMovie), 1);
    EXPECT_EQ(SoundManager::getInstancePtr()->getMusicVolume(), 0);
    tap();
    EXPECT_TRUE(isPromptSeen());
    run(0.4f);
    // The film gives up 7.5 % of the height for the prompt: 0.075 * 1280 = 96.
    EXPECT_FLOAT_EQ(shrinks.back(), 0.075f * 1280);
    run(2);
    ASSERT_FALSE(isPromptSeen());
    // The prompt has gone, but the film isn't back at its full height, which is the moment the
    // next tap needs.
    EXPECT_GT(shrinks.back(), 0);
    tap();
    EXPECT_TRUE(isPromptSeen()) << "a tap counts while the film still grows back";
    run(3);
    EXPECT_FALSE(isPromptSeen()) << "it disappears by itself";
    EXPECT_FLOAT_EQ(shrinks.back(), 0);

    tap();
    // The first tap only brings the prompt back, and the second one skips. The volumes return
    // right after it, while the film is still running.
    EXPECT_EQ(count(Messages::kStopMovie), 0);
    tap();
    EXPECT_FALSE(isPromptSeen());
    EXPECT_EQ(SoundManager::getInstancePtr()->getMusicVolume(), 0.5f);
    EXPECT_EQ(SoundManager::getInstancePtr()->getSoundEffectVolume(), 0.75f);
    // A third tap during the change must not send a stop of its own, so the count ends at exactly
    // 1.
    tap();
    EXPECT_EQ(count(Messages::kStopMovie), 0) << "it runs until it is covered";
    run(2);
    EXPECT_EQ(count(Messages::kStopMovie), 1);
    // A film without `next` leads to the map.
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenLocationMap);
    EXPECT_TRUE(GameSettings::getLevelProgress("s_new_beginnings").hasPlayedVideo);
}

TEST_F(Video, EndsOnlyWhenTheNextScreenCanBeDrawn) {
    // The references go stale before the film ends, so the screen has to stay for as long as it
    // takes until notifyRenderingReady() is called.
    RenderStatusNotifier::getInstancePtr()->notifyReferencesStale();
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kMovieEnded);
    run(3);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenVideo);
    RenderStatusNotifier::getInstancePtr()->notifyRenderingReady();
    run(3);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenLocationMap);
}

TEST_F(Video, TheFirstFilmLeadsToTheFirstLevel) {
    // No level is named here, yet the film has to be marked as played for the first level, just as
    // if it had been.
    show({.file = "film.mp4", .next = Film::kFirstLevel});
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kMovieEnded);
    run(3);
    EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenGame);
    EXPECT_TRUE(GameSettings::getLevelProgress("s_new_beginnings").hasPlayedVideo);
}

}
