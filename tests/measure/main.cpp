/*
 * Checks levels by playing them in several ways and comparing each trial with a promise. main()
 * reads the options and plans, then for each plan either writes hints, scribbles, or runs a
 * Measure. A Measure plays the plan's own strokes first, then changed copies of them, the known
 * mistakes, the thoughtless players and the hint. Each of these goes through _try(), which prints
 * one line and remembers whether a promise was broken. One Player is shared by all plans and
 * begins anew between them. The exit code is 0 only if no promise was broken without a known
 * exception.
 */
#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/render/TextureManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/flow/StartSteps.h"
#include "game/world/loading/LevelFile.h"
#include "game/world/loading/LevelStart.h"
#include "host/Device.h"
#include "tests/driver/Plan.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"
#include "tests/measure/Clumsy.h"
#include "tests/measure/Scribbles.h"
#include "tests/measure/Thoughtless.h"
#include "tests/measure/Trial.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <functional>
#include <sstream>

namespace {

constexpr const char* kUsage =
    "measure [--seeds COUNT | --scribbles COUNT | --hints] LEVEL.plan...\n"
    "Plays levels by their plans, with a clumsy finger, with long pauses, by the hint, with tempting "
    "mistakes, and as players do who don't think.\n"
    "Prints the result for each player, and fails if a level breaks a promise.\n"
    "--scribbles only tries random strokes, and prints how many attempts win.\n"
    "--hints plays LEVEL.hint, or the plan if there is none, and writes its strokes as the level's hint.\n";

// What must be true of every attempt by one kind of player.
struct Promise {
    // Printed after BROKEN, so it says what should have been true.
    const char* text;
    // A plain function pointer, which keeps the promises constexpr; their lambdas can't capture
    // anything.
    bool (*isKept)(const Trial& trial);
};
constexpr Promise kWins = {"wins, and the friend never worries",
                           [](const Trial& trial) { return trial.end == Trial::Won && !trial.wasWorried; }};
// Includes kWins, so a change there also changes this promise.
constexpr Promise kAllDucks = {"wins with all ducks, and the friend never worries", [](const Trial& trial) {
                                   return kWins.isKept(trial) && trial.ducks == trial.ducksThere;
                               }};
constexpr Promise kWinsNothing = {"wins nothing", [](const Trial& trial) { return trial.end != Trial::Won; }};
// Not winning isn't enough: no duck may be lost, and the game must not have doubted at any look
// that the level can be won.
constexpr Promise kHarmless = {"changes nothing, and the level can still be won", [](const Trial& trial) {
                                   return trial.end != Trial::Won && trial.ducksLost == 0 &&
                                          !trial.isDoubtful;
                               }};
// Says nothing about how the attempt ends.
constexpr Promise kUnnoticed = {"nobody worries or says anything",
                                [](const Trial& trial) { return !trial.wasWorried && trial.remark.empty(); }};
constexpr Promise kOneDuck = {"doesn't win, or with one duck at most",
                              [](const Trial& trial) { return trial.end != Trial::Won || trial.ducks <= 1; }};
constexpr Promise kMissesDucks = {"doesn't win, or not with all ducks", [](const Trial& trial) {
                                      return trial.end != Trial::Won || trial.ducks < trial.ducksThere;
                                  }};

// True if the level has a clock, or scrolls.
bool isHurried(const Launch::Level& level) { return level.kind == "expert" || level.kind == "duckrush"; }

// The same strokes, by a player who thinks between them. How long depends on the seed.
std::vector<std::string> withPauses(const std::vector<std::string>& lines, int seed) {
    // Seed 1 waits 20 seconds, seed 2 waits 40, and seed 3 waits 10.
    constexpr int kSeconds[] = {10, 20, 40};
    const std::string pause = "step " + std::to_string(kSeconds[seed % 3]);
    std::vector<std::string> result;
    for (const std::string& line : lines) {
        result.push_back(line);
        // These commands end a touch. After "down" or "move" the finger is still on the screen,
        // and a pause there would change the stroke.
        if (line.starts_with("stroke") || line.starts_with("tap") || line.starts_with("up"))
            result.push_back(pause);
    }
    return result;
}

// These kinds are played with the settings of the plan, not looked up by asInGame().
bool isVersion(const Launch::Level& level) { return level.kind == "expert" || level.kind == "mystery"; }

// If the level is in the game's tables, returns it with the settings that it has there.
Launch::Level findInGame(const Launch::Level& level) {
    Fluvo::StartSteps::runAll();
    // The kind can itself be the name of a level, as with challenges; then the name is enough.
    if (Fluvo::GameSettings::levelExists(level.kind))
        return {level.kind};
    const std::string id = Launch::findByFile(level.name.substr(0, level.name.rfind("_Myst")));
    // A version keeps its kind, and any other kind becomes "normal". If no id is found, the level
    // stays as the plan gives it.
    if (!id.empty())
        return {id, level.character, isVersion(level) ? level.kind : "normal"};
    return level;
}

Launch::Level asInGame(const Launch::Level& level) { return isVersion(level) ? level : findInGame(level); }

// Some challenges are lost if a duck wakes up.
bool letsDucksSleep(const Plan& plan) {
    Fluvo::LevelStart start;
    // The rules are read as those of the challenge that the plan names, since the counts can
    // depend on it.
    start.type = Fluvo::kChallengeLevel;
    start.id = plan.level.kind;
    const auto counts = Fluvo::LevelFile::read(plan.level.name + ".xml", start).rules.duckCounts;
    // A count of 0 among the allowed ones means that the level can be won with no duck. Then all
    // ducks can't be asked for.
    return std::ranges::find(counts, 0) != counts.end();
}

// The strokes must win before anything is recorded, so a failed attempt doesn't replace a hint.
// The "record" command comes right after the attempt, with the same player, and gets the level's
// folder as its argument.
void writeHints(Player& player, const Plan& plan) {
    const Trial trial = Trial::play(player, asInGame(plan.level), plan.hintLines, 1);
    if (trial.end != Trial::Won)
        throw Failure(plan.level.name + " isn't won by these strokes");
    std::istringstream record("record " + std::filesystem::path(plan.level.name).parent_path().string());
    if (!playScript(player, record, plan.level.name))
        throw Failure("the hints can't be written");
}

class Measure {
public:
    // Keeps references to the player and the plan, which must outlive it.
    Measure(Player& player, const Plan& plan, int seeds)
        : mPlayer(player), mPlan(plan), mLevel(asInGame(plan.level)), mSeeds(seeds) {}

    bool run() {
        const std::filesystem::path folder = std::filesystem::path(mPlan.level.name).parent_path();
        // Lets the game find the files that lie next to the level.
        Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(folder, 100);
        const Promise& best = letsDucksSleep(mPlan) ? kWins : kAllDucks;
        // Set for each plan, and cleared by _try() after the first trial. So only the plan's own
        // strokes with seed 1 are played with it.
        mPlayer.drawsNew = true;
        _try({"plan", mPlan.lines}, best);
        // The seed sets both the errors of the finger and the randomness of the game.
        _try("clumsy", kWins, mLevel, [this](int seed) { return clumsy(mPlan.lines, std::uint64_t(seed)); });
        // Long pauses would lose against a clock or a moving screen, so hurried levels are left
        // out.
        if (!isHurried(mPlan.level))
            _try("thinks", best, mLevel, [this](int seed) { return withPauses(mPlan.lines, seed); });
        if (mPlan.isOfChallenge)
            _try({"old way", mPlan.everydayLines}, kWinsNothing);
        // In a challenge a mistake must not win at all; elsewhere it may win, but must miss a
        // duck.
        for (const Strokes& mistake : mPlan.mistakes)
            _try(mistake, mPlan.isOfChallenge ? kWinsNothing : kMissesDucks);
        for (const Strokes& thoughtless : thoughtlessPlayers(mPlan.level))
            _try(thoughtless, thoughtless.lines.empty()         ? kHarmless
                              : thoughtless.name == "scratches" ? kUnnoticed
                                                                : kOneDuck);
        _followHint();
        return mIsKept;
    }

private:
    // Follows the hint at a usual pace. With more than one seed, also at others.
    void _followHint() {
        std::vector<Strokes> paces = {{"hint", {"follow 1.5 1"}}};
        if (mSeeds > 1)
            paces.insert(paces.end(), {{"quick hint", {"follow 1 0.5"}}, {"slow hint", {"follow 2.5 2.5"}}});
        // Waits 20 seconds where the usual pace has 1, which a hurried level doesn't allow.
        if (mSeeds > 1 && !isHurried(mPlan.level))
            paces.push_back({"idle hint", {"follow 1 20"}});
        // Unlike mLevel, this also looks up expert and mystery versions, so that they are played
        // under the id that the game knows.
        const Launch::Level level = findInGame(mPlan.level);
        for (const Strokes& pace : paces)
            _try(pace, kWins, level);
    }

    void _try(const Strokes& strokes, const Promise& promise) { _try(strokes, promise, mLevel); }
    void _try(const Strokes& strokes, const Promise& promise, const Launch::Level& level) {
        // The lambda holds a reference, which is enough because it is only called before _try()
        // returns.
        _try(strokes.name, promise, level, [&strokes](int) { return strokes.lines; });
    }

    // Plays once for each seed. `linesFor` returns what the player does.
    void _try(const std::string& name, const Promise& promise, const Launch::Level& level,
              const std::function<std::vector<std::string>(int seed)>& linesFor) {
        std::printf("  %-18s", name.c_str());
        bool isKept = true;
        // Goes on after a broken promise, so the line shows the result for each seed.
        for (int seed = 1; seed <= mSeeds; ++seed) {
            const Trial trial = Trial::play(mPlayer, level, linesFor(seed), std::uint64_t(seed));
            mPlayer.drawsNew = false;   // drawing each level once is enough
            // The trial has been played by now; && only skips the check, not the attempt.
            isKept = isKept && promise.isKept(trial);
            std::printf(" %-12s", trial.print().c_str());
        }
        // Exceptions are matched by the exact name of the player, so renaming one here also means
        // changing the plans.
        const auto exception = std::find_if(mPlan.exceptions.begin(), mPlan.exceptions.end(),
                                            [&name](const auto& known) { return known.player == name; });
        const bool isKnown = exception != mPlan.exceptions.end();
        // A known exception prints its reason and doesn't fail the run. If the promise is kept
        // after all, nothing is printed about it.
        if (!isKept && isKnown)
            std::printf(" (%s)", exception->why.c_str());
        else if (!isKept)
            std::printf(" BROKEN: %s", promise.text);
        std::puts("");
        // Shows the line at once even if the output goes to a file, as the next player can take
        // long.
        std::fflush(stdout);
        mIsKept = mIsKept && (isKept || isKnown);
    }

    Player& mPlayer;
    const Plan& mPlan;
    const Launch::Level mLevel;
    const int mSeeds;
    bool mIsKept = true;
};

}

int main(int count, char** words) {
    Host::Device::keepFreedMemory();
    // The last 0 leaves a value that the caller has set.
    setenv("LP_NUM_THREADS", "0", 0);   // OpenGL draws on one core, because many levels are tried at once
    int seeds = 1, scribbles = 0;
    bool withHints = false;
    std::vector<std::string> plans;
    // An option that lacks its number, as in a final "--seeds", falls through to the last branch
    // and prints the usage. atoi() turns a word into 0, which is refused for seeds and means no
    // scribbles for the other.
    for (int i = 1; i < count; ++i)
        if (!std::strcmp(words[i], "--seeds") && i + 1 < count)
            seeds = std::atoi(words[++i]);
        else if (!std::strcmp(words[i], "--scribbles") && i + 1 < count)
            scribbles = std::atoi(words[++i]);
        else if (!std::strcmp(words[i], "--hints"))
            withHints = true;
        else if (words[i][0] != '-')
            plans.push_back(words[i]);
        else
            return std::fputs(kUsage, stderr), 1;
    if (plans.empty() || seeds < 1)
        return std::fputs(kUsage, stderr), 1;

    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn);
    Tessaro::TextureManager::getManager()->setAhead(false);
    try {
        Player player;
        // Below, run() stands before the &&, so the later plans are still played after one has
        // failed.
        bool isKept = true;
        for (const std::string& path : plans) {
            if (path != plans.front())
                player.beginAnew();
            const Plan plan = Plan::read(path);
            std::puts(path.c_str());
            // Hints come first: with both options, the scribbles are ignored.
            if (withHints)
                writeHints(player, plan);
            else if (scribbles > 0)
                scribble(player, asInGame(plan.level), scribbles);
            else
                isKept = Measure(player, plan, seeds).run() && isKept;
        }
        // Writing hints and scribbling leave isKept true, so they fail only by an exception. That
        // ends the whole run, and the plans after it aren't played.
        return isKept ? 0 : 1;
    } catch (const std::exception& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}
