#include "game/world/SoftLine.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

void SoftLine::soften(std::span<const Vector2> corners, bool closed) {
    // Equal parts of each edge. Were the points spaced along the whole line, they would slide when it grows,
    // and its far end would shimmer.
    constexpr float kPart = 0.8f;
    mSplit.clear();
    for (std::size_t i = 0; i + !closed < corners.size(); ++i) {
        const Vector2 from = corners[i], to = corners[(i + 1) % corners.size()];
        const int parts = std::max(int(std::ceil(distance(from, to) / kPart)), 1);
        for (int part = 0; part < parts; ++part)
            mSplit.push_back(lerp(from, to, float(part) / float(parts)));
    }
    if (!closed)
        mSplit.push_back(corners.back());

    const int count = int(mSplit.size());
    mOut.resize(std::size_t(count));
    for (int i = 0; i < count; ++i) {
        const Vector2 previous = mSplit[std::size_t(closed ? (i + count - 1) % count : std::max(i - 1, 0))];
        const Vector2 next = mSplit[std::size_t(closed ? (i + 1) % count : std::min(i + 1, count - 1))];
        const Vector2 way = (next - previous).normalized();
        mOut[std::size_t(i)] = {-way.y, way.x};
    }

    // One more point at either end saves the questions at the seam.
    const auto closeSeam = [&](std::vector<Vector2>& line) {
        line.front() = closed ? line[std::size_t(count)] : line[1] * 2 - line[2];
        line.back() = closed ? line[1] : line[std::size_t(count)] * 2 - line[std::size_t(count - 1)];
    };
    mSmooth.resize(std::size_t(count + 2));
    std::copy(mSplit.begin(), mSplit.end(), mSmooth.begin() + 1);
    for (int round = 0; round < 8; ++round) {
        closeSeam(mSmooth);
        Vector2 before = mSmooth.front();
        for (int i = 1; i <= count; ++i) {
            const Vector2 now = mSmooth[std::size_t(i)];
            Vector2& point = mSmooth[std::size_t(i)];
            point = (before + mSmooth[std::size_t(i + 1)]) * 0.25f + now * 0.5f;
            before = now;
            // A gap in front of the soil can be closed, soil that sticks out can't be hidden.
            constexpr float kMostOutwards = 0.7f, kMostInwards = 0.2f;
            const Vector2 out = mOut[std::size_t(i - 1)];
            const float moved = dot(out, point - mSplit[std::size_t(i - 1)]);
            point += out * (std::clamp(moved, -kMostInwards, kMostOutwards) - moved);
        }
    }

    closeSeam(mSmooth);
    mPoints.clear();
    if (!closed)
        mPoints.push_back(mSmooth[1]);
    for (int i = 1; i < count + closed; ++i) {
        const Vector2 from = mSmooth[std::size_t(i)], to = mSmooth[std::size_t(i + 1)];
        mPoints.push_back(lerp(from, to, 0.25f));
        mPoints.push_back(lerp(from, to, 0.75f));
    }
    mPoints.push_back(closed ? mPoints.front() : mSmooth[std::size_t(count)]);

    _dropStraight();

    constexpr float kMitre = 1.7f;   // beyond, spikes shoot out
    mSides.resize(mPoints.size());
    const std::size_t last = mPoints.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        const Vector2 before = i > 0 ? mPoints[i - 1] : closed ? mPoints[last - 1] : mPoints[0];
        const Vector2 after = i < last ? mPoints[i + 1] : closed ? mPoints[1] : mPoints[last];
        const Vector2 in = (mPoints[i] - before).normalized(), out = (after - mPoints[i]).normalized();
        const Vector2 way = (in + out).normalized(), side(-way.y, way.x);
        const Vector2 edge = out == Vector2() ? in : out;
        const float straight = std::max(dot(way, edge), 1 / kMitre);
        mSides[i] = side * (1 / straight);
    }
}

// Points that nobody would miss: the line stays within a ninth of a pixel of 720.
void SoftLine::_dropStraight() {
    constexpr float kOff = 0.01f, kLongest = 6;
    std::size_t kept = 0;   // the last one that stays
    std::size_t from = 0;   // where it stood
    for (std::size_t i = 1; i + 1 < mPoints.size(); ++i) {
        // What stood before i is overwritten up to `kept` only, which is never beyond `from`.
        const Vector2 start = mPoints[kept], way = mPoints[i + 1] - start;
        const float most = kOff * way.length();
        const auto isOff = [&](Vector2 point) { return std::abs(cross(way, point - start)) > most; };
        if (most > kOff * kLongest ||
            std::any_of(mPoints.begin() + long(from) + 1, mPoints.begin() + long(i) + 1, isOff)) {
            mPoints[++kept] = mPoints[i];
            from = i;
        }
    }
    mPoints[++kept] = mPoints.back();
    mPoints.resize(kept + 1);
}

}
