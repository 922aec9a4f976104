#pragma once

#include "engine/core/Rect.h"
#include "engine/core/SharedPtr.h"
#include "engine/render/DrawQueue.h"

#include <climits>
#include <string>
#include <string_view>
#include <vector>

namespace Tessaro {

class BitmapFont;
class Texture;

// The order in which a batch draws.
enum class BatchMode {
    Closed,
    InOrder,         // in the order of the calls; layers are ignored
    LayersInOrder,   // layer by layer, each in the order of the calls
    Layers,          // layer by layer, each sorted by texture: the fewest GL calls; used by screens
    Textures,        // sorted by texture; layers are ignored
    Depths           // the lowest depth first, then like LayersInOrder
};

enum class Align { Centre, Right, Left };

constexpr int kNextLayer = INT_MIN;   // a new layer above all that were used so far
constexpr float kInFront = 100;       // the default depth

// Draws everything that is two-dimensional: it collects quads, shapes and texts, and sends them to the
// graphics card in a few calls. Positions are in the units of the current projection, angles in radians.
// Colours are used as they are. If the blending expects premultiplied ones, make them transparent with
// `faded`.
//
//     batch.start();
//     batch.drawQuad(moss, {.centre = p, .size = moss->getSize(), .layer = 3});
//     batch.drawString(font, "Go!", p, {.align = Align::Centre, .scale = 0.5f});
//     batch.flush();
class SpriteBatch {
public:
    struct Quad {
        Vector2 centre = {};
        Vector2 size = {};   // a negative width or height mirrors the picture
        Color color = {};
        float angle = 0;
        int layer = kNextLayer;
        Rect part = {{0, 0}, {1, 1}};   // part of the picture, from 0 to 1
        ColorMode colorMode = ColorMode::Multiply;
    };

    struct TextStyle {
        Color color = {};
        Align align = Align::Left;   // which point of each line is at the position
        float scale = 1;
        float angle = 0;
        int layer = kNextLayer;

        bool operator==(const TextStyle&) const = default;
    };

    using Vertex = DrawQueue::Vertex;   // the uv goes from 0 to 1 across the picture

    // While an instance exists, nothing is drawn outside of its rectangle. If instances are nested, only
    // their common area is drawn.
    //
    //     SpriteBatch::Clip clip(batch, mListArea);
    class Clip {
    public:
        Clip(SpriteBatch& batch, const Rect& area);
        ~Clip() { mBatch.mClip = mOuter; }
        Clip(const Clip&) = delete;
        Clip& operator=(const Clip&) = delete;

    private:
        friend class SpriteBatch;
        bool contains(const Vertex* strip, int count) const;
        void cut(const Vertex* strip, int count, std::vector<Vertex>& pieces) const;

        SpriteBatch& mBatch;
        const Clip* const mOuter;
        Vector2 mLow;
        Vector2 mHigh;
    };

    // Caches the vertices of a text. Code that shows the same text in many frames should keep one of these
    // and pass it to drawString, which then computes the vertices only after a change.
    class StandingText {
    private:
        friend class SpriteBatch;
        void place(const BitmapFont& font, std::string_view text, Vector2 position, const TextStyle& style);

        struct Run {
            int page;    // of the font
            int count;   // vertices
        };
        int mFontEdition = 0;
        std::string mText;
        Vector2 mPosition;
        TextStyle mStyle;
        std::vector<Vertex> mVertices;
        std::vector<Run> mRuns;
    };

    void start(BatchMode mode = BatchMode::Layers);
    void flush();
    BatchMode getMode() const { return mMode; }
    int getCallCount() const { return mCallCount; }   // GL calls of the last flush

    void drawQuad(const SharedPtr<Texture>& texture, const Quad& quad);
    void drawQuad(const Quad& quad);   // without a picture
    // Lines, circles and pies have soft edges, one pixel wide.
    void drawLine(Vector2 from, Vector2 to, float width, Color color, int layer = kNextLayer);
    void drawCircle(Vector2 centre, float radius, Color color, int layer = kNextLayer);
    // A sector of a circle. It starts at the angle `from` and covers the angle `sweep`, which may be
    // negative.
    void drawPie(Vector2 centre, float radius, float from, float sweep, Color color, int layer = kNextLayer);

    // The position is at the top of the first line. Without a font, nothing is drawn.
    void drawString(const BitmapFont* font, std::string_view text, Vector2 position, const TextStyle& style,
                    StandingText* standing = nullptr);

    // A triangle strip; the texture may be null.
    void drawStrip(const SharedPtr<Texture>& texture, const Vertex* vertices, int count,
                   int layer = kNextLayer, ColorMode colorMode = ColorMode::Multiply, float depth = kInFront);

private:
    static void _write(Vertex* strip, const Quad& quad, Vector2 uvMin, Vector2 uvMax);
    int _settleLayer(int layer, float depth = kInFront);
    void _addQuad(const Quad& quad, GLuint texture, Vector2 uvMin, Vector2 uvMax, int settledLayer);
    void _commit(const Vertex* strip, int count, GLuint texture, int settledLayer, ColorMode colorMode);

    BatchMode mMode = BatchMode::Closed;
    int mNextLayer = 0;
    int mCallCount = 0;
    DrawQueue mQueue;
    const Clip* mClip = nullptr;
    std::vector<Vertex> mPieces;   // what is left after clipping
    StandingText mPassingText;     // for texts without a StandingText; a member to save allocations
};

// Multiplies a premultiplied colour by a strength from 0 to 1.
constexpr Color faded(Color color, float strength) {
    if (strength >= 1)
        return color;
    const float k = strength < 0 ? 0 : strength;
    return {std::uint8_t(color.r * k + 0.5f), std::uint8_t(color.g * k + 0.5f),
            std::uint8_t(color.b * k + 0.5f), std::uint8_t(color.a * k + 0.5f)};
}

}
