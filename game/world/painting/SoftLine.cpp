#include "game/world/painting/SoftLine.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

using Points = std::vector<Vector2>;

// Divides each edge into equal parts. If the whole line were divided equally, all points would move whenever
// the line grows, and it would flicker.
void split(std::span<const Vector2> corners, bool closed, Points& points) {
    constexpr float kPart = 0.8f;
    points.clear();
    for (std::size_t i = 0; i + !closed < corners.size(); ++i) {
        const Vector2 from = corners[i], to = corners[(i + 1) % corners.size()];
        const int parts = std::max(int(std::ceil(distance(from, to) / kPart)), 1);
        for (int part = 0; part < parts; ++part)
            points.push_back(lerp(from, to, float(part) / float(parts)));
    }
    if (!closed)
        points.push_back(corners.back());
}

// The direction away from the soil, at each point.
void findWaysOut(const Points& points, bool closed, Points& out) {
    const int count = int(points.size());
    out.resize(points.size());
    for (int i = 0; i < count; ++i) {
        const Vector2 previous = points[std::size_t(closed ? (i + count - 1) % count : std::max(i - 1, 0))];
        const Vector2 next = points[std::size_t(closed ? (i + 1) % count : std::min(i + 1, count - 1))];
        const Vector2 way = (next - previous).normalized();
        out[std::size_t(i)] = {-way.y, way.x};
    }
}

// Sets the extra point at each end of the line, so that loops needn't treat the ends separately.
void closeSeam(Points& line, bool closed) {
    const std::size_t last = line.size() - 2;
    line.front() = closed ? line[last] : line[1] * 2 - line[2];
    line.back() = closed ? line[1] : line[last] * 2 - line[last - 1];
}

void smooth(const Points& points, const Points& out, bool closed, Points& line) {
    constexpr int kRounds = 8;
    // The line may cover a gap in front of the soil, but can't hide soil that sticks out.
    constexpr float kMostOutwards = 0.7f, kMostInwards = 0.2f;
    line.resize(points.size() + 2);
    std::copy(points.begin(), points.end(), line.begin() + 1);
    for (int round = 0; round < kRounds; ++round) {
        closeSeam(line, closed);
        Vector2 before = line.front();
        for (std::size_t i = 1; i <= points.size(); ++i) {
            const Vector2 now = line[i];
            Vector2& point = line[i];
            point = (before + line[i + 1]) * 0.25f + now * 0.5f;
            before = now;
            const float moved = dot(out[i - 1], point - points[i - 1]);
            point += out[i - 1] * (std::clamp(moved, -kMostInwards, kMostOutwards) - moved);
        }
    }
    closeSeam(line, closed);
}

// Cuts off each corner.
void round(const Points& line, bool closed, Points& points) {
    const std::size_t count = line.size() - 2;
    points.clear();
    if (!closed)
        points.push_back(line[1]);
    for (std::size_t i = 1; i < count + closed; ++i) {
        points.push_back(lerp(line[i], line[i + 1], 0.25f));
        points.push_back(lerp(line[i], line[i + 1], 0.75f));
    }
    points.push_back(closed ? points.front() : line[count]);
}

void findSides(const Points& points, bool closed, Points& sides) {
    constexpr float kMitre = 1.7f;   // with longer mitres, sharp corners become spikes
    sides.resize(points.size());
    const std::size_t last = points.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        const Vector2 before = i > 0 ? points[i - 1] : closed ? points[last - 1] : points[0];
        const Vector2 after = i < last ? points[i + 1] : closed ? points[1] : points[last];
        const Vector2 in = (points[i] - before).normalized(), out = (after - points[i]).normalized();
        const Vector2 way = (in + out).normalized(), side(-way.y, way.x);
        const Vector2 edge = out == Vector2() ? in : out;
        const float straight = std::max(dot(way, edge), 1 / kMitre);
        sides[i] = side * (1 / straight);
    }
}

}

void SoftLine::soften(std::span<const Vector2> corners, bool closed) {
    split(corners, closed, mSplit);
    findWaysOut(mSplit, closed, mOut);
    smooth(mSplit, mOut, closed, mSmooth);
    round(mSmooth, closed, mPoints);
    _dropStraight();
    findSides(mPoints, closed, mSides);
}

// Removes points that make no visible difference: the line moves by a ninth of a pixel at most, on a screen
// 720 wide.
void SoftLine::_dropStraight() {
    constexpr float kOff = 0.01f, kLongest = 6;
    std::size_t kept = 0;   // the last point that is kept
    std::size_t from = 0;   // its former index
    for (std::size_t i = 1; i + 1 < mPoints.size(); ++i) {
        // Only points up to `kept` are overwritten, which is never beyond `from`.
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
