#include "engine/core/Logger.h"
#include "engine/render/TextureManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/flow/StartSteps.h"
#include "host/Device.h"
#include "tests/driver/Plan.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"
#include "tests/measure/Clumsy.h"
#include "tests/measure/Thoughtless.h"
#include "tests/measure/Trial.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <sstream>

namespace {

constexpr const char* kUsage =
    "measure [--seeds COUNT] [--hints] LEVEL.plan...\n"
    "Plays levels by their plans, with a clumsy finger, by the hint, with tempting mistakes, and as "
    "players do who don't think.\n"
    "Prints the result for each player, and fails if a level breaks a promise.\n"
    "--hints plays LEVEL.hint, or the plan if there is none, and writes its strokes as the level's hint.\n";

// What must be true of every attempt by one kind of player.
struct Promise {
    const char* text;
    bool (*isKept)(const Trial& trial);
};
constexpr Promise kAllDucks = {"wins with all ducks", [](const Trial& trial) {
                                   return trial.end == Trial::Won && trial.ducks == trial.ducksThere;
                               }};
constexpr Promise kWins = {"wins", [](const Trial& trial) { return trial.end == Trial::Won; }};
constexpr Promise kWinsNothing = {"wins nothing", [](const Trial& trial) { return trial.end != Trial::Won; }};
constexpr Promise kHarmless = {"wins nothing and spoils no duck", [](const Trial& trial) {
                                   return trial.end != Trial::Won && trial.ducksLost == 0;
                               }};
constexpr Promise kOneDuck = {"doesn't win, or with one duck at most",
                              [](const Trial& trial) { return trial.end != Trial::Won || trial.ducks <= 1; }};
constexpr Promise kMissesDucks = {"doesn't win, or not with all ducks", [](const Trial& trial) {
                                      return trial.end != Trial::Won || trial.ducks < trial.ducksThere;
                                  }};

bool isVersion(const Launch::Level& level) { return level.kind == "expert" || level.kind == "mystery"; }

// If the level is in the game's tables, returns it with the settings that it has there.
Launch::Level findInGame(const Launch::Level& level) {
    Fluvo::StartSteps::runAll();
    if (Fluvo::GameSettings::levelExists(level.kind))
        return {level.kind};
    const std::string id = Launch::findByFile(level.name.substr(0, level.name.rfind("_Myst")));
    if (!id.empty())
        return {id, level.character, isVersion(level) ? level.kind : "normal"};
    return level;
}

Launch::Level asInGame(const Launch::Level& level) { return isVersion(level) ? level : findInGame(level); }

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
    Measure(Player& player, const Plan& plan, int seeds)
        : mPlayer(player), mPlan(plan), mLevel(asInGame(plan.level)), mSeeds(seeds) {}

    bool run() {
        mPlayer.drawsNew = true;
        _try({"plan", mPlan.lines}, mPlan.isOfChallenge ? kWins : kAllDucks);
        _begin("clumsy");
        for (int seed = 1; seed <= mSeeds; ++seed)
            _play(clumsy(mPlan.lines, std::uint64_t(seed)), seed, kWins);
        _end(kWins);
        if (mPlan.isOfChallenge)
            _try({"old way", mPlan.everydayLines}, kWinsNothing);
        for (const Strokes& mistake : mPlan.mistakes)
            _try(mistake, mPlan.isOfChallenge ? kWinsNothing : kMissesDucks);
        for (const Strokes& thoughtless : thoughtlessPlayers(mPlan.level))
            _try(thoughtless, thoughtless.lines.empty() ? kHarmless : kOneDuck);
        _followHint();
        return mIsKept;
    }

private:
    void _try(const Strokes& strokes, const Promise& promise) {
        _begin(strokes.name);
        for (int seed = 1; seed <= mSeeds; ++seed)
            _play(strokes.lines, seed, promise);
        _end(promise);
    }

    // Follows the hint at a usual pace. With more than one seed, also quickly and slowly.
    void _followHint() {
        const Strokes paces[] = {
            {"hint", {"follow 1.5 1"}}, {"quick hint", {"follow 1 0.5"}}, {"slow hint", {"follow 2.5 2.5"}}};
        const Launch::Level level = findInGame(mPlan.level);
        for (const Strokes& pace : paces) {
            _begin(pace.name);
            for (int seed = 1; seed <= mSeeds; ++seed)
                _play(pace.lines, seed, kWins, level);
            _end(kWins);
            if (mSeeds == 1)
                return;
        }
    }

    void _begin(const std::string& name) {
        mName = name;
        mBroken = 0;
        std::printf("  %-18s", name.c_str());
    }
    void _play(const std::vector<std::string>& lines, int seed, const Promise& promise) {
        _play(lines, seed, promise, mLevel);
    }
    void _play(const std::vector<std::string>& lines, int seed, const Promise& promise,
               const Launch::Level& level) {
        const Trial trial = Trial::play(mPlayer, level, lines, std::uint64_t(seed));
        mPlayer.drawsNew = false;   // drawing each level once is enough
        mBroken += !promise.isKept(trial);
        std::printf(" %-12s", trial.print().c_str());
    }
    void _end(const Promise& promise) {
        const auto exception = std::find_if(mPlan.exceptions.begin(), mPlan.exceptions.end(),
                                            [this](const auto& known) { return known.player == mName; });
        const bool isKnown = exception != mPlan.exceptions.end();
        if (mBroken > 0 && isKnown)
            std::printf(" (%s)", exception->why.c_str());
        else if (mBroken > 0)
            std::printf(" BROKEN: %s", promise.text);
        std::puts("");
        std::fflush(stdout);
        mIsKept = mIsKept && (mBroken == 0 || isKnown);
    }

    Player& mPlayer;
    const Plan& mPlan;
    const Launch::Level mLevel;
    const int mSeeds;
    std::string mName;
    int mBroken = 0;
    bool mIsKept = true;
};

}

int main(int count, char** words) {
    Host::Device::keepFreedMemory();
    setenv("LP_NUM_THREADS", "0", 0);   // OpenGL draws on one core, because many levels are tried at once
    int seeds = 1;
    bool withHints = false;
    std::vector<std::string> plans;
    for (int i = 1; i < count; ++i)
        if (!std::strcmp(words[i], "--seeds") && i + 1 < count)
            seeds = std::atoi(words[++i]);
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
        bool isKept = true;
        for (const std::string& path : plans) {
            if (path != plans.front())
                player.beginAnew();
            const Plan plan = Plan::read(path);
            std::puts(path.c_str());
            if (withHints)
                writeHints(player, plan);
            else
                isKept = Measure(player, plan, seeds).run() && isKept;
        }
        return isKept ? 0 : 1;
    } catch (const std::exception& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}
