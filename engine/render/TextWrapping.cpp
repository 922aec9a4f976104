#include "engine/core/StringHelper.h"
#include "engine/render/BitmapFont.h"

#include <algorithm>

namespace Tessaro {

namespace {

// Chinese and Japanese letters and punctuation marks. A line may end before and after most of them.
bool standsAlone(std::uint32_t code) {
    return (code >= 0x2e80 && code < 0xac00) || (code >= 0xf900 && code < 0xfb00) ||
           (code >= 0xff00 && code < 0xffe0) || (code >= 0x20000 && code < 0x40000);
}

// Closing marks and small kana never begin a line, opening brackets never end one.
bool mayBreakBetween(std::uint32_t before, std::uint32_t after) {
    constexpr std::u32string_view kNeverFirst =
        U"、。，．・：；？！」』）】〕〉》ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ%…,.!?:;)";
    constexpr std::u32string_view kNeverLast = U"「『（【〔〈《(";
    if (kNeverFirst.find(char32_t(after)) != kNeverFirst.npos ||
        kNeverLast.find(char32_t(before)) != kNeverLast.npos)
        return false;
    return standsAlone(before) || standsAlone(after) || (before == '-' && after >= 'A');
}

// French has a blank before these marks, and German before three dots. They never begin a line either.
bool beginsWithMark(std::string_view text) {
    return !text.empty() && std::string_view("!?:;.").find(text.front()) != std::string_view::npos;
}

bool isHiragana(std::uint32_t code) { return code >= 0x3041 && code < 0x30a0; }

// Japanese is easiest to read if lines end after a phrase. Most phrases end with hiragana or a punctuation
// mark.
bool endsPhrase(std::uint32_t before, std::uint32_t after) {
    constexpr std::u32string_view kPauses = U"、。，！？!?」";
    return kPauses.find(char32_t(before)) != kPauses.npos || (isHiragana(before) && !isHiragana(after));
}

}

BitmapFont::Wrapped BitmapFont::wrapText(std::string_view text, float scale, float maxWidth,
                                         Breaks breaks) const {
    const float room = maxWidth / scale + 0.01f;
    Wrapped wrapped;
    std::size_t start = 0;   // start of the line
    float width = 0;         // width of the line so far
    std::uint32_t previous = 0;

    // The last place where the line may end, and where the next line would then begin.
    struct {
        bool known = false;
        std::size_t end = 0, next = 0;
        float widthBefore = 0, widthWithBlanks = 0;
    } place;

    const auto endLine = [&](std::size_t end, std::size_t next, float lineWidth) {
        wrapped.text += text.substr(start, end - start);
        wrapped.width = std::max(wrapped.width, lineWidth * scale);
        start = next;
        place.known = false;
    };

    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t at = text.size() - rest.size();
        const std::uint32_t code = StringHelper::takeCharacter(rest);
        const std::size_t next = text.size() - rest.size();
        if (TextLayout::endsLine(code)) {
            endLine(at, next, width);
            wrapped.text += '\n';
            ++wrapped.lines;
            width = 0;
            previous = 0;
            continue;
        }
        const auto glyph = mGlyphs.find(code);
        const float widthBefore = width;
        if (glyph != mGlyphs.end())
            width += getKerning(previous, code) + glyph->second.advance;
        if (code == ' ' && !beginsWithMark(rest)) {
            if (previous != ' ' || !place.known)
                place = {true, at, next, widthBefore, width};
            place.next = next;
            place.widthWithBlanks = width;
        } else {
            if (previous && mayBreakBetween(previous, code) &&
                (breaks == kAnywhere || endsPhrase(previous, code)))
                place = {true, at, at, widthBefore, widthBefore};
            if (width > room && place.known && place.end > start) {
                const float carried = width - place.widthWithBlanks;
                endLine(place.end, place.next, place.widthBefore);
                wrapped.text += '\n';
                ++wrapped.lines;
                width = carried;
            }
        }
        previous = code;
    }
    endLine(text.size(), text.size(), width);
    return wrapped;
}

BitmapFont::Fitted BitmapFont::fitText(std::string_view text, Vector2 box, float scale) const {
    const auto fits = [&](const Wrapped& wrapped, float at) {
        return wrapped.width <= box.x + 0.5f && float(wrapped.lines) * mLineHeight * at <= box.y + 0.5f;
    };
    Wrapped best = wrapText(text, scale, box.x);
    if (fits(best, scale))
        return {_balance(text, scale, box.x, std::move(best)), scale};

    // Fractions of the scale. A text that never fits gets the smallest scale.
    constexpr float kSmallest = 0.1f, kExactly = 0.01f;
    float low = scale * kSmallest;
    float high = scale;
    best = wrapText(text, low, box.x);
    while (high - low > scale * kExactly) {
        const float middle = (low + high) * 0.5f;
        Wrapped tried = wrapText(text, middle, box.x);
        if (fits(tried, middle)) {
            low = middle;
            best = std::move(tried);
        } else {
            high = middle;
        }
    }
    return {_balance(text, low, box.x, std::move(best)), low};
}

// Keeps the number of lines, but makes them similar in length, so that no single word is left for the last
// one.
std::string BitmapFont::_balance(std::string_view text, float scale, float maxWidth, Wrapped wrapped) const {
    if (const std::size_t end = text.find('\n'); end != text.npos) {   // each paragraph for itself
        const auto balanced = [&](std::string_view part) {
            return _balance(part, scale, maxWidth, wrapText(part, scale, maxWidth));
        };
        return balanced(text.substr(0, end)) + '\n' + balanced(text.substr(end + 1));
    }
    if (wrapped.lines == 1)
        return std::move(wrapped.text);
    constexpr float kExactly = 4;   // pixels
    const auto isAsGood = [&](const Wrapped& tried) {
        return tried.lines <= wrapped.lines && tried.width <= std::max(wrapped.width, maxWidth);
    };
    Breaks breaks = kAnywhere;
    if (Wrapped phrases = wrapText(text, scale, maxWidth, kBehindPhrases); isAsGood(phrases)) {
        wrapped = std::move(phrases);
        breaks = kBehindPhrases;
    }
    float low = maxWidth / float(wrapped.lines + 1), high = maxWidth;
    while (high - low > kExactly) {
        const float middle = (low + high) / 2;
        Wrapped tried = wrapText(text, scale, middle, breaks);
        if (tried.lines <= wrapped.lines && tried.width <= middle + 0.5f) {
            high = middle;
            wrapped = std::move(tried);
        } else {
            low = middle;
        }
    }
    return std::move(wrapped.text);
}

}
