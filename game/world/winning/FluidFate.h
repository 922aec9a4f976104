#pragma once

#include "game/ground/GroundEvent.h"

#include <array>

namespace Fluvo {

// Counts what happened to the fluids that friends and ducks want, to tell players why they lost.
class FluidFate {
public:
    enum Kind {
        RanOut,       // the reason is unknown
        RanAway,      // it left the level; for steam, see GotAway
        TooLittle,    // some is left, but not enough
        LeftBehind,   // in a duck rush, the player was too slow for it
        Stuck,        // something is in its way, such as moss
        Threatened,   // poison is in its way, and would dye it
        NoOoze,       // rock is in its way, and no ooze is left to blow it up
        NoDriller,    // rock is in its way, and no drilling duck is left
        Drunk,        // moss absorbed it
        Eaten,        // ooze removed it
        Dyed,         // poison dyed it
        Boiled,       // it boiled away
        Rained,       // steam turned to water at ice
        Baked,        // steam turned to ooze at a hot stone
        GotAway,      // steam left the level
        Astray,       // steam left the level, but more of it comes
        Lifted,       // no fluid arrived, and the player may not touch the level again
        Missed,       // it is still there, but has run or risen past whoever wants it
        MissedDuck,   // the same, for one of the ducks, after others have drunk
        PastDucks,    // it can no longer get to a duck that has to drink before the friend
        kKindCount
    };

    static Kind ofTurning(FluidType into);

    void add(const GroundEvent& event);
    void left(FluidType fluid);                    // one drop left the level
    void turned(FluidType from, FluidType into);   // one drop
    void update(float dt);                         // call it in each fixed step
    void forget(float dt);                         // for duck rushes, where only the last seconds count
    bool has(FluidType fluid, Kind kind, int least = 1) const { return mDrops[fluid][kind] >= float(least); }
    // Returns what took most of a fluid, or RanOut if nothing took `least` drops. `countsWater`: also what
    // took water that could have turned into it.
    Kind findMost(FluidType wanted, int least, bool countsWater = false) const;

    // Seconds for which this fluid has been running out of the ground, not into a drain.
    float getLeakSeconds(FluidType fluid) const { return mLeaks[fluid].duration; }
    float getRainSeconds() const { return mRain.duration; }   // for which steam has been turning to water

private:
    using Drops = std::array<float, kKindCount>;
    struct Flow {
        float recent = 0;     // drops in the last seconds
        float duration = 0;   // seconds, but only the first few are counted
        void update(float dt);
    };
    void _lose(FluidType fluid, Kind kind);

    std::array<Flow, kFluidTypeCount> mLeaks;
    Flow mRain;
    std::array<Drops, kFluidTypeCount> mDrops{};   // by the fluid that was lost
};

}
