#pragma once

#include "engine/core/Vector2.h"

#include <string>
#include <vector>

namespace Fluvo {

using Tessaro::Vector2;

class StarSeed;

// Moves a duck between several places: it waits at each one, then travels to the next, or vanishes and
// appears there.
class DuckTravel {
public:
    enum Ease { Linear, In, Out, Both };
    struct Place {
        Vector2 position;
        float wait = 4;
        float travel = 0;   // seconds that the way to this place takes; 0: the duck vanishes and appears here
        Ease ease = Linear;
        bool cutsRock = false;
    };
    static Ease parseEase(const std::string& word);   // "in", "out", "both"

    void start(const Place& home);
    void addPlace(const Place& place) { mPlaces.push_back(place); }
    bool hasStarted() const { return !mPlaces.empty(); }
    bool isOnTheMove() const { return hasStarted() && _here().travel > 0; }   // false if it vanishes instead
    bool isCuttingRock() const { return hasStarted() && mTimer > _here().wait && _here().cutsRock; }
    bool hasRockAhead() const;   // whether it will still cut rock in its first round
    const std::vector<Place>& places() const { return mPlaces; }   // the first is its home

    void step(StarSeed& duck, float dt);
    // From 0 to 1 in the seconds before it vanishes; `next` is where it will be. -1 at other times.
    float vanishing(Vector2& next) const;
    Vector2 lastPosition() const { return mLast; }

private:
    const Place& _here() const { return mPlaces[std::size_t(mIndex)]; }
    const Place& _next() const { return mPlaces[std::size_t(mIndex + 1) % mPlaces.size()]; }
    void _vanish(StarSeed& duck);
    void _travel(StarSeed& duck, float dt);
    void _moveOn(StarSeed& duck);

    std::vector<Place> mPlaces;
    int mIndex = 0;       // the place where it is, or to which it travels
    float mTimer = 0;     // seconds until it moves on
    float mHole = 0;      // radius of the hole that it has made at the next place, before it vanishes
    float mTrail = 0;     // fraction of a trail event that is left over from the last step
    float mSparkle = 1;   // share of the sparkles at the next place that are still to come
    bool mHasArrived = false;
    Vector2 mLast;
};

}
