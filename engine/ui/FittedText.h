#pragma once

#include "engine/render/SpriteBatch.h"

#include <string>

namespace Tessaro {

class BitmapFont;
class WidgetPainter;

// Words that shrink until they fit their widget, and break into lines where they may. What fits was worked
// out for one font and one size, and is worked out again for another.
class FittedText {
public:
    explicit FittedText(bool wraps) : mWraps(wraps) {}

    void setText(const std::string& text);
    const std::string& getText() const { return mText; }
    void setScale(float scale);   // the largest that is wanted
    float getScale() const { return mScale; }
    void refit() { mFont = nullptr; }

    struct Fit {
        std::string text;   // with line feeds
        float scale = 1;
        Vector2 size;
    };
    const Fit& fitInto(const BitmapFont* font, Vector2 box) const;   // a side of 0 or less is no limit
    // What fits, as it was answered last.
    void paint(const WidgetPainter& painter, const BitmapFont* font, Vector2 position,
               const SpriteBatch::TextStyle& style) const;

private:
    bool mWraps;
    float mScale = 1;
    std::string mText;

    mutable const BitmapFont* mFont = nullptr;
    mutable Vector2 mBox;
    mutable Fit mFit;
    mutable SpriteBatch::StandingText mLetters;
};

}
