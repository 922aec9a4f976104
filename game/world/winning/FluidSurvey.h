#pragma once

#include "game/objects/Prospects.h"
#include "game/world/winning/FluidReach.h"

#include <optional>
#include <vector>

namespace Fluvo {

class LevelChallenges;
class LevelFingers;
struct LevelParts;

// Somebody who must still drink before the level is won.
struct Thirst {
    const InteractiveObject* drinker;   // a goal, which leads to the friend, or a duck
    FluidType kind;
    int drops;
};

// Finds out whether enough fluid can still get to those who must drink.
class FluidSurvey {
public:
    // What a search assumes. With the defaults it is optimistic: real fluid may get less far, but never
    // further.
    struct Hope {
        bool hasLuck = true;         // fluid splashes, and the player leads harmful fluid away first
        bool turnsThingsOn = true;   // those that fluid can still get to
        bool breaksRock = false;
        bool passesPoison = false;       // without luck, poison on the way spoils water
        std::optional<bool> losesMoss;   // none: if there is fluid that can remove it
        bool getsAnywhere = false;       // as if all places were connected
        bool fillsPits = true;           // open taps do, until the fluid runs over the edge
        std::optional<FluidType> only;   // none: also fluids that can turn into the one that is wanted
        bool needsDigging = false;       // fluid stays on its way unless a finger digs beside it
    };
    // In a duck rush, only fluid near `height` counts. Fluid below `lowest` doesn't, because it can't catch
    // up.
    struct RushView {
        float height = 0;
        float lowest = 0;
    };

    FluidSurvey(const LevelParts& level, const LevelChallenges& challenges, const LevelFingers& fingers);

    void setRushView(const RushView& view) { mView = view; }
    bool isInRush() const { return mView.has_value(); }
    FluidSurvey& look();   // asks all objects again; the other functions use their answers

    const Prospects& prospects() const { return mProspects; }
    int count(FluidType kind) const;                      // drops, in the open and in objects
    bool holds(FluidType kind) const;                     // whether an object contains this fluid
    bool canBecome(FluidType from, FluidType to) const;   // also true if they are the same
    bool hasActiveObjects() const;   // an object may still carry fluid or open a way, without being turned on

    // Returns how many drops can get to the drinkers beyond those that they need; below 0, too few can. If
    // one of several drinkers gets too little, the result is about that one.
    int findSpare(const std::vector<Thirst>& thirsts, const Hope& hope) const;
    bool isBuried(const Thirst& thirst) const;   // a finger can dig beside the drinker
    // Most of the fluid in the open has missed the drinker: water is below, or steam above.
    bool isPast(const Thirst& thirst) const;

private:
    using Things = std::vector<const InteractiveObject*>;
    struct Aim {   // where this fluid has to get
        AABB place;
        FluidType kind;
    };
    using Aims = std::vector<Aim>;

    bool _isNear(float height, float reach) const;
    bool _counts(int drop) const;
    bool _counts(const Prospects::Supply& supply) const;
    bool _exists(FluidType kind) const;
    bool _getsAnywhere(const Hope& hope) const;
    FluidReach::Setup _setup(const Hope& hope) const;
    FluidReach _search(const Aims& aims, const Hope& hope, const Things& usable,
                       const std::vector<Vector2>& obstacles = {}) const;
    bool _isBelow(Vector2 place, Vector2 exit) const;
    bool _isAboveDye(FluidType kind, Vector2 exit) const;
    bool _isDyedAtOnce(const Prospects::Way& way) const;
    void _addThings(FluidReach& reach, const Things& usable, const std::vector<Vector2>& obstacles) const;
    void _addPoison(FluidReach& reach) const;
    FluidReach _searchDrains() const;
    bool _isNearSoil(Vector2 place, bool isForSteam) const;
    int _countOpen(const FluidReach& reach, const Hope& hope) const;
    float _riseOf(int drop, const Hope& hope) const;
    AABB _findEdge(bool isTop) const;
    std::vector<Vector2> _findHarmful(const Aims& aims, const Hope& hope) const;
    std::vector<Vector2> _findTrappedOoze(const Things& usable) const;
    bool _isBlasted(const Prospects::Trigger& trigger, const Things& usable) const;
    Things _findUsable(bool hasLuck) const;
    int _count(const Aims& aims, Hope hope, int enough, const Things& usable) const;
    int _findSpare(const std::vector<Thirst>& thirsts, const Hope& hope) const;

    const LevelParts& mLevel;
    const LevelChallenges& mChallenges;
    const LevelFingers& mFingers;
    std::optional<RushView> mView;
    Prospects mProspects;
    bool mCanExplode = false;   // there are fluids that explode when they mix
    bool mLosesMoss = false;    // there is fluid that eats moss, or turns it to stone
};

}
