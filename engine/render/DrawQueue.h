#pragma once

#include "engine/render/DrawManner.h"

#include <cstdint>
#include <vector>

namespace Tessaro {

// Collects triangle strips for the graphics card. With `gathered`, strips with the same layer and texture are
// drawn in one call, even if other strips were added between them. Callers must repeat the first and last
// vertex of every strip, so that strips can be joined.
class DrawQueue {
public:
    using Vertex = SpriteVertex;

    // `gathered`: each layer is sorted by texture. Otherwise, the strips of a layer are drawn in the order in
    // which they were added.
    void start(bool gathered);
    // Sets the depth of the strips that follow; it is 0 after `start`. Strips are sorted by depth first, then
    // by layer. Use this only without `gathered`.
    void setDepth(float depth);

    Vertex* reserve(int count);   // valid until the next call
    // Adds the first `count` reserved vertices as a strip.
    void commit(int count, GLuint texture, int layer, ColorMode colorMode);

    int draw();   // draws layer by layer; returns the number of GL calls

private:
    // Strips with the same layer and texture, as a linked list of runs. A run is a range of consecutive
    // strips.
    struct Group {
        int depth;
        int layer;
        GLuint texture;
        int firstRun;
        int lastRun;
    };
    struct Run {
        int firstStrip;
        int endStrip;
        ColorMode colorMode;
        int next;   // next run of the same group; -1: none
    };
    struct Call {
        DrawManner manner;
        int first;
        int count;
    };

    int _groupFor(GLuint texture, int layer);
    int& _slotFor(GLuint texture, int layer);
    void _growIndex();
    void _order();
    template <class F> void _forEachRun(F&& act) const;   // in the order of drawing
    int _startOf(int strip) const { return strip == 0 ? 0 : mStripEnds[strip - 1]; }
    void _tell() const;
    void _gather();
    void _add(const DrawManner& manner, int first, int count);

    bool mGathered = true;
    int mLastGroup = -1;
    int mDepth = 0;   // in steps of 0.00001, so that nearly equal depths count as equal
    bool mHasDepths = false;

    // These are members so that each frame reuses their memory.
    std::vector<Vertex> mVertices;   // the first mCount are in use
    int mCount = 0;
    std::vector<int> mStripEnds;
    std::vector<Run> mRuns;
    std::vector<Group> mGroups;
    std::vector<int> mIndex;             // hash table of indices in mGroups; -1: free
    std::vector<std::uint64_t> mOrder;   // indices in mGroups, sorted by depth and layer
    std::vector<Call> mCalls;
};

}
