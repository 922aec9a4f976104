/*
 * Reads a font description with its texture pages, and turns texts into positioned glyphs. _read()
 * fills the pages, glyphs and kerning pairs, which layOut() then combines into lines and caches by
 * text. Layouts are unscaled, so one cached entry serves every scale. Whatever changes glyphs
 * after texts were laid out must clear that cache and take a new edition, as addCharacter() does.
 */
#include "engine/render/BitmapFont.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/Texture.h"
#include "engine/render/TextureManager.h"

#include <algorithm>

namespace Tessaro {

namespace {

// Shared by all fonts, so that no two of them ever get the same edition.
int sEditions = 0;

}

LoadStatus BitmapFont::loadFont(const std::string& path) {
    const FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (!file) {
        Logger::printf("Tessaro", Logger::Warn, "Failed to find font: %s\n", path.c_str());
        return kMissing;
    }
    const XMLDocument document(file, "font");
    if (!document)
        return kWrongKind;
    _read(document, StringHelper::getDirectory(path));
    mEdition = ++sEditions;
    return kLoaded;
}

void BitmapFont::_read(const XMLDocument& document, const std::string& folder) {
    const XMLNodeIterator root = document.getRootIterator();
    const auto number = [](const XMLNodeIterator& element, const char* name) {
        return element.getAttribute(name).asFloat();
    };
    if (const auto info = root.getChildNamedIterator("info"))
        mFace = info.getAttribute("face").asString();

    const auto common = root.getChildNamedIterator("common");
    const Vector2 page = common ? Vector2(number(common, "scaleW"), number(common, "scaleH")) : Vector2();
    // The page size is the divisor for all texture coordinates below. Written as a negation, the
    // test also refuses NaN.
    if (!(page.x > 0 && page.y > 0))
        return;
    // Scales everything measured on screen, but not the texture coordinates: with 0.5, a glyph 64
    // pixels high is drawn 32 high and still shows its whole picture.
    const float drawScale = common.hasAttribute("drawScale") ? number(common, "drawScale") : 1;
    mLineHeight = number(common, "lineHeight") * drawScale;

    if (const auto pages = root.getChildNamedIterator("pages"))
        for (auto entry = pages.getChildNamedIterator("page"); entry; ++entry) {
            const std::string file = folder + entry.getAttribute("file").asString();
            Logger::printf("Tessaro", Logger::Debug, "BitmapFont texture Filename: [%s]\n", file.c_str());
            // Glyphs refer to pages by their position in this list, so the pages must be read
            // before the characters and in the file's order.
            mPages.push_back(TextureManager::getManager()->getTexture(file));
        }
    if (const auto chars = root.getChildNamedIterator("chars"))
        for (auto entry = chars.getChildNamedIterator("char"); entry; ++entry) {
            const Vector2 corner = {number(entry, "x"), number(entry, "y")};
            const Vector2 size = {number(entry, "width"), number(entry, "height")};
            const int pageIndex = entry.getAttribute("page").asInt();
            if (pageIndex < 0 || pageIndex >= int(mPages.size()))
                continue;
            const Vector2 used = mPages[pageIndex]->getUVMax();   // the texture may be larger than the page
            // Converts pixels on the page to texture coordinates. At x = 128 on a page 512 wide
            // that fills half of its texture, the result is 128 / 512 * 0.5 = 0.125.
            mGlyphs[std::uint32_t(entry.getAttribute("id").asInt())] = {
                corner / page * used,
                (corner + size) / page * used,
                size * drawScale,
                Vector2(number(entry, "xoffset"), number(entry, "yoffset")) * drawScale,
                number(entry, "xadvance") * drawScale,
                pageIndex};
        }
    if (const auto kernings = root.getChildNamedIterator("kernings"))
        for (auto entry = kernings.getChildNamedIterator("kerning"); entry; ++entry) {
            // Must have 64 bits, because it is shifted by 32 below to make room for the second
            // code. getKerning() builds its key in the same way.
            const std::uint64_t first = std::uint32_t(entry.getAttribute("first").asInt());
            const std::uint32_t second = std::uint32_t(entry.getAttribute("second").asInt());
            mKerning[first << 32 | second] = number(entry, "amount") * drawScale;
        }
}

const BitmapFont::Glyph* BitmapFont::getGlyph(std::uint32_t code) const {
    const auto found = mGlyphs.find(code);
    if (found != mGlyphs.end())
        return &found->second;
    Logger::printf("TessaroSrc.Graphics.GUI.BitmapFont", Logger::Warn,
                   "Glyph with key: [%u] does not exist!\n", code);
    return nullptr;
}

float BitmapFont::getKerning(std::uint32_t first, std::uint32_t second) const {
    const auto found = mKerning.find(std::uint64_t(first) << 32 | second);
    return found == mKerning.end() ? 0 : found->second;
}

const TextLayout& BitmapFont::layOut(std::string_view text) const {
    if (const TextLayout* known = mLayouts.find(text))
        return *known;
    TextLayout layout;
    // There is always at least one line, which the calls of back() below rely on.
    layout.lines.emplace_back();
    std::uint32_t previous = 0;
    for (std::string_view rest = text; !rest.empty();) {
        // Also removes the character from `rest`, which is what brings the loop to its end.
        const std::uint32_t code = StringHelper::takeCharacter(rest);
        // A break opens a new line even at the end of the text, so "a\n" has two lines. Resetting
        // `previous` keeps kerning from reaching across the break.
        if (TextLayout::endsLine(code)) {
            layout.lines.emplace_back();
            previous = 0;
            continue;
        }
        const Glyph* glyph = getGlyph(code);
        // A missing glyph takes no space and doesn't become `previous`, so its neighbours are
        // kerned as if they were adjacent.
        if (!glyph)
            continue;
        TextLayout::Line& line = layout.lines.back();
        // Added before the pen is placed, so that it moves this glyph too. With a width of 20, a
        // kerning of -2 and an advance of 10, the pen is at 18 and the line ends at 28.
        line.width += getKerning(previous, code);
        // Glyphs without an area, such as spaces, only move the pen.
        if (glyph->size.x > 0 && glyph->size.y > 0) {
            // The pen's height is 0 on every line. glyphCount tells how many of the consecutive
            // glyphs belong to each line, so the lines can be placed later.
            const Vector2 pen = {line.width, 0};
            layout.glyphs.push_back({pen + glyph->offset + glyph->size * 0.5f, glyph->size, glyph->uvMin,
                                     glyph->uvMax, glyph->page});
            ++line.glyphCount;
        }
        line.width += glyph->advance;
        previous = code;
    }
    for (const TextLayout::Line& line : layout.lines)
        layout.size.x = std::max(layout.size.x, line.width);
    // An empty text has one line in the list but a height of 0.
    layout.size.y = text.empty() ? 0 : mLineHeight * float(layout.lines.size());
    return mLayouts.add(text, std::move(layout));
}

Vector2 BitmapFont::measureString(std::string_view text, float scale) const {
    return layOut(text).size * scale;
}

void BitmapFont::addCharacter(std::uint32_t code, const SharedPtr<Texture>& picture, float width) {
    // A picture that is already a page is reused. A new one goes to the end, so the page numbers
    // in existing glyphs stay valid.
    auto page = std::find(mPages.begin(), mPages.end(), picture);
    if (page == mPages.end())
        page = mPages.insert(page, picture);
    const Vector2 whole = picture->getSize();
    // Shrinks the picture to the line height but never enlarges it: with a line height of 40, a
    // picture of 100 x 80 becomes 50 x 40.
    const Vector2 size = whole * std::min(1.0f, mLineHeight / whole.y);
    // The offset centres the picture in its advance width and in the line. A picture 50 wide in a
    // width of 60 starts 5 to the right of the pen.
    mGlyphs[code] = {picture->getUVMin(),
                     picture->getUVMax(),
                     size,
                     Vector2(width - size.x, mLineHeight - size.y) * 0.5f,
                     width,
                     int(page - mPages.begin())};
    // Cached layouts may contain the old glyph of this code or have left it out. The new edition
    // tells caches outside the font the same.
    mLayouts.clear();
    mEdition = ++sEditions;
}

}
