#pragma once

#include "engine/render/SpriteBatch.h"

#include <string_view>

namespace Tessaro {

class Widget;

// Draws the parts of one widget. Positions are relative to its centre and turn with it, layers are relative
// to its own, and all colours fade with it.
class WidgetPainter {
public:
    using Quad = SpriteBatch::Quad;
    using TextStyle = SpriteBatch::TextStyle;
    using Vertex = SpriteBatch::Vertex;

    WidgetPainter(SpriteBatch& batch, const Widget& widget);

    // Draws nothing without a texture. If `quad.part` is larger than the picture, the picture is repeated.
    void picture(const SharedPtr<Texture>& texture, Quad quad) const;
    void plain(Quad quad) const;
    // Draws a triangle strip. This changes the given vertices to their positions and colours on the screen.
    void strip(const SharedPtr<Texture>& texture, Vertex* vertices, int count) const;
    void text(const BitmapFont* font, std::string_view text, Vector2 position, const TextStyle& style,
              SpriteBatch::StandingText* standing = nullptr) const;
    // A slice of a disc, clockwise from `start`. Both angles are in degrees; 0 is up.
    void pie(Vector2 centre, float radius, float start, float sweep, Color color, int layer = 0) const;

    Vector2 toScreen(Vector2 place) const;
    // The area on the screen, if the widget isn't turned; for SpriteBatch::Clip.
    Rect toScreen(const Rect& area) const;

    SpriteBatch& batch;
    const Vector2 centre;   // on the screen
    const Vector2 size;     // of the widget, scaled
    const float angle;
    const float opacity;
    const int layer;

private:
    void _repeat(const SharedPtr<Texture>& texture, Quad quad) const;
};

}
