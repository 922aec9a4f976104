/*
 * Draws plain ground, its edge and the sky as strips along the top or bottom of a level. All
 * heights are scaled by pixel(), so the strips fit together. pixel() reads the picture, so check
 * that there is one before drawing.
 */
#include "game/world/painting/GroundEdge.h"

#include "engine/render/SpriteBatch.h"
#include "engine/render/Texture.h"

namespace Fluvo {

float GroundEdge::pixel() const { return width / picture->getSize().x; }

void GroundEdge::drawGround(Tessaro::SpriteBatch& batch) const { _drawGround(batch, level.max.y, 1); }

void GroundEdge::draw(Tessaro::SpriteBatch& batch) const { _draw(batch, level.max.y, 1); }

void GroundEdge::drawBelow(Tessaro::SpriteBatch& batch) const {
    _drawGround(batch, level.min.y, -1);
    _draw(batch, level.min.y, -1);
}

// `up` is 1 or -1, the side of `end` on which the strip lies.
void GroundEdge::_drawGround(Tessaro::SpriteBatch& batch, float end, float up) const {
    constexpr Tessaro::Color kGround = {0xa9, 0x70, 0x42};   // the uppermost layer of the soil
    constexpr float kHeight = 45;                            // pixels; the edge is higher in every picture
    const float height = kHeight * pixel();
    batch.drawQuad(
        {.centre = {level.centre().x, end + up * height / 2}, .size = {width, height}, .color = kGround});
}

void GroundEdge::_draw(Tessaro::SpriteBatch& batch, float end, float up) const {
    const float height = kRows * pixel();
    // `up` also sets the sign of the height, so the picture is upside down below the level.
    batch.drawQuad(picture, {.centre = {level.centre().x, end + up * height / 2},
                             .size = {width, -height * up},
                             .part = {{0, 0}, {1, kRows / (kRows + kAirRows)}}});
}

void GroundEdge::drawAir(Tessaro::SpriteBatch& batch, float left, float right) const {
    // `start` is the picture's left end. With a width of 50, an area from 10 to 20 units after it
    // shows the part from 0.2 on, 0.2 wide.
    const float height = kAirRows * pixel(), start = level.centre().x - width / 2;
    batch.drawQuad(picture, {.centre = {(left + right) / 2, level.max.y + height / 2},
                             .size = {right - left, -height},
                             .part = {{(left - start) / width, kRows / (kRows + kAirRows)},
                                      {(right - left) / width, kAirRows / (kRows + kAirRows)}}});
}

}
