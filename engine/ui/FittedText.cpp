/*
 * Fits a text into a box and caches the result. A new text, scale, box or font edition makes the
 * cache stale, fitInto() rebuilds it, and paint() draws what it finds there, so fitInto() has to
 * run first.
 */
#include "engine/ui/FittedText.h"

#include "engine/render/BitmapFont.h"
#include "engine/ui/WidgetPainter.h"

#include <algorithm>

namespace Tessaro {

void FittedText::setText(const std::string& text) {
    if (text == mText)
        return;
    mText = text;
    mFontEdition = kUnfitted;
}

void FittedText::setScale(float scale) {
    mScale = scale;
    mFontEdition = kUnfitted;
}

const FittedText::Fit& FittedText::fitInto(const BitmapFont* font, Vector2 box) const {
    // Without a font nothing can be measured, so the previous fit is returned, even if it is
    // stale.
    if (!font || (font->getEdition() == mFontEdition && box == mBox))
        return mFit;
    mFontEdition = font->getEdition();
    mBox = box;
    mFit = {mText, mScale, {}};
    if (mWraps && box.x > 0 && box.y > 0) {
        BitmapFont::Fitted fitted = font->fitText(mText, box, mScale);
        mFit.text = std::move(fitted.text);
        mFit.scale = fitted.scale;
    }
    mFit.size = font->measureString(mFit.text, mFit.scale);
    // A single word may still be too wide.
    float shrink = 1;
    if (box.x > 0 && mFit.size.x > box.x)
        shrink = box.x / mFit.size.x;
    if (box.y > 0 && mFit.size.y > box.y)
        shrink = std::min(shrink, box.y / mFit.size.y);
    // The stronger limit wins. A text of 200 x 30 in a box of 100 x 20 gets min(0.5, 0.67) = 0.5,
    // and its size becomes 100 x 15.
    mFit.scale *= shrink;
    mFit.size *= shrink;
    return mFit;
}

void FittedText::paint(const WidgetPainter& painter, const BitmapFont* font, Vector2 position,
                       const SpriteBatch::TextStyle& style) const {
    painter.text(font, mFit.text, position, style, &mLetters);
}

}
