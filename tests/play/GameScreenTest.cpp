// Tests the gameplay screen alone, on the first level: what an attempt reports to the statistics, and how it
// changes the player's progress and the results.

#include "engine/core/Random.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/flow/VoiceOverManager.h"
#include "game/ground/Ground.h"
#include "game/play/Screen_Game.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/LevelSounds.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/LevelRules.h"
#include "host/Clock.h"
#include "host/Folders.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

namespace Fluvo {
namespace {

using Tessaro::PropertyList;
using Tessaro::Vector2;

// Numbers by which the tests look up widgets in the gameplay screen. They have to agree with the
// layout that the screen uses.
enum Widgets {
    kClock = 20,
    kPlaceOfFind = 105,
    kFirstDuck = 140,
    kTitle = 110,
    kNumber = 120,
    kHintCount = 214,
    kReason = 250,   // why the attempt is lost
    kHand = 291,
    kWords = 500,
    kWordsAboveRule = 501,
    kRule = 502,
    kPreviousStroke = 1100,
    kNextStroke = 1101
};

// Records the events for the statistics.
struct Statistics : FluvoGame {
    // A game_action is filed under its action, so that last("success") finds it; other events keep
    // their own name. The base class isn't called, so nothing goes further than this list.
    void logEvent(const std::string& name, const PropertyList& properties) override {
        events.emplace_back(name == "game_action" ? properties.getString("action") : name, properties);
    }
    // Searches from the newest event backwards and gives an empty list if there is none, so
    // callers can read from it without a check. The reference points into events and may no longer
    // be valid once another event has been recorded.
    const PropertyList& last(const std::string& name) const {
        static const PropertyList sNone;
        for (auto event = events.rbegin(); event != events.rend(); ++event)
            if (event->first == name)
                return event->second;
        return sNone;
    }
    std::vector<std::pair<std::string, PropertyList>> events;
};

class PlayedAttempt : public testing::Test {
protected:
    // The properties are taken by value because the choice of level is written into them. A
    // derived fixture replaces the default SkipIntro with doPresentation if it wants to see the
    // level arrive.
    explicit PlayedAttempt(const LevelChoice& choice = {.id = "s_new_beginnings", .bonusChallenge = 3},
                           PropertyList properties = {{"SkipIntro", 1}}) {
        Host::folders() = Host::Folders::below(home);   // the frame rate is measured, and saved there
        Host::folders().make();
        Tessaro::TextManager::clearAllTexts();   // an earlier test may have loaded some
        TestCanvas::window();
        Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
        // The same seed for each test makes random choices repeatable, which the tests with fixed
        // strokes need.
        Tessaro::Chance::level().seed(7);
        choice.writeTo(properties);
        screen.loadPropertyList(properties);
        screen.enter();
        frames(0.1f);
    }
    ~PlayedAttempt() override {
        screen.exit();
        Tessaro::ScreenManager::shutDown();   // it may have opened the results
        Host::folders() = before;
        std::filesystem::remove_all(home);
    }

    // A hidden label counts as empty, so a comparison with an empty text holds for both.
    std::string textOf(int widget) {
        const auto* label = screen.getWidgetManager()->getWidget<Tessaro::Widget_Label>(widget);
        return label->isVisible() ? label->getText() : "";
    }
    // Waits at most 10 seconds, in steps of half a second, and returns without a failure if the
    // level still hasn't arrived. Because of these steps, play may already have gone on for a
    // moment.
    void waitForPlay() {
        for (int patience = 20; patience > 0 && screen.getReport().phase == "arriving"; --patience)
            frames(0.5f);
    }
    // Fractions of a frame are cut off: 0.1 seconds are 6 frames, and a time shorter than a
    // sixtieth does nothing.
    void frames(float seconds) {
        for (int frame = 0; frame < int(seconds * 60); ++frame)
            screen.update(true, 1 / 60.0f);
    }
    // Draws a line through points given as fractions of the screen. A leg takes 20 moves with one
    // frame after each, a third of a second; a single point has no leg and is a tap. At least one
    // point is needed, as the first is read without a check.
    void dig(const std::vector<Vector2>& points) {
        const Vector2 size = Tessaro::screenMetrics().size;
        screen.touchDown(0, points[0] * size);
        for (std::size_t i = 1; i < points.size(); ++i)
            for (int step = 1; step <= 20; ++step) {
                screen.touchMoved(0, lerp(points[i - 1], points[i], float(step) / 20) * size,
                                  lerp(points[i - 1], points[i], float(step - 1) / 20) * size);
                frames(1 / 60.0f);
            }
        screen.touchUp(0, points.back() * size);
        frames(0.1f);
    }

    // One stroke that wakes the three ducks and wins the first level. Then up to 40 seconds pass
    // until there are results; the caller has to check that they came.
    void winWithAllDucks() {
        dig({{0.271f, 0.244f}, {0.681f, 0.32f}});
        for (int patience = 40; patience > 0 && screen.getReport().results.empty(); --patience)
            frames(1);
    }

    // Read before the constructor's body changes the folders, so the destructor can restore them.
    // The screen is declared last and so is destroyed first, while the tables and the statistics
    // still exist.
    const Host::Folders before = Host::folders();
    const std::string home = testing::TempDir() + "attempt-" + std::to_string(getpid());
    TestTables tables;
    Statistics statistics;
    Screen_Game screen;
};

TEST_F(PlayedAttempt, HasTheSameSpeedAtAnyFrameRate) {
    for (const int rate : {30, 60, 144}) {
        const int before = screen.getReport().steps;
        for (int frame = 0; frame < 4 * rate; ++frame)
            screen.update(true, 1 / float(rate));
        // The game makes 90 steps a second, so 360 in four seconds: three per update at 30 frames
        // per second, but fewer than one on average at 144.
        EXPECT_NEAR(screen.getReport().steps - before, 4 * 1.5f * 60, 1) << rate;
    }
}

TEST_F(PlayedAttempt, CountsForABonusChallengeAfterItIsAccepted) {
    const auto accept = [] {
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages,
                                                               Messages::kBonusAccepted);
    };
    const auto expect = [this](int played, int won) {
        DataTableRow& row = tables->bonusProgress.getRow(3);
        EXPECT_EQ(row.getColumn("TimesPlayed").asInt(), played);
        EXPECT_EQ(row.getColumn("TimesCompleted").asInt(), won);
    };
    GameSettings::energySystem().setEnergy(5);
    accept();   // there is no such challenge yet
    Tessaro::DatabaseManager::executeQuery(kGameDatabase, "INSERT INTO VexoChallengeInfo (ID) VALUES (3)");
    // With the row in place but no acceptance yet, a new try counts nothing. Accepting counts the
    // current attempt once, even if the message comes twice; from then on a new try counts as
    // another play, and a win as one completion.
    screen.tryAgain();
    expect(0, 0);
    accept();
    accept();
    expect(1, 0);
    screen.tryAgain();
    expect(2, 0);
    winWithAllDucks();
    expect(2, 1);
}

TEST_F(PlayedAttempt, ThatIsWonIsSavedAndReported) {
    EXPECT_EQ(statistics.last("game_start").getString("message"), "s_new_beginnings");
    const auto pictureOnTray = [this] {
        return screen.getWidgetManager()->getWidget(kFirstDuck)->getTexture(0);
    };
    const auto asleep = pictureOnTray();
    winWithAllDucks();
    EXPECT_NE(pictureOnTray(), asleep);
    const PropertyList results = screen.getReport().results;
    EXPECT_EQ(results.getInt("Stars"), 3);
    EXPECT_EQ(results.getInt("ScoreStars"), 1500);
    // The bonus is the whole seconds left of 30, so a time of 12.4 gives 17.
    EXPECT_EQ(results.getInt("BonusTime"), int(30 - results.getFloat("LevelTime")));
    EXPECT_TRUE(GameSettings::isLevelCompleted("s_new_beginnings"));
    EXPECT_TRUE(GameSettings::isLevelUnlocked("s_side_trip"));
    EXPECT_EQ(GameSettings::getLevelDucksCollected("s_new_beginnings"), 3);

    const PropertyList& success = statistics.last("success");
    EXPECT_EQ(success.getString("type"), "gubbo");
    EXPECT_EQ(success.getInt("level"), 1);
    EXPECT_EQ(success.getInt("message"), 3);
    EXPECT_EQ(success.getInt("ducks_collected"), 3);
    EXPECT_EQ(success.getInt("ducks_possible"), 3);
    EXPECT_EQ(statistics.last("step_timing").getString("context"), "gubbo");
}

TEST_F(PlayedAttempt, ShowsTheLineOfItsHint) {
    const auto send = [](int message) {
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, message);
    };
    TestCanvas canvas;
    const auto draw = [&] {
        canvas.clear();
        screen.draw(0);   // what is behind the widgets
        return canvas.picture().pixels;
    };
    send(Messages::kShowHint);
    frames(1);
    const auto picture = draw();
    send(Messages::kHideHint);
    // No frame passes between the two pictures, so a difference comes from hiding the hint and not
    // from the moving level.
    EXPECT_NE(draw(), picture);
}

// The ground of the first level, with a lost thing in its hollow.
class AttemptWithALostThing : public PlayedAttempt {
    // Runs before the constructor of the base class, so it has to add the content folder itself.
    // It puts the thing at the end of the objects in a copy of the first level, and adds the
    // copy's folder as a further root. That folder is static, so that it outlives the fixture that
    // reads from it.
    static LevelChoice _choose() {
        const std::string level = "/Fluvo/Levels/01_new_beginnings.xml", thing = R"(<Object name="fork">
                  <GridLocation value="17,8"/><Properties><Property name="Type" value="collectible"/>
                  <Property name="Filename" value="/Fluvo/Objects/found_bell.hs"/>
                  <Property name="CollectibleID" value="3"/></Properties></Object>)";
        auto* files = Tessaro::FileManager::getInstancePtr();
        files->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
        std::string things = files->readFile(level).bytes;
        things.insert(things.rfind("</Objects>"), thing);
        static const TestFolder sFolder;
        sFolder.write("with_thing.xml", things);
        files->addFileSystemRoot(sFolder.path, 95);
        return {.id = "lost",
                .draft =
                    LevelDraft{.soil = "/Fluvo/Levels/01_new_beginnings.png", .things = "/with_thing.xml"}};
    }

protected:
    AttemptWithALostThing() : PlayedAttempt(_choose()) {}
};

TEST_F(AttemptWithALostThing, KeepsItOnceTheLevelIsWon) {
    dig({{0.22f, 0.22f}, {0.24f, 0.23f}});
    // Digging the thing free isn't enough; it is unlocked when the level is won.
    EXPECT_FALSE(GameSettings::isCollectibleUnlocked(3));
    winWithAllDucks();
    EXPECT_EQ(screen.getReport().results.getInt("CollectibleID"), 3);
    EXPECT_EQ(statistics.last("collectible").getString("type"), "FOUND_BELL_NAME");
    EXPECT_TRUE(GameSettings::isCollectibleUnlocked(3));
}

TEST_F(AttemptWithALostThing, HasToFindItAgainInTheNextTry) {
    const auto* place = screen.getWidgetManager()->getWidget(kPlaceOfFind);
    dig({{0.22f, 0.22f}, {0.24f, 0.23f}});
    frames(2.5f);
    // In 2.5 seconds the mark of the place has vanished after the find. The new try has to bring
    // the same widget back with full opacity, so being visible again is not enough.
    EXPECT_FALSE(place->isVisible());
    screen.tryAgain();
    frames(0.1f);
    EXPECT_TRUE(place->isVisible());
    EXPECT_EQ(place->getOpacity(), 1);
}

// A level with its presentation and title card.
struct ShownLevel : PlayedAttempt {
    explicit ShownLevel(const LevelChoice& choice) : PlayedAttempt(choice, {{"doPresentation", true}}) {}
    // Empty but needed: testing::Test leaves TestBody abstract, and this fixture is created as a
    // plain object within a test. The using line makes the protected helpers public for it.
    void TestBody() override {}
    using PlayedAttempt::dig, PlayedAttempt::frames, PlayedAttempt::textOf, PlayedAttempt::screen;
};

// No language is loaded here, so texts are shown as their keys.
TEST(TitleCard, NamesTheLevelAndStatesItsRules) {
    const std::string all = "NIGHT_RULE*L*", level = "LEVEL*L* ";
    // The number holds just the text before the level's number, which is added in the comparison.
    // A rule alone stands in words; if the level has a description for its challenge, as the red
    // balloon has, that goes to wordsAboveRule and the rule below it.
    const struct {
        LevelChoice choice;
        std::string number, title, words, wordsAboveRule, rule;
    } cases[] = {
        {{.id = "s_kettle"}, level, "LEVEL_KETTLE*L*", "", "", ""},
        {{.id = "s_hot_and_cold", .version = LevelVersion::Expert},
         "BONUS_LEVEL_ABR*L*DASH*L*",
         "LEVEL_HOT_AND_COLD*L*",
         all,
         "",
         ""},
        {{.id = "s_keep_apart", .version = LevelVersion::Mystery},
         level,
         "MYSTERYDUCK_PRE_DESC*L*",
         "",
         "",
         ""},
        {{.id = "s_keep_apart_C_zeroduck"}, level, "LEVEL_KEEP_APART*L*", "ZERODUCK_DESC*L*", "", ""},
        {{.id = "s_red_balloon_C_zeroduck"},
         level,
         "LEVEL_RED_BALLOON*L*",
         "",
         "RED_BALLOON_ZERODUCK_DESC*L*",
         "ZERODUCK_DESC*L*"},
        {{.id = "s_one_red_sock_C_drill"},
         level,
         "LEVEL_ONE_RED_SOCK*L*",
         "",
         "ONE_RED_SOCK_DRILL_DESC*L*",
         "NO_BANG_RULE*L*\n" + all},
        {{.from = LevelOrigin::Editor, .draft = LevelDraft{}}, "", "", "", "", ""},
        {{.id = "0", .from = LevelOrigin::Editor, .draft = LevelDraft{.type = kChallengeLevel}},
         "",
         "RESULT_DARE*L*",
         "",
         "",
         ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.title);
        // A fresh screen for each case; it is gone before the next one is made, as both change the
        // folders of the whole program.
        ShownLevel shown(c.choice);
        const int number = GameSettings::getGlobalLevelNumber(c.choice.id);
        EXPECT_EQ(shown.textOf(kNumber), c.number.empty() ? "" : c.number + std::to_string(number));
        EXPECT_EQ(shown.textOf(kTitle), c.title);
        EXPECT_EQ(shown.textOf(kWords), c.words);
        EXPECT_EQ(shown.textOf(kWordsAboveRule), c.wordsAboveRule);
        EXPECT_EQ(shown.textOf(kRule), c.rule);
    }
}

TEST(DiggingHand, ShowsNewcomersWhatToDoUntilTheyHaveDugAChannel) {
    ShownLevel shown({.id = "s_new_beginnings"});
    // Watches for 7 seconds and keeps the highest opacity, so a hand that merely begins to appear
    // doesn't count.
    const auto isSeen = [&] {
        float clearest = 0;
        for (int i = 0; i < 70; ++i) {
            shown.frames(0.1f);
            if (const auto* hand = shown.screen.getWidgetManager()->getWidget(kHand); hand->isVisible())
                clearest = std::max(clearest, hand->getOpacity());
        }
        return clearest == 1;
    };
    // A tap hides the hand at once, but it comes back, and it is there in a new try as well. The
    // last stroke covers a fifth of the width and counts as a channel, after which the hand stays
    // away.
    EXPECT_TRUE(isSeen());
    shown.dig({{0.55f, 0.25f}, {0.56f, 0.25f}});   // a tap
    EXPECT_FALSE(shown.screen.getWidgetManager()->getWidget(kHand)->isVisible());
    EXPECT_TRUE(isSeen());
    shown.screen.tryAgain();
    EXPECT_TRUE(isSeen());
    shown.dig({{0.5f, 0.25f}, {0.7f, 0.25f}});
    EXPECT_FALSE(isSeen());
}

struct PlayedGuest : PlayedAttempt {
    PlayedGuest() : PlayedAttempt({.id = "s_two_springs_C_guest"}, {{"doPresentation", true}}) {}
    void expect(Character who, const std::string& drain) {
        // Looks up the world on each call and keeps no reference to it from one try to the next.
        World& world = *screen.getStage().world;
        EXPECT_EQ(world.getFriend()->who(), who);
        EXPECT_EQ(world.objects().find("drain")->getDefinitionFile(), "/Fluvo/Objects/" + drain + ".hs");
    }
};

TEST_F(PlayedGuest, AppearsAfterAMomentAndInTheNextTryAtOnce) {
    expect(kGubbo, "basic_drain");
    EXPECT_FALSE(screen.getStage().world->getFriend()->isIdle()) << "friends look forward to a challenge";
    waitForPlay();
    expect(kGrumbo, "basic_drain_grumbo");
    screen.tryAgain();
    expect(kGrumbo, "basic_drain_grumbo");
}

struct PlayedRush : PlayedAttempt {
    explicit PlayedRush(const std::string& id = "s_duck_rush") : PlayedAttempt({.id = id}) {}
    void TestBody() override {}
    // How far the view reaches beyond the level's soil once the run is won.
    float runToItsEnd(bool upwards) {
        waitForPlay();
        World& world = *screen.getStage().world;
        // Instead of digging, the test reports fluid at the goal: steam for the run upwards, water
        // for the other.
        world.challenges().onFluidReachedGoal(*world.challenges().getGoals().front().spout,
                                              upwards ? kSteam : kWater, 1);
        const LevelCamera& camera = screen.getStage().camera;
        float beyond = 0;
        // Measures before each second that passes, so the value returned is the last one before
        // the results appeared. Upwards, the view's edge with the largest y counts, otherwise the
        // one with the smallest.
        for (int patience = 30; patience > 0 && screen.getReport().results.empty(); --patience) {
            beyond = upwards ? camera.getView().max.y - camera.getLevel().max.y
                             : camera.getLevel().min.y - camera.getView().min.y;
            frames(1);
        }
        return beyond;
    }
};

TEST(DuckRush, EndsWithAViewOfTheFriendsBath) {
    EXPECT_GT(PlayedRush("s_duck_rush").runToItsEnd(false), 60);
    EXPECT_GT(PlayedRush("s_up_and_away").runToItsEnd(true), 60);
}

struct PlayedUpsideDown : PlayedAttempt {
    PlayedUpsideDown() : PlayedAttempt({.id = "s_big_bang_C_upside"}, {{"doPresentation", true}}) {}
};

TEST_F(PlayedUpsideDown, HasItsBackgroundSoundBeforeAndAfterItTurns) {
    // The first round looks at the level before it turns and then waits for play; the second finds
    // it turned. The world is looked up anew in each round.
    for (const bool isTurned : {false, true}) {
        World& world = *screen.getStage().world;
        EXPECT_EQ(world.getRules().isUpsideDown, isTurned);
        EXPECT_TRUE(world.sounds().isStarted(LevelSounds::Air)) << isTurned;
        waitForPlay();
    }
}

TEST_F(PlayedAttempt, TellsThatADuckGotTheWrongFluid) {
    frames(1);
    EXPECT_EQ(textOf(kReason), "");
    World& world = *screen.getStage().world;
    const Vector2 duck = world.objects().ducks()[0]->getWorldPosition2D();
    // The poison is put where the duck is, so no stroke is needed. The message must be there half
    // a second later, and gone after four more.
    world.fluid().addParticleToKind(kPoison, duck, duck);
    frames(0.5f);
    EXPECT_EQ(world.challenges().countLostDucks(), 1);
    EXPECT_EQ(textOf(kReason), "LOST_DUCK*L*");
    frames(4);
    EXPECT_EQ(textOf(kReason), "");
}

struct PlayedHandsOff : PlayedAttempt {
    explicit PlayedHandsOff(const PropertyList& properties = {{"SkipIntro", 1}})
        : PlayedAttempt({.id = "s_spin_cycle_C_greedy"}, properties) {}
    bool isSeen(Vector2 place) { return screen.getStage().camera.getView().contains(place); }
};

TEST_F(PlayedHandsOff, ShowsTheDuckThatWokeUpAndThenTheFriend) {
    frames(1);
    World& world = *screen.getStage().world;
    const auto& duck = world.objects().ducks()[0];
    const Vector2 place = duck->getWorldPosition2D();
    // Feeds the duck until feedParticle returns true, which means that it is awake; in this
    // challenge that is a loss.
    while (!duck->feedParticle()) {
    }
    frames(1);
    EXPECT_EQ(textOf(kReason), "LOST_DUCK_WOKE*L*");
    EXPECT_TRUE(duck);
    // The view is on the duck one second after the loss, and must have left it for the friend 1.2
    // seconds later. At neither time may both be in sight.
    EXPECT_TRUE(isSeen(place) && !isSeen(world.getFocus()));
    frames(1.2f);
    EXPECT_TRUE(isSeen(world.getFocus()) && !isSeen(place));
}

TEST_F(PlayedHandsOff, ShowsTheForbiddenButtonAndThenTheFriend) {
    frames(1);
    World& world = *screen.getStage().world;
    InteractiveObject& button = *world.objects().find("start");
    world.challenges().onSwitchUsed(button);
    frames(1);
    EXPECT_EQ(textOf(kReason), "LOST_HANDS_OFF*L*");
    EXPECT_TRUE(isSeen(button.getWorldPosition2D()) && !isSeen(world.getFocus()));
    frames(1.2f);
    EXPECT_TRUE(isSeen(world.getFocus()) && !isSeen(button.getWorldPosition2D()));
}

TEST_F(PlayedHandsOff, WakesNoDuckAfterTheWin) {
    waitForPlay();
    World& world = *screen.getStage().world;
    world.challenges().onFluidReachedGoal(*world.challenges().getGoals().front().spout, kWater, 20);
    for (int patience = 10; patience > 0 && screen.getReport().phase != "won"; --patience)
        frames(0.5f);
    const Vector2 duck = world.objects().ducks()[0]->getWorldPosition2D();
    // Before the win, a duck that wakes would lose this level. Here twenty drops fall on one after
    // it, and the phase must remain won and the number of ducks 0.
    for (int drop = 0; drop < 20; ++drop) {
        world.fluid().addParticleToKind(kWater, duck, duck);
        frames(0.1f);
    }
    EXPECT_EQ(screen.getReport().phase, "won");
    EXPECT_EQ(screen.getReport().ducks, 0);
}

TEST_F(PlayedHandsOff, SettlesInTheDarkWhileTheFirstHintIsOffered) {
    const Vector2 size = Tessaro::screenMetrics().size, from = size * 0.3f, to = size * 0.4f;
    for (int loss = 0; loss < 2; ++loss) {
        waitForPlay();
        while (!screen.getStage().world->objects().ducks()[0]->feedParticle()) {
        }
        frames(1);
        screen.touchDown(loss, from);   // this finger begins to draw before the next try is shown
        // Goes on frame by frame, 200 at most, so that it stops in the very frame in which the
        // next try begins.
        for (int patience = 200; patience > 0 && screen.getReport().phase != "playing"; --patience)
            frames(1 / 60.0f);
    }
    World& world = *screen.getStage().world;
    const auto soil = world.ground().soil.revision();
    EXPECT_FALSE(world.getFriend()->isIdle()) << "friends look forward to a challenge";
    // Finger 1 went down before the try after the second loss was shown. While the hint is offered
    // its movement must not dig, so the soil's revision stays as it was.
    screen.touchMoved(1, to, from);
    frames(4);
    EXPECT_EQ(textOf(kReason), "VISUAL_HINT_TUTORIAL_DESC*L*");
    EXPECT_EQ(world.ground().soil.revision(), soil);
    EXPECT_TRUE(world.getFriend()->isIdle());
    // The world has gone on for more than 90 steps, so things could come to rest; after that it
    // stands still, and another second adds no step.
    const int steps = world.getStepCount();
    EXPECT_GT(steps, 90);
    frames(1);
    EXPECT_EQ(world.getStepCount(), steps);
}

// While the forbidden things are shown, the view is closer.
struct PresentedHandsOff : PlayedHandsOff {
    PresentedHandsOff() : PlayedHandsOff({{"doPresentation", true}}) {}
};

TEST_F(PresentedHandsOff, DigsALineThatBeganTooEarlyWhereThePlayerSawIt) {
    const Vector2 start = {0.1f, 0.19f}, end = {0.3f, 0.14f};
    const auto placeOf = [this](Vector2 point) {
        return screen.getStage().camera.camera().screenToWorld(point * Tessaro::screenMetrics().size);
    };
    const Soil& soil = screen.getStage().world->ground().soil;
    frames(4.5f);
    EXPECT_EQ(screen.getReport().phase, "arriving");
    const Vector2 seen = placeOf(start);
    dig({start, end});
    waitForPlay();
    // Makes sure that the two places are well apart, so that the channel at one isn't mistaken for
    // digging at the other; otherwise the last two checks would prove little.
    EXPECT_GT(distance(seen, placeOf(start)), 2 * LevelFingers::kFinger) << "the view has moved";
    EXPECT_EQ(soil.materialAt(seen), kEmpty);
    EXPECT_EQ(soil.materialAt(placeOf(start)), kDirt);
}

struct PlayedBetweenStones : PlayedAttempt {
    PlayedBetweenStones() : PlayedAttempt({.id = "s_between_stones"}) {}
};

TEST_F(PlayedBetweenStones, LetsTheButtonForTheNextStrokeHopOnceTheFirstIsDug) {
    // Watches the button for 200 frames, more than three seconds. A hop makes its y smaller, so
    // the height is the place at the beginning minus the current one, and more than 10 counts as a
    // hop.
    const auto hops = [this] {
        const Tessaro::Widget* next = screen.getWidgetManager()->getWidget(kNextStroke);
        const float place = next->getLocalPosition2D().y;
        float highest = 0;
        for (int frame = 0; frame < 200; ++frame) {
            frames(1 / 60.0f);
            highest = std::max(highest, place - next->getLocalPosition2D().y);
        }
        return highest > 10;
    };
    waitForPlay();
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kShowHint);
    EXPECT_FALSE(hops());
    dig({{0.825f, 0.237f}, {0.887f, 0.399f}, {0.838f, 0.603f}});
    EXPECT_FALSE(hops()) << "half of the stroke";
    // Goes on from the point where the first half ended, so that the stroke is complete.
    dig({{0.838f, 0.603f}, {0.775f, 0.666f}, {0.275f, 0.673f}, {0.125f, 0.589f}, {0.112f, 0.462f}});
    EXPECT_TRUE(hops());
}

struct PlayedNight : PlayedAttempt {
    PlayedNight()
        : PlayedAttempt({.id = "s_new_beginnings", .version = LevelVersion::Expert},
                        {{"doPresentation", true}}) {}
    std::string getTime() {
        return screen.getWidgetManager()->getWidget<Tessaro::Widget_Label>(kClock)->getText();
    }
};

TEST_F(PlayedNight, WaitsWhileTheHintIsSeenAndLetsAStrokeBeginAtTheTap) {
    const auto rectOf = [this](int widget) {
        return screen.getWidgetManager()->getWidget(widget)->getDrawRect();
    };
    waitForPlay();
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kShowHint);
    frames(0.1f);
    // The function dig multiplies by the screen's size, so the middle of the button is divided by
    // it.
    const Vector2 arrow = rectOf(kNextStroke).centre() / Tessaro::screenMetrics().size;
    dig({arrow});   // turns to the second stroke, which shows the arrow back, too
    const std::string time = getTime();
    frames(3.5f);   // in the meantime, the hint's button has hopped
    EXPECT_EQ(getTime(), time);
    for (const int buttonOfHint : {kHintCount, kPreviousStroke, kNextStroke})
        EXPECT_FALSE(rectOf(kClock).intersects(rectOf(buttonOfHint))) << buttonOfHint;

    // The stroke begins while the hint is still shown; it must count as digging and set the clock
    // going. The clock shows whole seconds, so 1.1 seconds are enough to see a change.
    dig({{0.24f, 0.195f}, {0.67f, 0.325f}});
    EXPECT_TRUE(screen.getStage().hasPlayerDug());
    frames(1.1f);
    EXPECT_NE(getTime(), time);
}

TEST_F(PlayedNight, HasAClockThatRunsOnlyDuringPlay) {
    frames(1);
    EXPECT_EQ(screen.getReport().phase, "arriving");
    EXPECT_EQ(getTime(), "0:40");
    waitForPlay();
    frames(0.6f);
    EXPECT_EQ(getTime(), "0:39");

    // After a loss, the clock waits until the view has left the sad friend.
    screen.getStage().world->challenges().passTime(40);
    // The 40 seconds just passed are the whole time of the level, so the attempt is lost.
    frames(0.1f);
    for (int patience = 200; patience > 0 && screen.getReport().phase != "playing"; --patience)
        frames(1 / 60.0f);
    // After 0.4 seconds of the new try the view is still on its way and the clock is full; half a
    // second later it has begun to run.
    frames(0.4f);
    EXPECT_TRUE(screen.getStage().camera.isMoving());
    EXPECT_EQ(getTime(), "0:40");
    frames(0.5f);
    EXPECT_EQ(getTime(), "0:39");

    dig({{0.263f, 0.216f}, {0.675f, 0.322f}});
    frames(10);   // until all ducks are awake
    dig({{0.385f, 0.46f}, {0.43f, 0.54f}, {0.5f, 0.62f}});
    for (int patience = 40; patience > 0 && !screen.getReport().won; --patience)
        frames(0.5f);
    // Read once the level is won; the clock must still show the same 2.5 seconds later.
    const std::string end = getTime();
    frames(2.5f);
    EXPECT_EQ(screen.getReport().phase, "won");
    EXPECT_EQ(getTime(), end);
}

TEST_F(PlayedAttempt, ThatIsGivenUpCostsEnergyOnceAndSavesNoProgress) {
    GameSettings::energySystem().getEnergy();   // so that no refill is due
    GameSettings::energySystem().setEnergy(5);
    frames(1);
    EXPECT_EQ(GameSettings::energySystem().getEnergy(), 5);   // looking at a level costs nothing
    for (int attempt = 0; attempt < 2; ++attempt) {
        dig({{0.3f, 0.4f}, {0.4f, 0.45f}});
        // The first round pays 1 of the 5. The second expects 4 as well, since trying the same
        // level again costs nothing more.
        EXPECT_EQ(GameSettings::energySystem().getEnergy(), 4);
        EXPECT_TRUE(screen.hasPlayerDug());
        screen.tryAgain();
        EXPECT_FALSE(screen.hasPlayerDug());
    }
    EXPECT_EQ(statistics.last("retry").getInt("level"), 1);
    EXPECT_FALSE(GameSettings::isLevelCompleted("s_new_beginnings"));
    EXPECT_TRUE(tables->getLevelProgressRow("s_new_beginnings").isNew());
}

TEST_F(PlayedAttempt, CostsEnergyAsSoonAsAFingerDigs) {
    GameSettings::energySystem().getEnergy();   // so that no refill is due
    GameSettings::energySystem().setEnergy(5);
    const Vector2 size = Tessaro::screenMetrics().size;
    screen.touchDown(0, Vector2(0.72f, 0.48f) * size);
    screen.touchMoved(0, Vector2(0.82f, 0.52f) * size, Vector2(0.72f, 0.48f) * size);
    frames(0.1f);
    EXPECT_EQ(GameSettings::energySystem().getEnergy(), 4) << "before the finger is lifted";
}

TEST_F(PlayedAttempt, LetsTheFriendTalkAfterAWhile) {
    std::string speaker;
    VoiceOverManager& voices = *VoiceOverManager::getInstancePtr();
    // Called when a line starts, and notes who speaks. It refers to a local variable and is
    // therefore removed at the end of the test.
    voices.onStart = [&](const VoiceOverManager::Line& line) {
        speaker = line.speaker;
        return 1000.0f;
    };
    // Digging starts the wait anew: more than 20 seconds after the start the friend is still
    // silent, since the stroke is just 10 seconds back, but within 6 more seconds he speaks.
    frames(10);
    dig({{0.3f, 0.4f}, {0.4f, 0.45f}});
    frames(10);
    EXPECT_EQ(speaker, "");   // the player has been active
    frames(6);
    EXPECT_EQ(speaker, "Gubbo");
    voices.onStart = nullptr;
}

TEST_F(PlayedAttempt, SilencesTheFriendWhoGetsWater) {
    // This test needs a voice that counts as playing, so it sets up the sounds, which the fixture
    // doesn't do, and removes them at the end.
    Tessaro::SoundManager::getInstancePtr()->init("/Fluvo/Audio/sounds.xml", Host::openSilence());
    VoiceOverManager& voices = *VoiceOverManager::getInstancePtr();
    waitForPlay();
    for (int patience = 20; patience > 0 && !voices.isPlaying(); --patience)
        frames(1);
    ASSERT_TRUE(voices.isPlaying());
    dig({{0.271f, 0.244f}, {0.681f, 0.32f}});
    EXPECT_TRUE(voices.isPlaying());
    // Stops at the first frame in which the goal has taken water. The attempt is still being
    // played then, so it is not the win that silences the voice.
    for (int patience = 600; patience > 0 && screen.getReport().goals[0].taken == 0; --patience)
        frames(1 / 60.0f);
    EXPECT_FALSE(voices.isPlaying());
    EXPECT_EQ(screen.getReport().phase, "playing");
    Tessaro::SoundManager::destroyInstance();
}

}
}
