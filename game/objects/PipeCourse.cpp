/*
 * Turns a path into the geometry of a pipe. The properties are read first; then lineOf gives the
 * line to follow, from which outlineOf makes the polygon of the pipe's edge and, for the segmented
 * kind, piecesOf makes the pictures to draw. The outline gets mitred or cut corners, while the
 * pictures are straight pieces with separate corner pictures on top. These steps share the width
 * and the look set by the properties, and change neither.
 */
#include "game/objects/PipeCourse.h"

#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

namespace {

constexpr float kSharpestMitre = 45.1f * Tessaro::kDegree;   // half of the turn; right angles aren't cut
constexpr std::size_t kShortestName = 2;                     // a corner with a shorter name has no picture

// A quarter turn to the left, with y up. It keeps the length.
Vector2 asideOf(Vector2 way) { return {-way.y, way.x}; }

}

void PipeCourse::readKind(const std::string& word) {
    const std::string kind = Tessaro::StringHelper::toLowerCase(word);
    if (kind == "smooth" || kind == "segmented")
        isSmooth = kind == "smooth";
}

void PipeCourse::read(const Tessaro::PropertyList& p) {
    straightTexture = p.getString("SegmentedSprite_StraightName", straightTexture);
    repeatStep = p.getFloat("SegmentedSprite_StraightRepeatStep", repeatStep);
    // Guarded by keyExists because the stored angle is in radians already. As a default it would
    // be converted a second time.
    if (p.keyExists("SegmentedSprite_AngleOffset"))
        cornerAngle = p.getFloat("SegmentedSprite_AngleOffset") * Tessaro::kDegree;
    samplesPerCurve = p.getInt("Smooth_SegmentsPerCurve", samplesPerCurve);
    smoothTexture = p.getString("Smooth_Texture", smoothTexture);
    isSolid = p.getInt("GenerateCollision", isSolid) == 1;
    // The list looks like "90:elbow,135:bend". Entries that don't have exactly two parts are
    // skipped, and a repeated angle replaces the earlier name.
    for (const std::string& corner : Tessaro::StringHelper::split(p.getString("SegmentedCorners"), ',')) {
        const auto parts = Tessaro::StringHelper::split(corner, ':');
        if (parts.size() == 2)
            corners[Tessaro::Property(parts[0]).asFloat()] = parts[1];
    }
    isInFront = p.getInt("SegmentedSpritesAreForeground", isInFront) == 1;
    hasEndcaps = p.getInt("SegmentedSpritesAddEndcaps", hasEndcaps) == 1;
    cornerScale = p.getFloat("SegmentedSprite_CornerScaleFactor", cornerScale);
    shortestEnd = p.getFloat("SegmentedSprite_EndSegmentMinDistance", shortestEnd);
}

Line PipeCourse::lineOf(const Line& points) const {
    // Counts samples and passes on the pieces between them: 10 samples give 9, and values below 2
    // give 1.
    return isSmooth ? smoothLine(points, std::max(samplesPerCurve, 2) - 1) : points;
}

Polygon PipeCourse::outlineOf(const Line& line) const {
    return isSmooth ? Band(line, width).outline() : _segmentedOutline(line);
}

Polygon PipeCourse::_segmentedOutline(const Line& path) const {
    Polygon left, right;
    for (std::size_t i = 0; i < path.size(); ++i) {
        // The last point has no next one, so it repeats the direction of the piece before it. The
        // inner max keeps the index at 0 if the path is a single point.
        const Vector2 next =
            i + 1 < path.size() ? path[i + 1] - path[i] : path[i] - path[std::max<std::size_t>(i, 1) - 1];
        const Vector2 last = i > 0 ? path[i] - path[i - 1] : next;
        const Vector2 in = last.normalized(), out = next.normalized();
        const Vector2 aside = asideOf((in + out).normalized());
        // The cosines of half the turn and of a quarter of it. They are computed with square roots, which
        // give the same result on every machine.
        const float half = std::sqrt((1 + std::clamp(dot(in, out), -1.0f, 1.0f)) / 2);
        const float quarter = std::sqrt((1 + half) / 2);
        const bool isCut = half < Tessaro::cosine(kSharpestMitre);
        // Dividing by the cosine keeps the sides at half the width from the path. With width 1.8,
        // a right angle reaches 0.9 / 0.707 = 1.27. A turn of 120 degrees would reach 1.8, but is
        // cut and reaches 0.9 / 0.866 = 1.04.
        const float reach = width / 2 / (isCut ? quarter : half);
        const bool turnsLeft = cross(in, out) > 0;
        const auto add = [&](Polygon& side, float sign) {
            // Only the outer side of a bend gets two points, which is the right side if the path
            // turns left. The inner side keeps one.
            if (isCut && (sign < 0) == turnsLeft) {
                side.push_back(path[i] + (aside + asideOf(in)).normalized() * (sign * reach));
                side.push_back(path[i] + (aside + asideOf(out)).normalized() * (sign * reach));
            } else {
                side.push_back(path[i] + aside * (sign * reach));
            }
        };
        add(left, 1);
        add(right, -1);
    }
    // Forwards along the left side and back along the right one makes the outline clockwise, as
    // the normals of its edges require.
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

std::vector<PipeCourse::Piece> PipeCourse::piecesOf(Line path) const {
    std::vector<Piece> pieces;
    if (path.size() < 2)
        return pieces;
    // Moves an end outwards along its own piece until that piece is long enough. The path is a
    // copy, so the caller's points stay as they are.
    const auto lengthen = [this](Vector2& end, Vector2 inner) {
        if (distance(end, inner) < shortestEnd)
            end = inner + (end - inner).normalized() * shortestEnd;
    };
    lengthen(path.front(), path[1]);
    lengthen(path.back(), path[path.size() - 2]);

    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const Vector2 way = path[i + 1] - path[i];
        pieces.push_back({.texture = straightTexture,
                          .place = lerp(path[i], path[i + 1], 0.5f),
                          .size = {way.length(), width},
                          .angle = Tessaro::angleOf(way.x, way.y),
                          .way = way});
    }
    for (std::size_t i = 0; i < path.size(); ++i) {
        const bool isEnd = i == 0 || i + 1 == path.size();
        if (isEnd && !hasEndcaps)
            continue;
        // With endcaps, each point gets the picture for going straight on, unturned. Without them
        // the ends were skipped above, so both neighbours exist here.
        const Vector2 out = hasEndcaps ? Vector2(1, 0) : (path[i + 1] - path[i]).normalized();
        const Vector2 in = hasEndcaps ? Vector2(1, 0) : (path[i] - path[i - 1]).normalized();
        const std::string* texture = _cornerFor(in, out);
        if (!texture || texture->size() < kShortestName)
            continue;
        // The picture is made for left turns; a right turn mirrors it by a negative width.
        const float side = cornerScale * width;
        pieces.push_back({.texture = *texture + ".png",
                          .place = path[i],
                          .size = {cross(in, out) < 0 ? -side : side, side},
                          .angle = cornerAngle + Tessaro::angleOf(out.x, out.y),
                          .way = {},
                          .isCorner = true});
    }
    return pieces;
}

// Returns the picture whose angle is nearest to the one between the two pieces: 180 degrees if the pipe goes
// straight on.
const std::string* PipeCourse::_cornerFor(Vector2 in, Vector2 out) const {
    const float turn = std::acos(std::clamp(dot(in, out), -1.0f, 1.0f)) / Tessaro::kDegree;
    const std::string* best = nullptr;
    // A turn of 45 degrees leaves 135 between the pieces, so a picture for 135 is off by 0 and one
    // for 90 by 45. On a tie the smaller angle wins, since the map is sorted. Without pictures the
    // result is null.
    float smallest = 360;
    for (const auto& [angle, texture] : corners)
        if (const float off = std::fabs(180 - (turn + angle)); off < smallest) {
            smallest = off;
            best = &texture;
        }
    return best;
}

}
