/*
 * Writes a small font with round measures to a temporary folder, loads it through the file manager
 * and checks the results against sums that can be done by hand. The tests go from measuring to
 * wrapping, fitting and drawing, and then to text that is kept between frames and to broken files.
 * Drawing is checked by reading single pixels of a canvas or by comparing whole pictures.
 */
#include "engine/files/FileManager.h"
#include "engine/render/FontManager.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/ui/FittedText.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"

#include <algorithm>
#include <functional>
#include <sstream>

namespace Tessaro {
namespace {

// Letters are 10 wide and lines 20 high. "V" after "A" is 2 closer.
class Fonts : public testing::Test {
protected:
    Fonts() {
        FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 0);
        Host::Picture page{16, 16, std::vector<std::uint8_t>(16 * 16 * 4, 255)};
        EXPECT_TRUE(page.savePng(folder.path + "/page.png"));
        std::ostringstream file;
        file << "<font><info face='Small'/><common scaleW='16' scaleH='16' lineHeight='20' base='16'/>"
             << "<pages><page file='page.png'/></pages><chars>";
        for (int code : std::u32string(U" -AVabc水土の。"))
            file << "<char id='" << code << "' x='0' y='0' width='8' height='8' xadvance='10' page='0'/>";
        // The "x" names a page that the file doesn't have, so that a test can see what becomes of
        // such a letter.
        file << "<char id='120' width='8' height='8' xadvance='10' page='7'/></chars>"
             << "<kernings><kerning first='65' second='86' amount='-2'/></kernings></font>";
        folder.write("small.fnt", file.str());
        EXPECT_EQ(font.loadFont("/small.fnt"), kLoaded);
    }

    const Hush hush;
    TestFolder folder;
    TestCanvas canvas;
    BitmapFont font;
};

TEST_F(Fonts, TextIsMeasured) {
    EXPECT_EQ(font.getFace(), "Small");
    // The widest line counts, 2 x 10, and there are two lines of 20.
    EXPECT_EQ(font.measureString("a\nbb"), Vector2(20, 40));
    EXPECT_EQ(font.measureString("a\nbb", 0.5f), Vector2(10, 20));
    // Three letters make 30, less 2 for "AV". The pair "VA" has no kerning of its own.
    EXPECT_EQ(font.measureString("AVA"), Vector2(28, 20));
    EXPECT_EQ(font.measureString(""), Vector2(0, 0));
    EXPECT_EQ(font.measureString("a?x\xff"), Vector2(10, 20));   // missing, on a missing page, not UTF-8
}

TEST_F(Fonts, LinesBreakWhereAReaderExpectsIt) {
    // A line may be exactly as wide as the limit: "aaa bbb" needs 70. In "水土。水" two letters fit
    // into 25, but then the full stop would begin the second line, so "土" moves down with it.
    const struct {
        const char* text;
        float width;
        const char* wrapped;
    } cases[] = {
        {"aaa bbb", 35, "aaa\nbbb"},
        {"aaa bbb", 70, "aaa bbb"},
        {"aaa  bb c", 45, "aaa\nbb c"},
        {"a\nbb cc", 30, "a\nbb\ncc"},
        {"aa\u2028bb", 30, "aa\nbb"},        // other line separators count, too
        {"aaaaaaaa b", 35, "aaaaaaaa\nb"},   // a long word stays whole
        {"aa-bb", 35, "aa-\nbb"},
        {"aa bb !", 55, "aa\nbb !"},   // French
        {"水土水土", 25, "水土\n水土"},
        {"水土。水", 25, "水\n土。\n水"},   // no line begins with a full stop
        {"", 10, ""},
    };
    for (const auto& expected : cases) {
        const BitmapFont::Wrapped wrapped = font.wrapText(expected.text, 1, expected.width);
        EXPECT_EQ(wrapped.text, expected.wrapped);
        EXPECT_EQ(wrapped.lines, 1 + std::count(wrapped.text.begin(), wrapped.text.end(), '\n'));
        EXPECT_EQ(wrapped.width, font.measureString(wrapped.text).x);
    }
}

TEST_F(Fonts, LinesAreSimilarInLengthAndJapaneseOnesEndAfterPhrases) {
    // Filling the first line would put "aa aa aa aa", 110 wide, above a lonely "b". The break in
    // the middle gives 50 and 70 instead.
    EXPECT_EQ(font.fitText("aa aa aa aa b", {125, 100}).text, "aa aa\naa aa b");
    EXPECT_EQ(font.fitText("aa\naa aa", {125, 100}).text, "aa\naa aa");
    // Four letters would fit into 45, but the line ends after "の", where a phrase does.
    EXPECT_EQ(font.fitText("水の土水土の", {45, 100}).text, "水の\n土水土の");
    EXPECT_EQ(font.fitText("水水水水水水水", {55, 100}).text, "水水水水\n水水水");   // no phrase ends there
}

TEST_F(Fonts, TextShrinksUntilItFits) {
    EXPECT_EQ(font.fitText("aa bb", {50, 20}).scale, 1);
    EXPECT_EQ(font.fitText("aa bb", {20, 40}).text, "aa\nbb");
    // On one line the text is 190 wide and would shrink to a height of about 6. On two lines it is
    // 90 by 40, and a scale of 2/3 makes it 60 by 26.7. The half pixels below allow for rounding.
    const BitmapFont::Fitted small = font.fitText("aaaa bbbb aaaa bbbb", {60, 30}, 2);
    const Vector2 size = font.measureString(small.text, small.scale);
    EXPECT_LE(size.x, 60.5f);
    EXPECT_LE(size.y, 30.5f);
    EXPECT_GT(size.y, 25);
}

TEST_F(Fonts, TextIsAlignedAndMayContainPictures) {
    // The picture is 40 high but is drawn no higher than the line. Its advance of 30 counts in
    // full, so "a*" is 10 + 30 wide.
    font.addCharacter('*', ProgrammaticTexture2D::create("star", 40, 40, {255, 0, 0}), 30);
    EXPECT_EQ(font.measureString("a*"), Vector2(40, 20));
    useScreenProjection();
    SpriteBatch batch;
    batch.start();
    // The lines end at x = 100. The first covers 80 to 100 and the second 90 to 100, so x = 84 is
    // red in the first line only.
    batch.drawString(&font, "aa\na", {100, 100}, {.align = Align::Right});
    batch.drawString(&font, "*", {100, 200}, {.align = Align::Centre});
    // A missing font must do no harm.
    batch.drawString(nullptr, "a", {0, 0}, {});
    batch.flush();
    const Host::Picture picture = canvas.picture();
    const auto red = [&](int x, int y) { return int(picture.at(x, y)[0]); };
    EXPECT_EQ(red(84, 104), 255);
    EXPECT_EQ(red(84, 124), 0);
    EXPECT_EQ(red(94, 124), 255);
    EXPECT_EQ(red(102, 104), 0);
    EXPECT_EQ(red(91, 210), 255);   // the star is 20 x 20, in the middle of a width of 30
    EXPECT_EQ(red(88, 210), 0);
}

// A text whose letters are kept from frame to frame must look like one that is laid out anew.
TEST_F(Fonts, StandingTextFollowsEveryChange) {
    useScreenProjection();
    SpriteBatch::StandingText standing;
    std::string text = "a b";
    Vector2 place(100, 100);
    SpriteBatch::TextStyle style;
    const auto picture = [&](SpriteBatch::StandingText* kept) {
        SpriteBatch batch;
        canvas.clear();
        batch.start();
        batch.drawString(&font, text, place, style, kept);
        batch.flush();
        return canvas.picture().pixels;
    };
    // The changes add up. The first two change nothing: one round lays the text out and the next
    // can use what was kept. The "*" is in the text before the font has it, so adding the
    // character must be noticed although the text stays the same.
    const std::function<void()> changes[] = {
        [] {},
        [] {},
        [&] { text = "b a"; },
        [&] { text = "b *"; },
        [&] {
            font.addCharacter('*', ProgrammaticTexture2D::create("star", 8, 8, {255, 0, 0}), 30);
        },
        [&] { place.x += 7; },
        [&] {
            style.color = {0, 255, 0};
        },
        [&] { style.align = Align::Right; },
        [&] { style.scale = 2; },
        [&] { style.angle = 1; },
    };
    for (const auto& change : changes) {
        change();
        // The number shown on failure is the place of the change in the list.
        EXPECT_TRUE(picture(&standing) == picture(nullptr)) << &change - changes;
    }
}

TEST_F(Fonts, FittedTextIsMeasuredAgainWhenTheFontChanges) {
    FittedText text(false);
    text.setText("aa");
    EXPECT_EQ(text.fitInto(&font, {}).size.x, 20);
    font.addCharacter('a', ProgrammaticTexture2D::create("wide", 20, 20, {}), 30);
    // The text and the font object are the same as before, so only the change within the font can
    // tell that the old size of 20 is out of date.
    EXPECT_EQ(text.fitInto(&font, {}).size.x, 60);
}

TEST_F(Fonts, BrokenFilesLeaveAFontEmpty) {
    FontManager& fonts = *FontManager::getInstancePtr();
    folder.write("wrong.fnt", "<font><common scaleW='0'/><chars><char id='97'/></chars></font>");
    EXPECT_EQ(fonts.loadFont("missing", "/none.fnt"), kMissing);
    EXPECT_EQ(fonts.loadFont("picture", "/page.png"), kWrongKind);
    // This is proper XML without a usable page, so it loads, but its letter has no width.
    EXPECT_EQ(fonts.loadFont("wrong", "/wrong.fnt"), kLoaded);
    EXPECT_EQ(fonts.getFont("wrong")->measureString("a"), Vector2(0, 0));
    EXPECT_EQ(fonts.getFont("unknown"), nullptr);
    // The manager is shared by the whole program, so the fonts of this test must not stay in it.
    fonts.clear();
}

}
}
