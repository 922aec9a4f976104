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

// The order in which a batch draws what it was given.
enum class BatchMode {
    Closed,
    InOrder,         // as it came; layers don't count
    LayersInOrder,   // layer by layer, in each as it came
    Layers,          // layer by layer, in each texture by texture: the fewest calls, and what screens use
    Textures,        // texture by texture; layers don't count
    Depths           // the lowest depth first; what lies equally deep as LayersInOrder does
};

enum class Align { Centre, Right, Left };

constexpr int kNextLayer = INT_MIN;   // a layer of its own above all drawn so far
constexpr float kInFront = 100;       // the depth of whatever has none

// Everything flat is drawn through this: it gathers quads, shapes and text, and hands them to the graphics
// card in a few calls. Positions are in the units of the current projection, angles in radians. Colours are
// taken as given; where blending expects premultiplied ones, multiply them (`faded`).
//
//     batch.start();
//     batch.drawQuad(moss, {.centre = p, .size = moss->getSize(), .layer = 3});
//     batch.drawString(font, "Go!", p, {.align = Align::Centre, .scale = 0.5f});
//     batch.flush();
class SpriteBatch {
public:
    struct Quad {
        Vector2 centre = {};
        Vector2 size = {};   // a negative side mirrors
        Color color = {};
        float angle = 0;
        int layer = kNextLayer;
        Rect part = {{0, 0}, {1, 1}};   // of the picture, whatever texture it lies on
        ColorMode colorMode = ColorMode::Multiply;
    };

    struct TextStyle {
        Color color = {};
        Align align = Align::Left;   // the side, or the middle, of each line that lies at the position
        float scale = 1;
        float angle = 0;
        int layer = kNextLayer;

        bool operator==(const TextStyle&) const = default;
    };

    using Vertex = DrawQueue::Vertex;   // the uv goes from 0 to 1 across the picture

    // Draws nothing outside a rectangle while it lives; inside another one, what both have in common stays.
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

    // The letters of a text where it was drawn last. What shows the same words frame after frame keeps one of
    // these and hands it to drawString: nothing is worked out again until something differs.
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
    int getCallCount() const { return mCallCount; }   // of the last flush

    void drawQuad(const SharedPtr<Texture>& texture, const Quad& quad);
    void drawQuad(const Quad& quad);   // without a picture
    // These have soft edges, a pixel wide.
    void drawLine(Vector2 from, Vector2 to, float width, Color color, int layer = kNextLayer);
    void drawCircle(Vector2 centre, float radius, Color color, int layer = kNextLayer);
    // A sector from one direction over an angle of at most a full turn either way: a timer that runs down.
    void drawPie(Vector2 centre, float radius, float from, float sweep, Color color, int layer = kNextLayer);

    // The position is the upper end of the first line. A font that is null draws nothing.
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
    std::vector<Vertex> mPieces;   // of what is cut
    StandingText mPassingText;     // of whoever keeps none; only its memory counts
};

// The colour at a strength from 0 to 1, premultiplied.
constexpr Color faded(Color color, float strength) {
    if (strength >= 1)
        return color;
    const float k = strength < 0 ? 0 : strength;
    return {std::uint8_t(color.r * k + 0.5f), std::uint8_t(color.g * k + 0.5f),
            std::uint8_t(color.b * k + 0.5f), std::uint8_t(color.a * k + 0.5f)};
}

}
