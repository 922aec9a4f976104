// Runs the baker on a small folder of sources, as a developer would, and checks what is in the bundle.

#include "host/Movies.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <numbers>
#include <vector>

namespace {

namespace fs = std::filesystem;

// Gives a test its own folder, with sources below content/Game and results below
// bundle/Content/Game. write() adds a source, bake() runs the baker as a separate process, and
// baked() and log() read what it left.
class Baker : public testing::Test {
protected:
    void write(const std::string& path, const std::string& text) {
        const fs::path file = mRoot / "content/Game" / path;
        fs::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    bool bake() {
        const std::string root = mRoot;
        // The baker is looked for in the working directory. Its output and errors go to one log
        // that the next run overwrites, so log() tells about the latest run.
        return std::system(
                   ("./baker " + root + "/content " + root + "/bundle > " + root + "/log 2>&1").c_str()) == 0;
    }
    std::string baked(const std::string& path) const { return read(mRoot / "bundle/Content/Game" / path); }
    std::string log() const { return read(mRoot / "log"); }
    static std::string read(const fs::path& path) {
        // A file that doesn't exist reads as an empty string.
        std::ifstream file(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    const TestFolder mFolder;
    // Has to be declared after mFolder, from which it is initialised.
    const fs::path mRoot = mFolder.path;
};

TEST_F(Baker, BakesWhatHasChangedAndRemovesWhatIsGone) {
    write("a.svg",
          R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="4"><path d="M0 0H8V4H0Z"/></svg>)");
    // A drawing with views gives a picture for each view and none for itself, so the manifest
    // below has no two.webp.
    write("two.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 10"><path d="M0 0H20V10H0Z"/>
        <view id="left.png" viewBox="0 0 10 10"/><view id="right.webp" viewBox="10 0 10 10" width="40"/></svg>)");
    write("b.txt", "as it is");
    // The semicolon inside the quotes must not end the statement.
    write("c.db.sql", "CREATE TABLE T(a); INSERT INTO T VALUES('one;two');");
    write("ground.soil", "d.r\nx.x");
    ASSERT_TRUE(bake()) << log();
    EXPECT_EQ(read(mRoot / "bundle/Content/fileManifest.txt"),
              "Game/a.webp\nGame/b.txt\nGame/c.db\nGame/ground.png\nGame/left.png\nGame/right.webp\n");
    EXPECT_EQ(baked("b.txt"), "as it is");
    EXPECT_EQ(baked("c.db").substr(0, 15), "SQLite format 3");

    // An unchanged time of last writing shows that the second run left a.webp alone.
    const auto before = fs::last_write_time(mRoot / "bundle/Content/Game/a.webp");
    write("b.txt", "as it is now");
    fs::remove(mRoot / "content/Game/ground.soil");
    ASSERT_TRUE(bake()) << log();
    EXPECT_EQ(baked("b.txt"), "as it is now");
    EXPECT_EQ(fs::last_write_time(mRoot / "bundle/Content/Game/a.webp"), before);
    EXPECT_FALSE(fs::exists(mRoot / "bundle/Content/Game/ground.png"));
}

TEST_F(Baker, FilmsFollowTheirScript) {
    write("a.film.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 80">
        <g id="set"><rect width="100" height="80" fill="blue"/></g>
        <g id="ball"><rect width="20" height="80" fill="red"/></g></svg>)");
    // The ball is 20 wide and stands at the left edge, moves by 80 to the right edge between 0.4
    // and 0.8 seconds, and is gone from 1.2.
    write("a.film", R"(film 2 repeats 1.2
camera
  0: 0,0 100
ball
  0.4~0.8: (80,0)
  1.2: gone
)");
    write("b.film.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"/>)");
    // The drawing has no group called nobody, so this film fails; a.mp4 must be made in the same
    // run all the same.
    write("b.film", "film 1\ncamera\n  0: 0,0 100\nnobody\n");
    EXPECT_FALSE(bake());
    EXPECT_NE(log().find("Game/b.film with b.film.svg: the drawing has no nobody"), std::string::npos)
        << log();
    const auto movie = Host::openMovie(baked("a.mp4"));
    ASSERT_TRUE(movie);
    EXPECT_NEAR(movie->seconds(), 2, 0.01);
    EXPECT_NEAR(movie->repeatsFrom(), 1.2, 0.01);
    const struct {
        // The last time, 2.5, is past the end of the 2 seconds. Repeating from 1.2 turns it into
        // 1.7, when the ball is gone; repeating from 0 would give 0.5, with the ball on its way.
        double time;
        bool isLeft, isRight;
    } kCases[] = {{0.2, true, false}, {1, false, true}, {1.5, false, false}, {2.5, false, false}};
    for (const auto& wanted : kCases) {
        const std::optional<Host::Picture> picture = movie->pictureAt(wanted.time, true);
        ASSERT_TRUE(picture) << wanted.time;
        // Red is high on the ball and low on the blue set, so the first channel tells whether the
        // ball covers this point.
        EXPECT_EQ(picture->at(30, 300)[0] > 128, wanted.isLeft) << wanted.time;
        EXPECT_EQ(picture->at(690, 300)[0] > 128, wanted.isRight) << wanted.time;
    }
}

TEST_F(Baker, AFileThatNowHasAnotherSourceIsBakedAgain) {
    const auto draw = [&](const char* file, const std::string& colour, bool hasPicture) {
        write(file,
              R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 4"><path d="M0 0H4V4H0Z" fill=")" +
                  colour + R"("/><view id=")" + colour + R"(.png" viewBox="0 0 4 4"/>)" +
                  (hasPicture ? R"(<view id="a.png" viewBox="0 0 4 4"/>)" : "") + "</svg>");
    };
    draw("new.svg", "blue", true);
    // Both drawings claim a.png. The second round changes one of them, and the clash must be
    // reported again.
    for (const char* colour : {"red", "green"}) {
        draw("old.svg", colour, true);
        EXPECT_FALSE(bake());
        EXPECT_NE(log().find("Game/a.png comes from two sources"), std::string::npos) << log();
    }
    draw("old.svg", "green", false);
    ASSERT_TRUE(bake()) << log();
    // With one source left, a.png must show the blue drawing, in the same view as blue.png; a
    // picture kept from old.svg would differ.
    EXPECT_EQ(baked("a.png"), baked("blue.png"));
}

TEST_F(Baker, NamesABrokenSourceAndBakesTheRest) {
    const struct {
        const char *file, *text, *message;
    } kCases[] = {
        {"bad.soil", "dd\ndQ", "Game/bad.soil: line 2 has an unknown letter Q"},
        {"short.soil", "dd\nd", "Game/short.soil: line 2 has 1 letters, but line 1 has 2"},
        {"bad.db.sql", "CREATE TABLE", "Game/bad.db.sql: "},
        {"bad.xml", "<A>\n<B></A>", "Game/bad.xml: broken XML, line 2"},
        {"bad.font", "face a\nfile b\nsize 42\nindex -1", "Game/bad.font: a number"},
        {"bad.score", "bars 1\ntempo nan", "Game/bad.score: nan is too large"},
        {"round.score", "like round.score", "Game/round.score: no score round.score"},
        {"bad.film", "film", "Game/bad.film: "},
        {"bad.friend.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1 1'/>",
         "Game/bad.friend.svg with bad.moves: bad.moves, line 1"},
        {"bad.moves", "wave", "bad.moves, line 1"},
    };
    // The sources are baked in one run, so finding each message shows that a broken file doesn't
    // hide the others.
    for (const auto& source : kCases)
        write(source.file, source.text);
    write("good.txt", "good");
    EXPECT_FALSE(bake());
    for (const auto& source : kCases)
        EXPECT_NE(log().find(source.message), std::string::npos) << source.message << "\n" << log();
    EXPECT_EQ(baked("good.txt"), "good");
    EXPECT_FALSE(bake()) << "a failure is reported again";
}

TEST_F(Baker, DefinitionsInheritWhatTheyDontReplace) {
    write("duck.hs", R"(<InteractiveObject><Shapes><Shape/></Shapes><Sprites><Sprite filename="a"/></Sprites>
        <DefaultProperties><Property name="Drops" value="5"/><Property name="Type" value="star"/>
        </DefaultProperties></InteractiveObject>)");
    // Sprites are replaced as a whole, so "a" goes when "b" comes. Properties are replaced by
    // name: Drops becomes 15, while Type keeps star.
    write("big.hs", R"(<InteractiveObject base="duck.hs"><Sprites><Sprite filename="b"/></Sprites>
        <DefaultProperties><Property name="Drops" value="15"/></DefaultProperties></InteractiveObject>)");
    write("pink.hs", R"(<InteractiveObject base="big.hs"><UVs/></InteractiveObject>)");
    ASSERT_TRUE(bake()) << log();
    const auto has = [&](const char* file, const char* text) {
        return baked(file).find(text) != std::string::npos;
    };
    for (const char* file : {"big.hs", "pink.hs"}) {
        for (const char* text : {"<Shape/>", R"("b")", R"("15")", R"("star")"})
            EXPECT_TRUE(has(file, text)) << baked(file);
        // The quotes belong to the search: "5" must be gone, and without them the 5 in "15" would
        // be found.
        for (const char* text : {"base", R"("a")", R"("5")"})
            EXPECT_FALSE(has(file, text)) << baked(file);
    }
    EXPECT_TRUE(has("pink.hs", "<UVs/>"));

    // Two steps lie between duck.hs and pink.hs, and neither big.hs nor pink.hs is written again.
    write("duck.hs", "<InteractiveObject><Shapes><Shape><Point/></Shape></Shapes></InteractiveObject>");
    ASSERT_TRUE(bake()) << log();
    EXPECT_TRUE(has("pink.hs", "<Point/>")) << "a changed base bakes its variants again";

    write("lost.hs", R"(<InteractiveObject base="nothing.hs"/>)");
    write("ring.hs", R"(<InteractiveObject base="ring.hs"/>)");
    EXPECT_FALSE(bake());
    EXPECT_NE(log().find("Game/lost.hs: there is no base nothing.hs"), std::string::npos) << log();
    EXPECT_NE(log().find("Game/ring.hs: its base ring.hs is based on itself"), std::string::npos) << log();
}

// A sine of -20 LUFS on one channel has an amplitude of 0.141, and a loop of whole cycles has no gap.
TEST_F(Baker, SoundsAreAsLoudAsTheirRecipeSays) {
    write("sounds.recipes", "[instruments]\nbell\n  tone d=.2\n[effects]\n"
                            "hum loop=1 loud=-20 room=0\n  tone f=1000 gain=-30\n"
                            "ring notes=A4,E5 loud=-20\n  play bell x1\n");
    // Naming ring-2.flac here makes that note a packed file, while ring-1 stays a WAV.
    write("sounds.xml", R"(<Sound filename="/Game/ring-2.flac"/>)");
    ASSERT_TRUE(bake()) << log();
    const std::string file = baked("hum.wav");
    // A header of 44 bytes, then one second of 32000 samples with 2 bytes each.
    ASSERT_EQ(file.size(), 44 + 2 * 32000u);
    std::vector<std::int16_t> samples(32000);
    std::memcpy(samples.data(), &file[44], samples.size() * 2);
    double largestError = 0;
    // At 1000 Hz a cycle is 32 samples long, hence the division by 32. A sine of that pitch at
    // full scale measures about -3 LUFS, so -20 is 17 dB below it, a factor of 0.1413. The tone's
    // own gain of -30 must not show in the result.
    for (std::size_t i = 0; i < samples.size(); ++i)
        largestError =
            std::max(largestError,
                     std::abs(samples[i] / 32767. - .1413 * std::sin(2 * std::numbers::pi * double(i) / 32)));
    EXPECT_LT(largestError, .002);
    EXPECT_GT(baked("ring-1.wav").size(), 2 * baked("ring-2.flac").size())
        << "sounds.xml asks for a packed file";
    EXPECT_EQ(baked("ring-2.flac").substr(0, 4), "fLaC");
}

}
