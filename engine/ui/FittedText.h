#pragma once

#include "engine/render/SpriteBatch.h"

#include <string>

namespace Tessaro {

class BitmapFont;
class WidgetPainter;

// A text that shrinks until it fits its widget, and that may break into lines. The result is kept until the
// text, the font or the size changes.
class FittedText {
public:
    explicit FittedText(bool wraps) : mWraps(wraps) {}

    void setText(const std::string& text);
    const std::string& getText() const { return mText; }
    void setScale(float scale);   // the largest scale that is allowed
    float getScale() const { return mScale; }

    struct Fit {
        std::string text;   // with line feeds
        float scale = 1;
        Vector2 size;
    };
    // If the width or height of the box is 0 or less, the text isn't limited in that direction.
    const Fit& fitInto(const BitmapFont* font, Vector2 box) const;
    // Draws the result of the last call of fitInto().
    void paint(const WidgetPainter& painter, const BitmapFont* font, Vector2 position,
               const SpriteBatch::TextStyle& style) const;

private:
    static constexpr int kUnfitted = -1;

    bool mWraps;
    float mScale = 1;
    std::string mText;

    mutable int mFontEdition = kUnfitted;
    mutable Vector2 mBox;
    mutable Fit mFit;
    mutable SpriteBatch::StandingText mLetters;
};

}
