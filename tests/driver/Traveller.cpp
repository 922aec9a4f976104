/*
 * Brings a simulated player from whatever screen is open to a given level, then plays that level
 * from a plan file. enter() looks at the top screen about four times a second and, once a screen
 * has stayed for five seconds, lets answer() tap on it, until the level is being played. win()
 * builds a list of attempts and hands them to tryOnce(); after a loss, or a win with too few
 * ducks, tryAgain() and enter() set up the next one. Where to go is decided from the current
 * screens and the saved progress, not from a remembered route. Dead ends are thrown as Failure.
 */
#include "tests/driver/Traveller.h"

#include "engine/ui/ScreenManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/play/Screen_Game.h"
#include "game/screens/map/Decorations.h"
#include "game/screens/map/LevelNodes.h"
#include "game/ui/ScreenIds.h"
#include "host/Clock.h"
#include "tests/driver/Plan.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"

#include <cstdio>
#include <filesystem>
#include <sstream>

using namespace Tessaro;
using namespace Fluvo;

namespace {

// Returns 0 both without a screen and during a transition, so callers take 0 as "wait" and don't
// tap on a moving screen.
int topScreen() {
    const GameScreen* top = ScreenManager::peekTop();
    return top && !ScreenManager::isTransitionActive() ? top->getScreenId() : 0;
}

// True means that the tap was made, not that it had an effect. A Failure from the search or the
// tap becomes false, so callers can try one widget after another.
bool tapIfShown(Player& player, int widget) {
    try {
        const Vector2 place = player.findWidget(widget);
        // A widget can exist outside the visible part, such as a level further along the map.
        // chooseOnMap() needs false here to know that it must scroll.
        if (place.x < 0 || place.x > 1 || place.y < 0 || place.y > 1)
            return false;
        player.tap(place);
        return true;
    } catch (const Failure&) {
        return false;
    }
}

void waitForEnergy(Player& player) {
    constexpr double kUntilFull = 3 * 60 * 60;
    std::printf("  waits for energy\n");
    // The clock jumps by 3 * 60 * 60 = 10800 seconds without frames; the second of play after it
    // lets the game notice.
    Host::Clock::advance(kUntilFull);
    player.step(1);
}

void skipFilm(Player& player) {
    player.tap({0.5f, 0.5f});   // the first tap only shows how to skip
    player.step(0.4);
    player.tap({0.5f, 0.5f});
}

// Taps the level on the map, or the sign to the next location. If it isn't on the screen, scrolls the map.
void chooseOnMap(Player& player, const LevelPlacementRecord& level) {
    const bool isHere = GameSettings::playerPlace().location == level.location;
    // The lock matters just at the level's own location. From elsewhere, the sign is tapped first,
    // and a later call checks the lock on the new map.
    if (isHere && !GameSettings::isLevelUnlocked(level.id))
        throw Failure(level.id + " is locked, with " +
                      std::to_string(DataTableManager::getInstance()->getTotalDucksCollected()) + " ducks");
    // levelOrder counts from 1: the first level has kFirstId itself, the third kFirstId + 2 *
    // kIdsPerNode.
    const int basin = LevelNodes::kFirstId + LevelNodes::kIdsPerNode * (level.levelOrder - 1);
    if (tapIfShown(player, isHere ? basin : Decorations::kNextLocation))
        return;
    // Drags the map left by half a screen and taps nothing. If the map stays open, enter() calls
    // again after its reading time and the search is repeated.
    std::istringstream scroll("stroke 0.3  0.8 0.5  0.3 0.5");
    playScript(player, scroll, "the map");
}

// These screens appear between any two levels.
bool isEveryday(int screen) {
    return screen == kScreenLevelResults || screen == kScreenLevelPopup || screen == kScreenPreLevelPowerUps;
}

void glance(Player& player) {
    std::istringstream script("glance");
    playScript(player, script, "a glance");
}

// Does what most players do on the current screen.
void answer(Player& player, const LevelPlacementRecord& level) {
    struct Button {
        int screen;
        std::initializer_list<int> widgets;   // the first visible one is tapped
    };
    // The order of the widgets is a preference: on the results, 50 is tapped if 53 isn't visible.
    static const Button kButtons[] = {
        {kScreenMainMenu, {6}},
        {kScreenLevelPopup, {11, 23}},
        {kScreenPreLevelPowerUps, {25, 33, 41, 16}},
        {kScreenLevelResults, {53, 50}},
        {kScreenSimplePopup, {102, 103}},
        {kScreenDialogue, {300, 320}},
    };
    const int screen = topScreen();
    if (screen == kScreenLocationMap)
        return chooseOnMap(player, level);
    if (screen == kScreenVideo)
        return skipFilm(player);
    // This has to come before the table, or else the level popup's button would be tapped with no
    // energy left.
    const bool isEmpty = GameSettings::energySystem().isEmpty();
    if (screen == kScreenEnergy || (screen == kScreenLevelPopup && isEmpty))
        return waitForEnergy(player);
    if (screen == kScreenGateLockedPopup)
        throw Failure("a gate is closed, with " +
                      std::to_string(DataTableManager::getInstance()->getTotalDucksCollected()) + " ducks");
    for (const Button& button : kButtons)
        if (button.screen == screen) {
            for (int widget : button.widgets)
                if (tapIfShown(player, widget))
                    return;
            // A listed screen that shows none of its widgets is left alone, without the back key;
            // enter() asks again later.
            return;
        }
    constexpr int kMainButton = 6;
    if (!tapIfShown(player, kMainButton))
        player.handle({Host::Event::Back});
}

bool isPlaying(const std::string& levelID) {
    const Screen_Game* game = topScreen() == kScreenGame ? Screen_Game::find() : nullptr;
    if (!game || game->getReport().phase != "playing")
        return false;
    // enter() doesn't tap while the game screen is on top, so another level would use up its whole
    // patience. Throwing names the wrong level at once.
    if (game->getChoice().id != levelID)
        throw Failure("this is " + game->getChoice().id);
    return true;
}

// After some tries, a level waits in the dark until the player taps the button for hints.
void takeGift(Player& player, const std::string& levelID) {
    if (!tapIfShown(player, HeadsUpDisplay::kSpotlight))
        return;
    tapIfShown(player, HeadsUpDisplay::kHintButton);
    player.step(1);
    // Whatever the button opened, this returns when the level is in its playing phase again, so
    // the strokes don't start too early.
    Traveller::enter(player, levelID);
}

// It isn't derived from Failure, so that handlers of Failure such as the one in tapIfShown() let
// it pass.
struct Left {};   // thrown when another screen covers the level

// Returns whether the level was won.
bool tryOnce(Player& player, const std::vector<std::string>& lines, const std::string& name) {
    // Play goes on this long after the last line, because the win can come well after the last
    // stroke. Left cuts the wait short.
    constexpr double kPatience = 45;
    std::stringstream script;
    for (const std::string& line : lines)
        script << line << '\n';
    player.onFrame = [] {
        if (const GameScreen* top = ScreenManager::peekTop(); top && top->getScreenId() != kScreenGame)
            throw Left();
    };
    bool isPlayed = true;
    try {
        isPlayed = playScript(player, script, name);
        player.step(kPatience);
    } catch (const Left&) {
    }
    // Must be reset before any further step: outside the try block, nothing here would catch Left.
    player.onFrame = nullptr;
    if (!isPlayed)
        throw Failure("its strokes can't be played");
    // Gives a transition up to 10 * 0.5 = 5 seconds to end before the results are looked for.
    for (int i = 0; i < 10 && !topScreen(); ++i)
        player.step(0.5);
    // Searches the whole stack, since a popup may already cover the results.
    return ScreenManager::getScreenWithName(kScreenLevelResults) != nullptr;
}

// Whether the player has two ducks of three, on average over all levels won.
bool hasDucksEnough() {
    int ducks = 0;
    for (DataTableRow* row : DataTableManager::getInstance()->getCompletedLevelProgressRows())
        if (const auto level = GameSettings::findLevel(row->getKey().asString()))
            ducks += level->ducksPossible * 2 / 3;
    return DataTableManager::getInstance()->getTotalDucksCollected() >= ducks;
}

// The attempts of a player who doesn't see the whole plan at once: first the tempting mistakes, then the plan
// without one of its strokes.
std::vector<std::vector<std::string>> carelessTries(const Plan& plan) {
    std::vector<std::vector<std::string>> tries;
    for (const Strokes& mistake : plan.mistakes)
        tries.push_back(mistake.lines);
    // Leaves out the last stroke first. From "stroke A, step 1, stroke B" come "stroke A, step 1"
    // and then "step 1, stroke B"; other lines stay, so the pauses are kept.
    for (std::size_t i = plan.lines.size(); i-- > 0;)
        if (plan.lines[i].starts_with("stroke")) {
            tries.push_back(plan.lines);
            tries.back().erase(tries.back().begin() + long(i));
        }
    return tries;
}

// Starts the level again. If its results are open, closes all popups above them first.
void tryAgain(Player& player) {
    constexpr int kRetryButton = 210, kAgain = 50, kAgainWide = 58, kMostNews = 8;
    constexpr double kReading = 5;
    if (topScreen() == kScreenGame)
        tapIfShown(player, kRetryButton);
    if (!ScreenManager::getScreenWithName(kScreenLevelResults))
        return;   // a lost level begins again on its own
    for (int i = 0; i < kMostNews; ++i) {
        const int screen = topScreen();
        player.step(kReading);
        // If the screen changed while it was read, or a transition was running, nothing is
        // pressed, and the next round looks again. This uses up one of the eight rounds too.
        if (topScreen() != screen || !screen)
            continue;
        if (screen != kScreenLevelResults)
            player.handle({Host::Event::Back});
        else if (tapIfShown(player, kAgain) || tapIfShown(player, kAgainWide))
            return;
    }
    throw Failure("no way to another try, the screens are " + player.getState()["screens"].print());
}

}

void Traveller::enter(Player& player, const std::string& levelID) {
    constexpr double kPatience = 240, kLook = 0.25;
    constexpr double kReading = 5;   // seconds on each screen, because popups may open by themselves
    const auto level = GameSettings::findLevel(levelID);
    if (!level)
        throw Failure("there is no level " + levelID);
    const double end = player.getTime() + kPatience;
    double since = player.getTime();
    for (int seen = 0; !isPlaying(levelID); player.step(kLook)) {
        if (player.getTime() > end)
            throw Failure("no way to " + levelID + ", the screens are " +
                          player.getState()["screens"].print());
        const int screen = topScreen();
        // A transition counts as a change as well, because topScreen() is 0 then. The reading time
        // thus starts again when a screen comes back.
        if (screen != seen) {
            seen = screen;
            since = player.getTime();
        } else if (screen && screen != kScreenGame && player.getTime() - since > kReading) {
            std::printf("  %d", screen);
            // Without this, an unchanged screen would be tapped again at the next look instead of
            // after another five seconds.
            since = player.getTime();
            if (!isEveryday(screen))
                glance(player);
            answer(player, *level);
        }
    }
    std::puts("");
}

void Traveller::win(Player& player, const std::string& plans, bool isCareless) {
    const Screen_Game* game = Screen_Game::find();
    const auto level = game ? GameSettings::findLevel(game->getChoice().id) : std::nullopt;
    if (!level)
        throw Failure("no level is played");
    const std::string name = std::filesystem::path(level->fileName).filename();
    const Plan plan = Plan::read(plans + "/" + name + ".plan");
    std::vector<std::vector<std::string>> tries;
    if (isCareless)
        tries = carelessTries(plan);
    constexpr std::size_t kMostCarelessTries = 4, kMostTries = 3;
    // At most 4 careless attempts come before 3 with the full plan, so 6 careless ones make 4 + 3
    // = 7 in all. A careful player has just the 3.
    tries.resize(std::min(tries.size(), kMostCarelessTries));
    tries.insert(tries.end(), kMostTries, plan.lines);
    for (std::size_t i = 0; i < tries.size(); ++i) {
        player.step(1);
        takeGift(player, level->id);
        const bool isWon = tryOnce(player, tries[i], name);
        // A win that leaves the total below hasDucksEnough() is played again, as later gates may
        // need the ducks. The last attempt accepts any win.
        if (isWon && (hasDucksEnough() || i + 1 == tries.size())) {
            std::printf("%s: %d of %d ducks at try %d, %d in all, energy %d\n", name.c_str(),
                        GameSettings::getLevelDucksCollected(level->id), level->ducksPossible, int(i) + 1,
                        DataTableManager::getInstance()->getTotalDucksCollected(),
                        int(GameSettings::energySystem().getEnergy()));
            std::fflush(stdout);
            return;
        }
        tryAgain(player);
        player.step(1);
        enter(player, level->id);
    }
    throw Failure(name + " isn't won as planned");
}
