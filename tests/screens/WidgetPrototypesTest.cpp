/*
 * Builds a tree of widgets from a layout file in a test folder and compares it with values worked
 * out from the size of the screen. The root sets the base size, a button takes fractions of the
 * root, and a label takes fractions of the button. A second file, whose root element is Layout
 * instead of Widgets, must give no tree.
 */
#include "game/ui/WidgetPrototypes.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

namespace Fluvo {
namespace {

using Tessaro::Vector2;

TEST(WidgetPrototypes, HaveSizesAndPlacesRelativeToTheirParents) {
    const TestFolder folder;
    folder.write("a.xml", R"(<Widgets texturePath="/Fluvo/Textures/">
        <Widget id="1" type="WT_LABEL" isScreenBase="true" forceAspect="0.5"/>
        <Widget id="5" type="WT_PUSH_BUTTON" parent="0" sizeByParentSize="0.5 0.25" posByParentSize="0.5 0.75"
            textNT="Go" reactOnDown="yes" layer="-3"/>
        <Widget id="6" type="WT_LABEL" parent="5" sizeByParentSize="0.5 0.5" posByParentSize="1 0.5" priority="4"
            visible="no" halign="left"/>
        <Widget id="7" type="WT_SLIDER" parent="0"/>
        <Widget id="8" type="WT_LABEL" parent="99"/>
    </Widgets>)");
    folder.write("b.xml", "<Layout><Widget id='1' type='WT_LABEL'/></Layout>");
    Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(folder.path, 95);

    const Vector2 screen = Tessaro::screenMetrics().size;
    const Vector2 base = {screen.y * 0.5f, screen.y};   // the widest size that fits
    const WidgetPrototypes prototypes("/a.xml");
    ASSERT_TRUE(prototypes.getRoot());
    EXPECT_EQ(prototypes.getRoot()->getSize(), base);

    const auto* button = dynamic_cast<Tessaro::Widget_PushButton*>(prototypes.find(5));
    ASSERT_TRUE(button);
    EXPECT_EQ(button->getSize(), base * Vector2(0.5f, 0.25f));
    // A position of 0.75 is 0.25 past the middle of the parent, so the button's centre is a
    // quarter of the base's height away from the centre of the screen.
    EXPECT_EQ(button->getLocalPosition2D(), screen / 2 + Vector2(0, base.y / 4));
    EXPECT_EQ(button->getText(), "Go");
    EXPECT_TRUE(button->fireOnPress);
    EXPECT_EQ(button->getLayer(), 0);

    const auto* label = dynamic_cast<const Tessaro::Widget_Label*>(button->getFirstChild());
    ASSERT_TRUE(label);
    EXPECT_EQ(label->getLocalPosition2D(), Vector2(button->getSize().x / 2, 0));
    EXPECT_EQ(label->getPriority(), 4);
    EXPECT_FALSE(label->isVisible());
    // The label 6 was just reached as the button's child, but find doesn't return it. Widget 8
    // names a parent that isn't in the file.
    for (int id : {6, 7, 8})
        EXPECT_FALSE(prototypes.find(id)) << id;

    EXPECT_FALSE(WidgetPrototypes("/b.xml").getRoot());
}

}
}
