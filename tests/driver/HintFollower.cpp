/*
 * Turns the strokes of a level's hint into touches. followHint() reads the strokes and shifts each
 * a little. Follower waits until a stroke can be drawn, then sends one touch per frame while the
 * game runs on. The player drives the game's time, so all waiting happens through it.
 */
#include "tests/driver/HintFollower.h"

#include "engine/core/Random.h"
#include "engine/core/ScreenMetrics.h"
#include "game/play/Screen_Game.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/LevelRules.h"
#include "tests/driver/Player.h"

#include <algorithm>
#include <cmath>

using Tessaro::Vector2;

namespace {

class Follower {
public:
    Follower(Player& player, const Fluvo::Stage& stage) : mPlayer(player), mStage(stage) {}

    // The stroke needs at least one touch, since last is the size minus one.
    void draw(const Fluvo::Stroke& stroke, Vector2 off, double seconds) {
        constexpr double kPatience = 20, kLook = 0.25;
        const std::size_t last = stroke.touches.size() - 1;
        const double look = last == 0 ? seconds : 0;   // how long a tap's target must have been there
        double ready = 0;
        // Once the target disappears, the count starts again. For a tap with 0.5 seconds, ready
        // goes 0.25, 0.5, 0.75, so the target stayed during two steps. A longer stroke starts at
        // the first good look. After 20 seconds it is drawn anyway.
        for (double waited = 0; waited < kPatience && ready <= look; waited += kLook) {
            ready = _isReady(stroke) ? ready + kLook : 0;
            if (ready <= look)
                mPlayer.step(kLook);
        }
        const long frames = last > 0 ? std::lround(seconds * _getEffort(stroke) * 60) : 1;
        const auto place = [&](long frame) {   // the level may scroll under the finger
            // Spreads the frames over the recorded touches: with last = 8 and 30 frames, frame 15
            // takes touch 4 and frame 30 the last one.
            return _see(stroke.touches[last * std::size_t(frame) / std::size_t(frames)]) + off;
        };
        mPlayer.touch(Host::Event::TouchDown, 0, place(0));
        for (long i = 1; i <= frames; ++i) {
            mPlayer.frame();
            mPlayer.touch(Host::Event::TouchMoved, 0, place(i));
        }
        mPlayer.touch(Host::Event::TouchUp, 0, place(frames));
    }

private:
    Vector2 _see(const Fluvo::Stroke::Touch& touch) const {
        return mStage.camera.camera().worldToScreen(touch.position) / Tessaro::screenMetrics().size;
    }

    bool _isReady(const Fluvo::Stroke& stroke) const {
        if (!mStage.world)
            return false;   // the level was won before the last stroke
        const bool isTap = stroke.touches.size() == 1;
        const bool hasTool = mStage.world->getRules().tool != Fluvo::FingerTool::None;
        // Both ends must be above the lower edge of the screen. A tap also needs something under
        // it, unless the level's rules provide a tool.
        return std::max(_see(stroke.touches.front()).y, _see(stroke.touches.back()).y) < 1 &&
               (!isTap || hasTool || mStage.world->fingers().findAt(stroke.touches.front().position));
    }

    // How many times longer this stroke takes than a usual one.
    static double _getEffort(const Fluvo::Stroke& stroke) {
        constexpr float kUsual = 32;   // units
        constexpr float kMost = 20;    // a damaged hint may lead anywhere
        float length = 0;
        for (std::size_t i = 1; i < stroke.touches.size(); ++i)
            length += distance(stroke.touches[i - 1].position, stroke.touches[i].position);
        // 64 units take twice the usual time, and from 640 units on the factor stays at 20.
        return std::min(std::max(1.0f, length / kUsual), kMost);
    }

    Player& mPlayer;
    const Fluvo::Stage& mStage;
};

}

void followHint(Player& player, double seconds, double pause) {
    constexpr float kOff = 0.007f;   // the largest error, as a part of the screen
    const Fluvo::Screen_Game* game = Fluvo::Screen_Game::find();
    if (!game)
        throw Failure("no level is played");
    const Fluvo::Stage& stage = game->getStage();
    const std::vector<Fluvo::Stroke> strokes = Fluvo::readStrokes(stage.attempt.level().hints());
    if (strokes.empty())
        throw Failure("the level has no hint");
    Follower follower(player, stage);
    // The same seed gives the same errors, so a run can be repeated.
    Tessaro::Random chance(player.getSeed());
    for (const Fluvo::Stroke& stroke : strokes) {
        // The stage belongs to this screen, so it mustn't be used once another has taken its
        // place.
        if (Fluvo::Screen_Game::find() != game)
            return;
        const float right = chance.between(-kOff, kOff), down = chance.between(-kOff, kOff);
        follower.draw(stroke, {right, down}, seconds);
        player.step(pause);
    }
}
