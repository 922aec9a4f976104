#pragma once

#include "game/ground/FluidKind.h"
#include "game/ground/Grid.h"
#include "game/ground/Lanes.h"

#include <cstdint>
#include <span>
#include <vector>

namespace Fluvo {

// Which particles of the fluids are near each other, and how they push. A particle is a number: its place in
// the arrays of the simulation, where `perKind` places belong to each kind. At most `perKind` particles of
// all kinds together exist at a time. Two more places follow, which no fluid uses: contacts are processed
// four at a time, and those two fill the last four.
class FluidContacts {
public:
    static constexpr float kReach = 2.5f;
    static constexpr int kFillers = 2;

    FluidContacts(const AABB& bounds, int perKind);

    // Lists all pairs that are closer than the reach. Steam meets only steam.
    void find(std::span<const int> particles, const Vector2* position);
    // Adds what pressure and viscosity do to the forces.
    void push(const Vector2* velocity, Vector2* force, float dt);
    // Moves pairs apart that are closer than half the reach.
    void separate(Vector2* position) const;

    struct Touch {
        std::uint16_t a;   // of the lower kind
        std::uint16_t b;
    };
    // Pairs closer than `distance` that are of two kinds, or both of `sociable` kind. Each particle is the a
    // of one at most.
    std::span<const Touch> touching(float distance, FluidType sociable);

    // Calls f(a, b) for each pair of alike particles.
    template <class F> void forEach(F&& f) const {
        for (const List* list : {&mClose, &mLoose})
            for (const Hit hit : std::span(list->hits).first(std::size_t(list->count)))
                f(int(mOrder[hit >> 16]), int(mOrder[hit & 0xffff]));
    }
    int count() const { return mClose.count + mLoose.count + mUnlike.count; }
    float densityOf(int particle) const { return mDensity[std::size_t(particle)].x; }

    // Appends the particles that were near the box when they were sorted.
    void findIn(const AABB& box, std::vector<int>& found) const;
    // `by` took the place of a particle.
    void replace(int particle, int by);

private:
    using Hit = std::uint32_t;   // two numbers in the sorted order

    // Contacts, four at a time. Neighbours in this order share no particle, so that none waits for the other.
    struct Four {
        std::uint16_t a[4];
        std::uint16_t b[4];
        Lanes::Floats weight;    // 1 where they meet, 0 at the reach
        Lanes::Vectors normal;   // from a to b
    };
    struct List {
        std::vector<Hit> hits;
        std::vector<Four> fours;
        int count = 0;
    };
    struct Ends {   // of the lists, while they grow
        Hit* close;
        Hit* loose;
        Hit* unlike;
    };
    // What a particle brings into each of its contacts.
    struct alignas(16) State {
        float pressure;
        float nearPressure;
        Vector2 drag;
    };

    int _cellOf(Vector2 position) const;
    void _sort(std::span<const int> particles, const Vector2* position);
    void _search();
    template <bool mixed> void _searchCells();
    template <bool mixed> void _searchRun(int i, int from, int to, Ends& ends);
    template <bool alike> void _measure(List& list, const Vector2* position);
    template <bool rare> static void _separate(const List& list, Vector2* position);
    bool _touchesAlike(int i, float distance, Touch& touch) const;

    const Vector2 mOrigin;
    const int mColumns;   // with an empty one on either side
    const int mRows;      // with an empty one at the end; steam has as many again
    const int mPerKind;
    std::vector<std::uint16_t> mCellStart;   // in the sorted order; the last entry is the end
    int mFirstCell = 0, mLastCell = 0;       // that hold any
    int mCount = 0;                          // of sorted particles
    bool mHasKind[kFluidTypeCount] = {};
    std::vector<std::int32_t> mCell;     // by particle
    std::vector<std::uint8_t> mKindOf;   // by particle
    std::vector<std::uint16_t> mOrder;   // sorted by cell: particles, where they are and their kinds
    std::vector<std::uint32_t> mFirstClose, mFirstLoose;   // where its hits begin in these lists
    std::vector<float> mX, mY;
    std::vector<std::int32_t> mKind;
    // Pairs of alike particles that may push each other apart in this step, and those that hardly can; pairs
    // of unlike ones.
    List mClose, mLoose, mUnlike;
    std::vector<Vector2> mDensity;   // by particle: density, near density
    std::vector<State> mState;
    std::vector<std::uint8_t> mTouches;   // by particle: whether it is the a of one
    std::vector<Touch> mTouching;
};

}
