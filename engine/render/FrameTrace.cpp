#include "engine/render/FrameTrace.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstring>
#include <utility>

namespace Tessaro {

namespace {

constexpr int kTile = 16;        // pixels; frames are compared in squares of this size
constexpr int kPassCost = 40;    // drawing one more part takes as long as drawing this many tiles
constexpr float kSoftEdge = 2;   // a strip may also change this many pixels around it

// A rectangle of tiles. `right` and `top` are the first column and row outside of it.
struct Box {
    int left, bottom, right, top;

    int area() const { return (right - left) * (top - bottom); }
};

std::uint64_t mixed(std::uint64_t sum, std::uint64_t word) {
    sum = (sum ^ word) * 0x9e3779b97f4a7c15u;
    return sum ^ sum >> 29;
}

std::uint64_t sumOf(const std::byte* bytes, std::size_t size) {
    std::uint64_t sum = size, word = 0;
    for (; size >= sizeof word; size -= sizeof word, bytes += sizeof word) {
        std::memcpy(&word, bytes, sizeof word);
        sum = mixed(sum, word);
    }
    word = 0;
    std::memcpy(&word, bytes, size);
    return mixed(sum, word);
}

// What is drawn in this frame and was drawn in the last one. Each thread has its own, because the loading
// thread may draw into textures.
struct Trace {
    int width = 0, height = 0;
    int columns = 0, rows = 0;
    std::vector<std::uint64_t> now, last;   // for each tile, a checksum of everything that is drawn there
    std::vector<char> differs, isCovered;
    bool isOnlyCompared = false;
    bool isDepthClear = false;   // the depth buffer is clear outside the parts that have been drawn
    bool isDepthUsed = false;    // clearDepth() has been called for the current part
    const FrameTrace::Part* drawn = nullptr;
    long pixelCount = 0;

    struct View {
        Vector2 corner, size;   // of the viewport, in pixels
        Vector2 low, high;      // the corners of the viewport, in units of the projection
    } view;
    std::uint64_t viewSum = 0;

    struct {
        bool isOnlyCompared = false;
        const FrameTrace::Part* drawn = nullptr;
        View view;
    } suspended;

    Vector2 toPixels(Vector2 place) const {
        return view.corner + (place - view.low) * (view.size / (view.high - view.low));
    }
    AABB toPixels(const AABB& box, float reach) const;
    void setView(const View& next);
    void add(const AABB& pixels, std::uint64_t what);
    Box shrunk(Box box) const;
    void cut(Box box, std::vector<FrameTrace::Part>& parts) const;
};
thread_local Trace sTrace;

// The number of changes of each texture. Some textures share an entry.
std::array<std::atomic<unsigned>, 1024> sTextureChanges;

void Trace::setView(const View& next) {
    view = next;
    viewSum = sumOf(reinterpret_cast<const std::byte*>(&view), sizeof view);
}

AABB Trace::toPixels(const AABB& box, float reach) const {
    const Vector2 scale = view.size / (view.high - view.low);
    const Vector2 a = toPixels(box.min), b = toPixels(box.max);
    const Vector2 more =
        Vector2(std::abs(scale.x), std::abs(scale.y)) * reach + Vector2(kSoftEdge, kSoftEdge);
    return {Vector2(std::min(a.x, b.x), std::min(a.y, b.y)) - more,
            Vector2(std::max(a.x, b.x), std::max(a.y, b.y)) + more};
}

void Trace::add(const AABB& pixels, std::uint64_t what) {
    const auto tileAt = [](float pixel, int count) {
        return int(std::clamp(pixel / kTile, 0.0f, float(count - 1)));
    };
    if (!(pixels.max.x >= 0 && pixels.max.y >= 0 && pixels.min.x < float(width) &&
          pixels.min.y < float(height)))
        return;
    const int left = tileAt(pixels.min.x, columns), right = tileAt(pixels.max.x, columns);
    const int bottom = tileAt(pixels.min.y, rows), top = tileAt(pixels.max.y, rows);
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column) {
            std::uint64_t& tile = now[std::size_t(row * columns + column)];
            tile = mixed(tile, what);
        }
}

// Shrinks the box to the tiles that differ.
Box Trace::shrunk(Box box) const {
    const auto isAlike = [this](const Box& line) {
        for (int row = line.bottom; row < line.top; ++row)
            for (int column = line.left; column < line.right; ++column)
                if (differs[std::size_t(row * columns + column)])
                    return false;
        return true;
    };
    while (box.left < box.right && isAlike({box.left, box.bottom, box.left + 1, box.top}))
        ++box.left;
    while (box.left < box.right && isAlike({box.right - 1, box.bottom, box.right, box.top}))
        --box.right;
    while (box.bottom < box.top && isAlike({box.left, box.bottom, box.right, box.bottom + 1}))
        ++box.bottom;
    while (box.bottom < box.top && isAlike({box.left, box.top - 1, box.right, box.top}))
        --box.top;
    return box;
}

// Cuts the box in two where this saves the most tiles, then cuts both halves in the same way. Stops when
// another part would cost more than it saves.
void Trace::cut(Box box, std::vector<FrameTrace::Part>& parts) const {
    std::pair<Box, Box> best;
    int least = box.area() - kPassCost;
    const auto tryCut = [&](const Box& a, const Box& b) {
        const std::pair halves = {shrunk(a), shrunk(b)};
        if (const int area = halves.first.area() + halves.second.area(); area < least) {
            least = area;
            best = halves;
        }
    };
    for (int column = box.left + 1; column < box.right; ++column)
        tryCut({box.left, box.bottom, column, box.top}, {column, box.bottom, box.right, box.top});
    for (int row = box.bottom + 1; row < box.top; ++row)
        tryCut({box.left, box.bottom, box.right, row}, {box.left, row, box.right, box.top});
    if (least < box.area() - kPassCost) {
        cut(best.first, parts);
        return cut(best.second, parts);
    }
    bool hidesAll = true;
    for (int row = box.bottom; row < box.top; ++row)
        for (int column = box.left; column < box.right; ++column)
            hidesAll = hidesAll && isCovered[std::size_t(row * columns + column)];
    const int x = box.left * kTile, y = box.bottom * kTile;
    parts.push_back(
        {x, y, std::min(box.right * kTile, width) - x, std::min(box.top * kTile, height) - y, hidesAll});
}

}

void FrameTrace::begin(int width, int height) {
    if (width != sTrace.width || height != sTrace.height) {
        sTrace.width = width;
        sTrace.height = height;
        sTrace.columns = (width + kTile - 1) / kTile;
        sTrace.rows = (height + kTile - 1) / kTile;
        sTrace.last.clear();
    }
    sTrace.now.assign(std::size_t(sTrace.columns * sTrace.rows), 0);
    sTrace.isCovered.assign(sTrace.now.size(), 0);
    sTrace.isOnlyCompared = true;
    sTrace.isDepthClear = false;
}

std::vector<FrameTrace::Part> FrameTrace::end() {
    Trace& trace = sTrace;
    trace.isOnlyCompared = false;
    trace.differs.assign(trace.now.size(), 1);
    for (std::size_t tile = 0; tile < trace.last.size(); ++tile)
        trace.differs[tile] = trace.now[tile] != trace.last[tile];
    std::swap(trace.now, trace.last);
    std::vector<Part> parts;
    if (const Box all = trace.shrunk({0, 0, trace.columns, trace.rows}); all.area() > 0)
        trace.cut(all, parts);
    return parts;
}

void FrameTrace::forget() { sTrace.last.clear(); }

bool FrameTrace::isOnlyCompared() { return sTrace.isOnlyCompared; }

FrameTrace::Drawing::Drawing(const Part& part) : mPart(part) {
    sTrace.drawn = &mPart;
    sTrace.isDepthUsed = false;
    sTrace.pixelCount += long(part.width) * part.height;
    glEnable(GL_SCISSOR_TEST);
    glScissor(part.x, part.y, part.width, part.height);
}

FrameTrace::Drawing::~Drawing() {
    sTrace.drawn = nullptr;
    glDisable(GL_SCISSOR_TEST);
}

long FrameTrace::getPixelCount() { return sTrace.pixelCount; }

bool FrameTrace::isDrawingParts() { return sTrace.drawn != nullptr; }

bool FrameTrace::isSeen(const AABB& box) {
    const Part* part = sTrace.drawn;
    if (!part)
        return true;
    const Vector2 corner = Vector2(float(part->x), float(part->y));
    return sTrace.toPixels(box, 0).intersects(
        {corner, corner + Vector2(float(part->width), float(part->height))});
}

// The first call in a frame clears the whole depth buffer, which is faster than clearing each part. Parts
// don't overlap, so only a second call for the same part must clear it again.
void FrameTrace::clearDepth() {
    const bool isPartClear = sTrace.drawn && !std::exchange(sTrace.isDepthUsed, true);
    if (isPartClear && std::exchange(sTrace.isDepthClear, true))
        return;
    if (isPartClear)
        glDisable(GL_SCISSOR_TEST);
    glClear(GL_DEPTH_BUFFER_BIT);
    if (isPartClear)
        glEnable(GL_SCISSOR_TEST);
}

void FrameTrace::suspend() {
    sTrace.suspended = {std::exchange(sTrace.isOnlyCompared, false), std::exchange(sTrace.drawn, nullptr),
                        sTrace.view};
}

void FrameTrace::resume() {
    sTrace.isOnlyCompared = sTrace.suspended.isOnlyCompared;
    sTrace.drawn = sTrace.suspended.drawn;
    sTrace.setView(sTrace.suspended.view);
}

void FrameTrace::addCover(const AABB& box) {
    constexpr float kEdge = kSoftEdge - 0.5f;   // a pixel is drawn if its centre is inside
    const AABB pixels = sTrace.toPixels(box, 0);
    const Vector2 edge(kEdge, kEdge), low = pixels.min + edge, high = pixels.max - edge;
    const auto inside = [](float pixel, int size) { return std::min(std::max(0.0f, pixel), float(size)); };
    const auto firstAt = [&](float pixel, int size) { return int(std::ceil(inside(pixel, size) / kTile)); };
    const auto endAt = [&](float pixel, int size, int count) {
        return pixel >= float(size) ? count : int(inside(pixel, size)) / kTile;
    };
    const int right = endAt(high.x, sTrace.width, sTrace.columns),
              top = endAt(high.y, sTrace.height, sTrace.rows);
    for (int row = firstAt(low.y, sTrace.height); row < top; ++row)
        for (int column = firstAt(low.x, sTrace.width); column < right; ++column)
            sTrace.isCovered[std::size_t(row * sTrace.columns + column)] = 1;
}

std::uint64_t FrameTrace::lookOf(GLuint texture, std::uint64_t more) {
    return mixed(mixed(texture, sTextureChanges[texture % sTextureChanges.size()]), more);
}

void FrameTrace::textureChanged(GLuint texture) { ++sTextureChanges[texture % sTextureChanges.size()]; }

void FrameTrace::setViewport(int x, int y, int width, int height) {
    sTrace.setView({{float(x), float(y)}, {float(width), float(height)}, sTrace.view.low, sTrace.view.high});
}

void FrameTrace::setProjection(Vector2 lowerLeft, Vector2 upperRight) {
    sTrace.setView({sTrace.view.corner, sTrace.view.size, lowerLeft, upperRight});
}

Vector2 FrameTrace::toPixels(Vector2 place) { return sTrace.toPixels(place); }

// Adds each triangle separately: if one end of a strip moves, the other end may stay the same.
void FrameTrace::_addStrip(const std::byte* vertices, std::size_t size, std::size_t count, std::uint64_t look,
                           float reach) {
    struct Corner {
        Vector2 position;
        std::uint64_t sum;
    } corners[3];
    look = mixed(look, sTrace.viewSum);
    for (std::size_t i = 0; i < count; ++i, vertices += size) {
        Corner& corner = corners[i % 3];
        std::memcpy(&corner.position, vertices, sizeof corner.position);
        corner.sum = sumOf(vertices, size);
        const auto& [a, b, c] = corners;
        if (i < 2 || a.position == b.position || b.position == c.position || a.position == c.position)
            continue;   // such triangles only join two strips
        AABB box(a.position, a.position);
        box.expandToInclude(b.position);
        box.expandToInclude(c.position);
        sTrace.add(sTrace.toPixels(box, reach), mixed(look, a.sum + b.sum + c.sum));
    }
}

}
