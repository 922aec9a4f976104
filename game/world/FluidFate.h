#pragma once

#include "game/ground/GroundEvent.h"

#include <array>

namespace Fluvo {

// Where the fluid went that a friend waited for, so that whoever loses hears more than that it's gone.
class FluidFate {
public:
    enum Kind {
        RanOut,      // of the level, or nobody knows
        TooLittle,   // is left
        LeftBehind,
        Stuck,
        CutOff,
        NoOoze,
        NoDriller,
        Drunk,     // by moss
        Eaten,     // by ooze
        Dyed,      // with poison
        Boiled,    // away
        Rained,    // steam that met ice
        Baked,     // steam that met a hot stone
        GotAway,   // steam, out of the level
        Lifted,    // nothing had arrived when the finger ended its only line
        kKindCount
    };

    explicit FluidFate(Character who) : mWho(who) {}

    static Kind ofTurning(FluidType into);

    void add(const GroundEvent& event);
    void turned(FluidType from, FluidType into);   // one drop
    void forget(float dt);                         // in a duck rush only the last seconds count
    bool has(Kind kind) const { return mDrops[kind] >= 1; }
    Kind findMost(int least) const;   // RanOut when none has taken so many drops

private:
    bool _isGood(FluidType fluid) const;

    const Character mWho;
    std::array<float, kKindCount> mDrops{};
};

}
