/*
 * Weighs the pairs of near particles and turns them into forces and shifts. find() sorts the
 * particles, lists their pairs by index in mOrder, then packs them in groups of four with weight
 * and normal while it sums up the densities. push(), separate() and touching() read these groups,
 * so they need a find() before them. separate() measures the distances anew, while the others keep
 * to those of the last find(). The arrays passed in must have places for the two fillers too,
 * because filler pairs are read and written like the others.
 */
#include "game/ground/FluidContacts.h"

#include "engine/core/Assert.h"
#include "game/ground/FluidKind.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {
namespace {

using namespace Lanes;

constexpr float kApart = FluidContacts::kReach / 2;

int columnsOf(float length) { return int(std::ceil(length / FluidContacts::kReach)); }

// One vector for each of four particles.
struct Each {
    Pair lane[4];

    // Turns x0 x1 x2 x3 and y0 y1 y2 y3 into four pairs: `ab` becomes x0 y0 x1 y1, and its halves
    // are lanes 0 and 1.
    Each(Floats x, Floats y) {
        const Floats ab = __builtin_shufflevector(x, y, 0, 4, 1, 5);
        const Floats cd = __builtin_shufflevector(x, y, 2, 6, 3, 7);
        lane[0] = __builtin_shufflevector(ab, ab, 0, 1);
        lane[1] = __builtin_shufflevector(ab, ab, 2, 3);
        lane[2] = __builtin_shufflevector(cd, cd, 0, 1);
        lane[3] = __builtin_shufflevector(cd, cd, 2, 3);
    }
    // Goes particle by particle, loading after the last store, so a particle that occurs twice in
    // a group gets both changes.
    void addTo(Vector2* all, const std::uint16_t (&particles)[4]) const {
        for (int i = 0; i < 4; ++i)
            store(all + particles[i], load<Pair>(all + particles[i]) + lane[i]);
    }
    void takeFrom(Vector2* all, const std::uint16_t (&particles)[4]) const {
        for (int i = 0; i < 4; ++i)
            store(all + particles[i], load<Pair>(all + particles[i]) - lane[i]);
    }
};

// Returns f(vector of a, vector of b) for each of four pairs of particles.
template <class F>
Vectors combine(const Vector2* all, const std::uint16_t (&a)[4], const std::uint16_t (&b)[4], F f) {
    const auto two = [&](const std::uint16_t(&particles)[4], int i) {
        return __builtin_shufflevector(load<Pair>(all + particles[i]), load<Pair>(all + particles[i + 1]), 0,
                                       1, 2, 3);
    };
    // Each call of f handles two pairs, as x0 y0 x1 y1. The shuffles below then gather the even
    // places into x and the odd ones into y.
    const Floats ab = f(two(a, 0), two(b, 0)), cd = f(two(a, 2), two(b, 2));
    return {__builtin_shufflevector(ab, cd, 0, 2, 4, 6), __builtin_shufflevector(ab, cd, 1, 3, 5, 7)};
}
Vectors difference(const Vector2* all, const std::uint16_t (&a)[4], const std::uint16_t (&b)[4]) {
    return combine(all, a, b, [](Floats a, Floats b) { return b - a; });
}

// Column n of four rows, as a vector. For n = 3, `pair` is 2 and `half` is 2: `ab` and `cd`
// interleave columns 2 and 3, and their upper halves are column 3.
template <int n> Floats column(const Floats (&rows)[4]) {
    // Columns 0 and 1 need the same `ab` and `cd`, and so do columns 2 and 3. The compiler computes them only
    // once.
    constexpr int pair = n / 2 * 2, half = n % 2 * 2;
    const Floats ab = __builtin_shufflevector(rows[0], rows[1], pair, pair + 4, pair + 1, pair + 5);
    const Floats cd = __builtin_shufflevector(rows[2], rows[3], pair, pair + 4, pair + 1, pair + 5);
    return __builtin_shufflevector(ab, cd, half, half + 1, half + 4, half + 5);
}

}

FluidContacts::FluidContacts(const AABB& bounds, int perKind)
    : mOrigin(bounds.min), mColumns(columnsOf(bounds.size().x) + 2), mRows(columnsOf(bounds.size().y) + 1),
      mPerKind(perKind) {
    const std::size_t all = std::size_t(perKind * kFluidTypeCount + kFillers);
    const std::size_t sorted = std::size_t(perKind + kFillers);
    // Particle numbers and indices into mOrder are stored in 16 bits, and up to four places of
    // padding follow the sorted particles.
    TESSARO_ASSERT(all < 65536 - 4);
    // Two layers of cells, the second for steam, and some more entries, because the search reads
    // up to mColumns + 2 entries beyond a particle's cell.
    mCellStart.resize(std::size_t(2 * mColumns * mRows + mColumns + 2));
    mCell.resize(all);
    mDensity.resize(all);
    mState.resize(all);
    mTouches.resize(all);
    mTouching.resize(sorted + 1);
    // The fillers come after the last kind and so get the number kFluidTypeCount, for which push()
    // has a row of factors that stay 0.
    for (std::size_t i = 0; i < all; ++i)
        mKindOf.push_back(std::uint8_t(int(i) / perKind));
    mFirstClose.resize(sorted + 1);
    mFirstLoose.resize(sorted + 1);
    mOrder.resize(sorted + 4);
    // Four more than needed, because _searchRun() loads four lanes at a time and may read past the
    // last particle.
    mX.resize(sorted + 4);
    mY.resize(sorted + 4);
    mKind.resize(sorted + 4);
    for (List* list : {&mClose, &mLoose, &mUnlike}) {
        list->hits.resize(sorted * 16);
        list->fours.reserve(sorted * 4);
    }
}

void FluidContacts::find(std::span<const int> particles, const Vector2* position) {
    _sort(particles, position);
    _search();
    // All three lists add to the same densities, so these are cleared once before and are complete
    // only after the last _measure().
    for (int particle : particles)
        mDensity[std::size_t(particle)] = {};
    _measure<true>(mClose, position);
    _measure<true>(mLoose, position);
    _measure<false>(mUnlike, position);
}

// Fills list.fours from list.hits and adds each pair's share to the densities of both particles.
// With `alike` false, a and b are also put in the order of their kinds.
template <bool alike> void FluidContacts::_measure(List& list, const Vector2* position) {
    // The list is divided into this many parts, and contacts are taken from each part in turn. So consecutive
    // contacts usually share no particle, and the processor needn't wait for a result.
    constexpr int kPlaces = 32;
    // Rounds up: 70 contacts give a length of 3, thus 96 places, of which the last 26 are filled
    // with the pair of fillers. _searchCells() has left room for them.
    const int length = (list.count + kPlaces - 1) / kPlaces;
    std::fill_n(list.hits.begin() + list.count, length * kPlaces - list.count,
                Hit(mCount) << 16 | Hit(mCount + 1));
    list.fours.resize(std::size_t(length * kPlaces / 4));
    // With a length of 3 this is 24: the first group takes hits 0, 24, 48 and 72, the second 3,
    // 27, 51 and 75.
    const std::ptrdiff_t quarter = length * (kPlaces / 4);
    Four* next = list.fours.data();
    Vector2* const density = mDensity.data();
    const std::uint16_t* const order = mOrder.data();
    for (int k = 0; k < length; ++k) {
        const Hit* hits = list.hits.data() + k;
        for (int place = 0; place < kPlaces / 4; ++place, hits += length) {
            Four& four = *next++;
            for (int lane = 0; lane < 4; ++lane) {
                const Hit hit = hits[lane * quarter];
                const std::uint16_t one = order[hit >> 16], other = order[hit & 0xffff];
                // Each kind has its own range of perKind numbers, so the smaller particle number
                // belongs to the lower kind.
                four.a[lane] = alike ? one : std::min(one, other);   // the lower kind number first
                four.b[lane] = alike ? other : std::max(one, other);
            }
            const Vectors way = difference(position, four.a, four.b);
            const Floats distance = roughRoot(way.x * way.x + way.y * way.y);
            const Floats inverse = 1 / distance;
            const Floats weight = atLeast(1 - distance * (1 / kReach), 0);
            four.weight = weight;
            four.normal = {way.x * inverse, way.y * inverse};
            // At distance 1 the weight is 0.6: each of the two particles gets 0.36 density and
            // 0.216 near density.
            const Floats square = weight * weight;
            const Each change(square, square * weight);
            change.addTo(density, four.a);
            change.addTo(density, four.b);
        }
    }
}

void FluidContacts::push(const Vector2* velocity, Vector2* force, float dt) {
    // For each kind: the factors of density and near density, the pressure at rest, and the factor of the
    // speed.
    Floats factor[kFluidTypeCount + 1] = {};
    for (int i = 0; i < kFluidTypeCount; ++i) {
        const FluidKind& kind = kFluidKinds[i];
        // The halves turn the sum over two particles into a mean. Dividing by dt makes the impulse
        // of the drag, force times dt, independent of the length of the step, so dt must not be 0.
        factor[i] = Floats{kind.stiffness * 0.5f, kind.nearStiffness * 0.5f,
                           kind.stiffness * kind.restDensity * 0.5f, kind.viscosity * kind.mass * 0.25f / dt};
    }
    for (int i = 0; i < mCount; ++i) {
        const std::size_t particle = mOrder[std::size_t(i)];
        const Floats& f = factor[mKind[std::size_t(i)]];
        const Floats raw = __builtin_shufflevector(load<Pair>(&mDensity[particle]),
                                                   load<Pair>(velocity + particle), 0, 1, 2, 3);
        // Takes the rest pressure from the first lane only. Water with density 20 gets 3 * 0.5 *
        // 20 - 24 = 6, and with its rest density 16 it gets 0. Less than that gives a negative
        // pressure, which pulls.
        store(&mState[particle], raw * __builtin_shufflevector(f, f, 0, 1, 3, 3) - Floats{f[2], 0, 0, 0});
    }
    const State* const state = mState.data();
    const auto pushAlike = [&](const Four& four) {
        Floats sum[4], change[4], product[4];
        for (int i = 0; i < 4; ++i) {
            const Floats a = load<Floats>(state + four.a[i]), b = load<Floats>(state + four.b[i]);
            sum[i] = a + b;
            change[i] = b - a;
            // Columns 2 and 3 add up to the dot product of the velocities times the square of
            // their common factor, so its sign tells whether the directions are similar.
            product[i] = a * b;
        }
        const Floats pressure = four.weight * (column<0>(sum) + four.weight * column<1>(sum));
        // Only particles that move in similar directions drag each other along.
        const Floats drag = masked(four.weight, column<2>(product) + column<3>(product) > 0);
        // Points from a to b. The drag is subtracted because a must gain what b loses; both get
        // the same force in opposite directions, so it cancels out in the sum.
        const Each push(pressure * four.normal.x - drag * column<2>(change),
                        pressure * four.normal.y - drag * column<3>(change));
        push.takeFrom(force, four.a);
        push.addTo(force, four.b);
    };
    std::for_each(mClose.fours.begin(), mClose.fours.end(), pushAlike);
    std::for_each(mLoose.fours.begin(), mLoose.fours.end(), pushAlike);
    const Vector2* const density = mDensity.data();
    const std::uint8_t* const kindOf = mKindOf.data();
    for (const Four& four : mUnlike.fours) {
        // The pressure depends on the kind with the lower number. How strongly a particle is dragged depends
        // on its own kind.
        Floats factorA[4], factorB[4];
        for (int i = 0; i < 4; ++i) {
            factorA[i] = factor[kindOf[four.a[i]]];
            factorB[i] = factor[kindOf[four.b[i]]];
        }
        const Vectors sum = combine(density, four.a, four.b, [](Floats a, Floats b) { return a + b; });
        // Factor 2 holds half of the rest pressure. Alike pairs subtract it once per particle in
        // mState, so here it is taken twice.
        const Floats pressure = four.weight * (sum.x * column<0>(factorA) - 2 * column<2>(factorA) +
                                               four.weight * sum.y * column<1>(factorA));
        const Each push(pressure * four.normal.x, pressure * four.normal.y);
        push.takeFrom(force, four.a);
        push.addTo(force, four.b);
        const Vectors change = difference(velocity, four.a, four.b);
        const Vectors product = combine(velocity, four.a, four.b, [](Floats a, Floats b) { return a * b; });
        const Floats drag = masked(four.weight, product.x + product.y > 0);
        // Unlike the pressure, this is not the same for both sides: where water (0.2) meets mud
        // (0.6), the mud is dragged three times as strongly.
        const Floats dragA = drag * column<3>(factorA), dragB = drag * column<3>(factorB);
        Each(change.x * dragA, change.y * dragA).addTo(force, four.a);
        Each(change.x * dragB, change.y * dragB).takeFrom(force, four.b);
    }
}

void FluidContacts::separate(Vector2* position) const {
    _separate<false>(mClose, position);
    _separate<true>(mLoose, position);
    _separate<false>(mUnlike, position);
}

template <bool rare> void FluidContacts::_separate(const List& list, Vector2* position) {
    // Both particles of a pair have the same mass: only steam is lighter, and it is only paired with steam.
    constexpr float kShare = 0.15f;
    for (const Four& four : list.fours) {
        const Vectors way = difference(position, four.a, four.b);
        const Floats square = way.x * way.x + way.y * way.y;
        // Positions have changed since find(), so the distance is tested again here. Pairs that
        // have moved out of range get a share of 0.
        const Ints meets = square < all(kApart * kApart);
        // Skipping a group only pays off in the list where hardly any pair meets. Elsewhere the
        // mask alone does the work.
        if (rare && !bitsOf(meets))
            continue;
        // Each particle moves by 0.15 of the missing distance. At distance 1 that is 0.15 * 0.25 =
        // 0.0375, so the pair ends up 1.075 apart.
        const Floats share = masked(kShare * kApart / roughRoot(square) - kShare, meets);
        const Each push(way.x * share, way.y * share);
        push.takeFrom(position, four.a);
        push.addTo(position, four.b);
    }
}

// The result points into mTouching and is overwritten by the next call.
std::span<const FluidContacts::Touch> FluidContacts::touching(float distance, FluidType sociable,
                                                              const Separation& areApart) {
    // Compares weights instead of distances: for a distance of 1.25, `least` is 0.5, and nearer
    // pairs weigh more.
    const float least = 1 - distance / kReach;
    Touch* next = mTouching.data();
    for (const Four& four : mUnlike.fours) {
        const unsigned close = bitsOf(four.weight > least);
        for (int i = 0; i < 4; ++i) {
            *next = {four.a[i], four.b[i]};
            const bool touches = close >> i & 1;
            // The pair is written in any case, but is kept only if it touches and its `a` is new.
            // This avoids a branch, and needs one spare place at the end of mTouching.
            next += touches & !mTouches[four.a[i]];
            mTouches[four.a[i]] |= touches;
        }
    }
    next = _dropApart(next, least, areApart);
    for (int i = 0; i < (mHasKind[sociable] ? mCount : 0); ++i)
        if (mKind[std::size_t(i)] == sociable && !mTouches[mOrder[std::size_t(i)]])
            next += _touchesAlike(i, distance, areApart, *next);
    const std::span<const Touch> found = {mTouching.data(), next};
    // The marks must be 0 again for the next call. Those of particles that lost their pair were
    // already cleared by _dropApart().
    for (const Touch touch : found)
        mTouches[touch.a] = 0;
    return found;
}

// Removes the pairs that something keeps apart, and finds other neighbours for their particles. This is
// quicker than to ask `areApart` while the pairs are collected, because hardly any of them are apart.
FluidContacts::Touch* FluidContacts::_dropApart(Touch* end, float least, const Separation& areApart) {
    constexpr std::uint8_t kSeeks = 2;   // in mTouches: needs another neighbour
    // Compacts the array in place: `next` never gets ahead of the pair that is being read.
    Touch* next = mTouching.data();
    for (const Touch touch : std::span(next, end)) {
        if (areApart(touch.a, touch.b))
            mTouches[touch.a] = kSeeks;
        else
            *next++ = touch;
    }
    if (next == end)
        return end;
    for (const Four& four : mUnlike.fours)
        for (int i = 0; i < 4; ++i)
            if (mTouches[four.a[i]] == kSeeks && four.weight[i] > least && !areApart(four.a[i], four.b[i])) {
                // The mark is no longer kSeeks, so the particle gets no second pair.
                mTouches[four.a[i]] = 1;
                *next++ = {four.a[i], four.b[i]};
            }
    // Turns the kSeeks that are left into 0 and keeps the 1 of the particles that have a pair.
    for (const Four& four : mUnlike.fours)
        for (const std::uint16_t particle : four.a)
            mTouches[particle] &= 1;
    return next;
}

// Looks only at the hits that have i as their first particle, which lie together in each list.
// `touch` may be overwritten even if the result is false, so the caller must ignore it then.
bool FluidContacts::_touchesAlike(int i, float distance, const Separation& areApart, Touch& touch) const {
    const std::size_t one = std::size_t(i);
    const auto touchOf = [&](Hit hit) { return Touch{mOrder[one], mOrder[hit & 0xffff]}; };
    if (mFirstClose[one] < mFirstClose[one + 1]) {   // so close that nothing fits between them
        touch = touchOf(mClose.hits[mFirstClose[one]]);
        return true;
    }
    for (std::uint32_t hit = mFirstLoose[one]; hit < mFirstLoose[one + 1]; ++hit) {
        const std::size_t other = mLoose.hits[hit] & 0xffff;
        touch = touchOf(mLoose.hits[hit]);
        // mX and mY are the positions at the last find(), in the order of mOrder.
        if (Vector2(mX[other] - mX[one], mY[other] - mY[one]).lengthSquared() < distance * distance &&
            !areApart(touch.a, touch.b))
            return true;
    }
    return false;
}

}
