// Layout files: where their widgets are placed, what they inherit, and what happens to faulty files.

#include "engine/files/FileManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <unistd.h>

using namespace Tessaro;

namespace {

// Loads small layouts for a screen of 640 x 960 pixels with 10 pixels per millimetre, so that the
// expected numbers can be worked out by hand. Widgets stay in mWidgets between two calls of load,
// which lets a test change them with a second layout.
class Layout : public testing::Test {
protected:
    void SetUp() override {
        // The metrics are shared by the whole program. They are saved here and put back in
        // TearDown, so that other tests don't see this screen.
        mMetrics = screenMetrics();
        screenMetrics().size = {640, 960};
        screenMetrics().pixelsPerMM = 10;
        mFolder = std::filesystem::path(testing::TempDir()) / ("layouts-" + std::to_string(getpid()));
        std::filesystem::create_directories(mFolder);
        FileManager::getInstancePtr()->addFileSystemRoot(mFolder, 1);
    }
    void TearDown() override {
        screenMetrics() = mMetrics;
        std::filesystem::remove_all(mFolder);
    }

    // The name must not begin with a slash, because the / operator would then drop the folder.
    void write(const std::string& name, const std::string& text) { std::ofstream(mFolder / name) << text; }
    // Wraps the widgets in a root element and overwrites test.xml each time. The result tells
    // about the file as a whole; single widgets have to be looked up in mWidgets.
    LoadStatus load(const std::string& widgets, const std::string& rootAttributes = {}) {
        write("test.xml", "<Widgets " + rootAttributes + ">" + widgets + "</Widgets>");
        return WidgetHelper::loadWidgetsFromFile("/test.xml", mWidgets);
    }

    WidgetManager mWidgets{nullptr, {640, 960}};

private:
    std::filesystem::path mFolder;
    ScreenMetrics mMetrics;
};

TEST_F(Layout, PutsWidgetsInTheirPlaces) {
    struct Case {
        const char* attributes;
        Vector2 position;
        Vector2 size;
    };
    // A size has two fractions of the screen and then two numbers of pixels. Half of 640 is 320,
    // and 4:3 makes it 240 high; a screen base grows to 640 x 480 instead. With the height as
    // basis, half of 960 gives 480 and a width of 640. Justified to the right, a width of 100 puts
    // the centre at 640 - 50 = 590. 5 x 3 mm are 50 x 30 pixels and win over size, unless they are
    // zero.
    const Case cases[] = {
        {"size='0.5 0 0 0' forceAspect='4:3'", {0, 0}, {320, 240}},
        {"size='0.5 0 0 0' forceAspect='4:3' isScreenBase='true'", {0, 0}, {640, 480}},
        {"size='0 0.5 0 0' forceAspect='4:3' aspectBasis='Height'", {0, 0}, {640, 480}},
        {"size='0 0 100 50' justifyWidget='1 0'", {590, 25}, {100, 50}},
        {"sizeMM='5 3' size='1 1 0 0' isScreenBase='true' pos='0.5 0 0 20'", {320, 20}, {50, 30}},
        {"sizeMM='0 0' size='0 0 7 7'", {0, 0}, {7, 7}},
        // Relative to the centre of the parent, which is at 300 300 and has a size of 200 x 100.
        {"parent='1' size='0 0 20 20' pos='0 0 5 0'", {5, 0}, {20, 20}},
        {"parent='1' sizeByParentSize='0.5 0.5' posByParentSize='0 1'", {-100, 50}, {100, 50}},
        {"parent='1' size='0 0 20 20' justifyWidgetByParent='1 0'", {90, -40}, {20, 20}},
        {"parent='1' size='0 0 20 20' parentLineUpX='true'", {110, 0}, {20, 20}},
        {"parent='1' size='0 0 20 20' justifyWidget='0 0'", {-290, -290}, {20, 20}},
    };
    for (const Case& c : cases) {
        // The ids are the same in all cases. Without this, widget 2 would be changed instead of
        // created and could keep values of the case before.
        mWidgets.deleteAllWidgets();
        // The parent's half size is 100 x 50. A posByParentSize of 0 1 gives -100 and 50.
        // Justified by the parent, a widget of 20 has its centre at 100 - 10 = 90 and -50 + 10 =
        // -40. Lined up, it touches the parent from outside at 100 + 10 = 110. justifyWidget still
        // means the screen: the corner puts the centre at 10, which is -290 seen from the parent
        // at 300.
        load("<Widget id='1' type='WT_GROUP' pos='0 0 300 300' size='0 0 200 100'/>"
             "<Widget id='2' type='WT_LABEL' " +
             std::string(c.attributes) + "/>");
        const Widget* widget = mWidgets.getWidget(2);
        ASSERT_NE(widget, nullptr) << c.attributes;
        EXPECT_EQ(widget->getLocalPosition2D(), c.position) << c.attributes;
        EXPECT_EQ(widget->getSize(), c.size) << c.attributes;
    }
}

// The size comes from a prototype for widget 1 and from an earlier entry for widget 2. The place
// must be computed with this size, not only with the attributes of the entry itself: 640 - 50 - 5
// = 585, and half the height is 25.
TEST_F(Layout, AWidgetWithAnInheritedSizeFitsIntoItsCorner) {
    load("<WidgetPrototype name='p' type='WT_LABEL' size='0 0 100 50'/>"
         "<Widget id='1' type='WT_LABEL' prototype='p' justifyWidget='1 0' pos='0 0 -5 0'/>"
         "<Widget id='2' type='WT_LABEL' size='0 0 100 50'/>"
         "<Widget id='2' justifyWidget='1 0' pos='0 0 -5 0'/>");
    for (int id : {1, 2})
        EXPECT_EQ(mWidgets.getWidget(id)->getLocalPosition2D(), Vector2(585, 25)) << id;
}

TEST_F(Layout, AnIconListGetsItsSizeFromItsIconsAndItsPlaceFromThat) {
    load("<Widget id='1' type='WT_ICON_LIST' justifyWidget='1 0' iconSize='0 0 50 40' iconsPerRow='2' "
         "listHeight='0.1' edgePadding='5'/>");
    // Two icons of 50 and a padding of 5 on both sides give 110, and a tenth of the screen's
    // height is 96. The centre is then at 640 - 55 = 585 and 96 / 2 = 48.
    EXPECT_EQ(mWidgets.getWidget(1)->getSize(), Vector2(110, 96));
    EXPECT_EQ(mWidgets.getWidget(1)->getLocalPosition2D(), Vector2(585, 48));
    load("<Widget id='2' type='WT_ICON_LIST' parent='1' parentLineUpX='true' iconSize='0 0 50 40' "
         "iconsPerRow='1'/>");
    // This list is 50 wide, so its centre is 55 + 25 = 80 to the right of its parent's.
    EXPECT_EQ(mWidgets.getWidget(2)->getLocalPosition2D(), Vector2(80, 0));
}

// Three files form a chain: test.xml names middle.xml, which names deep.xml. The deepest is read
// first, and each later file changes what is there already.
TEST_F(Layout, BaseFilesAreReadFirst) {
    write("deep.xml", "<Widgets><WidgetPrototype name='p' type='WT_LABEL' textNT='inherited' layer='7'/>"
                      "<Widget id='1' type='WT_LABEL' textNT='deep' pos='0 0 9 9'/></Widgets>");
    write("middle.xml",
          "<Widgets baseLayoutFile='/deep.xml'><Widget id='1' type='WT_LABEL' textNT='middle' pos='0 0 9 4'/>"
          "<Widget id='2' type='WT_LABEL' prototype='p'/></Widgets>");
    EXPECT_EQ(load("<Widget id='1' type='WT_LABEL' layer='-5'/>"
                   "<Widget id='2' type='WT_PUSH_BUTTON'/>"   // can't replace a widget of another type
                   "<Widget id='3' type='WT_PUSH_BUTTON' priority='8'/>"
                   "<Widget id='4' type='WT_PUSH_BUTTON' prototype='p'/>"
                   "<Widget id='5' type='WT_NONSENSE'/>"
                   // Changes the existing prototype.
                   "<WidgetPrototype name='p' type='WT_LABEL' size='0 0 40 20'/>"
                   "<Widget id='6' type='WT_LABEL' prototype='p'/>",
                   "baseLayoutFile='/middle.xml'"),
              kLoaded);
    const auto* first = mWidgets.getWidget<Widget_Label>(1);
    // The last file sets only the layer of widget 1, so the text and the position of middle.xml
    // remain.
    EXPECT_EQ(first->getText(), "middle");
    EXPECT_EQ(first->getLocalPosition2D(), Vector2(9, 4));
    // The layer of -5 isn't taken over; the widget ends up on layer 1.
    EXPECT_EQ(first->getLayer(), 1);
    EXPECT_EQ(first->getAuthoredPosition(), Vector2(9, 4));
    // The entry for a button was refused, so widget 2 is still the label with the values of its
    // prototype.
    const auto* second = mWidgets.getWidget<Widget_Label>(2);
    EXPECT_EQ(second->getText(), "inherited");
    EXPECT_EQ(second->getLayer(), 7);
    EXPECT_EQ(mWidgets.getWidget(3)->getPriority(), 1);
    // A prototype of another type doesn't prevent the widget from being created.
    EXPECT_NE(mWidgets.getWidget(4), nullptr);
    EXPECT_EQ(mWidgets.getWidget(5), nullptr);
    // The second entry for the prototype adds a size and keeps the layer 7 from deep.xml.
    EXPECT_EQ(mWidgets.getWidget(6)->getSize(), Vector2(40, 20));
    EXPECT_EQ(mWidgets.getWidget(6)->getLayer(), 7);
}

TEST_F(Layout, FaultyFilesAreReportedAndTheRestIsLoaded) {
    // The result reports the missing base, but the widgets of the file itself are loaded all the
    // same.
    EXPECT_EQ(load("<Widget id='1' type='WT_LABEL'/>", "baseLayoutFile='/missing.xml'"), kMissing);
    EXPECT_NE(mWidgets.getWidget(1), nullptr);
    // Reading a file that is its own base would never end, so the repetition has to be noticed and
    // reported.
    EXPECT_EQ(load("", "baseLayoutFile='/test.xml'"), kWrongKind);   // its own base
    write("other.xml", "<Level/>");
    EXPECT_EQ(WidgetHelper::loadWidgetsFromFile("/other.xml", mWidgets), kWrongKind);
    EXPECT_EQ(WidgetHelper::loadWidgetsFromFile("/nothing.xml", mWidgets), kMissing);
}

// A type is needed to create something, not to change it. Widget 2 doesn't exist yet and has no
// type, so nothing is created for it.
TEST_F(Layout, AChangedWidgetNeedsNoType) {
    load("<WidgetPrototype name='p' type='WT_LABEL'/><WidgetPrototype name='p' layer='5'/>"
         "<Widget id='1' type='WT_LABEL' prototype='p' textNT='a'/><Widget id='1' textNT='b'/>"
         "<Widget id='2' textNT='c'/>");
    EXPECT_EQ(mWidgets.getWidget<Widget_Label>(1)->getText(), "b");
    EXPECT_EQ(mWidgets.getWidget(1)->getLayer(), 5);
    EXPECT_EQ(mWidgets.getWidget(2), nullptr);
}

TEST_F(Layout, WidgetsWithoutAPrototypeInheritFromTheOneCalledNone) {
    load("<WidgetPrototype name='p' type='WT_LABEL'/><WidgetPrototype name='NONE' type='WT_LABEL' layer='5'/>"
         "<WidgetPrototype type='WT_LABEL' layer='6'/>"   // can't be used, because it has no name
         "<Widget id='1' type='WT_LABEL'/><Widget id='2' type='WT_LABEL' prototype='p'/>");
    EXPECT_EQ(mWidgets.getWidget(1)->getLayer(), 5);
    // A named prototype takes the place of NONE and isn't added to it, so the layer 5 doesn't
    // arrive here.
    EXPECT_EQ(mWidgets.getWidget(2)->getLayer(), 1);
}

TEST_F(Layout, InvalidPrototypesAreIgnored) {
    load("<WidgetPrototype name='self' type='WT_LABEL' prototype='self' layer='4'/>"
         "<WidgetPrototype name='none' type='WT_MANIPULATOR'/>"
         "<Widget id='1' type='WT_LABEL' prototype='self'/><Widget id='2' type='WT_LABEL' prototype='none'/>"
         "<Widget id='3' type='WT_MANIPULATOR' prototype='none'/>");
    // The reference to itself is ignored, but the prototype's own attributes still count.
    EXPECT_EQ(mWidgets.getWidget(1)->getLayer(), 4);
    // An unusable prototype is treated as absent: the label is created without it.
    EXPECT_NE(mWidgets.getWidget(2), nullptr);
    EXPECT_EQ(mWidgets.getWidget(3), nullptr);
}

// Code that needs a widget gets a reference in any case. If the id is unknown, a widget is made
// that is neither visible nor included, and later calls return the same one.
TEST_F(Layout, AStandInTakesThePlaceOfAMissingWidget) {
    load("<Widget id='1' type='WT_LABEL'/>");
    EXPECT_EQ(&mWidgets.neededWidget(1), mWidgets.getWidget(1));
    Widget& plain = mWidgets.neededWidget(2);
    EXPECT_FALSE(plain.isVisible() || plain.isIncluded());
    EXPECT_EQ(&mWidgets.neededWidget(2), &plain);                 // logged only once
    auto& button = mWidgets.neededWidget<Widget_PushButton>(1);   // there is one, but of another type
    EXPECT_EQ(mWidgets.getWidget(1), &button);
}

TEST_F(Layout, HasRoomAboveTheHighestLayer) {
    // This is the largest 32-bit int. A count above it would overflow, so the layer has to be
    // limited when it is loaded.
    load("<Widget id='1' type='WT_LABEL' layer='2147483647'/>");
    EXPECT_GT(mWidgets.getLayerCount(), mWidgets.getWidget(1)->getLayer());
}

TEST_F(Layout, ScriptsDoNotFindHiddenTrees) {
    load("<Widget id='1' type='WT_GROUP' visible='false'/>"
         "<Widget id='2' type='WT_LABEL' parent='1'/>"
         "<Widget id='3' type='WT_LABEL' parent='1' visible='true'/>"
         "<Widget id='4' type='WT_LABEL' visible='false' includeInBuildIn='true'/>"
         "<Widget id='5' type='WT_LABEL' includeInBuildIn='false'/>");
    // Each pair is visible, then included. Widget 2 takes both from its hidden parent, while 3
    // says itself that it is visible. Widget 4 is hidden but included on request, and excluding 5
    // also hides it.
    const std::map<int, std::pair<bool, bool>> expected = {
        {1, {false, false}}, {2, {false, false}}, {3, {true, true}}, {4, {false, true}}, {5, {false, false}}};
    for (const auto& [id, state] : expected) {
        EXPECT_EQ(mWidgets.getWidget(id)->isVisible(), state.first) << id;
        EXPECT_EQ(mWidgets.getWidget(id)->isIncluded(), state.second) << id;
    }
    // Opening the parent must reach its children, too: widget 2 was hidden only because of it.
    WidgetHelper::showAndEnableWidgetTree(*mWidgets.getWidget(1));
    EXPECT_TRUE(mWidgets.getWidget(2)->isVisible() && mWidgets.getWidget(2)->isIncluded());
    load("<Widget id='5' type='WT_LABEL' visible='true'/>");   // the earlier file excluded it
    EXPECT_TRUE(mWidgets.getWidget(5)->isVisible() && mWidgets.getWidget(5)->isIncluded());
}

TEST_F(Layout, WidgetsFollowThoseThatAskedForTheirOffset) {
    load(
        "<Widget id='1' type='WT_GROUP' pos='0 0 100 100'/><Widget id='2' type='WT_LABEL' pos='0 0 130 100'/>"
        "<Widget id='3' type='WT_LABEL' pos='0 0 10 10'/>");
    Widget* group = mWidgets.getWidget(1);
    // The call doesn't only measure 130 - 100 = 30. It also makes widget 2 follow the group from
    // now on, which the next lines rely on.
    EXPECT_EQ(group->getOffsetToWidget(*mWidgets.getWidget(2)), Vector2(30, 0));
    group->getOffsetToWidget(*mWidgets.getWidget(3));
    // A removed widget must also leave the group's followers, or the next move would reach a
    // widget that is gone.
    mWidgets.removeWidget(mWidgets.getWidget(3));
    group->setLocalPosition(Vector2(200, 0));
    EXPECT_EQ(mWidgets.getWidget(2)->getLocalPosition2D(), Vector2(230, 0));
    // The offset grows with the scale: 200 + 2 * 30 = 260.
    group->setLocalScale(Vector2(2, 2));
    EXPECT_EQ(mWidgets.getWidget(2)->getLocalPosition2D(), Vector2(260, 0));
    EXPECT_EQ(mWidgets.getWidget(2)->getLocalScale2D(), Vector2(2, 2));

    mWidgets.getWidget(2)->getOffsetToWidget(*group);   // ignored, because this widget follows the group
    group->setLocalPosition(Vector2(300, 0));
    // 300 + 2 * 30 = 360. If both followed each other, one move would set off the next without
    // end.
    EXPECT_EQ(mWidgets.getWidget(2)->getLocalPosition2D(), Vector2(360, 0));
    group->setLocalPosition(Vector2(200, 0));

    std::unique_ptr<Widget> copy = mWidgets.getWidget(2)->clone(20);
    EXPECT_EQ(copy->getWidgetNameAsInt(), 20);
    EXPECT_EQ(copy->getLocalPosition2D(), Vector2(260, 0));
    // The manager owns the copy from here on, and the pointer is empty.
    mWidgets.addWidget(std::move(copy));
    EXPECT_EQ(mWidgets.getLargestWidgetId(), 20);
    // A new name must also change the lookup, so that the old id finds nothing.
    mWidgets.getWidget(20)->setWidgetName(21);
    EXPECT_EQ(mWidgets.getWidget(20), nullptr);
    EXPECT_NE(mWidgets.getWidget(21), nullptr);
}

}
