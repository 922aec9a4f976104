/*
 * Draws a turning, bobbing sign in the world, and stars that spiral out from it. Callers place the
 * sign with hover, drive its end with open and send the stars with scatter. Frames only advance
 * two clocks, from which draw derives each movement. The stars start at the sign's place, so hover
 * has to come before scatter.
 */
#include "game/play/Riddle.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"

#include <utility>

namespace Fluvo {

using Tessaro::cosine;
using Tessaro::kPi;
using Tessaro::sine;
using Tessaro::Vector2;

namespace {

// World units.
constexpr Vector2 kGlow = {11.5f, -11.5f};
constexpr Vector2 kDuck = {7.8f, -7.8f};
constexpr float kStar = 3;

constexpr Tessaro::Color kInk = {110, 70, 60, 255};

Tessaro::SharedPtr<Tessaro::Texture> picture(const char* name) {
    return Tessaro::TextureManager::getManager()->getTexture(std::string("/Fluvo/Textures/") + name);
}

}

// Stars in flight keep their own clock, but their paths then start from the new place.
void Riddle::hover(Vector2 place) {
    mPlace = place;
    mSize = 1;
    mTime = 0;
}

void Riddle::open(float share) {
    constexpr float kTurn = 0.3f;   // up to this share, the sign swells; then it shrinks
    // The size grows from 1 to 1.2 at share 0.3, where both formulas meet, and then falls to 0.
    mSize = share < kTurn ? 1.1f - 0.1f * cosine(kPi * share / kTurn)
                          : 1.2f * cosine(kPi / 2 * (share - kTurn) / (1 - kTurn));
    // Rounding may leave a tiny rest of the cosine, and draw shows whatever is larger than 0.
    if (share >= 1)
        mSize = 0;
}

void Riddle::scatter(std::vector<Vector2> places, float secondsApart) {
    mStars = std::move(places);
    mSecondsApart = secondsApart;
    mStarTime = 0;
}

// A fresh object also drops the stars and resets both clocks.
void Riddle::hide() { *this = {}; }

void Riddle::update(float dt) {
    mTime += dt;
    mStarTime += dt;
}

void Riddle::draw(Tessaro::SpriteBatch& batch) const {
    if (mSize > 0) {
        const Vector2 place = mPlace + Vector2(0, 0.5f * sine(mTime * kPi));
        batch.drawQuad(picture("ducky_teleport_burst.png"),
                       {.centre = place, .size = kGlow * mSize, .angle = mTime * kPi / 2});
        batch.drawQuad(picture("PFD2_DUCK_InGame_mystery_duck_hud_empty.png"),
                       {.centre = place, .size = kDuck * mSize, .color = kInk});
    }
    _drawStars(batch);
}

// Each star flies in a curve, and arrives when its duckling appears.
void Riddle::_drawStars(Tessaro::SpriteBatch& batch) const {
    for (std::size_t i = 0; i < mStars.size(); ++i) {
        // All stars leave together, but star i needs i + 1 intervals: at 0.2 seconds apart, the
        // third arrives after 0.6 seconds.
        const float way = mStarTime / (mSecondsApart * float(i + 1));
        if (way > 1)
            continue;
        const float side = i % 2 ? 1.0f : -1.0f;
        const float turn = side * kPi * (1 - way);
        // The distance grows to its full length while the turn shrinks to 0, so the curve ends
        // exactly at the star's goal.
        const Vector2 out = (mStars[i] - mPlace) * (0.5f - 0.5f * cosine(kPi * way));
        batch.drawQuad(picture(i % 2 ? "magic_star_green.png" : "magic_star_yellow.png"),
                       {.centre = mPlace + Vector2(out.x * cosine(turn) - out.y * sine(turn),
                                                   out.x * sine(turn) + out.y * cosine(turn)),
                        .size = Vector2(kStar, -kStar) * sine(kPi * way),
                        .angle = side * 3 * kPi * mTime});
    }
}

}
