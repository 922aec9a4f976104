#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"
#include "engine/render/GraphicsGL.h"

#include <cstdint>
#include <vector>

namespace Tessaro {

// Triangle strips on their way to the graphics card. What shares layer and texture becomes one call, wherever
// it stood among the rest. Every strip repeats its first and last vertex, so that strips join without a seam.
class DrawQueue {
public:
    struct Vertex {
        Vector2 position;
        Vector2 uv;
        Color color;
    };

    // `gathered`: a layer is sorted by texture; else it is drawn as it came.
    void start(bool gathered);
    // Of what follows; 0 at first. It counts before the layer, where nothing is gathered.
    void setDepth(float depth);

    Vertex* reserve(int count);                                               // valid until the next call
    void commit(int count, GLuint texture, int layer, ColorMode colorMode);   // the first ones reserved

    int draw();   // layer by layer, and empties the queue; answers the number of GL calls

private:
    // One layer and texture. Its strips lie in runs among those of other groups.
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
        int next;   // of the same group, or -1
    };
    // Vertices that GL draws at once, and how.
    struct Manner {
        GLuint texture;
        ColorMode colorMode;
        bool isOpaque;   // nothing below shines through
        bool isExact;    // pixel lies on pixel, none between them is asked for

        bool operator==(const Manner&) const = default;
    };
    struct Call {
        Manner manner;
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
    Manner _mannerOf(int first, int end, GLuint texture, ColorMode colorMode) const;
    void _add(const Manner& manner, int first, int count);

    bool mGathered = true;
    int mLastGroup = -1;
    int mDepth = 0;   // in steps that rounding errors don't reach
    bool mHasDepths = false;

    // All keep their memory from frame to frame.
    std::vector<Vertex> mVertices;   // of which mCount are in use
    int mCount = 0;
    std::vector<int> mStripEnds;
    std::vector<Run> mRuns;
    std::vector<Group> mGroups;
    std::vector<int> mIndex;             // a hash table of places in mGroups; -1 where free
    std::vector<std::uint64_t> mOrder;   // groups by depth and layer
    std::vector<Call> mCalls;
};

}
