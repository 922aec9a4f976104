#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/files/LoadStatus.h"
#include "engine/render/TextLayout.h"

#include <cstdint>

namespace Tessaro {

class Texture;
class XMLDocument;

// A font that is made of pictures of its letters. SpriteBatch::drawString draws it. Texts are UTF-8, and
// lines end at line breaks. The layouts of recently used texts are kept.
class BitmapFont {
public:
    struct Glyph {
        Vector2 uvMin;
        Vector2 uvMax;
        Vector2 size;
        Vector2 offset;   // from the pen, which moves along the top of the line
        float advance = 0;
        int page = 0;
    };
    struct Wrapped {
        std::string text;
        int lines = 1;
        float width = 0;   // of the widest line, after scaling
    };
    struct Fitted {
        std::string text;
        float scale = 1;
    };

    // The pages must be in the folder of the font's file. A faulty file leaves the font empty.
    LoadStatus loadFont(const std::string& path);

    // A number that no other font has. It changes when the font changes, so a cache of measured texts can
    // tell that it is outdated.
    int getEdition() const { return mEdition; }

    const std::string& getFace() const { return mFace; }
    float getLineHeight() const { return mLineHeight; }
    const Glyph* getGlyph(std::uint32_t code) const;   // null if it is missing, which is logged
    float getKerning(std::uint32_t first, std::uint32_t second) const;

    Vector2 measureString(std::string_view text, float scale = 1) const;

    // Lines break between words. In scripts without spaces, they also break between letters; with
    // kBehindPhrases, only after a phrase. A word that is wider than the line isn't broken.
    enum Breaks { kAnywhere, kBehindPhrases };
    Wrapped wrapText(std::string_view text, float scale, float maxWidth, Breaks breaks = kAnywhere) const;
    // Wraps the text into lines of similar length, and shrinks it until it fits into the box, but at most to
    // a tenth of `scale`.
    Fitted fitText(std::string_view text, Vector2 box, float scale = 1) const;

    // Adds a picture that texts can use like a letter of that width. It is scaled down if it is higher than a
    // line.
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
