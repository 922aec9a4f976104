#pragma once

#include "engine/core/AABB.h"
#include "host/OpenGL.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace Tessaro {

// Finds out where a frame looks other than the last one, so that only these parts are drawn again, and
// nothing of a screen at rest. Every frame is gone through once without drawing: whatever would reach the
// graphics card tells what it is made of. Then it is drawn, part by part.
//
//     FrameTrace::begin(720, 1280);
//     drawAll();
//     for (const FrameTrace::Part& part : FrameTrace::end()) {
//         const FrameTrace::Drawing drawing(part);
//         drawAll();
//     }
//
// So whoever draws must draw the same each time:
//
//     if (FrameTrace::isOnlyCompared())
//         return FrameTrace::addStrip(std::span(vertices), FrameTrace::lookOf(texture));
//     glDrawArrays(GL_TRIANGLE_STRIP, ...);
class FrameTrace {
public:
    struct Part {   // in pixels, from the lower left corner
        int x, y, width, height;
        bool isCovered;   // by what hides whatever was there
    };

    static void begin(int width, int height);
    static std::vector<Part> end();
    static void forget();   // the next frame is drawn as a whole
    static bool isOnlyCompared();

    // While it lives, what is drawn shows in that part alone.
    class Drawing {
    public:
        explicit Drawing(const Part& part);
        ~Drawing();
        Drawing(const Drawing&) = delete;
        Drawing& operator=(const Drawing&) = delete;

    private:
        const Part mPart;
    };
    static long getPixelCount();           // that were drawn in parts so far
    static bool isDrawingParts();          // of a frame that was compared right before
    static bool isSeen(const AABB& box);   // there

    // A triangle strip whose vertices begin with their position, and all else that counts for its look. It
    // reaches so much further than its corners.
    template <class Vertex>
    static void addStrip(std::span<const Vertex> strip, std::uint64_t look, float reach = 0) {
        _addStrip(reinterpret_cast<const std::byte*>(strip.data()), sizeof(Vertex), strip.size(), look,
                  reach);
    }
    static void addCover(const AABB& box);   // what was added there hides all below
    static std::uint64_t lookOf(GLuint texture, std::uint64_t more = 0);
    static void textureChanged(GLuint texture);   // in any thread

    // In between, everything is drawn at once and as a whole: it goes into a texture, not into the frame.
    static void suspend();
    static void resume();

    static void clearDepth();   // of all that is drawn now

    // Where the units of the current projection lie in the frame.
    static void setViewport(int x, int y, int width, int height);
    static void setProjection(Vector2 lowerLeft, Vector2 upperRight);
    static Vector2 toPixels(Vector2 place);

private:
    static void _addStrip(const std::byte* vertices, std::size_t size, std::size_t count, std::uint64_t look,
                          float reach);
};

}
