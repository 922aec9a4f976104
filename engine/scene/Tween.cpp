/*
 * Calculates eased changes of a value and converts between the functions, their names and their
 * numbers in files. The curves work on the share t / d, so `d` must not be 0, and none of them
 * limits `t` to the range from 0 to `d`. One table serves all three lookups, and whatever it
 * doesn't contain counts as linear.
 */
#include "engine/scene/Tween.h"

namespace Tessaro::Tween {

namespace {

constexpr float power(float x, int n) { return n == 0 ? 1 : x * power(x, n - 1); }

float linear(float t, float b, float c, float d) { return c * t / d + b; }

// Halfway through, in<2> has covered 0.25 of the change.
template <int N> float in(float t, float b, float c, float d) { return c * power(t / d, N) + b; }

// This is in<N> turned around: the rest of the way shrinks with the power of the remaining time.
// Halfway through, out<2> has covered 0.75.
template <int N> float out(float t, float b, float c, float d) {
    float rest = 1 - t / d;
    return c * (1 - power(rest, N)) + b;
}

// `h` runs from 0 to 2, and each half covers c / 2 in a time of 1. After a quarter of the time,
// inOut<2> has h = 0.5 and so 0.25 * c / 2, an eighth of the change.
template <int N> float inOut(float t, float b, float c, float d) {
    float h = t / (d * 0.5f);
    return h < 1 ? in<N>(h, b, c / 2, 1) : out<N>(h - 1, b + c / 2, c / 2, 1);
}

template <int N> float outIn(float t, float b, float c, float d) {
    float h = t / (d * 0.5f);
    return h < 1 ? out<N>(h, b, c / 2, 1) : in<N>(h - 1, b + c / 2, c / 2, 1);
}

float bounce(float t, float b, float c, float d) {
    float u = t / d;
    float way = u < 0.4f   ? 7.5685f * u * u
                : u < 0.8f ? 7.5625f * (u - 0.6f) * (u - 0.6f) + 0.75f
                : u < 0.9f ? 7.5625f * (u - 0.8f) * (u - 0.8f) + 0.9375f
                           : 7.5625f * (u - 0.95f) * (u - 0.95f) + 0.984375f;
    return c * way + b;
}

// Also linear, but files distinguish it from `linear`. The formula is written differently, so that the linker
// doesn't merge the two functions.
float bounceBack(float t, float b, float c, float d) { return b + c * t / d; }

// Three straight lines that meet at their ends: up to about 1.017 at 0.3, back to about 0.989 at
// 0.6, then slowly to 1.
float simpleBounce(float t, float b, float c, float d) {
    float u = t / d;
    float way = u < 0.3f   ? 3.3899999f * u
                : u < 0.6f ? 1.0449998f - 0.093333125f * u
                           : 0.9725f + 0.027499946f * u;
    return c * way + b;
}

// The mirror image of simpleBounce: it first dips to about -0.017 at 0.7 and then rises steeply to
// 1.
float simpleBounceBack(float t, float b, float c, float d) {
    float u = t / d;
    float way = u < 0.4f   ? 0.027499944f * u
                : u < 0.7f ? 0.048333228f - 0.09333313f * u
                           : -2.3899999f + 3.3899999f * u;
    return c * way + b;
}

struct Row {
    const char* name;
    EaseFunction below;   // direction below 0
    EaseFunction above;
};
// The position of a row determines its numbers in files, so new rows may only be added at the end.
// Row 0 has 1 and 2, row 1 has 3 and 4.
const Row kRows[] = {{"quadratic", in<2>, out<2>},   {"dual quadratic", inOut<2>, outIn<2>},
                     {"cubic", in<3>, out<3>},       {"dual cubic", inOut<3>, outIn<3>},
                     {"quartic", in<4>, out<4>},     {"dual quartic", inOut<4>, outIn<4>},
                     {"quintic", in<5>, out<5>},     {"dual quintic", inOut<5>, outIn<5>},
                     {"bounce", bounce, bounceBack}, {"simple bounce", simpleBounce, simpleBounceBack}};

}

EaseFunction getEaseFunction(const std::string& name, int direction) {
    if (direction != 0)
        for (const Row& row : kRows)
            if (name == row.name)
                return direction < 0 ? row.below : row.above;
    return linear;
}

int getEaseFunctionId(EaseFunction function) {
    int id = 1;
    for (const Row& row : kRows) {
        if (function == row.below)
            return id;
        if (function == row.above)
            return id + 1;
        id += 2;
    }
    return 0;
}

EaseFunction getEaseFunctionForId(int id) {
    if (id < 1 || id > int(2 * std::size(kRows)))
        return linear;
    // Odd numbers are the `below` functions: 17 and 18 both lead to row 8, to bounce and
    // bounceBack.
    const Row& row = kRows[(id - 1) / 2];
    return id % 2 ? row.below : row.above;
}

}
