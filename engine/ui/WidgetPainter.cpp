/*
 * Turns the parts of a widget, given relative to its centre, into draw calls of a SpriteBatch. The
 * constructor copies place, size, angle, opacity and layer from the widget, and the drawing
 * methods combine these with their arguments. A picture whose part reaches beyond the texture goes
 * to _repeat(), which cuts it into pieces and hands each one back to picture(), still in widget
 * coordinates.
 */
#include "engine/ui/WidgetPainter.h"

#include "engine/core/Trigonometry.h"
#include "engine/ui/Widget.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

namespace {

// Opacities multiply along the chain of parents: 0.5 inside a parent with 0.5 gives 0.25.
float opacityOf(const Widget& widget) {
    float opacity = 1;
    for (const Widget* w = &widget; w; w = w->getParentWidget())
        opacity *= w->getOpacity();
    return opacity;
}

// kNextLayer is a marker and not a distance, so it must not be added. The part then lands on the
// widget's own layer.
int above(int layer, int raise) { return layer + (raise == kNextLayer ? 0 : raise); }

}

// The values are taken once, so a widget that moves or fades afterwards needs a new painter.
WidgetPainter::WidgetPainter(SpriteBatch& batch, const Widget& widget)
    : batch(batch), centre(widget.getWorldPosition2D() + widget.getDrawOffset()),
      size(widget.getScaledSize()), angle(widget.getOrientedWorldAngle()), opacity(opacityOf(widget)),
      layer(widget.getLayer()) {}

void WidgetPainter::picture(const SharedPtr<Texture>& texture, Quad quad) const {
    if (!texture || opacity <= 0)
        return;
    // The tolerance absorbs rounding in the pieces from _repeat(). Without it, a piece ending
    // slightly above 1 would be sent there again, and the two methods could call each other
    // endlessly.
    if (quad.part.corner.x < 0 || quad.part.corner.y < 0 || quad.part.end().x > 1.001f ||
        quad.part.end().y > 1.001f)
        return _repeat(texture, quad);
    quad.centre = toScreen(quad.centre);
    quad.angle += angle;
    quad.color = faded(quad.color, opacity);
    quad.layer = above(layer, quad.layer);
    batch.drawQuad(texture, quad);
}

// Draws the picture once for each repetition. The graphics card can't repeat it, because other pictures may
// share its texture.
void WidgetPainter::_repeat(const SharedPtr<Texture>& texture, Quad quad) const {
    constexpr float kMost = 1000;   // per row; more don't fit into the view
    const Vector2 start = quad.part.corner;
    // Whole repetitions in the start don't change the picture, so only the fraction is kept: -0.25
    // becomes 0.75.
    const Rect part = {{start.x - std::floor(start.x), start.y - std::floor(start.y)}, quad.part.size};
    const Vector2 size = quad.size;
    const Vector2 middle = quad.centre;
    if (part.size.x <= 0 || part.size.y <= 0 || part.size.x > kMost || part.size.y > kMost)
        return;
    const float c = std::cos(quad.angle);
    const float s = std::sin(quad.angle);
    for (float row = std::floor(part.corner.y); row < part.end().y; ++row)
        for (float column = std::floor(part.corner.x); column < part.end().x; ++column) {
            const Vector2 low(std::max(part.corner.x, column), std::max(part.corner.y, row));
            const Vector2 high(std::min(part.end().x, column + 1), std::min(part.end().y, row + 1));
            // For a part from 0.5 to 2.5 on a width of 100, the columns 0, 1 and 2 give pieces 25,
            // 50 and 25 wide, with their middles at -37.5, 0 and 37.5.
            const Vector2 away = ((low + high) * 0.5f - part.centre()) / part.size * size;
            quad.part = {low - Vector2(column, row), high - low};
            quad.size = (high - low) / part.size * size;
            // Turns by the quad's own angle only, because picture() adds the widget's.
            quad.centre = middle + Vector2(away.x * c - away.y * s, away.x * s + away.y * c);
            picture(texture, quad);
        }
}

void WidgetPainter::plain(Quad quad) const {
    quad.centre = toScreen(quad.centre);
    quad.angle += angle;
    quad.color = faded(quad.color, opacity);
    quad.layer = above(layer, quad.layer);
    batch.drawQuad(quad);
}

void WidgetPainter::strip(const SharedPtr<Texture>& texture, Vertex* vertices, int count) const {
    for (int i = 0; i < count; ++i)
        vertices[i].position = toScreen(vertices[i].position);
    if (opacity < 1)
        for (int i = 0; i < count; ++i)
            vertices[i].color = faded(vertices[i].color, opacity);
    batch.drawStrip(texture, vertices, count, layer);
}

void WidgetPainter::text(const BitmapFont* font, std::string_view text, Vector2 position,
                         const TextStyle& style, SpriteBatch::StandingText* standing) const {
    batch.drawString(font, text, toScreen(position),
                     {.color = faded(style.color, opacity),
                      .align = style.align,
                      .scale = style.scale,
                      .angle = style.angle + angle,
                      .layer = above(layer, style.layer)},
                     standing);
}

void WidgetPainter::pie(Vector2 at, float radius, float start, float sweep, Color color, int raise) const {
    // drawPie() counts from the x axis, so a start of 0 becomes -90 degrees and a start of 90
    // becomes 0. Only the start turns with the widget, since the sweep is a difference of angles.
    batch.drawPie(toScreen(at), std::max(radius, 0.f), (start - 90) * kDegree + angle, sweep * kDegree,
                  faded(color, opacity), above(layer, raise));
}

Vector2 WidgetPainter::toScreen(Vector2 place) const {
    if (angle == 0)
        return centre + place;
    const float c = std::cos(angle);
    const float s = std::sin(angle);
    return centre + Vector2(place.x * c - place.y * s, place.x * s + place.y * c);
}

Rect WidgetPainter::toScreen(const Rect& area) const { return {centre + area.corner, area.size}; }

}
