#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/files/FileManager.h"
#include "engine/render/TextLayout.h"

#include <cstdint>

namespace Tessaro {

class Texture;
class XMLDocument;

// One font, drawn from pictures of its letters by SpriteBatch::drawString. Texts are UTF-8, lines end at line
// feeds. A text that was drawn or measured lately is not laid out again.
class BitmapFont {
public:
    struct Glyph {
        Vector2 uvMin;
        Vector2 uvMax;
        Vector2 size;
        Vector2 offset;   // from the pen, which goes along the upper end of the line
        float advance = 0;
        int page = 0;
    };
    struct Wrapped {
        std::string text;
        int lines = 1;
        float width = 0;   // of the widest line, at the scale
    };
    struct Fitted {
        std::string text;
        float scale = 1;
    };

    // Its pages lie beside the font's file. What is wrong in it leaves the font empty.
    LoadStatus loadFont(const std::string& path);

    // Another number after every change, and for every font: for those who keep what they worked out with it.
    int getEdition() const { return mEdition; }

    const std::string& getFace() const { return mFace; }
    float getLineHeight() const { return mLineHeight; }
    const Glyph* getGlyph(std::uint32_t code) const;   // null, and a line in the log, when absent
    float getKerning(std::uint32_t first, std::uint32_t second) const;

    Vector2 measureString(std::string_view text, float scale = 1) const;

    // Lines break between words, and in scripts that write without blanks between letters, or only between
    // phrases. A word wider than the line stays whole.
    enum Breaks { kAnywhere, kBehindPhrases };
    Wrapped wrapText(std::string_view text, float scale, float maxWidth, Breaks breaks = kAnywhere) const;
    // Wraps into lines of one length, and shrinks what is still too large for the box.
    Fitted fitText(std::string_view text, Vector2 box, float scale = 1) const;

    // A small picture stands in the text like a letter of that width. It is never higher than a line.
    void addCharacter(std::uint32_t code, const SharedPtr<Texture>& picture, float width);

    const TextLayout& layOut(std::string_view text) const;   // valid until the next call
    const SharedPtr<Texture>& getPage(int page) const { return mPages[page]; }

private:
    void _read(const XMLDocument& document, const std::string& folder);
    std::string _balance(std::string_view text, float scale, float maxWidth, Wrapped wrapped) const;

    int mEdition = 0;
    std::string mFace;
    float mLineHeight = 0;
    std::vector<SharedPtr<Texture>> mPages;
    std::unordered_map<std::uint32_t, Glyph> mGlyphs;
    std::unordered_map<std::uint64_t, float> mKerning;   // first code << 32 | second
    mutable TextLayoutCache mLayouts;
};

}
