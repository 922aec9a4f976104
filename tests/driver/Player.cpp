/*
 * Runs the whole game off screen and acts as its player. The clock is stopped, and frame()
 * advances it by a fixed length, so that the game's time doesn't depend on the speed of the
 * machine. Steps, waits and taps all go through frame(), which updates the game, draws if
 * something new is to be seen and measures the effort. Touches reach the program as events of the
 * host. restart() and crash() replace the program but keep the player's folder, and getState()
 * gathers what a test can compare.
 */
#include "tests/driver/Player.h"

#include "engine/core/Random.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/render/FrameTrace.h"
#include "engine/render/Texture2D.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetType.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/GraphicsQuality.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/play/TestReport.h"
#include "game/ui/ScreenIds.h"
#include "host/Clock.h"
#include "host/OpenGL.h"
#include "host/Preferences.h"
#include "publisher/PelloriaAPI.h"
#include "tests/driver/LayoutScreen.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

using namespace Tessaro;

namespace {

constexpr std::int64_t kFirstDay = 1767355200;   // noon, 2 January 2026

// In the player's folder. The next script begins at the time when the last one ended: if the clock were set
// back, the game would react to it.
constexpr const char* kClockFile = "/clock";

std::int64_t readClock(const std::string& folder) {
    std::int64_t time = kFirstDay;
    // If there is no file yet, the read fails before it touches `time`, so the first day stays.
    std::ifstream(folder + kClockFile) >> time;
    return time;
}

std::string makeTemporaryFolder() {
    std::string folder = std::filesystem::temp_directory_path() / "puddlefind-XXXXXX";
    // mkdtemp() replaces the X's within the string and creates the folder, so that programs that
    // run at the same time get different ones.
    if (!mkdtemp(folder.data()))
        throw Failure("can't make " + folder);
    return folder;
}

// Both numbers are milliseconds: 2 s and 500000 ns give 2000.5. The first runs on while the thread
// sleeps or waits; the second counts only the processor time of this thread.
Player::Time now() {
    const auto read = [](clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
    };
    return {read(CLOCK_MONOTONIC), read(CLOCK_THREAD_CPUTIME_ID)};
}

// What the player has reached.
PellFields getProgress(Fluvo::DataTableManager& tables) {
    PellValue::List completed;
    for (Fluvo::DataTableRow* level : tables.getCompletedLevelProgressRows())
        completed.push_back(level->getKey().asString());
    const int ducks = tables.getTotalDucksCollected();
    // Begins below 0 and adds what each gate offers: with 12 ducks and two gates of 20, 28 are
    // missing.
    int missing = -ducks;
    for (const auto& [gate, possible] : Fluvo::GameSettings::getDucksPossibleByGate())
        missing += possible;
    return {{"completed", completed},
            {"ducks", ducks},
            {"missing", missing},
            {"energy", Fluvo::GameSettings::energySystem().getEnergy()}};
}

// The hints and power-ups that the player has.
PellFields getBag() {
    PellFields bag = {{"hints", Fluvo::GameSettings::hints().getCount()}};
    // Indexed by the number of the power-up, so the order matters, and there must be a name for
    // each of the kPowerupTypeCount types.
    const char* names[] = {"magnet", "drop", "adapter"};
    for (int i = 0; i < Fluvo::kPowerupTypeCount; ++i)
        bag[names[i]] = Fluvo::GameSettings::powerups().getCount(i);
    return bag;
}

// The advertisements that were opened, according to the events for the publisher: "interstitial:post_game".
PellValue::List getAds() {
    PellValue::List ads;
    for (const PelloriaAPI::Event& event : PelloriaAPI::getEvents())
        if (event.collection == "ad_start")
            ads.push_back(event.fields.at("ad_type").getText() + ":" +
                          event.fields.at("context_of_offer").getText());
    return ads;
}

// How attempts ended, according to the events for the publisher: "success:3", "retry:0".
PellValue::List getEnds() {
    PellValue::List ends;
    for (const PelloriaAPI::Event& event : PelloriaAPI::getEvents())
        if (event.collection == "play_ends") {
            std::string end = event.fields.at("end_type").getText();
            // The event separates the words with a space, as in "success 3".
            std::replace(end.begin(), end.end(), ' ', ':');
            ends.push_back(end);
        }
    return ends;
}

void addLevel(PellFields& state, const Fluvo::TestReport& level) {
    // Both lists are matched by index with the arrays of the report, so their order must be the
    // same as there.
    const char* fluids[] = {"steam", "water", "contaminated", "ooze", "mud"};
    const char* materials[] = {"empty", "dirt", "rock", "driller_rock", "algae", "coal"};
    PellFields particles, means, soil, results;
    for (std::size_t i = 0; i < std::size(fluids); ++i) {
        const auto& [count, mean] = level.fluids[i];
        particles[fluids[i]] = count;
        // Without particles there is no mean, so the fluid is left out of "mean" but still has its
        // 0 in "particles".
        if (count > 0)
            means[fluids[i]] = PellValue::List{exactly(mean.x), exactly(mean.y)};
    }
    for (std::size_t i = 0; i < std::size(materials); ++i)
        soil[materials[i]] = level.soil[i];
    PellValue::List goals;
    for (const auto& [taken, needs] : level.goals)
        goals.push_back(PellFields{{"taken", taken}, {"needs", needs}});
    for (const auto& [name, value] : level.results) {   // numbers, but also texts
        const std::string text = value.asString();
        // "12" becomes a number. A text that can't be parsed, or that gives something other than a
        // number, stays a text.
        const PellValue number = PellValue::parse(text).value_or(text);
        results[name] = number.isNumber() ? number : text;
    }
    state.merge(PellFields{{"particles", particles},
                           {"mean", means},
                           {"soil", soil},
                           {"ducks", level.ducks},
                           {"goals", goals},
                           {"won", level.won},
                           {"failed", level.failed},
                           {"loss", level.loss},
                           {"worried", level.isWorried},
                           {"worry", level.worry},
                           {"remark", level.remark},
                           {"outlook", level.outlook},
                           {"phase", level.phase}});
    if (!results.empty())
        state["results"] = results;
}

}

Player::Player(const std::string& folder)
    : MessageReceiver(kGameMessages), mFolder(folder.empty() ? makeTemporaryFolder() : folder),
      mIsFolderOurs(folder.empty()), mWindow(Host::openOffscreen()) {
    if (!mWindow)
        throw Failure("can't draw off screen");
    // The folders and the clock must be set before restart() launches the game, or it would begin
    // with other files and another time.
    Host::folders() = Host::Folders::below(mFolder);
    Host::Clock::stop(readClock(mFolder));
    restart();
    // Only a player in a new folder gets these answers. A folder that was passed in keeps what was
    // answered there.
    if (folder.empty())
        answerFirstQuestions(true);
}

// Sets all four answers together; false takes them back, with 0 as the age.
void Player::answerFirstQuestions(bool answered) {
    using namespace Fluvo::GameSettings;
    setSeenNewPublisher(answered);
    setAge(answered ? 30 : 0);
    setSeenTrackingPermission(answered);
    setTrackingAllowed(answered);
}

Player::~Player() {
    mEar.reset();
    // The program must end before the folder is removed or the clock is written, because it may
    // still save files or use the clock until then.
    mProgram.reset();
    if (mIsFolderOurs)
        std::filesystem::remove_all(mFolder);
    else
        std::ofstream(mFolder + kClockFile) << Host::Clock::unixTime();
}

void Player::restart() {
    // The ear ends with the program and isn't made again here, so hear() must be called anew after
    // a restart.
    mEar.reset();
    mProgram.reset();
    mProgram.emplace(*mWindow);
    mProgram->applicationDidFinishLaunching();
}

void Player::crash() {
    Host::preferences().synchronize();   // otherwise the file may change while it is copied
    // The copy is made while the program still runs, and replaces the folder after it has ended.
    // So whatever the program saves on its way out is lost, as in a real crash.
    const std::string now = mFolder + "-now";
    std::filesystem::copy(mFolder, now, std::filesystem::copy_options::recursive);
    mEar.reset();
    mProgram.reset();
    std::filesystem::remove_all(mFolder);
    std::filesystem::rename(now, mFolder);
    restart();
}

void Player::beginAnew() {
    // restart() alone lets the counted time run on.
    mTime = 0;
    restart();
}

void Player::seed(std::uint64_t seed) {
    // Kept because messageRx() needs it again at the start of each level.
    mSeed = seed;
    Chance::level().seed(seed);
    Chance::show().seed(seed);
}

void Player::frame() {
    // The game may have ended itself during the last frame or event. It is then started again, so
    // that the remaining steps have a program to run.
    if (mProgram->hasEnded())
        restart();
    const Time start = now();
    const long pixels = Texture2D::getPixelCount();
    // The clock moves by the same length as the update below is given, 1/60 second at 60 frames,
    // so that the two agree.
    Host::Clock::advance(1.0 / mFrameRate);
    mProgram->getViewController().update(1.0f / float(mFrameRate));
    mTime += 1.0 / mFrameRate;
    if (mEar)
        mEar->listen(1.0 / mFrameRate);
    const Time updated = now();
    // Most frames needn't be drawn. The first frame of a new screen or level is drawn, because it shows
    // whether everything was ready.
    const GameScreen* top = ScreenManager::peekTop();
    // While pictures are still loading, the condition stops before exchange(), so the screen still
    // counts as new in the next frame. If the screen is new, the flag for a new level isn't read
    // either, and causes a drawing in the next frame.
    const bool isReady = !ScreenManager::isWaitingForPictures();
    if (drawsAll || (drawsNew && isReady &&
                     (std::exchange(mSeenScreen, top) != top || std::exchange(mIsLevelNew, false)))) {
        _draw();
        // glFinish() waits until the drawing is done; glFlush() only hands it over.
        isLive ? glFinish() : glFlush();   // when live, the frame's time includes its drawing
    }
    const Time end = now();
    // Counts what textures gained within one frame, not their total.
    mMostPixels = std::max(mMostPixels, Texture2D::getPixelCount() - pixels);
    mSlowest.passed = std::max(mSlowest.passed, end.passed - start.passed);
    mSlowest.worked = std::max(mSlowest.worked, end.worked - start.worked);
    // Ends before the drawing, while `worked` includes it.
    mSlowest.updated = std::max(mSlowest.updated, updated.worked - start.worked);
    // Waits for the rest of the frame's time: at 60 per second, after 5 ms of work, about 11.7 ms.
    // If the frame took longer, the duration is negative, and sleep_for() returns at once.
    if (isLive)
        std::this_thread::sleep_for(
            std::chrono::duration<double, std::milli>(start.passed + 1000. / mFrameRate - now().passed));
    if (onFrame)
        onFrame();
}

bool Player::messageRx(Message& message) {
    if (message.id == Fluvo::Messages::kLevelStarted) {
        mIsLevelNew = true;
        Chance::level().seed(mSeed);   // so that the level doesn't depend on what was played before
    }
    return false;
}

void Player::_draw() {
    // The counter runs on from frame to frame, so only the difference belongs to this drawing.
    // Divided by the area of the screen, 2 means that each pixel was drawn twice on average.
    const long drawn = FrameTrace::getPixelCount();
    mProgram->getViewController().draw();
    const Vector2 view = screenMetrics().size;
    mMostDrawn = std::max(mMostDrawn, double(FrameTrace::getPixelCount() - drawn) / double(view.x * view.y));
    if (const GLenum error = glGetError(); error != GL_NO_ERROR) {
        std::ostringstream text;
        text << "OpenGL error " << std::hex << error << " on screen " << getState()["screens"].print();
        throw Failure(text.str());
    }
}

void Player::hear(const std::string& path) {
    // Made at the first call only; until then, frame() doesn't listen.
    if (!mEar)
        mEar = std::make_unique<Ear>();
    mEar->writeTo(path);
}

void Player::step(double seconds) {
    // Rounds to whole frames: at 60 per second, 0.05 seconds are 3 frames, and 0.005 seconds are
    // none.
    for (long frames = std::lround(seconds * mFrameRate); frames > 0; --frames)
        frame();
}

void Player::stepInWholeFrames(double seconds) {
    for (long frames = std::lround(seconds * mFrameRate); frames > 0; --frames) {
        frame();
        // Takes the same moment twice: first with what FrameTrace remembers of earlier drawings,
        // then after it has forgotten everything. Both pictures must be equal, or the first
        // depended on something outdated.
        const Host::Picture parts = look();
        FrameTrace::forget();
        const Host::Picture whole = look();
        const auto [first, other] =
            std::mismatch(whole.pixels.begin(), whole.pixels.end(), parts.pixels.begin());
        if (first == whole.pixels.end())
            continue;
        // A pixel takes 4 entries. In a picture 640 wide, entry 4810 belongs to pixel 1202, which
        // is at 562, 1.
        const int pixel = int(first - whole.pixels.begin()) / 4;
        parts.savePng("parts.png");
        whole.savePng("whole.png");
        throw Failure("the frame differs at " + std::to_string(pixel % whole.width) + ", " +
                      std::to_string(pixel / whole.width) + ": see parts.png and whole.png");
    }
}

void Player::waitFor(int screen, double patience) {
    const auto isThere = [screen] {
        const GameScreen* top = ScreenManager::peekTop();
        return top && top->getScreenId() == screen && !ScreenManager::isTransitionActive();
    };
    // Looks before it plays a frame. So nothing is played if the screen is already there, and a
    // patience of 0 only tests for it.
    for (long frames = std::lround(patience * mFrameRate); !isThere(); --frames) {
        if (frames <= 0)
            throw Failure("the screens are " + getState()["screens"].print());
        frame();
    }
}

void Player::touch(Host::Event::Kind kind, int finger, Vector2 place) {
    // mFingers holds the last place of each finger that is down, so that liftFingers() can raise
    // it there.
    if (kind == Host::Event::TouchUp)
        mFingers.erase(finger);
    else
        mFingers[finger] = place;
    mProgram->handle({kind, finger, place.x, place.y});
}

void Player::liftFingers() {
    // exchange() empties the list, so that a second call doesn't raise the same fingers again.
    for (const auto& [finger, place] : std::exchange(mFingers, {}))
        mProgram->handle({Host::Event::TouchUp, finger, place.x, place.y});
}

void Player::leave() {
    // Comes first, so that no finger is still down when the game loses the focus.
    liftFingers();
    mProgram->handle({Host::Event::FocusLost});
}

void Player::tap(Vector2 place) { tapTogether({place}); }

void Player::tapTogether(const std::vector<Vector2>& places) {
    constexpr double kPress = 0.05;
    for (std::size_t i = 0; i < places.size(); ++i)
        touch(Host::Event::TouchDown, int(i), places[i]);
    // Between down and up, the game must see the fingers in at least one update. Even at 15 frames
    // per second, 0.05 seconds round up to one.
    step(kPress);
    for (std::size_t i = 0; i < places.size(); ++i)
        touch(Host::Event::TouchUp, int(i), places[i]);
    // Lets the game react to the lifted fingers before the caller looks.
    frame();
}

Vector2 Player::findWidget(int id) const {
    // Goes from the last screen of the stack to the first and stops at the first one that has the
    // widget. If it is hidden there, the search fails instead of going on.
    for (int i = ScreenManager::getStackSize() - 1; i >= 0; --i) {
        WidgetManager* widgets = ScreenManager::getScreenAt(i)->getWidgetManager();
        const Widget* widget = widgets ? widgets->getWidget(id) : nullptr;
        if (!widget)
            continue;
        if (!widget->isVisible())
            throw Failure("widget " + std::to_string(id) + " is hidden");
        // A share of the screen, as for touches: 320, 240 on a screen of 640 by 480 gives 0.5,
        // 0.5.
        return widget->getTouchBounds().centre() / screenMetrics().size;
    }
    throw Failure("no screen has widget " + std::to_string(id));
}

std::vector<Vector2> Player::findButtons() const {
    // Widgets of these types aren't offered as targets; the other types count as buttons.
    static constexpr WidgetType kOnlySeen[] = {WT_LABEL, WT_GROUP, WT_ANIMATION, WT_PROGRESS_BAR,
                                               WT_MOVING_TEXT_BOX};
    std::vector<Vector2> places;
    GameScreen* top = ScreenManager::peekTop();
    if (WidgetManager* widgets = top ? top->getWidgetManager() : nullptr)
        widgets->visitWidgets([&](const Widget& widget) {
            const Vector2 place = widget.getTouchBounds().centre() / screenMetrics().size;
            const bool answers = widget.isVisible() && widget.isEnabled() &&
                                 std::ranges::find(kOnlySeen, widget.getType()) == std::end(kOnlySeen);
            // Widgets may lie outside the screen, where no finger can reach them. Only the centre
            // matters, because that is where callers tap.
            if (answers && place.x >= 0 && place.x <= 1 && place.y >= 0 && place.y <= 1)
                places.push_back(place);
        });
    return places;
}

Host::Picture Player::look() {
    // Draws anew, because frame() leaves out most drawings and the framebuffer may show an older
    // state.
    _draw();
    return mProgram->getViewController().getView().getFramebuffer().read();
}

void Player::shoot(const std::string& path) {
    const Host::Picture picture = look();
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    // A plain file name has no parent folder that could be created.
    if (!folder.empty())
        std::filesystem::create_directories(folder);
    if (!picture.savePng(path))
        throw Failure("can't write " + path);
}

double Player::getTime() const { return mTime; }

// to_chars() writes the shortest text that reads back as the same float: 0.1f gives 0.1, whereas a
// conversion to double would give 0.10000000149011612. If parse() refuses the text, the result is
// an empty value.
PellValue exactly(float value) {
    char text[32];
    return PellValue::parse({text, std::to_chars(text, text + sizeof text, value).ptr}).value_or(PellValue());
}

PellValue Player::getState() {
    PellValue::List screens;
    for (int i = 0; i < ScreenManager::getStackSize(); ++i)
        screens.push_back(ScreenManager::getScreenAt(i)->getScreenId());
    // Null unless the game's screen is on the stack and is a played level. Then the report is an
    // empty one, and the fields of addLevel() are missing.
    const auto* level =
        dynamic_cast<Fluvo::PlayedLevel*>(ScreenManager::getScreenWithName(Fluvo::kScreenGame));
    const Fluvo::TestReport report = level ? level->getReport() : Fluvo::TestReport();
    const Tessaro::SoundManager& sounds = *Tessaro::SoundManager::getInstancePtr();
    PellFields state = {{"time", getTime()},
                        {"steps", report.steps},
                        {"screens", screens},
                        {"ends", getEnds()},
                        {"ads", getAds()},
                        {"banner", mProgram->getViewController().getAds().getBannerHeight()},
                        {"quality", Fluvo::GraphicsQuality::get()},
                        {"tune", sounds.isMusicPaused() ? -1 : sounds.getMusicGroup()}};
    // There may be no tables yet, for example early in the start. Then "progress", "bag" and
    // "settings" are missing, so tests can't rely on them at every moment.
    if (Fluvo::DataTableManager* tables = Fluvo::DataTableManager::getInstance()) {
        state["progress"] = getProgress(*tables);
        state["bag"] = getBag();
        state["settings"] = PellFields{{"language", TextManager::getCurrentLanguageCode()},
                                       {"music", Fluvo::GameSettings::isMusicOn()},
                                       {"sound", Fluvo::GameSettings::areSoundEffectsOn()},
                                       {"nickname", Fluvo::GameSettings::getPlayerText("NickName")}};
    }
    if (level)
        addLevel(state, report);
    if (const auto* layout = dynamic_cast<LayoutScreen*>(ScreenManager::getScreenWithName(LayoutScreen::kId)))
        state["widgets"] = layout->getReports();
    return state;
}
