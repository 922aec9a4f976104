/*
 * Draws texts as runs of glyph quads, each run from one page of the font. StandingText::place
 * turns the layout into vertices and keeps them until the text, position, style or font edition
 * changes. drawString then copies the runs into the queue, where clipping works on the copies, so
 * a new clip needs no new vertices.
 */
#include "engine/render/BitmapFont.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

void SpriteBatch::StandingText::place(const BitmapFont& font, std::string_view text, Vector2 position,
                                      const TextStyle& style) {
    if (mFontEdition == font.getEdition() && mText == text && mPosition == position && mStyle == style)
        return;
    mFontEdition = font.getEdition();
    mText = text;
    mPosition = position;
    mStyle = style;

    const TextLayout& layout = font.layOut(text);
    mVertices.resize(layout.glyphs.size() * 6);
    mRuns.clear();
    const Vector2 right = Vector2(std::cos(style.angle), std::sin(style.angle)) * style.scale;
    const Vector2 down = {-right.y, right.x};
    // The share of the line's width that lies left of the position. A centred line of width 80 at
    // scale 0.5 starts 20 units before it.
    const float shift = style.align == Align::Left ? 0 : style.align == Align::Right ? 1 : 0.5f;
    const TextLayout::Glyph* glyph = layout.glyphs.data();
    Vertex* strip = mVertices.data();
    for (const TextLayout::Line& line : layout.lines) {
        const Vector2 start = position - right * (line.width * shift);
        for (int i = 0; i < line.glyphCount; ++i, ++glyph, strip += 6) {
            _write(strip,
                   {.centre = start + right * glyph->centre.x + down * glyph->centre.y,
                    .size = glyph->size * style.scale,
                    .color = style.color,
                    .angle = style.angle},
                   glyph->uvMin, glyph->uvMax);
            // Starts a run at every change of page, so pages A, A, B, A give runs of 12, 6 and 6
            // vertices, in reading order.
            if (mRuns.empty() || mRuns.back().page != glyph->page)
                mRuns.push_back({glyph->page, 0});
            mRuns.back().count += 6;
        }
        // Follows the rotated axis, so the lines of a turned text stay below each other. mPosition
        // keeps the unmoved value for the next comparison.
        position += down * font.getLineHeight();
    }
}

void SpriteBatch::drawString(const BitmapFont* font, std::string_view text, Vector2 position,
                             const TextStyle& style, StandingText* standing) {
    const int layer = _settleLayer(style.layer);
    if (!font)
        return;
    StandingText& letters = standing ? *standing : mPassingText;
    letters.place(*font, text, position, style);
    const Vertex* from = letters.mVertices.data();
    for (const StandingText::Run& run : letters.mRuns) {
        Vertex* strip = mQueue.reserve(run.count);
        std::copy_n(from, run.count, strip);
        _commit(strip, run.count, font->getPage(run.page)->getName(), layer, ColorMode::Multiply);
        from += run.count;
    }
}

}
