#pragma once

#include "engine/core/AABB.h"
#include "host/OpenGL.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace Tessaro {

// Finds out which parts of a frame differ from the last one, so that only these are drawn again. If nothing
// changes, nothing is drawn. Every frame runs once without drawing: instead of calling GL, the code reports
// what it would draw. Then the frame runs again for each part that has changed.
//
//     FrameTrace::begin(720, 1280);
//     drawAll();
//     for (const FrameTrace::Part& part : FrameTrace::end()) {
//         const FrameTrace::Drawing drawing(part);
//         drawAll();
//     }
//
// So drawing code must do the same in each run, except that it doesn't draw in the first one:
//
//     if (FrameTrace::isOnlyCompared())
//         return FrameTrace::addStrip(std::span(vertices), FrameTrace::lookOf(texture));
//     glDrawArrays(GL_TRIANGLE_STRIP, ...);
class FrameTrace {
public:
    struct Part {   // in pixels, from the lower left corner
        int x, y, width, height;
        bool isCovered;   // something opaque covers all of it
    };

    static void begin(int width, int height);
    static std::vector<Part> end();
    static void forget();   // the next frame is drawn completely
    static bool isOnlyCompared();

    // While an instance exists, drawing only changes this part.
    class Drawing {
    public:
        explicit Drawing(const Part& part);
        ~Drawing();
        Drawing(const Drawing&) = delete;
        Drawing& operator=(const Drawing&) = delete;

    private:
        const Part mPart;
    };
    static long getPixelCount();           // pixels of all parts that were drawn so far
    static bool isDrawingParts();          // while a Drawing exists
    static bool isSeen(const AABB& box);   // whether any of it is in the current part

    // Reports a triangle strip. Its vertices must begin with their position. `look` is a checksum of
    // everything else that affects its appearance. The strip may extend beyond its corners by `reach`.
    template <class Vertex>
    static void addStrip(std::span<const Vertex> strip, std::uint64_t look, float reach = 0) {
        _addStrip(reinterpret_cast<const std::byte*>(strip.data()), sizeof(Vertex), strip.size(), look,
                  reach);
    }
    static void addCover(const AABB& box);   // reports that something opaque covers this box
    static std::uint64_t lookOf(GLuint texture, std::uint64_t more = 0);
    static void textureChanged(GLuint texture);   // may be called in any thread

    // Between these two calls, everything is drawn completely, because it goes into a texture instead of the
    // frame.
    static void suspend();
    static void resume();

    static void clearDepth();   // clears the depth buffer in the current part

    // Call these when the viewport or the projection changes: they are needed to convert positions to pixels.
    static void setViewport(int x, int y, int width, int height);
    static void setProjection(Vector2 lowerLeft, Vector2 upperRight);
    static Vector2 toPixels(Vector2 place);

private:
    static void _addStrip(const std::byte* vertices, std::size_t size, std::size_t count, std::uint64_t look,
                          float reach);
};

}
