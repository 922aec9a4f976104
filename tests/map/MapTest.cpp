// The map of a location: its file, the order in which things are shown, and what the player can do.

#include "engine/actions/ActionTimeline.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/data/AchievementManager.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Node.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Animation.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/FriendsManager.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/screens/map/LocationContent.h"
#include "game/screens/map/MapPathObject.h"
#include "game/screens/map/MapSteps.h"
#include "game/screens/map/ParallaxManager.h"
#include "game/screens/map/Screen_LocationMap.h"
#include "game/screens/popups/Screen_KeyGateLockedPopup.h"
#include "platform/ScreenList.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

using namespace Fluvo;
using namespace Tessaro;

namespace {

// Changes the size of the screen until the end of the scope, even if an ASSERT leaves the test
// early. The old size is saved in the initialiser, before the body overwrites it.
struct OnScreenOf {
    explicit OnScreenOf(Vector2 size) : before(screenMetrics().size) { screenMetrics().size = size; }
    ~OnScreenOf() { screenMetrics().size = before; }
    const Vector2 before;
};

TEST(LocationFile, PlacesThingsByTheHeightOfTheScreenAndImportsItsLevels) {
    TestTables tables;
    const OnScreenOf screen({1000, 800});
    const TestFolder folder;
    std::filesystem::create_directories(folder.path + "/Fluvo/Locations");
    // The description contains a quote and a command, which would break a query that was pasted
    // together from text. Both flags with the value 1 are expected to be off below, and the one
    // with "yes" to be on.
    folder.write("Fluvo/Locations/location7.xml", R"(<Location>
      <Sounds/>
      <Backgrounds><Background><ParallaxValue value="1 1"/><AspectRatio value="5 2"/><Size value="0 1"/></Background>
        <Background><ParallaxValue value="1.5 1"/><AspectRatio value="25 8"/><Size value="0 1"/></Background></Backgrounds>
      <Levels><Level><ID value="far"/><Location value="location7"/><LevelOrder value="1"/><Character value="FERRA"/>
        <Description value="it's '); DROP TABLE LevelInfo"/><HasLoginDuck value="yes"/></Level>
        <Level><ID value="further"/><LevelOrder value="2"/><HasLoginDuck value="1"/></Level></Levels>
      <Widgets><Widget><Position value="0.5 0.25"/><AspectBasis value="height"/><AspectRatio value="2 1"/><Size value="0.1 0.2"/><Velocity value="-12 0"/></Widget>
        <Widget><AspectRatio value="2 1"/><Size value="0.1 0.2"/><IsForExpertModeOnly value="1"/></Widget></Widgets>
      <Armatures><Armature><WaitTime value="2"/></Armature><Armature><WaitTime value="1,3,5"/></Armature><Armature/></Armatures>
      <WaterPaths><WaterPath><Properties><Property value="0 0,768 1024"/></Properties></WaterPath></WaterPaths>
    </Location>)");
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);

    for (int time = 0; time < 2; ++time) {   // the second import finds existing rows
        const LocationContent content = readLocationFile("location7");
        // The first background is 5 : 2 and as high as the screen, so 800 * 5 / 2 = 2000. The
        // second would be 800 * 25 / 8 = 2500.
        EXPECT_EQ(content.getWidth(), 2000) << "the second background is 2500 wide, but moves faster";
        ASSERT_EQ(content.pictures.size(), 2u);
        // Across, the unit is three quarters of the height, 600 here: 0.5 * 600 = 300. Down, it is
        // the height: 0.25 * 800 = 200.
        EXPECT_EQ(content.pictures[0].centre, Vector2(300, 200));
        // With the height as basis, 0.2 * 800 = 160 is the height and the ratio 2 : 1 gives the
        // width.
        EXPECT_EQ(content.pictures[0].size, Vector2(320, 160));
        EXPECT_EQ(content.pictures[0].velocity, Vector2(-12, 0));
        // Without a basis the width decides: 0.1 * 1000 = 100, and half of it is the height.
        EXPECT_EQ(content.pictures[1].size, Vector2(100, 50));
        EXPECT_FALSE(content.pictures[1].expertOnly);
        ASSERT_EQ(content.armatures.size(), 3u);
        // One number is both the shortest and the longest wait. Of three numbers the first two
        // count, and without any the wait is zero.
        EXPECT_EQ(content.armatures[0].wait, Vector2(2, 2));
        EXPECT_EQ(content.armatures[1].wait, Vector2(1, 3));
        EXPECT_EQ(content.armatures[2].wait, Vector2());
        ASSERT_EQ(content.waterPaths.size(), 1u);
        // Points are given for a picture of 768 x 1024 and scaled by the height: 768 * 800 / 1024
        // = 600.
        EXPECT_EQ(content.waterPaths[0][1], Vector2(600, 800));
    }
    const std::vector<LevelPlacementRecord> levels = GameSettings::getLevelsOfLocation("location7");
    // Still two after two imports, so the second one didn't add the levels again.
    ASSERT_EQ(levels.size(), 2u);
    EXPECT_EQ(levels[0].description, "it's '); DROP TABLE LevelInfo");
    EXPECT_EQ(levels[0].character, kFerra);
    EXPECT_TRUE(levels[0].hasLoginDuck);
    EXPECT_FALSE(levels[1].hasLoginDuck);

    const Hush hush;
    EXPECT_TRUE(readLocationFile("location8").backgrounds.empty());
}

TEST(MapSteps, RunOneAtATimeInAFixedOrder) {
    ActionTimeline timeline(1);
    MapSteps steps(timeline);
    std::string begun;
    // Added in the reverse of the order in which they are expected to run: the kind of a step
    // decides, not the time at which it was added.
    steps.add(kGoNextStep, {.seconds = 0, .begins = [&] { begun += "next "; }});
    // It has no duration, so it lasts until end() is called for it.
    steps.add(kGatePopupStep, {.begins = [&] { begun += "popup "; }});
    steps.add(kIntroStep, {.seconds = 0.5f, .begins = [&] { begun += "intro "; }});
    // 0.7 seconds are enough for the intro of 0.5 seconds and the beginning of the popup.
    for (int frame = 0; frame < 7; ++frame)
        steps.update(0.1f);
    EXPECT_EQ(begun, "intro popup ");
    for (int frame = 0; frame < 100; ++frame)
        steps.update(0.1f);
    EXPECT_TRUE(steps.isRunning()) << "a popup stays until it is closed";
    steps.end(kGatePopupStep);
    steps.update(0.1f);
    // One more update, as a step without any duration still has to begin before it can be over.
    steps.update(0.1f);
    EXPECT_EQ(begun, "intro popup next ");
    EXPECT_FALSE(steps.isRunning());
}

TEST(MapSteps, QuietStepsRunWhileTheMapIsStillMoving) {
    ActionTimeline timeline(1);
    MapSteps steps(timeline);
    std::string begun;
    const auto add = [&](StepKind kind, const char* name, float seconds, bool isQuiet) {
        steps.add(kind,
                  {.seconds = seconds, .isQuiet = isQuiet, .begins = [&begun, name] { begun += name; }});
    };
    add(kIntroStep, "intro ", 0.5f, true);
    add(kAchievementStep, "achievements ", 0.3f, true);
    add(kNodeRevealStep, "level ", 0.5f, false);
    // The second argument tells whether the map stands still. After 1.5 seconds both quiet steps,
    // 0.8 seconds together, are long over, but the third has to wait.
    for (int i = 0; i < 15; ++i)
        steps.update(0.1f, false);
    EXPECT_EQ(begun, "intro achievements ");
    steps.update(0.1f, true);
    EXPECT_EQ(begun, "intro achievements level ");
}

TEST(MapLocation, GoesOnWhereThePlayerHadStopped) {
    TestTables tables;
    MapLocation garden;
    garden.levels = GameSettings::getLevelsOfLocation("location1");
    const LevelPlacementRecord& first = *garden.findByOrder(1);
    GameSettings::winLevel("s_side_trip", {.ducks = 1});
    // The side trip comes sooner but is won already, so it is skipped.
    EXPECT_EQ(garden.findNext(first)->id, "s_between_stones");
    for (const LevelPlacementRecord& level : garden.levels)
        GameSettings::winLevel(level.id, {.ducks = 1});
    // When no level is left to win, the search falls back to the very next one.
    EXPECT_EQ(garden.findNext(first)->id, "s_side_trip") << "all are won";
    // There is nothing behind the last level, so callers must expect a null pointer.
    EXPECT_EQ(garden.findNext(*garden.findByOrder(garden.levels.back().levelOrder)), nullptr);
}

TEST(MapLocation, ComesBackToALevelThatWasWonOnlyByItsDare) {
    TestTables tables;
    MapLocation garden;
    garden.levels = GameSettings::getLevelsOfLocation("location1");
    GameSettings::winLevel("s_new_beginnings", {.ducks = 1});
    EXPECT_EQ(garden.getNext()->id, "s_side_trip");
    // This wins the dare of the side trip, but not the side trip itself.
    GameSettings::winLevel("s_side_trip_C_melody", {.ducks = 1});
    EXPECT_EQ(garden.getNext()->id, "s_between_stones") << "the dare has opened the way";
    for (const LevelPlacementRecord& level : garden.levels)
        if (level.id != "s_side_trip")
            GameSettings::winLevel(level.id, {.ducks = 1});
    // With all others won, the level that was passed over is what remains.
    EXPECT_EQ(garden.getNext()->id, "s_side_trip");
}

TEST(MapLocation, AllowsLevelsToBeWonInAnyOrder) {
    TestTables tables;
    MapLocation garden;
    garden.levels = GameSettings::getLevelsOfLocation("location1");
    // Does what a visit to the map would do, so that the levels before the first gate count as
    // open.
    for (const LevelPlacementRecord& level : garden.levels)
        if (garden.isOpenFromStart(level))
            GameSettings::unlockLevel(level.id);
    EXPECT_EQ(garden.getNext()->id, "s_new_beginnings") << "the way to the others isn't open";
    GameSettings::winLevel("s_two_springs", {.ducks = 1});
    // Goes on behind the level that was won, although earlier ones are still open.
    EXPECT_EQ(garden.getNext()->id, "s_turn_the_wheel");
    GameSettings::winLevel("s_turn_the_wheel", {.ducks = 1});
    EXPECT_FALSE(GameSettings::isLevelUnlocked("s_keep_apart")) << "it is behind a closed gate";
    // The next level in order is locked, so the search starts over at the first that can be played
    // and isn't won.
    EXPECT_EQ(garden.getNext()->id, "s_new_beginnings");
}

TEST(LevelProgress, GoesOnInALocationThatIsUnfinished) {
    TestTables tables;
    // Also marks each level as the last one played, so the choice below starts from this location.
    const auto win = [](const std::string& location, int ducks) {
        for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation(location)) {
            GameSettings::winLevel(level.id, {.ducks = ducks});
            GameSettings::setLastPlayedLevel(level.id);
        }
    };
    // Won without ducks, so that these locations can't be chosen as unfinished. One that doesn't
    // exist has no levels, and nothing happens.
    for (int added = 4; added < 10; ++added)   // locations that level makers may have added
        win("location" + std::to_string(added), 0);
    EXPECT_EQ(GameSettings::getLocationToPlay(), "location1");
    GameSettings::unlockLevel("s_new_beginnings");
    // All levels are won here, but one duck for each isn't enough to open the gate to the next
    // location.
    win("location2", 1);
    EXPECT_EQ(GameSettings::getLocationToPlay(), "location1") << "the next one is closed";
    win("location2", 3);
    EXPECT_EQ(GameSettings::getLocationToPlay(), "location2") << "its map leads to the next one";
    // Nothing is left behind this location, so the search goes back to the first one that is
    // unfinished.
    win("location3", 3);
    EXPECT_EQ(GameSettings::getLocationToPlay(), "location1");
    win("location2", 3);
    EXPECT_EQ(GameSettings::getLocationToPlay(), "location1") << "the next one is finished, too";
    win("location1", 3);
    // Played last, which is why it is expected when all locations are finished.
    win("location3", 3);
    EXPECT_EQ(GameSettings::getLocationToPlay(), "location3") << "all are finished";
}

TEST(ParallaxManager, MovesDistantThingsMoreSlowly) {
    Camera camera({100, 100}, {720, 1280});
    Node hill, stone;
    hill.setLocalPosition(Vector2(10, 20));
    stone.setLocalPosition(Vector2(10, 20));
    ParallaxManager parallax;
    parallax.addNode(hill, {0.5f, 1}, camera);
    parallax.addNode(stone, {1, 1}, camera);
    // The camera moves by 40 and 30. At half speed the hill shifts by 40 * (1 - 0.5) = 20 across,
    // and at full speed by nothing down.
    camera.setPosition({140, 130});
    parallax.update();
    // A second update without a move of the camera must change nothing, so shifts may not add up.
    parallax.update();
    EXPECT_EQ(hill.getLocalPosition2D(), Vector2(30, 20));
    EXPECT_EQ(stone.getLocalPosition2D(), Vector2(10, 20));
}

TEST(MapPathObject, ShowsWaterOnceItFlows) {
    TestCanvas canvas;
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
    WidgetManager widgets;
    // The manager owns the path, and the pointer is only good while the manager lives.
    auto* path = widgets.addWidget(std::make_unique<MapPathObject>(1));
    path->setPathPoints({{100, 300}, {200, 300}, {300, 300}, {400, 300}});
    SpriteBatch batch;
    // Draws the widgets anew and reads the blue part of a pixel just beside the path, between its
    // second and third point.
    const auto isBlue = [&] {
        canvas.clear();
        useScreenProjection();
        batch.start();
        widgets.draw(batch);
        batch.flush();
        return canvas.at(250, 302)[2] > 100;
    };
    EXPECT_FALSE(isBlue());
    path->flood();
    EXPECT_TRUE(isBlue());
}

// Takes the place of the screens that a test doesn't need. It reports the id of the main menu
// whatever id was asked for, so a popup made this way also looks like the main menu to top().
class SomeScreen final : public GameScreen {
public:
    SomeScreen() : GameScreen(kScreenMainMenu) {}
    void enter() override {}
    void exit() override {}
    void update(bool, float) override {}
    void draw(int) override {}
};

// Widgets of the map. Each level has a basin with several parts, and each gate has a door.
enum Widgets {
    kGround = 5,
    kGroundCorner = 6,
    kFirstDoor = 408,
    kEnergy = 1202,
    kDoorToNextLocation = 424,
    kDucks = 1404,
    kDucksOfDay = 1409,
    kGubbo = 1510,
    kFirstPicture = 2301,
    kFirstFind = 2401,
    kNightSwitch = 2900,
    kFirstFilm = 3601,
    kPreviousLocation = 3700,
    kNextLocation = 3701,
    kMoonOnSign = 3703,
    kFirstResident = 8000,
    kFirstFriend = 8100
};
constexpr int kCountOfDoor = 6;   // added to the door's id: the number of ducks that it needs
enum PartOfBasin { kBasin = 0, kTray = 1, kNumber = 3, kCount = 4 };
// Five ids belong to each basin: the number of the third level is 7100 + 5 * 2 + 3 = 7113. The
// level counts from 0 here, while levelOrder counts from 1.
int basin(int level, PartOfBasin part) { return 7100 + 5 * level + part; }   // the first level is 0

// Opens the real map on test tables and moves time by hand. open() starts a visit, run() lets it
// go on, and widget() and heard show what the player sees and in which order things appear.
class Map : public testing::Test, MessageReceiver {
protected:
    Map() : MessageReceiver(kGameMessages) {
        // Creates the window with its OpenGL context, which must exist before a screen makes
        // textures.
        TestCanvas::window();
        FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
        // Only the map is real. Tests that need other real screens add a loader with a lower
        // number, which is asked first and passes on by returning null.
        ScreenManager::addScreenLoader(
            [](int id) -> ScreenManager::ScreenMaker {
                if (id == kScreenLocationMap)
                    return [] { return std::unique_ptr<GameScreen>(std::make_unique<Screen_LocationMap>()); };
                return [] { return std::unique_ptr<GameScreen>(std::make_unique<SomeScreen>()); };
            },
            40);
        // This is shared by the whole program, so the place that the last test left must be
        // cleared.
        GameSettings::playerPlace() = {};
    }
    // The screens must go before the tables that they use, and those are destroyed only after this
    // body.
    ~Map() override { ScreenManager::shutDown(); }

    void open(const PropertyList& properties = {}) {
        // Cleared first, because the map may already send messages while it is opened.
        heard.clear();
        ScreenManager::popAllScreens();
        ScreenManager::pushScreen(kScreenLocationMap, properties);
        // Pushing only requests the change. It takes place here, and the update of 0 seconds lets
        // the screen begin without time passing.
        ScreenManager::commitScreenChanges();
        ScreenManager::update(0);
    }
    static void run(float seconds) {
        // Adding a half rounds to the nearest frame, so that 1 / 60 of a second gives one frame
        // even if the product is slightly below 1.
        for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
            ScreenManager::update(1 / 60.0f);
    }
    static int top() { return ScreenManager::peekTop()->getScreenId(); }
    // Looks only in the top screen, so it finds nothing of the map while a popup is open. The
    // result is null if there is no such widget.
    template <class Kind = Widget> static Kind* widget(int id) {
        return ScreenManager::peekTop()->getWidgetManager()->getWidget<Kind>(id);
    }
    bool messageRx(Message& message) override {
        // Each message adds a word, so one comparison checks both what was shown and in which
        // order.
        for (const auto& [id, name] : {std::pair{Messages::kShowAchievements, "achievements "},
                                       {Messages::kNodeUncovered, "uncovered "},
                                       {Messages::kNodeArrives, "level "},
                                       {Messages::kFindArrives, "find "}})
            if (message.id == id)
                heard += name;
        return false;
    }

    const Hush hush;   // the pictures aren't baked here
    TestTables tables;
    std::string heard;
};

TEST_F(Map, ShowsWhatIsNewBeforeThePlayerCanGoOn) {
    // The first level counts as known, so that only its victory and what that opens are new.
    GameSettings::unlockLevel("s_new_beginnings");
    GameSettings::setLevelDisplayed("s_new_beginnings");
    GameSettings::winLevel("s_new_beginnings", {.ducks = 3});

    open({{"Location", "location1"}});
    EXPECT_EQ(widget<Widget_Label>(basin(0, kCount))->getText(), "3 / 6");
    // The counter starts with the old number and goes up during the visit.
    EXPECT_EQ(widget<Widget_Label>(kDucks)->getText(), "0");
    run(1.95f);
    // Going back is refused while the steps still run. The same request works further down, when
    // they are over.
    ScreenManager::requestBack();
    run(0.05f);
    EXPECT_EQ(top(), kScreenLocationMap) << "the new level is still being shown";
    run(0.4f);
    EXPECT_EQ(heard, "achievements uncovered level ");
    EXPECT_EQ(widget<Widget_Label>(kDucks)->getText(), "3");
    EXPECT_EQ(widget<Widget_Label>(kEnergy)->getText(), "10");
    EXPECT_TRUE(widget(basin(1, kNumber))->isVisible()) << "the second level is open";
    EXPECT_TRUE(widget(basin(4, kNumber))->isVisible()) << "so are all before the first gate";
    EXPECT_FALSE(widget(basin(5, kNumber))->isVisible()) << "the sixth is locked";
    ScreenManager::requestBack();
    run(2);
    EXPECT_EQ(top(), kScreenMainMenu);

    open({{"Location", "location1"}});   // nothing is shown twice
    EXPECT_EQ(widget<Widget_Label>(kDucks)->getText(), "3");
    run(3);
    // Only the step for achievements begins again. Levels that were uncovered once are remembered.
    EXPECT_EQ(heard, "achievements ");
}

TEST_F(Map, ShowsAchievementsOneAfterTheOtherAndEachOnce) {
    auto* achievements = AchievementManager::getInstancePtr();
    achievements->loadAchievements(tables->achievements, tables->achievementProgress);
    std::string earned;
    // The listener writes to a local variable, so the manager, which outlives the test, is emptied
    // at the end.
    achievements->setListener([&](const AchievementNotification& notice) { earned += notice.id + " "; });
    // Closes a notice. A new duck would bring a card of its own, which would hold up the map, so
    // the ducks are marked as met before.
    const auto close = [] {   // also the card of the duck that it brings home
        for (const ShelfItem& duck : ShelfItems::ducks())
            if (duck.isNew)
                ShelfItems::meetDuck(duck.id, false);
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAchievementRead);
    };
    const std::vector<LevelPlacementRecord> levels = GameSettings::getLevelsOfLocation("location1");
    // Wins all levels but one with all their ducks and then visits the map for 4 seconds.
    const auto play = [&](const std::string& except) {
        for (const LevelPlacementRecord& level : levels)
            if (level.id != except)
                GameSettings::winLevel(level.id, {.ducks = level.ducksPossible});
        open({{"Location", "location1"}});
        run(4);
    };
    for (const int gate : {1, 2, 3}) {   // the notices about the three gates come first
        // One level stays unwon, so no achievement can come between. Each visit shows one gate
        // notice, and the next gate has its turn once that is read.
        play("s_duck_rush");
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kGateNoticeRead,
                                                      {{"gateID", gate}});
    }
    EXPECT_EQ(earned, "");
    play("");
    EXPECT_EQ(earned, "ACH_GARDEN_LEVELS ");
    EXPECT_EQ(heard, "") << "the map waits until the notice is closed";
    close();
    run(1);
    // Only one achievement is shown at a time: the second comes after the first was closed, in the
    // same visit.
    EXPECT_EQ(earned, "ACH_GARDEN_LEVELS ACH_GARDEN_DUCKS ");
    close();
    run(1);
    EXPECT_TRUE(heard.starts_with("achievements "));
    play("");
    // Winning everything again earns nothing new.
    EXPECT_EQ(earned, "ACH_GARDEN_LEVELS ACH_GARDEN_DUCKS ");
    *achievements = {};
}

TEST_F(Map, OpensNoLevelBehindAClosedGate) {
    // Two ducks in all, too few for the gate.
    for (const char* id : {"s_new_beginnings", "s_turn_the_wheel_C_drill"})   // a dare opens the way, too
        GameSettings::winLevel(id, {.ducks = 1});
    EXPECT_TRUE(GameSettings::isLevelUnlocked("s_side_trip"));
    EXPECT_FALSE(GameSettings::isLevelUnlocked("s_keep_apart"));
    open({{"Location", "location1"}});
    ASSERT_TRUE(widget(kFirstDoor));
    EXPECT_EQ(widget<Widget_Label>(kFirstDoor + kCountOfDoor)->getText(), "10");

    GameSettings::winLevel("s_new_beginnings", {.ducks = 3});
    GameSettings::winLevel("s_side_trip", {.ducks = 3});
    // These three levels have nine ducks now, and the dare won at the beginning has one more,
    // which makes the ten that the door asks for.
    GameSettings::winLevel("s_two_springs", {.ducks = 3});
    EXPECT_TRUE(GameSettings::isLevelUnlocked("s_keep_apart")) << "the ducks open it while the map is shown";
}

TEST_F(Map, TellsWhatOpensALockedLevel) {
    // Returns null for the map, so that it still comes from the loader of the fixture. The other
    // screens are the real ones, and their ids can be told apart.
    ScreenManager::addScreenLoader(
        [](int id) { return id == kScreenLocationMap ? nullptr : ScreenList::find(id); }, 10);
    // The columns are separated by tabs, and %l is replaced by the number of a level.
    TextManager::readScript("TEXT_ID\tenglish\t\nLEVEL_LOCKED\tWin %l\t\n", {kEnglish});
    // Opens the map, taps the basin of a level, counted from 1, and returns the words of the
    // dialogue, or the id of whatever else is on top.
    const auto tap = [this](int level) -> std::string {
        constexpr int kWords = 110;
        open({{"Location", "location1"}, {"IsPlatinumMode", false}});
        // Long enough for the steps of the map to end, so that it takes the touch.
        run(6);
        // Touches are given as shares of the screen, while widgets lie in pixels.
        const Vector2 at = widget(basin(level - 1, kBasin))->getWorldPosition2D() / screenMetrics().size;
        ScreenManager::touchDown(0, at);
        ScreenManager::touchUp(0, at);
        run(1);
        return top() == kScreenDialogue ? widget<Widget_Label>(kWords)->getText() : std::to_string(top());
    };
    GameSettings::setRemovedEnergyScreenFlag(true);
    EXPECT_EQ(tap(6), std::to_string(kScreenGateLockedPopup));
    EXPECT_EQ(tap(8), std::to_string(kScreenGateLockedPopup)) << "it is behind the same gate";
    // Opens the gate without ducks, so now only the levels in front are in the way.
    GateManager::getInstancePtr()->getGate(1)->grantRewardAndMarkShown();
    EXPECT_EQ(tap(6), "Win 5");
    EXPECT_EQ(tap(8), "Win 5") << "the player can't win the seventh yet";
    GameSettings::winLevel("s_turn_the_wheel", {.ducks = 1});
    // The fifth level is won, so the advice moves on to the sixth, the nearest one that the player
    // can win now.
    EXPECT_EQ(tap(8), "Win 6");
    // The texts are shared by all tests, and others expect none.
    TextManager::clearAllTexts();
}

TEST_F(Map, ShowsFriendsWhereTheyHideNoDucks) {
    std::vector<LevelPlacementRecord> levels = GameSettings::getLevelsOfLocation("location1");
    // Dares are left out, so that the index in this list is the number of the basin.
    std::erase_if(levels, [](const auto& level) { return level.levelType == kChallengeLevel; });
    FriendsManager::destroyInstance();
    // Made anew, so that friends from earlier tests are forgotten.
    FriendsManager::getInstance();
    GameSettings::setAge(30);
    PropertyList friends = {{"FieldNames", "PlayerData__HighestLevelID"}, {"numFriends", int(levels.size())}};
    // Places one friend on every level, so that each possible place is taken at the same time.
    for (std::size_t i = 0; i < levels.size(); ++i) {
        friends.setValueForKey(std::to_string(i) + ".id", levels[i].id);
        friends.setValueForKey(std::to_string(i) + ".PlayerData__HighestLevelID", levels[i].id);
    }
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kFriendsListed, friends);

    open({{"Location", "location1"}});
    const int count = int(levels.size());
    // Compares every friend with every basin: i / count is the friend and i % count is the level.
    for (int i = 0; i < count * count; ++i) {
        const Widget* tray = widget(kFirstFriend + i / count);
        const Widget* ducks = widget(basin(i % count, kTray));
        ASSERT_TRUE(tray && ducks);
        EXPECT_FALSE(tray->getDrawRect().intersects(ducks->getDrawRect())) << i / count << " " << i % count;
    }
    FriendsManager::destroyInstance();
}

TEST_F(Map, LeadsToTheNextLocationOnceItsGateHasOpened) {
    const TestFolder folder;
    std::filesystem::create_directories(folder.path + "/Fluvo/Locations");
    // An empty location is enough, as only the way there matters.
    folder.write("Fluvo/Locations/location2.xml", "<Location/>");
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);
    DatabaseManager::executeQuery(
        kGameDatabase, "INSERT INTO OverworldMapInfo (LocationID, LocationName) VALUES (2, 'location2')");
    // The first gate of the second location is the one that closes the way to it, so its door
    // stands at the end of the first map.
    DatabaseManager::executeQuery(kGameDatabase,
                                  "INSERT INTO GateInfo (ID, IsMiniGate, Location, Position, LevelOrder)"
                                  " VALUES (3, 0, 'location2', '1.7 0.5', 1)");
    open({{"Location", "location1"}});
    ASSERT_TRUE(widget(kDoorToNextLocation)) << "the gate to the next location follows those inside this one";
    EXPECT_EQ(widget<Widget_Label>(kDoorToNextLocation + kCountOfDoor)->getText(), "25");
    // The ink of the sign's text shows whether the map wants the player to go there.
    const auto isSignMarked = [] {
        return widget<Widget_PushButton>(kNextLocation)->normal.text == Inks::kBark;
    };
    EXPECT_FALSE(isSignMarked());

    GameSettings::setRemovedEnergyScreenFlag(true);
    for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation("location1"))
        GameSettings::winLevel(level.id, {.ducks = level.ducksPossible});
    for (int gate : {1, 2, 3}) {
        run(8);
        EXPECT_NE(top(), kScreenLocationMap) << "there is a notice about gate " << gate;
        const Gate* shown = GateManager::getInstancePtr()->getGate(gate);
        // A gate counts as shown only once its notice was read, which the message below reports.
        EXPECT_FALSE(shown->isShown()) << "its notice comes again if the program ended before it was read";
        // Closing the popup from here doesn't tell the map that it was read, so the message has to
        // follow.
        ScreenManager::change({.closes = {ScreenManager::peekTop()}});
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kGateNoticeRead,
                                                      {{"gateID", gate}});
        EXPECT_TRUE(shown->isShown());
    }
    run(0.1f);
    EXPECT_TRUE(isSignMarked()) << "no level is left to win here";
    GameSettings::openNight("location1");             // its notice has been shown
    GameSettings::setLevelDisplayed("s_cold_nose");   // its film counts as seen, if there is one
    // Goes through the levels in order, so the last one that isn't a dare remains as the furthest.
    for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation("location1"))
        if (level.levelType != kChallengeLevel)
            GameSettings::setFurthestNormalLevel(level.id);
    if (const auto next = GameSettings::getLevelsOfLocation("location2"); !next.empty())
        GameSettings::setLevelDisplayed(next.front().id);   // otherwise, a film would come first
    // GoNext scrolls to the end of the map first and changes the location only then, within 4
    // seconds.
    open({{"Location", "location1"}, {"GoNext", true}});
    run(1);
    EXPECT_EQ(GameSettings::playerPlace().location, "location1") << "the map is still scrolling to its end";
    run(3);
    EXPECT_EQ(GameSettings::playerPlace().location, "location2");

    // If the map is at its end already, the player needn't wait for it to scroll.
    open({{"Location", "location1"}, {"GoLastUnlockedLevel", true}});
    run(2);
    // Taken after the map has come to rest, because the sign moves with it and the tap must hit
    // it.
    const Vector2 sign = widget(kNextLocation)->getWorldPosition2D() / screenMetrics().size;
    ScreenManager::touchDown(0, sign);
    ScreenManager::touchUp(0, sign);
    run(0.5f);
    EXPECT_EQ(GameSettings::playerPlace().location, "location2");
}

TEST_F(Map, ShowsTheButtonsOfItsFilmsWhole) {
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
    for (const char* location : {"location1", "location2", "location3"}) {
        // Films get a button only after they were played, so all are marked.
        for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation(location))
            GameSettings::setVideoPlayed(level.id);
        open({{"Location", location}});
        const AABB map = widget(kGround)->getDrawRect();
        ASSERT_TRUE(widget(kFirstFilm)) << location;
        // The buttons have consecutive ids, so the first missing one ends the loop.
        for (int id = kFirstFilm; const Widget* film = widget(id); ++id)
            EXPECT_LE(film->getDrawRect().max.x, map.max.x) << location << " " << id;
    }
}

TEST_F(Map, ShowsWhatIsInTheFileOfItsLocation) {
    const TestFolder folder;
    std::filesystem::create_directories(folder.path + "/Fluvo/Locations");
    // One picture without a size, and one skeleton that rests, moves when 0.5 seconds have passed,
    // and rests again.
    folder.write("Fluvo/Locations/location7.xml", R"(<Location>
        <Widgets><Widget><Texture value="map_arrow.webp"/></Widget></Widgets>
        <Armatures><Armature><SkeletonFile value="/Fluvo/Skeletons/MainMenu_ferra.skeleton"/>
        <XMLFile value="/Fluvo/Animations/MainMenu_MainMenu.xml"/><IdleAnimations value="IdleMain"/>
        <AnimationType value="intermittent"/><Animations value="Tap"/><WaitTime value="0.5"/>
        </Armature></Armatures></Location>)");
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);
    TextureManager::getManager()->releaseUnused();   // earlier tests have no pictures
    open({{"Location", "location7"}});
    ASSERT_TRUE(widget(kFirstPicture));
    EXPECT_EQ(widget(kFirstPicture)->getSize(), Vector2(164, 68)) << "the size of its texture";

    auto* ferra = widget<Widget_Animation>(kFirstResident);
    ASSERT_TRUE(ferra);
    std::string seen;   // initials of her animations: "Idle" and "Tap"
    // Ten seconds, looked at after every frame, so that a short animation isn't missed.
    for (int frame = 0; frame < 600; frame++) {
        run(1 / 60.0f);
        // A letter is added only when the animation changes, so the length of an animation doesn't
        // matter.
        if (const char now = ferra->getActor()->getCurrentAnimation()[0]; !seen.ends_with(now))
            seen += now;
    }
    EXPECT_TRUE(seen.starts_with("ITIT")) << seen << ": she must rest after each movement";
}

TEST_F(Map, TurnsAdvertisementsOnOnceThePlayerHasComeFarEnough) {
    // Lowers the limit to the second level, so that two victories are enough to reach it.
    tables->getStaticSettingsRow("LevelToStartAds").getColumn("Value") = 2;
    GameSettings::winLevel("s_new_beginnings", {.ducks = 1});
    open({{"Location", "location1"}});
    EXPECT_FALSE(GameSettings::isAdsPhaseActive(GameSettings::kAdsStart));
    GameSettings::winLevel("s_side_trip", {.ducks = 1});
    open({{"Location", "location1"}});
    // The start phase begins during a visit to the map after the second level was won. The restart
    // phase is separate and stays off.
    EXPECT_TRUE(GameSettings::isAdsPhaseActive(GameSettings::kAdsStart));
    EXPECT_FALSE(GameSettings::isAdsPhaseActive(GameSettings::kAdsRestart));
}

TEST_F(Map, HasNoGapsOnTheWayFromTheMenuToALateLevel) {
    // With nothing left to show or to win, the map heads for its last level, which makes the way
    // from the menu as long as it can be.
    for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation("location1")) {
        GameSettings::unlockLevel(level.id);
        GameSettings::setLevelDisplayed(level.id);
        GameSettings::winLevel(level.id, {});
    }
    open({{"Location", "location1"}, {"DoTransition", "main"}});
    constexpr int kSky = 101;
    for (int frame = 0; frame < 100; ++frame) {
        // The position is the centre, so half the width leads to the left edge of the sky.
        const float sky = widget(kSky)->getWorldPosition2D().x - widget(kSky)->getSize().x / 2;
        // The sky must begin at the left edge of the screen, or at the corner of the ground while
        // that is still further right. One pixel is allowed for rounding.
        ASSERT_LE(sky, std::max(widget(kGroundCorner)->getWorldPosition2D().x, 0.f) + 1) << frame;
        run(1 / 60.0f);
    }
    EXPECT_LT(widget(kGroundCorner)->getWorldPosition2D().x, -500) << "the last level is in view";
}

TEST_F(Map, ShowsTheNextLevelToPlayersWhoComeBackFromTheNextLocation) {
    // Coming from the next location, the map starts at its right end and then scrolls back by
    // itself.
    open({{"Location", "location1"}, {"DoTransition", "end"}});
    EXPECT_LT(widget(kGroundCorner)->getWorldPosition2D().x, -500);
    run(2);
    EXPECT_NEAR(widget(kGroundCorner)->getWorldPosition2D().x, 0, 1) << "it is the first one";
}

TEST_F(Map, ShowsTheNextLevelToPlayersWhoWantedToGoOnBehindAClosedGate) {
    GameSettings::setRemovedEnergyScreenFlag(true);
    // The next level after these two is behind the first gate, which needs far more than two
    // ducks.
    for (const char* level : {"s_two_springs", "s_turn_the_wheel"})
        GameSettings::winLevel(level, {.ducks = 1});
    GameSettings::playerPlace().level = "s_turn_the_wheel";
    open({{"Location", "location1"}, {"GoNext", true}});
    // Both pointers are taken now, because widget() looks in the top screen, and that will be the
    // popup. The map stays alive beneath it.
    GameScreen* map = ScreenManager::peekTop();
    const Widget* corner = widget(kGroundCorner);
    EXPECT_LT(widget(kGubbo)->getLocalPosition2D().x, 300) << "he waits there";
    run(8);
    ASSERT_NE(ScreenManager::peekTop(), map) << "a popup says how many ducks are missing";
    EXPECT_LT(corner->getWorldPosition2D().x, -300) << "it belongs to the gate";
    // Once the popup is gone, the map scrolls back to a level that can be played.
    ScreenManager::change({.closes = {ScreenManager::peekTop()}});
    run(3);
    EXPECT_NEAR(corner->getWorldPosition2D().x, 0, 1) << "the first level hasn't been won yet";
}

TEST_F(Map, CantBeScrolledBeyondItsPictures) {
    GameSettings::setRemovedEnergyScreenFlag(true);
    open({{"Location", "location1"}});
    run(5);
    ASSERT_EQ(top(), kScreenLocationMap);
    const float share = 0.1f;
    // The first round lets the finger go while it is far to the right. The second brings it back
    // before letting go.
    for (const bool isFlick : {true, false}) {   // the finger moves to the right, towards the map's left end
        ScreenManager::touchDown(0, {share, 0.3f});
        run(0.05f);
        // 16 steps of 0.05 carry the finger from 0.1 to 0.9 of the width, though the map is at its
        // end already. The corner may not come into the screen in any frame.
        for (int frame = 1; frame <= 16; ++frame) {
            ScreenManager::touchMoved(0, {share + 0.05f * float(frame), 0.3f},
                                      {share + 0.05f * float(frame - 1), 0.3f});
            run(1 / 60.0f);
            ASSERT_LE(widget(kGroundCorner)->getWorldPosition2D().x, 0.5f) << frame;
        }
        if (!isFlick)   // the map follows the finger back at once, even from far beyond the end
            for (int frame = 16; frame > 0; --frame) {
                ScreenManager::touchMoved(0, {share + 0.05f * float(frame - 1), 0.3f},
                                          {share + 0.05f * float(frame), 0.3f});
                run(1 / 60.0f);
            }
        const float moved = widget(kGroundCorner)->getWorldPosition2D().x;
        // After the flick the map is still at its end. In the other round the way back from 0.9 to
        // 0.1 has moved it by 0.8 of the width, so nothing was lost to the distance beyond the
        // end.
        EXPECT_NEAR(moved, isFlick ? 0 : -0.8f * screenMetrics().size.x, 2);
        ScreenManager::touchUp(0, {share, 0.3f});
        // After the release, too, the map may not swing past its end.
        for (int frame = 0; frame < 30; ++frame) {
            run(1 / 60.0f);
            ASSERT_LE(widget(kGroundCorner)->getWorldPosition2D().x, 0.5f) << frame;
        }
    }
}

TEST_F(Map, HasANightWithSomeOfItsLevelsOnceAllAreWon) {
    GameSettings::setRemovedEnergyScreenFlag(true);
    const PropertyList night = {{"Location", "location1"}, {"IsPlatinumMode", true}};
    const std::vector<LevelPlacementRecord> levels = GameSettings::getLevelsOfLocation("location1");
    for (const LevelPlacementRecord& level : levels) {
        // Checked before each victory, so it is known that only the last one makes the night due.
        // Dares aren't needed for it.
        EXPECT_FALSE(GameSettings::isNightDue("location1"));
        if (level.levelType != kChallengeLevel)
            GameSettings::winLevel(level.id, {.ducks = 1});
    }
    open({{"Location", "location1"}});
    // The night is due but not yet open, so there is no switch to it.
    EXPECT_FALSE(widget(kNightSwitch)->isVisible());
    EXPECT_TRUE(GameSettings::isNightDue("location1"));
    GameSettings::openNight("location1");
    EXPECT_FALSE(GameSettings::isNightDue("location1")) << "it is announced only once";
    // Taken before any duck of the night is won, for the comparison with the counter of the day
    // below.
    const int byDay = DataTableManager::getInstance()->getTotalDucksCollected();

    open({{"Location", "location2"}});
    ASSERT_TRUE(widget(kMoonOnSign)) << "the way back leads to a night that the player hasn't seen";
    const AABB moon = widget(kMoonOnSign)->getDrawRect(), sign = widget(kPreviousLocation)->getTouchBounds();
    // Both corners of the moon must be within the area of the sign that takes touches.
    EXPECT_TRUE(sign.contains(moon.min) && sign.contains(moon.max)) << "it belongs to the sign";
    // One visit to the night is enough to take the moon off the sign.
    open(night);
    open({{"Location", "location2"}});
    EXPECT_FALSE(widget(kMoonOnSign));

    open(night);
    run(3);
    EXPECT_TRUE(widget(kNightSwitch)->isVisible());
    // The night counts its own ducks, while those of the day are shown in a second counter.
    EXPECT_EQ(widget<Widget_Label>(kDucks)->getText(), "0");
    EXPECT_EQ(widget<Widget_Label>(kDucksOfDay)->getText(), std::to_string(byDay));
    EXPECT_TRUE(GameSettings::isLevelUnlocked("s_new_beginnings_night"));
    EXPECT_FALSE(GameSettings::areAllExpertDucksCollected("location1"));

    // Only levels with a night version have the id of one. The others are skipped, and they must
    // not keep the total from being complete.
    for (const LevelPlacementRecord& level : levels)
        if (!level.expertModeLevelID.empty())
            GameSettings::winLevel(level.expertModeLevelID, {.ducks = 3});
    EXPECT_TRUE(GameSettings::areAllExpertDucksCollected("location1"))
        << "levels without a night version don't count";
    // Ducks of the night are kept apart: the level still has the single one from the day.
    EXPECT_EQ(GameSettings::getLevelDucksCollected("s_new_beginnings"), 1);

    open({{"Location", "location2"}});   // the player comes from the night of location1
    // Coming from a night must not open one in a location whose own is still closed.
    for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation("location2"))
        EXPECT_TRUE(level.expertModeLevelID.empty() ||
                    !GameSettings::isLevelUnlocked(level.expertModeLevelID))
            << level.expertModeLevelID << ": its night isn't open";
}

TEST_F(Map, HasAStrangeDuckOnceThePlayerKnowsEnoughAndAnotherAfterAWhile) {
    SynergyDuckSchedule& schedule = GameSettings::mysteryDuck();
    // Visits the map by day and tells which level has the strange duck, or nothing if there is
    // none.
    const auto visit = [&] {
        open({{"Location", "location1"}, {"IsPlatinumMode", false}});
        return schedule.getDuckName();
    };
    EXPECT_EQ(visit(), "");
    const std::vector<LevelPlacementRecord> levels = GameSettings::getLevelsOfLocation("location1");
    // The duck appears once all normal levels before the order in getStamp() are won, so each
    // visit before that must find none.
    for (const LevelPlacementRecord& level : levels)
        if (level.levelType != kChallengeLevel && level.levelOrder < schedule.getStamp()) {
            EXPECT_EQ(visit(), "") << "before " << level.id;
            GameSettings::winLevel(level.id, {.ducks = 3});
        }
    EXPECT_EQ(visit(), "s_hungry_ooze");
    // The duck stays the first one until its notice has been read, which the message below
    // reports.
    EXPECT_TRUE(schedule.isFirst()) << "its notice comes again if the program ended before it was read";
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kMysteryDuckRead);
    EXPECT_EQ(visit(), "s_hungry_ooze") << "it stays";

    GameSettings::winLevel("s_hungry_ooze_mystery", {});
    EXPECT_TRUE(schedule.isUnlocked());
    EXPECT_EQ(visit(), "s_hungry_ooze") << "it is shown leaving first";
    // Makes room for another duck, but that one has to wait for its time.
    schedule.leave();
    EXPECT_EQ(visit(), "") << "the next one comes later";
    // Puts the last appearance far into the past, so the waiting time is over at once.
    GameSettings::setPlayerValue("MysteryDuckLastAppearanceTime", 0, "1000");
    const std::string next = visit();   // at random, but not where a duck was won already
    EXPECT_TRUE(next == "s_keep_apart" || next == "s_moss_grows_fat") << next;
}

TEST_F(Map, ShowsAllNewFindsInOneVisitAndNoneTwice) {
    GameSettings::setRemovedEnergyScreenFlag(true);
    // Four things in one level and at one place, so all of them belong to the same map.
    for (int thing : {91, 92, 93, 94})
        DatabaseManager::executeQuery(kGameDatabase,
                                      "INSERT INTO CollectibleInfo (CollectibleID, LevelID, MapPosition)"
                                      " VALUES (?, 's_new_beginnings', '0.4 0.7')",
                                      {thing});
    DatabaseManager::executeQuery(
        kGameDatabase,
        "UPDATE CollectibleInfo SET Size = '0.1 0.1', AspectRatio = '2 1' WHERE CollectibleID = 93");
    // Number 93 is left out. It is the third of the new things, so its widget is kFirstFind + 2.
    for (int thing : {91, 92, 94})
        GameSettings::unlockCollectible(thing);
    open({{"Location", "location1"}, {"IsPlatinumMode", false}});
    EXPECT_TRUE(widget(kFirstFind + 2)->isVisible()) << "an outline stands for what is still missing";
    // The height is 0.1 of the screen, and the ratio of 2 : 1 doubles the share for the width.
    EXPECT_EQ(widget(kFirstFind + 2)->getSize(), screenMetrics().size * Vector2(0.2f, 0.1f));
    EXPECT_FALSE(widget(kFirstFind)->isVisible()) << "it hasn't been shown yet";
    run(10);
    // Each of the three found things gets a turn of its own, before the achievements.
    EXPECT_TRUE(heard.starts_with("find find find achievements ")) << heard;
    EXPECT_TRUE(widget(kFirstFind + 3)->isVisible());
    open({{"Location", "location1"}});
    run(3);
    // The finds are remembered as shown, so the second visit has none to present.
    EXPECT_EQ(heard, "achievements ");
}

TEST_F(Map, TellsWhichLevelHidesAThing) {
    // The popup is the real one here, as its words are what is tested.
    ScreenManager::addScreenLoader(ScreenList::find, 10);
    TextManager::readScript("TEXT_ID\tenglish\t\nFOUND_NOT_YET\tIn %l\t\nFOUND_BELL_DESC\tA bell\t\n",
                            {kEnglish});
    constexpr int kBell = 3, kWords = 8;
    // Puts a new popup on top each time, so the words are made from the state at that moment.
    const auto describe = [=] {
        ScreenManager::pushScreen(kScreenCollectiblePopup, {{"CollectibleID", kBell}});
        ScreenManager::commitScreenChanges();
        run(1);
        return widget<Widget_Label>(kWords)->getText();
    };
    EXPECT_EQ(describe(), "In 22") << "counted over all locations, as on the map";
    GameSettings::unlockCollectible(kBell);
    EXPECT_EQ(describe(), "A bell");
    TextManager::clearAllTexts();
}

// Always has a video to open a gate, and reports it as watched at once.
struct VideoProvider : MessageReceiver {
    VideoProvider() : MessageReceiver(kGameMessages) {}
    bool messageRx(Message& message) override {
        // Sends back the id of the question, so that the one who asked can recognise its answer.
        const PropertyList about = {{"internalID", message.properties.getInt("internalID")},
                                    {"available", true}};
        // Pairs each question with its answer: whether there is a video, and that it has been
        // watched.
        for (auto [asked, answer] : {std::pair{Messages::kAskVideo, Messages::kVideo},
                                     {Messages::kShowVideo, Messages::kVideoWatched}})
            if (message.id == asked)
                BroadcastManager::getInstancePtr()->messageTx(kGameMessages, answer, about);
        return false;
    }
};

TEST_F(Map, OpensAGateForAVideoIfOneIsAvailable) {
    // Only the popup of the gate is real. For other ids the null leads on to the loader of the
    // fixture.
    ScreenManager::addScreenLoader(
        [](int id) -> ScreenManager::ScreenMaker {
            if (id != kScreenKeyGateLockedPopup)
                return nullptr;
            return [] { return std::unique_ptr<GameScreen>(std::make_unique<Screen_KeyGateLockedPopup>()); };
        },
        10);
    const auto tap = [](int id) {
        const Vector2 at = widget(id)->getWorldPosition2D() / screenMetrics().size;
        ScreenManager::touchDown(0, at);
        // A few frames between touching and lifting, so that the button sees itself pressed first.
        run(0.05f);
        ScreenManager::touchUp(0, at);
        run(1);
    };
    GameSettings::setRemovedEnergyScreenFlag(true);
    GameSettings::setAge(30);
    const int order = GateManager::getInstancePtr()->getGate(1)->getLevelOrder();
    // Stops short of the gate: levels from order - 1 on stay unwon, and with one duck each the
    // gate remains closed.
    for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation("location1"))
        if (level.levelType != kChallengeLevel && level.levelOrder < order - 1) {
            GameSettings::winLevel(level.id, {.ducks = 1});
        }
    // Must exist before the popup opens, since it answers the question whether a video is
    // available.
    const VideoProvider films;
    open({{"Location", "location1"}, {"IsPlatinumMode", false}});
    run(6);
    tap(kFirstDoor);
    ASSERT_EQ(top(), kScreenKeyGateLockedPopup);
    EXPECT_FALSE(GateManager::getInstancePtr()->getGate(1)->isOpen());
    constexpr int kPicture = 2, kFilm = 15;
    EXPECT_TRUE(widget(kPicture)->isVisible());
    // The provider reports the video as watched at once, which opens the gate and closes the
    // popup.
    tap(kFilm);
    EXPECT_TRUE(GateManager::getInstancePtr()->getGate(1)->isOpen());
    EXPECT_NE(top(), kScreenKeyGateLockedPopup);

    // Opened directly for the second gate, without a tap on its door.
    ScreenManager::pushScreen(kScreenKeyGateLockedPopup, {{"gateID", 2}});
    ScreenManager::commitScreenChanges();
    run(1);
    ASSERT_EQ(top(), kScreenKeyGateLockedPopup);
    // Changes only the number of ducks. The popup has to notice by itself that its gate is open
    // now, and close.
    for (const char* level : {"s_big_bang", "s_duck_rush"})   // won on another device
        GameSettings::setLevelDucksCollected(level, 10);
    run(1);
    EXPECT_NE(top(), kScreenKeyGateLockedPopup);
}

TEST_F(Map, OfAnUnknownLocationCanBeLeft) {
    // No file and no levels exist for this name, yet the map must still open and let the player go
    // back.
    open({{"Location", "location99"}});
    run(2);
    ScreenManager::requestBack();
    run(2);
    EXPECT_EQ(top(), kScreenMainMenu);
}

}
