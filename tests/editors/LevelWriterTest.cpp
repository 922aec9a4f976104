// Tests that editors save everything that was in a file, and that reading and saving it again changes
// nothing.

#include "game/editors/LevelWriter.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/LevelDocument.h"
#include "game/objects/ObjectDefinition.h"
#include "game/world/loading/LevelStart.h"
#include "tests/Hush.h"
#include "tests/TestFolder.h"

#include <filesystem>

namespace Fluvo {
namespace {

using Tessaro::FileManager;
using Tessaro::PropertyList;

// Shared by all tests here, so that places from before and after saving are measured on the same
// grid.
const Grid kGrid({-32, 48}, 80, 120, 64, -96);

// The path is looked up below the roots of the FileManager, so a test must add its folder there
// first.
LevelFile read(const std::string& path) {
    LevelStart start;
    start.isInEditor = true;
    return LevelFile::read(path, start);
}

// Takes the whole way from the document to the XML text, but writes no file.
std::string save(const LevelDocument& document) { return LevelWriter::toElement(document.toFile()).write(); }

// Returns all properties of a thing, from its definition and its level.
std::map<std::string, std::string> propertiesOf(const LevelFile::Thing& thing) {
    std::map<std::string, std::string> all;
    // The defaults come first and the level's own values replace them. A property that was left
    // out because it equals its default thus compares equal to one that was written out.
    for (const PropertyList& list :
         {readObjectDefinition(thing.properties.getString("Filename")).defaults, thing.properties})
        for (const auto& [key, value] : list)
            all[key] = value.asString();
    // A missing angle and an angle of 0 mean the same. Looking it up adds an empty entry if there
    // is none, and this takes it out again when it reads as 0.
    if (Tessaro::Property(all["Angle"]).asFloat() == 0)
        all.erase("Angle");
    // A first outlet without a probability gets all the fluid, so "1" is filled in; a value that
    // is there stays.
    if (all.contains("ConnectedSpout0"))
        all.try_emplace("ConnectedSpoutProbability0", "1");
    std::erase_if(all, [](const auto& entry) { return entry.first == "PathPoints"; });   // see pathOf()
    return all;
}

// Compares the points as numbers, because the same path may be written with other digits. Their
// order and number still count.
std::vector<Vector2> pathOf(const LevelFile::Thing& thing) {
    std::vector<Vector2> path;
    for (const std::string& point :
         Tessaro::StringHelper::split(thing.properties.getString("PathPoints"), ','))
        path.push_back(Tessaro::Property(point).asVector2());
    return path;
}

TEST(LevelWriter, KeepsEveryLevel) {
    const Hush hush;   // the pictures aren't baked here
    // Objects name their definitions by file, and propertiesOf() finds these through this root.
    FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/content", 9);
    const TestFolder folder;
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 9);
    int levels = 0;
    for (const char* place : {"/content/Fluvo/Levels", "/tests/scripts/things"})
        for (const auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER + std::string(place))) {
            const std::string name = entry.path().filename();
            if (entry.path().extension() != ".xml" || name.ends_with("_hints.xml"))
                continue;
            ++levels;
            SCOPED_TRACE(name);
            // The prefixes keep both copies apart from each other and from the level of the same
            // name in content/, and the source folder stays untouched.
            folder.write("before-" + name, *Tessaro::FileHelper::readFile(entry.path()));
            const LevelFile before = read("/before-" + name);
            const std::string saved = save(LevelDocument(before, kGrid));
            folder.write("after-" + name, saved);
            const LevelFile after = read("/after-" + name);
            // The second save is compared with the first, not with the original text, which may be
            // laid out differently or lack challenges.
            EXPECT_EQ(save(LevelDocument(after, kGrid)), saved);

            // Must stop here on a difference, because the loop uses one index for both lists.
            ASSERT_EQ(after.things.size(), before.things.size());
            for (std::size_t i = 0; i < before.things.size(); ++i) {
                const LevelFile::Thing &a = before.things[i], &b = after.things[i];
                EXPECT_EQ(a.name, b.name);
                // Places pass through decimal text and may be rounded, so a tiny distance is
                // allowed.
                EXPECT_LT(distance(a.place.on(kGrid), b.place.on(kGrid)), 1e-5f);
                EXPECT_EQ(propertiesOf(a), propertiesOf(b)) << a.name;
                EXPECT_EQ(pathOf(a), pathOf(b));
            }
            // Keys, values and their order must all match; with both ends given, a different
            // length fails too.
            EXPECT_TRUE(
                std::equal(before.properties.begin(), before.properties.end(), after.properties.begin(),
                           after.properties.end(), [](const auto& a, const auto& b) {
                               return a.first == b.first && a.second.asString() == b.second.asString();
                           }));
            // The comparison below reads as many elements from the second list as the first has,
            // so that list mustn't be shorter. What the save adds has to come after the old
            // elements.
            ASSERT_GE(after.others.size(), before.others.size());   // the first save adds challenges
            EXPECT_TRUE(std::equal(before.others.begin(), before.others.end(), after.others.begin()));
        }
    // Without this, the test would pass if the folders held no levels.
    EXPECT_GT(levels, 20);
}

TEST(LevelWriter, KeepsUnknownElements) {
    const TestFolder folder;
    FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 9);
    // Mixes what the game knows with elements and attributes that it doesn't, at several depths,
    // plus comments and escaped characters.
    folder.write("odd.xml", R"(<!-- What it is about. --><Objects>
        <Object name="first"><Properties/></Object>
        <!-- The trick. -->
        <Object name="a &lt; &quot;b&quot;"><GridLocation value="10,20"/><Secret x="1"><Deep/></Secret>
            <Properties><Property name="Type" value="plain"/><Property name="Words" value="two&#10;lines"/></Properties></Object>
        <!-- Rain. --><Region tlCell="1,2" brCell="3,4"><Properties><Property name="FluidType" value="water"/></Properties></Region>
        <Future><Thing when="soon">some text</Thing></Future>
        <Challenges><Challenge id="mine"><Duck count="0"/></Challenge></Challenges></Objects>)");
    const LevelDocument document(read("/odd.xml"), kGrid);
    EXPECT_EQ(document.challenges(), std::vector<std::string>{"mine"});
    const std::string saved = save(document);
    // Searches the raw text, so the escapes count as well: a bare line break in an attribute would
    // be read back as a space, hence "&#10;" must stay.
    for (const char* piece : {"<Deep/>", "two&#10;lines", "a &lt; &quot;b&quot;", "brCell=\"3,4\"",
                              "<Thing when=\"soon\">some text</Thing>", "<Duck count=\"0\"/>"})
        EXPECT_NE(saved.find(piece), std::string::npos) << piece;
    // The level has challenges already, so none were added.
    EXPECT_EQ(saved.find("Explosions"), std::string::npos);
    // A comment belongs to the element after it. The second pair needs the "a" of the name to tell
    // that object from the first one.
    for (const auto& [comment, next] : {std::pair{"<!-- What it is about. -->", "<Objects>"},
                                        {"<!-- The trick. -->", "<Object name=\"a"},
                                        {"<!-- Rain. -->", "<Region"}}) {
        // Skips the white space after the comment; the next character must be the start of the
        // expected element.
        const std::size_t end = saved.find(comment) + std::string_view(comment).size();
        EXPECT_EQ(saved.find_first_not_of(" \n", end), saved.find(next)) << comment;
    }
}

TEST(EditorFiles, TellWhatCouldNotBeWritten) {
    const TestFolder folder;
    const Tessaro::XmlElement document{"Objects"};
    const std::string path = folder.path + "/new/level.xml";
    // The folder "new" doesn't exist yet, so write() has to create it.
    EXPECT_TRUE(EditorFiles::write(path, document));
    // Here level.xml would have to be a folder, which fails whatever rights the user has. The last
    // check shows that the file itself survived.
    EXPECT_FALSE(EditorFiles::write(path + "/below-a-file.xml", document));
    EXPECT_EQ(Tessaro::FileHelper::readFile(path), document.write());
}

TEST(EditorFiles, KeepAFileThatCouldNotBeRead) {
    const Hush hush;
    const TestFolder folder;
    // The inner Object is never closed, so this isn't well-formed XML.
    const std::string mistake = "<Objects><Object></Objects>", path = folder.write("level.xml", mistake);
    // Saving still succeeds, but the old text has to move to "level.xml.broken" instead of being
    // lost.
    EXPECT_TRUE(EditorFiles::write(path, {"Objects"}));
    EXPECT_EQ(Tessaro::FileHelper::readFile(path + ".broken"), mistake);
}

// A document without files, to test the tools.
struct Bench {
    LevelDocument document{LevelFile(), kGrid};

    // Returns the index by which tests refer to the thing. An empty `way` leaves SpoutType unset,
    // as for a simple spout.
    int put(const char* kind, Vector2 place = {}, const char* way = "") {
        const int index = document.add("", place);
        document.thing(index).properties.setValueForKey("Type", kind);
        if (*way)
            document.thing(index).properties.setValueForKey("SpoutType", way);
        return index;
    }
    // Replaces the current choice. The false takes each thing alone, without the rest of its
    // group.
    void choose(std::initializer_list<int> things) {
        document.clearChoice();
        for (const int thing : things)
            document.choose(thing, false);
    }
    // Works as a switch: a second call with the same pair separates them. It also leaves both
    // things chosen.
    void connect(int a, int b) {
        choose({a, b});
        EXPECT_TRUE(document.canConnect());
        document.connect();
    }
};

TEST(LevelDocument, OutletsShareTheFluidOfADrain) {
    Bench bench;
    const int drain = bench.put("spout", {}, "splitter");
    const int taps[] = {bench.put("spout"), bench.put("spout"), bench.put("spout")};
    for (const int tap : taps)
        bench.connect(drain, tap);
    ASSERT_EQ(bench.document.thing(drain).outlets.size(), 3u);
    // Each new outlet changes the shares of the others: three get 1/3 each, and after one is
    // removed, two get 1/2.
    EXPECT_FLOAT_EQ(bench.document.thing(drain).outlets[0].probability, 1 / 3.0f);
    bench.choose({taps[1]});
    bench.document.remove();
    ASSERT_EQ(bench.document.thing(drain).outlets.size(), 2u);
    EXPECT_FLOAT_EQ(bench.document.thing(drain).outlets[1].probability, 0.5f);

    const int button = bench.put("switch"), gate = bench.put("plain");
    bench.connect(gate, button);
    // The link is kept by the switch, although the gate was chosen first.
    EXPECT_EQ(bench.document.thing(button).switched.size(), 1u);
    bench.connect(gate, button);   // disconnects them
    EXPECT_TRUE(bench.document.thing(button).switched.empty());
    // Neither of the two is a switch or a drain, so there is nothing to connect. taps[0] was added
    // before the removed spout, so its index still holds.
    bench.choose({gate, taps[0]});
    EXPECT_FALSE(bench.document.canConnect());
}

TEST(LevelDocument, CopyOfTheFriendsDrainLeadsNowhere) {
    Bench bench;
    bench.document.addOfGame("GUBBO_SPOUT", "", {});
    const int drain = bench.put("spout", {}, "splitter");
    // Index 0 is the friend's spout, which was added first. Connecting to it is what sets the
    // drain's Goal.
    bench.connect(drain, 0);
    EXPECT_EQ(bench.document.get(bench.document.thing(drain), "Goal"), "1");
    bench.choose({drain});
    bench.document.duplicate();
    // The copy is appended, so it is the last thing.
    const LevelDocument::Thing& copy = bench.document.things().back();
    EXPECT_TRUE(copy.outlets.empty());
    EXPECT_EQ(bench.document.get(copy, "Goal"), "");   // or else the next spout it leads to would win levels
}

TEST(LevelDocument, GroupsAreChosenTogether) {
    Bench bench;
    const int a = bench.put("plain"), b = bench.put("plain"), c = bench.put("plain");
    bench.choose({a, b});
    bench.document.group();
    bench.document.clearChoice();
    bench.document.choose(a, true);
    EXPECT_EQ(bench.document.chosen(), (std::vector{a, b}));

    // A thing is in one group at a time here, so a stays behind alone.
    bench.choose({b, c});   // b changes to another group
    bench.document.group();
    bench.document.clearChoice();
    bench.document.choose(a, true);
    EXPECT_EQ(bench.document.chosen(), std::vector{a});

    // The groups are cleared in a copy, so that what is chosen afterwards can come just from the
    // written text.
    LevelDocument opened = bench.document;
    for (int i = 0; i < 3; ++i)
        opened.thing(i).groups.clear();
    opened.readGroups(bench.document.writeGroups());
    opened.clearChoice();
    opened.choose(c, true);
    EXPECT_EQ(opened.chosen(), (std::vector{b, c}));

    // Grouping exactly the things of an existing group is the way to undo it.
    bench.choose({b, c});
    bench.document.group();   // dissolves the group
    EXPECT_TRUE(bench.document.thing(b).groups.empty());
}

TEST(LevelDocument, ThingsOfDayAndNightMayHaveTheSameName) {
    Bench bench;
    const int button = bench.put("switch"), day = bench.put("plain"), night = bench.put("plain");
    // Links and groups refer to things by name, so from here on a name alone doesn't tell the two
    // apart.
    bench.document.thing(night).name = bench.document.thing(day).name;
    bench.document.thing(day).properties.setValueForKey("PlatinumType", "normal");
    // A "normal" thing is hidden in this view, which leaves the night's thing as the one match.
    bench.document.view = LevelDocument::Expert;
    EXPECT_EQ(bench.document.find(bench.document.thing(day).name), night) << "the one that is visible";
    bench.document.view = LevelDocument::All;
    // Now both are visible, and the choice decides.
    bench.choose({night});
    EXPECT_EQ(bench.document.find(bench.document.thing(day).name), night) << "the one whose path is edited";
    bench.connect(button, day);
    bench.choose({button, night});
    bench.document.group();
    LevelDocument opened = bench.document;
    for (int i = 0; i < 3; ++i)
        opened.thing(i).groups.clear();
    // The written groups have to tell the namesakes apart: night was grouped with the button, day
    // wasn't.
    opened.readGroups(bench.document.writeGroups());
    EXPECT_TRUE(opened.thing(day).groups.empty());
    EXPECT_FALSE(opened.thing(night).groups.empty());

    // The link must outlast the removal of a namesake, and go when the last thing of that name is
    // removed. night has the highest index, so the other two stay valid.
    bench.choose({night});
    bench.document.remove();
    EXPECT_EQ(bench.document.thing(button).switched.size(), 1u)
        << "the button still moves the thing of the day";
    bench.choose({day});
    bench.document.remove();
    EXPECT_TRUE(bench.document.thing(button).switched.empty());
}

TEST(LevelDocument, RailsFitBetweenTheirEnds) {
    // With a spacing of 2, the distance is rounded to whole gaps: 10.5 / 2 = 5.25 gives 5 gaps, so
    // 4 pieces and an end at 10; 11.2 / 2 = 5.6 gives 6 gaps, so 5 pieces and an end at 12.
    const struct {
        float end;
        std::size_t pieces;
        float movedTo;
    } kCases[] = {{10, 4, 10}, {10.5f, 4, 10}, {11.2f, 5, 12}};
    for (const auto& rail : kCases) {
        Bench bench;
        // The right end is added first but chosen last, and it is the one that moves.
        const int right = bench.put("plain", {rail.end, 0}), left = bench.put("plain");
        bench.choose({left, right});
        bench.document.fillPath(2);
        EXPECT_EQ(bench.document.things().size(), 2 + rail.pieces) << rail.end;
        EXPECT_FLOAT_EQ(bench.document.thing(right).position.x, rail.movedTo);
        // Pieces are added from left to right, so the last lies one gap before the end: at 2 * 4 =
        // 8 for an end at 10.
        EXPECT_FLOAT_EQ(bench.document.things().back().position.x, 2 * float(rail.pieces));
    }
}

}
}
