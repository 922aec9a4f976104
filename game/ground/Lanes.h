#pragma once

#include "engine/core/Vector2.h"

#include <cstdint>
#include <cstring>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

// Four numbers at once, for loops over many particles. Each lane computes what a single float would, so the
// results are the same on every machine.
namespace Fluvo::Lanes {

using Floats = float __attribute__((vector_size(16)));
using Ints = std::int32_t __attribute__((vector_size(16)));
using Pair = float __attribute__((vector_size(8)));   // a Vector2

inline Floats all(float value) { return Floats{value, value, value, value}; }

template <class V, class T> inline V load(const T* from) {
    V lanes;
    std::memcpy(&lanes, from, sizeof lanes);
    return lanes;
}
template <class V, class T> inline void store(T* to, V lanes) {
    std::memcpy(static_cast<void*>(to), &lanes, sizeof lanes);
}

// Returns one bit for each lane of a comparison, the first lane lowest.
inline unsigned bitsOf(Ints mask) {
#ifdef __SSE2__
    return unsigned(_mm_movemask_ps(reinterpret_cast<__m128>(mask)));
#else
    return (mask[0] & 1) | (mask[1] & 2) | (mask[2] & 4) | (mask[3] & 8);
#endif
}
inline Floats masked(Floats value, Ints mask) {
    return reinterpret_cast<Floats>(reinterpret_cast<Ints>(value) & mask);
}
// Returns `least` for NaN.
inline Floats atLeast(Floats value, float least) {
#ifdef __SSE2__
    return _mm_max_ps(value, all(least));
#else
    const Ints above = value > all(least);
    return reinterpret_cast<Floats>((reinterpret_cast<Ints>(value) & above) |
                                    (reinterpret_cast<Ints>(all(least)) & ~above));
#endif
}
inline Floats atMost(Floats value, float most) { return -atLeast(-value, -most); }

inline Ints toInts(Floats value) { return __builtin_convertvector(value, Ints); }   // towards zero
inline Floats toFloats(Ints value) { return __builtin_convertvector(value, Floats); }

// A fast approximate square root: exact for powers of four, up to 6 percent too high in between. Levels are
// tuned for it.
inline Floats roughRoot(Floats square) {
    const Ints one = {0x3f800000, 0x3f800000, 0x3f800000, 0x3f800000};
    return reinterpret_cast<Floats>(((reinterpret_cast<Ints>(square) - one) >> 1) + one);
}

// Four vectors, one in each lane.
struct Vectors {
    Floats x;
    Floats y;
};
inline Vectors split(Pair a, Pair b, Pair c, Pair d) {
    const Floats ab = __builtin_shufflevector(a, b, 0, 1, 2, 3);
    const Floats cd = __builtin_shufflevector(c, d, 0, 1, 2, 3);
    return {__builtin_shufflevector(ab, cd, 0, 2, 4, 6), __builtin_shufflevector(ab, cd, 1, 3, 5, 7)};
}

}
