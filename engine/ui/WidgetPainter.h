#pragma once

#include "engine/render/SpriteBatch.h"

#include <string_view>

namespace Tessaro {

class Widget;

// Draws what belongs to one widget. Places are measured from its centre and turn with it, layers count from
// its own, and all colours fade with it.
class WidgetPainter {
public:
    using Quad = SpriteBatch::Quad;
    using TextStyle = SpriteBatch::TextStyle;
    using Vertex = SpriteBatch::Vertex;

    WidgetPainter(SpriteBatch& batch, const Widget& widget);

    // Nothing when there is none. A part that is larger than the picture repeats it.
    void picture(const SharedPtr<Texture>& texture, Quad quad) const;
    void plain(Quad quad) const;
    // A triangle strip, whose vertices are placed and faded where they are.
    void strip(const SharedPtr<Texture>& texture, Vertex* vertices, int count) const;
    void text(const BitmapFont* font, std::string_view text, Vector2 position, const TextStyle& style,
              SpriteBatch::StandingText* standing = nullptr) const;
    // A slice of a disc, from `start` on towards the right hand; both angles in degrees, 0 is up.
    void pie(Vector2 centre, float radius, float start, float sweep, Color color, int layer = 0) const;

    Vector2 toScreen(Vector2 place) const;
    // What an area of an upright widget covers; for SpriteBatch::Clip.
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
