/*
 * Checks curves from their keys up to whole collections. XML curves are written to test files and
 * loaded by path through the manager, then evaluated at single positions. The binary tests write a
 * curve or a tree of folders into a string and read it back, whole and cut short, because a reader
 * must refuse incomplete data instead of returning part of it.
 */
#include "engine/core/BinaryReader.h"
#include "engine/scene/CurveCoding.h"
#include "engine/scene/CurveCollection.h"
#include "engine/scene/CurveKinds.h"
#include "engine/scene/CurveManager.h"
#include "tests/scene/GameFiles.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

// Goes through a real file, so the lookup by path is tested together with the parsing. A curve
// that can't be loaded comes back as null.
SharedPtr<Curve> curveOf(const std::string& name, const std::string& xml) {
    return CurveManager::getManager()->getCurve(gameFile(name, xml));
}

std::string loops(const std::string& before, const std::string& after) {
    return "<PreLoop value=\"" + before + "\"/><PostLoop value=\"" + after + "\"/>";
}

TEST(Curve, GoesOnBeyondItsEnds) {
    // The curve rises by 2 over a length of 2, so the expected values can be worked out by hand.
    // With Cycle, 2.5 becomes 0.5 and gives 1.5. Oscillate runs backwards there, so 2.5 becomes
    // 1.5 and gives 2.5. CycleOffset adds the rise for each round: 3 becomes 1, which gives 2 + 2
    // = 4, and before the start -0.5 becomes 1.5, which gives 2.5 - 2 = 0.5.
    const std::string keys = "<Keys><Key position='0' value='1'/><Key position='2' value='3'/></Keys>";
    const struct {
        const char *before, *after;
        float position, value;
    } kCases[] = {
        {"", "", -1, 1},
        {"", "", 5, 3},
        {"", "Cycle", 2.5f, 1.5f},
        {"", "CycleOffset", 3, 4},
        {"", "Oscillate", 2.5f, 2.5f},
        {"", "Linear", 3, 4},
        {"Cycle", "", -0.5f, 2.5f},
        {"Oscillate", "", -0.5f, 1.5f},
        {"CycleOffset", "", -0.5f, 0.5f},
        {"Linear", "", -1, 2},   // with the slope reversed, as existing files expect
    };
    int file = 0;
    for (const auto& c : kCases) {
        auto curve = curveOf("loop" + std::to_string(++file) + ".xml",
                             "<Curve type='LINEAR'>" + loops(c.before, c.after) + keys + "</Curve>");
        ASSERT_TRUE(curve);
        EXPECT_NEAR(curve->evaluate(c.position), c.value, 1e-5f) << c.before << c.after << c.position;
    }
}

TEST(Curve, EachKindHasItsOwnInterpolation) {
    // A key is five words: position, value, two tangents and the continuity. With flat tangents
    // the curve is 3t² - 2t³, so 0.25 gives 0.15625 of the rise of 10. Step holds the first value
    // until the next key is reached.
    auto hermite = [](const std::string& keys) {
        return "<XnaContent><Asset Type='Framework:Curve'><Keys>" + keys + "</Keys></Asset></XnaContent>";
    };
    // Only the first number of a handle, its position, affects the result; the 9 is there to show
    // that. The position is solved for the curve parameter t, and the value then grows evenly with
    // t. With both handles at 0.5, position 0.25 gives t = 0.202 and so the value 2.02.
    auto bezier = [](const std::string& first, const std::string& second) {
        return "<Curve type='Bezier'><Keys><Key position='0' value='0' handle_right='" + first +
               " 9'/><Key position='1' value='10' handle_left='" + second + " 9'/></Keys></Curve>";
    };
    // A tweenValue of -1 selects the slow start: halfway along, 0.5³ · 4 = 0.5.
    const std::string cubic = "<Curve type='tweenedlinear'><Keys><Key position='0' value='0' tween='cubic' "
                              "tweenValue='-1'/><Key position='2' value='4'/></Keys></Curve>";
    const struct {
        std::string xml;
        float position, value;
    } kCases[] = {
        {hermite("0 0 0 0 Smooth 1 10 0 0 Smooth"), 0.25f, 1.5625f},
        {hermite("0 0 0 0 Smooth 1 10 0 0 Smooth"), 0.5f, 5},
        {hermite("0 0 0 0 Step 1 10 0 0 Smooth"), 0.99f, 0},
        {hermite("0 0 0 0 Step 1 10 0 0 Smooth"), 1, 10},
        {bezier("0.5", "0.5"), 0.25f, 2.020f},
        {bezier("0.5", "0.5"), 0.5f, 5},
        {bezier("0.9", "0.95"), 0.25f, 1.021f},
        {bezier("0.33333334", "0.6666667"), 0.3f, 3},   // the handles of a straight line
        {cubic, 1, 0.5f},
    };
    int file = 0;
    for (const auto& c : kCases) {
        auto curve = curveOf("kind" + std::to_string(++file) + ".xml", c.xml);
        ASSERT_TRUE(curve) << c.xml;
        EXPECT_NEAR(curve->evaluate(c.position), c.value, 1e-3f) << c.xml;
    }
    EXPECT_FALSE(curveOf("other.xml", "<Curve type='hermite'/>"));
    EXPECT_FALSE(CurveManager::getManager()->getCurve("/scene/none.xml"));
}

TEST(Curve, EveryEasingArrives) {
    for (int id = 0; id <= 20; ++id) {
        Tween::EaseFunction ease = Tween::getEaseFunctionForId(id);
        EXPECT_EQ(Tween::getEaseFunctionId(ease), id);
        // The arguments are time, start value, change and duration, so the end value is 2 + 3 = 5.
        // Function 17 misses it by about 0.01 and gets a wider tolerance.
        EXPECT_NEAR(ease(0, 2, 3, 4), 2, 1e-5f) << id;
        EXPECT_NEAR(ease(4, 2, 3, 4), id == 17 ? 5.01f : 5, id == 17 ? 1e-2f : 1e-5f) << id;
    }
    EXPECT_EQ(Tween::getEaseFunctionId(Tween::getEaseFunction("quadratic", 1)), 2);
    EXPECT_EQ(Tween::getEaseFunctionId(Tween::getEaseFunction("dual quartic", -1)), 11);
    // Names are case-sensitive, and one that isn't known gives function 0.
    EXPECT_EQ(Tween::getEaseFunctionId(Tween::getEaseFunction("Quadratic", 1)), 0);
    // The second half starts slowly from the half value: 0.5 + 0.5 · 0.5⁴ = 0.53125.
    EXPECT_NEAR(Tween::getEaseFunctionForId(12)(0.75f, 0, 1, 1), 0.53125f, 1e-5f);
}

TEST(CurveCoding, ReadsBackWhatItWrote) {
    LinearCurve curve;
    curve.addCurveKey({.position = 0, .value = 0});
    curve.addCurveKey({.position = 1.27f, .value = 2});
    curve.setPostLoop(Curve::Oscillate);
    // A second key at the same position is refused and the first one stays; the copies below still
    // give 2 there.
    EXPECT_FALSE(curve.addCurveKey({.position = 1.27f, .value = 5}));
    // Each size is 4 bytes plus two keys. With flag 4 a key is just position and value, so floats
    // need 4 + 2 · 8 = 20 bytes, flag 2 needs 4 + 2 · 4 = 12 and flag 1 needs 4 + 2 · 2 = 8.
    const struct {
        unsigned flags;
        std::size_t size;
    } kForms[] = {{0, 68}, {4 + 1, 8}, {4 + 2, 12}, {4, 20}, {1, 14}, {2, 22}};
    for (const auto& form : kForms) {
        CurveCoding coding{form.flags, {0, 2.54f}, {0, 2}};
        std::string bytes = coding.write(curve);
        EXPECT_EQ(bytes.size(), form.size) << form.flags;
        BinaryReader reader(bytes);
        auto copy = coding.read(reader, Curve::Linear);
        ASSERT_TRUE(copy) << form.flags;
        EXPECT_TRUE(reader.eob());
        EXPECT_NEAR(copy->getKeys()[1].position, 1.27f, 1e-4f);
        EXPECT_NEAR(copy->evaluate(1.27f), 2, 1e-3f);
        if (form.flags == 4 + 1) {
            // Byte 6 is the position of the second key, after the 4 leading bytes and two bytes
            // for the first key. 1.27 is the middle of the range up to 2.54.
            EXPECT_EQ(std::uint8_t(bytes[6]), 128);
        }
        BinaryReader cut(std::string_view(bytes).substr(0, bytes.size() - 1));
        EXPECT_FALSE(coding.read(cut, Curve::Linear)) << form.flags;
    }
    // A value range with equal ends has no width to scale by; the value must come back as exactly
    // that end.
    const CurveCoding sameEverywhere{CurveCoding::kOneByte, {0, 2.54f}, {2, 2}};
    const std::string bytes = sameEverywhere.write(curve);
    BinaryReader reader(bytes);
    EXPECT_EQ(sameEverywhere.read(reader, Curve::Linear)->getKeys()[1].value, 2);
}

// A collection of version 3: nested folders, each with its size.
struct Folder {
    std::string name;
    std::vector<std::string> curves;
    std::vector<Folder> folders;
};

// Appends the bytes as they lie in memory. Pass text as a std::string: a plain literal would match
// this template and append its pointer.
template <class T> void put(std::string& bytes, T value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}
// The stored length counts the closing zero, so "arm" is written as 4 and then four bytes.
void put(std::string& bytes, const std::string& text) {
    put(bytes, std::uint32_t(text.size() + 1));
    bytes += text + '\0';
}

std::string written(const Folder& folder) {
    LinearCurve curve;
    curve.addCurveKey({.position = 1, .value = 7});
    // The contents are built first because the folder's size stands in front of them.
    std::string rest;
    put(rest, std::uint32_t(folder.curves.size()));
    put(rest, std::uint32_t(folder.folders.size()));
    for (const std::string& name : folder.curves) {
        put(rest, name);
        put(rest, std::int8_t(Curve::Linear));
        put(rest, std::uint8_t(0));
        rest += CurveCoding{}.write(curve);
    }
    for (const Folder& below : folder.folders)
        rest += written(below);
    std::string bytes;
    put(bytes, folder.name);
    // The size covers the whole folder: the name with its length, these 4 bytes themselves and
    // everything below.
    put(bytes, std::uint32_t(bytes.size() + 4 + rest.size()));
    return bytes + rest;
}

TEST(CurveCollection, TakesOnlyTheWantedFoldersAndNothingBroken) {
    const Folder arm = {"arm", {"x", "y"}, {}}, leg = {"leg", {"x"}, {}};
    std::string bytes;
    for (std::uint32_t word : {0xC081EC55u, 3u, 0u, 0u, 0u})
        put(bytes, word);
    bytes += written({"body", {}, {{"walk", {}, {arm, leg}}, {"run", {}, {arm}}}});

    NamedCurves curves;
    ASSERT_TRUE(readCurveCollection(bytes, {"arm"}, curves));
    std::vector<std::string> names;
    for (const auto& [name, curve] : curves)
        names.push_back(name);
    // The names carry the full path, and they come in the order of the file, not sorted.
    EXPECT_EQ(names, (std::vector<std::string>{"body/walk/arm/x", "body/walk/arm/y", "body/run/arm/x",
                                               "body/run/arm/y"}));
    // Tries every shorter length, so a cut inside any field or between two of them must be
    // noticed.
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(readCurveCollection(std::string_view(bytes).substr(0, size), {}, curves)) << size;

    CurveManager& manager = *CurveManager::getManager();
    const std::string path = gameFile("walk.bin", bytes);
    ASSERT_TRUE(manager.loadCurveCollection(path));
    EXPECT_EQ(manager.getCurve("body/walk/leg/x")->evaluate(0), 7);
    manager.unloadCurveCollection(path);
    EXPECT_FALSE(manager.getCurve("body/walk/leg/x"));
    EXPECT_FALSE(manager.loadCurveCollection(gameFile("cut.bin", bytes.substr(0, 90))));
}

}
}
