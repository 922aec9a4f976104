/*
 * Collects curves as bytes in mCurves, one block after another, and puts a header with their
 * number in front when bytes() is called.
 */
#include "content/baker/friends/CurveFile.h"

#include <cstdint>

namespace Baker {

namespace {

// Writes values as they are in memory, so an argument's type decides how many bytes it takes.
template <class... T> void put(std::string& bytes, T... values) {
    (bytes.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
}

}

void CurveFile::add(const std::string& name, const std::vector<CurvePoint>& points) {
    constexpr std::uint32_t kTweened = 3, kConstant = 0;
    const auto count = std::uint32_t(points.size());
    // Needs points at different first and last times, because 1 / length is written below.
    const float length = points.back().time - points.front().time;
    put(mCurves, std::uint32_t(name.size() + 1));
    mCurves += name + '\0';
    put(mCurves, kTweened, count);
    for (const CurvePoint& point : points)
        put(mCurves, point.time, point.value, 0.f, 0.f, 0, 0);   // no tangents, no steps
    put(mCurves, kConstant, kConstant, length, 1 / length, count);
    for (std::uint32_t i = 0; i < count; ++i) {
        const bool isLast = i + 1 == count;
        // Both choices are floats, even with the whole numbers for the last point.
        put(mCurves, isLast ? 0 : points[i + 1].value - points[i].value,
            isLast ? 1 : points[i + 1].time - points[i].time);
    }
    for (const CurvePoint& point : points)
        put(mCurves, std::int8_t(point.easing));
    ++mCount;
}

std::string CurveFile::bytes() const {
    std::string bytes;
    put(bytes, std::uint32_t(0xC081EC54), std::uint32_t(mCount));
    return bytes + mCurves;
}

}
