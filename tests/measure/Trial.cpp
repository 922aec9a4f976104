/*
 * Plays one attempt and gathers its result while it runs. Trial::play() clears the screens, seeds
 * the player, opens the level and runs the script, while an Onlooker hooked to the player's frames
 * copies the level's report into the trial. As soon as the outcome is settled, the Onlooker throws
 * Over from inside a frame, which leaves the script or the wait at once. If that doesn't happen,
 * the attempt ends when the time after the last stroke is up.
 */
#include "tests/measure/Trial.h"

#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/play/TestReport.h"
#include "game/ui/ScreenIds.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"

#include <cstdio>
#include <sstream>

namespace {

constexpr double kLook = 0.25;     // seconds between two looks at the level
constexpr double kPatience = 45;   // seconds after the last stroke
constexpr double kStillness = 8;   // seconds; if nothing moves for longer, the attempt ends as open

// Not derived from std::exception, so that a handler for errors doesn't take it for one.
struct Over {};

// Watches an attempt, and ends it when nothing more can happen.
class Onlooker {
public:
    // The hook keeps `this`, so the object must stay in place while it is hooked.
    Onlooker(Player& player, Trial& trial) : mPlayer(player), mTrial(trial), mStart(player.getTime()) {
        player.onFrame = [this] { _look(); };
    }
    // Runs also when Over or a Failure is thrown, so the player never calls an Onlooker that is
    // gone.
    ~Onlooker() { mPlayer.onFrame = nullptr; }

    // Rest counts only from here on. A plan may pause for longer than kStillness between its
    // strokes without being cut off.
    void waitForEnd() {
        mMoved = mPlayer.getTime();
        mMayRest = true;
        mPlayer.step(kPatience);
    }

private:
    void _look() {
        const double now = mPlayer.getTime();
        if (now < mNextLook)
            return;
        mNextLook = now + kLook;
        const auto* level = dynamic_cast<const Fluvo::PlayedLevel*>(Tessaro::ScreenManager::peekTop());
        if (!level)
            throw Over();   // the results are open, so no more ducks count
        const Fluvo::TestReport report = level->getReport();
        // The time stops at the look that first sees a win or loss, though ducks are still counted
        // after a win.
        if (mTrial.end == Trial::Open)
            mTrial.seconds = now - mStart;
        mTrial.ducks = report.ducks;
        mTrial.ducksThere = report.ducksThere;
        mTrial.ducksLost = report.ducksLost;
        mTrial.loss = report.loss;
        // Stays true once it was true, even if the outlook improves later.
        mTrial.isDoubtful = mTrial.isDoubtful || report.outlook != "winnable";
        mTrial.wasWorried = mTrial.wasWorried || report.isWorried;
        if (!report.remark.empty())
            mTrial.remark = report.remark;
        if (report.isWorried && report.worry.empty())
            throw Failure("the friend worries, but doesn't say why");
        if (report.failed)
            mTrial.end = Trial::Lost;
        else if (report.won)
            mTrial.end = Trial::Won;
        // A win goes on as long as ducks are missing, since they can still arrive until the
        // results open.
        if (report.failed || (report.won && report.ducks == report.ducksThere))
            throw Over();
        if (!_isStill(report))
            mMoved = now;
        else if (mMayRest && mTrial.end == Trial::Open && now - mMoved > kStillness)
            throw Over();
    }

    // Compares with the last look that saw a movement, not with the last look. So slow flow adds
    // up: a mean that drifts 0.04 for each look passes 0.1 at the third one.
    bool _isStill(const Fluvo::TestReport& report) {
        constexpr float kNear = 0.1f;
        bool isStill = report.ducks == mLast.ducks && report.soil == mLast.soil;
        for (std::size_t i = 0; i < report.fluids.size(); ++i)
            isStill = isStill && report.fluids[i].particles == mLast.fluids[i].particles &&
                      distance(report.fluids[i].mean, mLast.fluids[i].mean) < kNear;
        if (!isStill)
            mLast = report;
        return isStill;
    }

    Player& mPlayer;
    Trial& mTrial;
    const double mStart;
    double mNextLook = 0, mMoved = 0;
    bool mMayRest = false;
    Fluvo::TestReport mLast;
};

}

Trial Trial::play(Player& player, const Launch::Level& level, const std::vector<std::string>& lines,
                  std::uint64_t seed) {
    Tessaro::ScreenManager::popAllScreens();   // otherwise the results of the last attempt could still open
    Tessaro::ScreenManager::commitScreenChanges();
    player.seed(seed);
    Launch::playLevel(player, level, false);
    player.step(1);
    std::stringstream script;
    for (const std::string& line : lines)
        script << line << '\n';
    // Outside the try block, so that what the Onlooker wrote survives the throw.
    Trial trial;
    try {
        Onlooker onlooker(player, trial);
        if (!playScript(player, script, level.name))
            throw Failure("its strokes can't be played");
        onlooker.waitForEnd();
    } catch (const Over&) {
    }
    return trial;
}

std::string Trial::print() const {
    // In the order of Trial::End, which is the index.
    const char* const kEnds[] = {"open", "lost", "won"};
    char text[64];
    std::snprintf(text, sizeof text, "%s %dd %.0fs %s", kEnds[end], ducks, seconds, loss.c_str());
    return text;
}
