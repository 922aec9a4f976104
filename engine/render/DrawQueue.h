#pragma once

#include "engine/render/DrawManner.h"

#include <cstdint>
#include <vector>

namespace Tessaro {

// Collects triangle strips for the graphics card. Strips with the same layer and texture are drawn in one
// call, even if others came between them. Every strip repeats its first and last vertex, so that strips can
// be joined.
class DrawQueue {
public:
    using Vertex = SpriteVertex;

    // `gathered`: each layer is sorted by texture. Otherwise, it is drawn in the order of the calls.
    void start(bool gathered);
    // The depth of the strips that follow; at first 0. It counts before the layer, but only without
    // `gathered`.
    void setDepth(float depth);

    Vertex* reserve(int count);   // valid until the next call
    // Adds the first `count` reserved ones.
    void commit(int count, GLuint texture, int layer, ColorMode colorMode);

    int draw();   // draws layer by layer; returns the number of GL calls

private:
    // The strips of one layer and texture. They are stored in runs, between those of other groups.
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
    int mDepth = 0;   // in steps that are larger than rounding errors
    bool mHasDepths = false;

    // Members, so that their memory is used again in the next frame.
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
