#include "engine/render/DrawQueue.h"

#include "engine/render/FrameTrace.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

void DrawQueue::start(bool gathered) {
    mGathered = gathered;
    mLastGroup = -1;
    mDepth = 0;
    mHasDepths = false;
    mCount = 0;
    mRuns.clear();
    mGroups.clear();
    std::fill(mIndex.begin(), mIndex.end(), -1);
}

void DrawQueue::setDepth(float depth) {
    constexpr float kStep = 0.00001f, kFarthest = 20000;
    const int steps = int(std::lround(std::clamp(depth, -kFarthest, kFarthest) / kStep));
    if (steps == mDepth)
        return;
    mDepth = steps;
    mHasDepths = true;
    mLastGroup = -1;
}

DrawQueue::Vertex* DrawQueue::reserve(int count) {
    if (std::size_t(mCount + count) > mVertices.size())
        mVertices.resize(std::max<std::size_t>(mVertices.size() * 2, mCount + count + 1024));
    return &mVertices[mCount];
}

void DrawQueue::commit(int count, GLuint texture, int layer, ColorMode colorMode) {
    if (mLastGroup < 0 || mGroups[mLastGroup].texture != texture || mGroups[mLastGroup].layer != layer)
        mLastGroup = _groupFor(texture, layer);
    Group& group = mGroups[mLastGroup];
    Run* last = group.lastRun < 0 ? nullptr : &mRuns[group.lastRun];
    if (last && last->first + last->count == mCount && last->colorMode == colorMode) {
        last->count += count;
    } else {
        const int run = int(mRuns.size());
        (last ? last->next : group.firstRun) = run;
        group.lastRun = run;
        mRuns.emplace_back() = {mCount, count, colorMode, -1};   // push_back would write it twice
    }
    mCount += count;
}

int DrawQueue::_groupFor(GLuint texture, int layer) {
    const int added = int(mGroups.size());
    if (mGathered) {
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

// By depth, then by layer, and within a layer as they came.
void DrawQueue::_order() {
    mOrder.clear();
    for (std::size_t group = 0; group < mGroups.size(); ++group) {
        const std::uint64_t layer =
            unsigned(mGroups[group].layer) ^ 0x80000000u;   // negative ones come first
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

// Brings the vertices into the order of drawing, and tells where they are. Most often they lie so already.
const DrawQueue::Vertex* DrawQueue::_gather() {
    int expected = 0;
    bool inPlace = true;
    for (std::uint64_t entry : mOrder)
        for (int run = mGroups[std::uint32_t(entry)].firstRun; run >= 0 && inPlace; run = mRuns[run].next) {
            inPlace = mRuns[run].first == expected;
            expected += mRuns[run].count;
        }
    if (inPlace)
        return mVertices.data();

    if (mSorted.size() < mVertices.size())
        mSorted.resize(mVertices.size());
    Vertex* to = mSorted.data();
    for (std::uint64_t entry : mOrder)
        for (int run = mGroups[std::uint32_t(entry)].firstRun; run >= 0; run = mRuns[run].next)
            to = std::copy_n(&mVertices[mRuns[run].first], mRuns[run].count, to);
    return mSorted.data();
}

int DrawQueue::draw() {
    if (mCount == 0)
        return 0;
    FrameTrace::add(mVertices.data(), std::size_t(mCount) * sizeof(Vertex));
    FrameTrace::add(mGroups.data(), mGroups.size() * sizeof(Group));
    for (const Run& run : mRuns)
        FrameTrace::add(run.colorMode);
    if (FrameTrace::isOnlyCompared())
        return 0;
    _order();
    const Vertex* vertices = _gather();

    GraphicsGL::setBlending(true);
    const GraphicsGL::BlendFunc blend = GraphicsGL::getState().blendFunc;
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    GraphicsGL::enableColorArray();
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &vertices->position);
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &vertices->uv);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &vertices->color);

    int calls = 0;
    int first = 0;
    int count = 0;
    GLuint texture = 0;
    ColorMode colorMode = ColorMode::Multiply;
    const auto drawPiece = [&] {
        if (count == 0)
            return;
        GraphicsGL::setTexturing(texture != 0);
        if (texture)
            GraphicsGL::bindTexture(texture);
        GraphicsGL::setTextureEnvMode(colorMode);
        if (colorMode == ColorMode::Add)
            GraphicsGL::setBlendFunc(true, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        else
            GraphicsGL::setBlendFunc(true, blend.source, blend.destination);
        glDrawArrays(GL_TRIANGLE_STRIP, first, count);
        ++calls;
        first += count;
        count = 0;
    };
    for (std::uint64_t entry : mOrder) {
        const Group& group = mGroups[std::uint32_t(entry)];
        for (int run = group.firstRun; run >= 0; run = mRuns[run].next) {
            if (group.texture != texture || mRuns[run].colorMode != colorMode)
                drawPiece();
            texture = group.texture;
            colorMode = mRuns[run].colorMode;
            count += mRuns[run].count;
        }
    }
    drawPiece();
    GraphicsGL::setTextureEnvMode(ColorMode::Multiply);
    GraphicsGL::setBlendFunc(true, blend.source, blend.destination);
    return calls;
}

}
