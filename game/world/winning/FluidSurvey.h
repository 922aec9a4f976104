#pragma once

#include "game/objects/Prospects.h"
#include "game/world/winning/FluidReach.h"

#include <optional>
#include <vector>

namespace Fluvo {

class LevelChallenges;
class LevelFingers;
struct LevelParts;

// Finds out how much fluid is left in a level, into which kinds it can still turn, and which places it can
// reach.
class FluidSurvey {
public:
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
    int count(FluidType kind) const;    // drops, in the open and in objects
    bool holds(FluidType kind) const;   // whether an object contains this fluid
    int countWanted() const { return count(mWanted); }
    // Drops that the friend wants, or that can still turn into such drops; the same for any other kind.
    int countUseful() const { return countUseful(mWanted); }
    int countUseful(FluidType wanted) const;
    bool canExplode() const;         // there are fluids that explode when they mix
    bool hasActiveObjects() const;   // an object may still carry fluid or open a way, without being turned on

    // Returns how many drops at most can get to goals that aren't full yet. It may stop counting at `enough`.
    enum Chance {
        WithLuck,
        Surely,
        ThroughRock   // as if there were no rock
    };
    int countReaching(Chance chance, int enough) const;
    bool isEscaping() const;   // most of the steam rises out of the level
    // Both ask about most of the foremost wanted drops, wherever the view is.
    bool isStuck() const;         // they are slow, without dirt ahead
    bool awaitsDigging() const;   // they have dirt ahead

private:
    using Things = std::vector<const InteractiveObject*>;

    bool _isNear(float height, float reach) const;
    template <class F> bool _isFront(F&& f) const;
    unsigned _findUseful(FluidType wanted) const;   // one bit for each kind
    bool _hasCoal() const;
    bool _isMade(FluidType kind) const;   // from another fluid
    FluidReach::Setup _setup(Chance chance) const;
    void _addThings(FluidReach& reach, const Things& usable,
                    const std::vector<Vector2>& obstacles = {}) const;
    void _addGoals(FluidReach& reach, Chance chance, const std::vector<int>& ignored) const;
    AABB _findEdge(bool isTop) const;
    std::vector<Vector2> _findHarmful(Chance chance) const;
    std::vector<Vector2> _findTrappedOoze(const Things& usable) const;
    Things _findWaiting() const;
    bool _canTrigger(const Prospects::Trigger& trigger, Things others) const;
    bool _isBlasted(const Prospects::Trigger& trigger, const Things& usable) const;
    Things _findUsable(const Things& waiting) const;
    int _countReaching(Chance chance, int enough, const Things& usable) const;
    std::vector<int> _findHeaped() const;
    std::vector<int> _findResting() const;
    int _countOpen(const FluidReach& reach, Chance chance, const std::vector<int>& ignored = {}) const;

    const LevelParts& mLevel;
    const LevelChallenges& mChallenges;
    const LevelFingers& mFingers;
    const FluidType mWanted;
    std::optional<RushView> mView;
    Prospects mProspects;
};

}
