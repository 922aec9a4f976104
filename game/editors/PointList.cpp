/*
 * Edits points that are stored relative to `frame`, while gestures are calculated in the world.
 * grip() records where all points are and the middle of the chosen ones; move(), turn() and
 * scale() then start from that record, not from the current points, so repeated calls don't add
 * up. The record is looked up by index, so after adding or removing points, grip() must come
 * before the next gesture.
 */
#include "game/editors/PointList.h"

#include "engine/core/Trigonometry.h"

#include <cmath>

namespace Fluvo {

int PointList::findNearest(Vector2 place, float reach) const {
    int nearest = -1;
    // `reach` shrinks to each closer hit, so the last hit is the nearest. Of equally distant
    // points, the first one wins.
    for (int i = 0; i < int(points.size()); ++i)
        if (const float away = distance(inWorld(i), place); away < reach) {
            nearest = i;
            reach = away;
        }
    return nearest;
}

void PointList::toggle(int index) {
    if (!chosen.erase(index))
        chosen.insert(index);
}

void PointList::chooseAllOrNone() {
    const bool hasAll = chosen.size() >= points.size();
    chosen.clear();
    for (int i = 0; i < int(points.size()) && !hasAll; ++i)
        chosen.insert(i);
}

bool PointList::canAdd() const {
    const int last = int(points.size()) - 1;
    return chosen.size() == 1 && (!isCurve || *chosen.begin() == 0 || *chosen.begin() == last);
}

void PointList::add() {
    constexpr Vector2 kOnCurve = {5, 2}, kBeside = {5, 5};
    if (!canAdd())
        return;
    // A curve gets points until its new piece is complete, other lines get one point.
    const int rounds = isCurve ? 3 - int((points.size() + 2) % 3) : 1;
    // A complete curve has 3n + 1 points: with 4, three are added to make 7; with 5, only two.
    // Each round chooses the point it added, so the next one continues from there, outwards from
    // the same end.
    for (int round = 0; round < rounds; ++round) {
        const int at = *chosen.begin(), last = int(points.size()) - 1;
        const Vector2 here = points[std::size_t(at)];
        int added = at + 1;
        Vector2 place = here + kOnCurve;
        if (isCurve) {
            added = at == last ? at + 1 : 0;
        } else {
            // Takes the middle between this point and the next, where the last point is followed
            // by the first. A single point would get its copy on top of itself, and the second of
            // two would get the same middle as the first, so both are moved aside: (0, 0) and (10,
            // 0) give (10, 5) instead of (5, 0).
            place = (here + points[std::size_t(at == last ? 0 : at + 1)]) / 2;
            if (last == 0 || (last == 1 && at == 1))
                place += kBeside;
        }
        points.insert(points.begin() + added, place);
        chosen = {added};
    }
}

void PointList::remove() {
    if (!canRemove())
        return;
    // Goes from the highest index down, so that the remaining indices still fit.
    for (auto index = chosen.rbegin(); index != chosen.rend(); ++index)
        points.erase(points.begin() + *index);
    chosen.clear();
}

void PointList::grip() {
    mStart.clear();
    mPivot = {};
    for (int i = 0; i < int(points.size()); ++i)
        mStart.push_back(inWorld(i));
    for (const int i : chosen)
        mPivot += mStart[std::size_t(i)] / float(chosen.size());
}

Vector2 PointList::_snapped(Vector2 place) const {
    return snaps ? Vector2(grid.x * std::round(place.x / grid.x), grid.y * std::round(place.y / grid.y))
                 : place;
}

void PointList::move(Vector2 way) {
    for (const int i : chosen)
        _set(i, _snapped(mStart[std::size_t(i)] + way));
}

// Snapping rounds the angle, not the points, which keeps the shape: 12 degrees become 10, and 13
// become 15.
void PointList::turn(float angle) {
    constexpr float kStep = 5 * Tessaro::kDegree;
    if (snaps)
        angle = kStep * std::round(angle / kStep);
    const float c = std::cos(angle), s = std::sin(angle);
    for (const int i : chosen) {
        const Vector2 way = mStart[std::size_t(i)] - mPivot;
        _set(i, mPivot + Vector2(way.x * c - way.y * s, way.x * s + way.y * c));
    }
}

void PointList::scale(float factor) {
    for (const int i : chosen)
        _set(i, _snapped(mStart[std::size_t(i)] * factor));
}

}
