/*
 * Sorts triangle strips into groups of one texture and layer and draws them by depth, then layer,
 * joining strips of equal manner into one GL call. Strips enter through reserve() and then
 * commit(). draw() either reports them to FrameTrace, in the run that only compares, or gathers
 * the visible ones into calls and issues these. start() must come before new strips are added
 * after draw(), because joining may append copies of vertices that belong to no strip.
 */
#include "engine/render/DrawQueue.h"

#include "engine/render/FrameTrace.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Tessaro {

void DrawQueue::start(bool gathered) {
    mGathered = gathered;
    mLastGroup = -1;
    mDepth = 0;
    mHasDepths = false;
    mCount = 0;
    mStripEnds.clear();
    mRuns.clear();
    mGroups.clear();
    std::fill(mIndex.begin(), mIndex.end(), -1);
}

void DrawQueue::setDepth(float depth) {
    // 20000 / 0.00001 gives 2,000,000,000 steps, which still fits in an int; a wider range or a
    // finer step could overflow.
    constexpr float kStep = 0.00001f, kFarthest = 20000;
    const int steps = int(std::lround(std::clamp(depth, -kFarthest, kFarthest) / kStep));
    if (steps == mDepth)
        return;
    mDepth = steps;
    mHasDepths = true;
    // A group has a single depth, so the next strip must open a new one even if its texture and
    // layer stay the same.
    mLastGroup = -1;
}

DrawQueue::Vertex* DrawQueue::reserve(int count) {
    // Growing may move the array, which invalidates pointers from earlier calls.
    if (std::size_t(mCount + count) > mVertices.size())
        mVertices.resize(std::max<std::size_t>(mVertices.size() * 2, mCount + count + 1024));
    return &mVertices[mCount];
}

void DrawQueue::commit(int count, GLuint texture, int layer, ColorMode colorMode) {
    if (mLastGroup < 0 || mGroups[mLastGroup].texture != texture || mGroups[mLastGroup].layer != layer)
        mLastGroup = _groupFor(texture, layer);
    Group& group = mGroups[mLastGroup];
    Run* last = group.lastRun < 0 ? nullptr : &mRuns[group.lastRun];
    const int strip = int(mStripEnds.size());
    mCount += count;
    mStripEnds.push_back(mCount);
    // A run can only grow while no other group has received a strip. With gathering, the textures
    // A, A, B, A give A the runs [0, 2) and [3, 4), and B the run [2, 3).
    if (last && last->endStrip == strip && last->colorMode == colorMode) {
        ++last->endStrip;
        return;
    }
    // The link to the new run must be written before emplace_back, which may move the runs and
    // leave `last` dangling.
    const int run = int(mRuns.size());
    (last ? last->next : group.firstRun) = run;
    group.lastRun = run;
    mRuns.emplace_back() = {strip, strip + 1, colorMode, -1};   // push_back would copy the run
}

int DrawQueue::_groupFor(GLuint texture, int layer) {
    const int added = int(mGroups.size());
    if (mGathered) {
        // Keeps at least half of the slots free, so that the search in _slotFor ends. With 128
        // groups, 258 slots are needed, so a table of 256 is doubled.
        if (mIndex.size() < mGroups.size() * 2 + 2)
            _growIndex();
        int& slot = _slotFor(texture, layer);
        if (slot >= 0)
            return slot;
        slot = added;
    }
    mGroups.push_back({mDepth, layer, texture, -1, -1});
    return added;
}

// Returns the slot that holds this pair, or the free one where it belongs. The mask needs a power
// of two as size: 256, doubled each time.
int& DrawQueue::_slotFor(GLuint texture, int layer) {
    const std::size_t mask = mIndex.size() - 1;
    std::size_t at = (unsigned(layer) * 0x9e3779b1u ^ texture * 0x85ebca6bu) >> 7;
    while (true) {
        int& slot = mIndex[++at & mask];
        if (slot < 0 || (mGroups[slot].texture == texture && mGroups[slot].layer == layer))
            return slot;
    }
}

void DrawQueue::_growIndex() {
    mIndex.assign(std::max<std::size_t>(mIndex.size() * 2, 256), -1);
    for (int group = 0; group < int(mGroups.size()); ++group)
        _slotFor(mGroups[group].texture, mGroups[group].layer) = group;
}

// Sorts the groups by depth, then by layer. Within a layer, they keep their order.
void DrawQueue::_order() {
    mOrder.clear();
    for (std::size_t group = 0; group < mGroups.size(); ++group) {
        // The flipped bit makes unsigned order match signed order: layer -1 becomes 0x7fffffff,
        // layer 0 becomes 0x80000000. The group's index in the lower half makes each key unique,
        // so sorting keeps the order within a layer.
        const std::uint64_t layer =
            unsigned(mGroups[group].layer) ^ 0x80000000u;   // negative layers come first
        mOrder.push_back(layer << 32 | group);
    }
    if (!std::is_sorted(mOrder.begin(), mOrder.end()))
        std::sort(mOrder.begin(), mOrder.end());
    if (mHasDepths)
        std::sort(mOrder.begin(), mOrder.end(), [this](std::uint64_t a, std::uint64_t b) {
            const int depthA = mGroups[std::uint32_t(a)].depth, depthB = mGroups[std::uint32_t(b)].depth;
            return depthA != depthB ? depthA < depthB : a < b;
        });
}

template <class F> void DrawQueue::_forEachRun(F&& act) const {
    for (std::uint64_t entry : mOrder) {
        const Group& group = mGroups[std::uint32_t(entry)];
        for (int run = group.firstRun; run >= 0; run = mRuns[run].next)
            act(group.texture, mRuns[run]);
    }
}

void DrawQueue::_tell() const {
    const GraphicsGL::BlendFunc blend = GraphicsGL::getState().blendFunc;
    const std::uint64_t blending = std::uint64_t(blend.source) << 32 | std::uint64_t(blend.destination) << 2;
    _forEachRun([&](GLuint texture, const Run& run) {
        // A run is reported as one strip. The repeated vertices between its strips only form
        // triangles with equal corners, which FrameTrace skips.
        const int first = _startOf(run.firstStrip), end = mStripEnds[run.endStrip - 1];
        FrameTrace::addStrip(std::span(&mVertices[first], std::size_t(end - first)),
                             FrameTrace::lookOf(texture, blending | std::uint64_t(run.colorMode)));
    });
}

// Turns the visible strips into GL calls. Usually, their vertices are already next to each other.
void DrawQueue::_gather() {
    mCalls.clear();
    _forEachRun([this](GLuint texture, const Run& run) {
        for (int strip = run.firstStrip; strip < run.endStrip; ++strip) {
            // Strips are judged one by one, as only some of a run may be visible. `vertices` must
            // not be used after _add, which may move the array.
            const int first = _startOf(strip), count = mStripEnds[strip] - first;
            const std::span vertices(&mVertices[first], std::size_t(count));
            if (const auto manner = DrawManner::of(vertices, texture, run.colorMode))
                _add(*manner, first, count);
        }
    });
}

void DrawQueue::_add(const DrawManner& manner, int first, int count) {
    Call* call = mCalls.empty() ? nullptr : &mCalls.back();
    if (!call || call->manner != manner) {
        mCalls.push_back({manner, first, count});
    } else if (call->first + call->count == first) {
        call->count += count;
    } else {   // not next to each other: copy the vertices to the end
        const auto append = [this](int first, int count) {
            // Reserving may move the array, so the source address is taken afterwards.
            Vertex* end = reserve(count);
            std::copy_n(&mVertices[first], count, end);
            mCount += count;
        };
        // If a call has vertices 0 to 7, the strip 20 to 23 and mCount is 30, the 8 vertices go to
        // 30, the 4 to 38, and the call becomes 12 from 30. The next distant strip is then only
        // appended, because the call already ends at mCount.
        if (call->first + call->count != mCount) {
            const int moved = std::exchange(call->first, mCount);
            append(moved, call->count);
        }
        append(first, count);
        call->count += count;
    }
}

int DrawQueue::draw() {
    if (mCount == 0)
        return 0;
    _order();
    if (FrameTrace::isOnlyCompared()) {
        _tell();
        return 0;
    }
    _gather();
    if (mCalls.empty())
        return 0;

    GraphicsGL::setBlending(true);
    // This must be a copy: drawing with ColorMode::Add changes the function in the state.
    const GraphicsGL::BlendFunc blend = GraphicsGL::getState().blendFunc;
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    GraphicsGL::enableColorArray();
    // Taken after _gather(), which may move the array. GL reads these addresses during
    // glDrawArrays, so no buffer may be bound to GL_ARRAY_BUFFER.
    const Vertex* vertices = mVertices.data();
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &vertices->position);
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &vertices->uv);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &vertices->color);
    for (const auto& [manner, first, count] : mCalls)
        manner.draw(first, count, blend);
    GraphicsGL::setTextureEnvMode(ColorMode::Multiply);
    GraphicsGL::setBlendFunc(true, blend.source, blend.destination);
    return int(mCalls.size());
}

}
