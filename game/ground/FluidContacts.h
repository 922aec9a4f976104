#pragma once

#include "game/data/Kinds.h"
#include "game/ground/Grid.h"
#include "game/ground/Lanes.h"

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

namespace Fluvo {

// Finds particles of all fluids that are near each other, and computes how they push each other. A particle
// is identified by its index in the arrays of the simulation, where each kind has `perKind` places. At most
// `perKind` particles of all kinds together exist at a time. Two more places (kFillers) follow, which no
// fluid uses: contacts are processed in groups of four, and the last group is filled up with these two.
class FluidContacts {
public:
    static constexpr float kReach = 2.5f;
    static constexpr int kFillers = 2;

    FluidContacts(const AABB& bounds, int perKind);

    // Lists all pairs that are closer than kReach. Steam is only paired with steam.
    void find(std::span<const int> particles, const Vector2* position);
    // Adds the effects of pressure and viscosity to the forces.
    void push(const Vector2* velocity, Vector2* force, float dt);
    // Moves pairs apart that are closer than kReach / 2.
    void separate(Vector2* position) const;

    struct Touch {
        std::uint16_t a;   // the one whose kind has the lower number
        std::uint16_t b;
    };
    using Separation = std::function<bool(int a, int b)>;
    // Returns pairs closer than `distance` whose kinds differ, or that are both of the kind `sociable`. Each
    // particle is `a` in one pair at most. `areApart` returns true if something between two particles keeps
    // them from touching. It is only asked if they are close enough.
    std::span<const Touch> touching(float distance, FluidType sociable, const Separation& areApart);

    // Calls f(a, b) for each pair of particles of the same kind.
    template <class F> void forEach(F&& f) const {
        for (const List* list : {&mClose, &mLoose})
            for (const Hit hit : std::span(list->hits).first(std::size_t(list->count)))
                f(int(mOrder[hit >> 16]), int(mOrder[hit & 0xffff]));
    }
    int count() const { return mClose.count + mLoose.count + mUnlike.count; }
    float densityOf(int particle) const { return mDensity[std::size_t(particle)].x; }

    // Appends the particles that were near the box at the last find().
    void findIn(const AABB& box, std::vector<int>& found) const;
    // Call it after a particle was converted to another kind: `by` is its new index.
    void replace(int particle, int by);

private:
    using Hit = std::uint32_t;   // a pair: two indices into mOrder

    // Four contacts, which are processed together.
    struct Four {
        std::uint16_t a[4];
        std::uint16_t b[4];
        Lanes::Floats weight;    // 1 at distance 0, 0 at kReach
        Lanes::Vectors normal;   // from a to b
    };
    struct List {
        std::vector<Hit> hits;
        std::vector<Four> fours;
        int count = 0;
    };
    struct Ends {   // where the next hit of each list is written
        Hit* close;
        Hit* loose;
        Hit* unlike;
    };
    // What a particle contributes to each of its contacts.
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
    Touch* _dropApart(Touch* end, float least, const Separation& areApart);
    bool _touchesAlike(int i, float distance, const Separation& areApart, Touch& touch) const;

    const Vector2 mOrigin;
    const int mColumns;   // including an empty one on each side
    const int mRows;      // including an empty one at the end; steam has as many rows of its own
    const int mPerKind;
    // By cell: index in mOrder of its first particle.
    std::vector<std::uint16_t> mCellStart;
    int mFirstCell = 0, mLastCell = 0;   // the range of mCellStart that is in use
    int mCount = 0;                      // number of sorted particles
    bool mHasKind[kFluidTypeCount] = {};
    std::vector<std::int32_t> mCell;     // by particle
    std::vector<std::uint8_t> mKindOf;   // by particle
    std::vector<std::uint16_t> mOrder;   // particles, sorted by cell; mX, mY and mKind have the same order
    std::vector<std::uint32_t> mFirstClose, mFirstLoose;   // by index in mOrder: first hit in each list
    std::vector<float> mX, mY;
    std::vector<std::int32_t> mKind;
    // mClose: pairs of the same kind that may have to be moved apart in this step. mLoose: pairs of the same
    // kind for which this is rare. mUnlike: pairs of different kinds.
    List mClose, mLoose, mUnlike;
    std::vector<Vector2> mDensity;   // by particle: density, near density
    std::vector<State> mState;
    std::vector<std::uint8_t> mTouches;   // by particle: whether touching() has found it as `a`
    std::vector<Touch> mTouching;
};

}
