/*
 * Builds the bar from two half discs and a quad between them, all in one layer of a batch that the
 * caller starts and flushes.
 */
#include "game/flow/overlay/Pill.h"

#include "engine/core/Trigonometry.h"

namespace Fluvo {

using Tessaro::kPi;
using Tessaro::Vector2;

// The parts don't overlap, so that a transparent colour looks even.
void drawPill(Tessaro::SpriteBatch& batch, const Tessaro::Rect& place, Tessaro::Color color, int layer) {
    const float radius = place.size.y / 2;
    // A place of 100 by 20 has radius 10 and side 40, so the quad is 80 wide.
    const Vector2 middle = place.centre(), side = {place.size.x / 2 - radius, 0};
    batch.drawPie(middle - side, radius, kPi / 2, kPi, color, layer);
    batch.drawPie(middle + side, radius, -kPi / 2, kPi, color, layer);
    batch.drawQuad({.centre = middle, .size = {2 * side.x, place.size.y}, .color = color, .layer = layer});
}

}
