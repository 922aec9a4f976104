// Bakes x.font into x.fnt (the sizes of its glyphs) and x.webp (their pictures). Each line has a word and its
// value:
//
//     face Bleeker            the name under which the game knows it
//     file /usr/share/...     an installed font
//     index 2                 optional: which one, in a file with several fonts
//     size 42                 pixels of an em, at scale 1
//     sharp 1.5               the glyphs are stored this many times larger, for large text and screens
//     outline 3 #3b2219       optional: pixels around every glyph, and their colour
//     texts WC-ja.txt         optional: the only text table that uses this font
//
// Glyphs are white, and the game gives them their colour. A font has the Latin letters of Europe, and
// everything else that its text tables use, if the installed font has it.

#include "content/baker/Image.h"
#include "content/baker/Rules.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <set>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

// The defaults make a line optional: a sharp of 1 and an outline of 0 change nothing. The empty
// face and file and the size of 0 stand for missing lines, which readRecipe refuses.
struct Recipe {
    std::string face, file, texts;
    int index = 0;
    double size = 0, sharp = 1, outline = 0;
    unsigned outlineColor = 0;   // 0xrrggbb
};

// All measures are in stored pixels, with the recipe's sharp already multiplied in. Face::draw
// fills everything except x and y, which layOut sets later.
struct Glyph {
    char32_t code = 0;
    Image image{0, 0};
    int left = 0, top = 0;   // from the pen on the base line to the picture; up is positive
    double advance = 0;
    int x = 0, y = 0;   // on the page
};

// Unknown keys and blank lines are skipped, and a repeated key replaces the earlier value. A
// number that can't be read becomes 0, so a bad size or sharp fails the checks at the end.
Recipe readRecipe(const std::string& text) {
    Recipe recipe;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string key, color;
        words >> key;
        if (key == "face")
            words >> recipe.face;
        else if (key == "file")
            words >> recipe.file;
        else if (key == "texts")
            words >> recipe.texts;
        else if (key == "index")
            words >> recipe.index;
        else if (key == "size")
            words >> recipe.size;
        else if (key == "sharp")
            words >> recipe.sharp;
        else if (key == "outline" && words >> recipe.outline >> color)
            recipe.outlineColor = unsigned(std::stoul(color.substr(1), nullptr, 16));
    }
    constexpr double kLargest = 300;   // pixels
    if (recipe.face.empty() || recipe.file.empty() || recipe.size <= 0)
        throw std::runtime_error("a font needs face, file and size");
    // The conditions are stated positively and then negated, so that a NaN, for which every
    // comparison is false, is refused too. The limit is for stored pixels: size 42 with sharp 1.5
    // counts as 63.
    if (!(recipe.index >= 0 && recipe.sharp > 0 && recipe.size * recipe.sharp <= kLargest &&
          recipe.outline >= 0 && recipe.outline * recipe.sharp <= kLargest))
        throw std::runtime_error("a number of this font is below 0 or too large");
    return recipe;
}

// Decodes UTF-8 and adds each character once. The bytes aren't validated, but a sequence that is
// cut off at the end of the text doesn't read beyond it.
void addCodes(const std::string& text, std::set<char32_t>& codes) {
    for (std::size_t i = 0; i < text.size();) {
        const unsigned char first = static_cast<unsigned char>(text[i++]);
        const int more = first < 0xc0 ? 0 : first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
        // The mask drops the length bits of the first byte, and each later byte adds 6 bits. The
        // dash e2 80 93 has two more bytes: e2 & 0x0f is 2, then 0x80, then 0x2013.
        char32_t code = more ? first & (0x3f >> more) : first;
        for (int k = 0; k < more && i < text.size(); ++k)
            code = code << 6 | (text[i++] & 0x3f);
        codes.insert(code);
    }
}

// Joins the text tables, or only the one with the given file name. The order of the files doesn't
// matter, because the caller only collects characters from the result. Without the folder the text
// is empty, and the font has just its fixed characters.
std::string readTextTables(const std::string& root, const std::string& only) {
    std::string all;
    const std::filesystem::path folder = root + "/Fluvo/Script";
    if (std::filesystem::exists(folder))
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (only.empty() || entry.path().filename() == only)
                all += readFile(entry.path());
    return all;
}

// Paints a glyph's mask over the image, in one colour.
void paint(Image& image, const FT_BitmapGlyph mask, int left, int top, unsigned color) {
    for (unsigned row = 0; row < mask->bitmap.rows; ++row)
        for (unsigned column = 0; column < mask->bitmap.width; ++column) {
            // The pitch is the distance in bytes between two rows, which can be more than the
            // width.
            const double cover = mask->bitmap.buffer[int(row) * mask->bitmap.pitch + int(column)] / 255.0;
            // Both offsets start from the pen, so their difference is the place in the image. If
            // the image has left -3 and top 30, a mask with left 0 and top 27 starts at pixel 3,
            // 3.
            const int x = mask->left - left + int(column), y = top - mask->top + int(row);
            // Skipping uncovered pixels also prevents a division by an alpha of 0 below.
            if (cover == 0 || x < 0 || y < 0 || x >= image.width || y >= image.height)
                continue;
            std::uint8_t* pixel = image.at(x, y);
            // The usual "over" blending for colours that aren't multiplied by alpha. White with a
            // cover of 51/255 on opaque black has below 0.8 and alpha 1, which gives a grey of 51.
            const double below = pixel[3] / 255.0 * (1 - cover), alpha = cover + below;
            for (int channel = 0; channel < 3; ++channel)
                pixel[channel] = std::uint8_t(std::lround(
                    ((color >> (16 - 8 * channel) & 255) * cover + pixel[channel] * below) / alpha));
            pixel[3] = std::uint8_t(std::lround(alpha * 255));
        }
}

// Owns the FreeType library, the font and the stroker, so it can't be copied. It keeps only a
// reference to the recipe, which must outlive it. Each draw reuses the glyph slot of the font, so
// one Face must not draw in two threads at once.
class Face {
public:
    explicit Face(const Recipe& recipe) : mRecipe(recipe) {
        if (FT_Init_FreeType(&mLibrary) || FT_New_Face(mLibrary, recipe.file.c_str(), recipe.index, &mFace))
            throw std::runtime_error("can't open the font " + recipe.file);
        // FreeType counts in 64ths of a pixel, and at 72 dpi a point is a pixel. Size 42 with
        // sharp 1.5 gives 4032, which is 63 pixels. The width of 0 means the same as the height.
        FT_Set_Char_Size(mFace, 0, FT_F26Dot6(std::lround(recipe.size * recipe.sharp * 64)), 72, 72);
        FT_Stroker_New(mLibrary, &mStroker);
        FT_Stroker_Set(mStroker, FT_Fixed(std::lround(recipe.outline * recipe.sharp * 64)),
                       FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    }
    ~Face() {
        // The font and the stroker belong to the library, so the library goes last.
        FT_Stroker_Done(mStroker);
        FT_Done_Face(mFace);
        FT_Done_FreeType(mLibrary);
    }
    Face(const Face&) = delete;

    // Index 0 is the font's sign for a missing character.
    bool has(char32_t code) const { return FT_Get_Char_Index(mFace, code) != 0; }
    double ascender() const { return mFace->size->metrics.ascender / 64.0; }
    double lineHeight() const { return mFace->size->metrics.height / 64.0; }

    // Renders the character twice, as the letter itself and as the letter grown by the outline,
    // and paints the first over the second.
    Glyph draw(char32_t code) const {
        // Without hinting the shapes keep their designed proportions. Embedded bitmaps are refused
        // because the stroker needs vector outlines.
        if (FT_Load_Char(mFace, code, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
            throw std::runtime_error("a broken glyph in " + mRecipe.file);
        Glyph glyph;
        glyph.code = code;
        // This advance is in 65536ths of a pixel and isn't rounded to whole pixels. The outline
        // doesn't widen it.
        glyph.advance = mFace->glyph->linearHoriAdvance / 65536.0;
        FT_Glyph inside, outside;
        FT_Get_Glyph(mFace->glyph, &inside);
        FT_Glyph_Copy(inside, &outside);
        // Replaces the copy by its outer border, which is filled when rendered and so also lies
        // under the letter. Without an outline both shapes stay the same.
        if (mRecipe.outline > 0)
            FT_Glyph_StrokeBorder(&outside, mStroker, false, true);
        FT_Glyph_To_Bitmap(&inside, FT_RENDER_MODE_NORMAL, nullptr, true);
        FT_Glyph_To_Bitmap(&outside, FT_RENDER_MODE_NORMAL, nullptr, true);
        // The outer shape sets the size and the offsets of the picture, so that the outline fits
        // in. This pointer is into `outside`, which must live until the painting is done. A space
        // has no pixels, so its picture is empty, but it keeps its advance.
        const auto mask = reinterpret_cast<FT_BitmapGlyph>(outside);
        glyph.left = mask->left;
        glyph.top = mask->top;
        glyph.image = Image(int(mask->bitmap.width), int(mask->bitmap.rows));
        if (mRecipe.outline > 0)
            paint(glyph.image, mask, glyph.left, glyph.top, mRecipe.outlineColor);
        paint(glyph.image, reinterpret_cast<FT_BitmapGlyph>(inside), glyph.left, glyph.top, 0xffffff);
        FT_Done_Glyph(inside);
        FT_Done_Glyph(outside);
        return glyph;
    }

private:
    const Recipe& mRecipe;
    FT_Library mLibrary = nullptr;
    FT_Face mFace = nullptr;
    FT_Stroker mStroker = nullptr;
};

// Places the glyphs in rows, the tallest first, and returns the page. The gaps keep neighbours from blending
// into each other when text is drawn at a quarter of its size.
Image layOut(std::vector<Glyph>& glyphs) {
    constexpr int kGap = 4;
    // Only these pointers are sorted. The glyphs themselves stay in the order of their codes, and
    // the vector must not grow while the pointers are in use.
    std::vector<Glyph*> order;
    double area = 0;
    for (Glyph& glyph : glyphs) {
        order.push_back(&glyph);
        area += (glyph.image.width + kGap) * (glyph.image.height + kGap);
    }
    // Glyphs of equal height keep the order of their codes, so the same glyphs always give the
    // same page.
    std::stable_sort(order.begin(), order.end(),
                     [](const Glyph* a, const Glyph* b) { return a->image.height > b->image.height; });
    int width = 256;
    // The width doubles until a square page could hold all glyphs with their gaps: an area of
    // 100000 is more than 256 * 256, so the width becomes 512.
    while (width * double(width) < area)
        width *= 2;
    int x = kGap, y = kGap, rowHeight = 0;
    for (Glyph* glyph : order) {
        if (x + glyph->image.width + kGap > width) {
            x = kGap;
            y += rowHeight + kGap;
            rowHeight = 0;
        }
        glyph->x = x;
        glyph->y = y;
        x += glyph->image.width + kGap;
        rowHeight = std::max(rowHeight, glyph->image.height);
    }
    // The height is found last, from the bottom of the last row and a gap. Like the width, it is a
    // power of two.
    int height = 64;
    while (height < y + rowHeight + kGap)
        height *= 2;
    Image page(width, height);
    for (Glyph& glyph : glyphs)
        for (int row = 0; row < glyph.image.height; ++row)
            std::copy_n(glyph.image.at(0, row), glyph.image.width * 4, page.at(glyph.x, glyph.y + row));
    return page;
}

std::vector<File> bake(const Source& source, const std::set<char32_t>& codes) {
    const Recipe recipe = readRecipe(source.bytes);
    const Face face(recipe);
    std::vector<Glyph> glyphs;
    // Line breaks and other control characters from the text tables are dropped here, as are
    // characters that the installed font lacks.
    for (char32_t code : codes)
        if (code >= ' ' && face.has(code))
            glyphs.push_back(face.draw(code));
    const Image page = layOut(glyphs);

    const std::string path = source.pathWithout(".font"), pageFile = path + ".webp";
    std::ostringstream text;
    // The measures in this file are in stored pixels. The drawScale undoes the sharpness: for
    // sharp 1.5 it is about 0.667.
    text << "<?xml version=\"1.0\"?>\n<font>\n"
         << "<info face=\"" << recipe.face << "\"/>\n"
         << "<common lineHeight=\"" << std::lround(face.lineHeight()) << "\" base=\""
         << std::lround(face.ascender()) << "\" scaleW=\"" << page.width << "\" scaleH=\"" << page.height
         << "\" pages=\"1\" drawScale=\"" << 1 / recipe.sharp << "\"/>\n"
         << "<pages><page id=\"0\" file=\"" << pageFile.substr(source.folder().size()) << "\"/></pages>\n"
         << "<chars count=\"" << glyphs.size() << "\">\n";
    // The yoffset goes down from the top of the line, while `top` goes up from the base line. With
    // an ascender of 40 and a top of 30 the picture starts 10 pixels down.
    for (const Glyph& glyph : glyphs)
        text << "<char id=\"" << unsigned(glyph.code) << "\" x=\"" << glyph.x << "\" y=\"" << glyph.y
             << "\" width=\"" << glyph.image.width << "\" height=\"" << glyph.image.height << "\" xoffset=\""
             << glyph.left << "\" yoffset=\"" << std::lround(face.ascender()) - glyph.top << "\" xadvance=\""
             << glyph.advance << "\" page=\"0\"/>\n";
    text << "</chars>\n</font>\n";
    return {{path + ".fnt", text.str()}, {pageFile, encodeWebp(page)}};
}

}

void bakeFont(const Source& source, std::vector<Task>& tasks) {
    std::set<char32_t> codes;
    // Leaves out 0x7f to 0xa0, which are control characters and the no-break space.
    for (char32_t code = ' '; code < 0x180; ++code)
        if (code < 0x7f || code > 0xa0)
            codes.insert(code);
    addCodes("–—‘’‚“”„†•…‹›€™−×ẞ", codes);
    // The recipe is parsed here as well as in bake, so a faulty one throws before there is a task.
    addCodes(readTextTables(source.root, readRecipe(source.bytes).texts), codes);
    std::string ingredients = source.bytes;
    // The codes come partly from the text tables, which aren't in the source's bytes, so a new
    // character there must show in the ingredients.
    for (char32_t code : codes)
        ingredients += std::to_string(unsigned(code)) + " ";
    // The task has its own copies, because `codes` ends with this function.
    tasks.push_back({source.path, ingredients, [source, codes] { return bake(source, codes); }});
}

}
