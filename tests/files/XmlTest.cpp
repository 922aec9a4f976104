/*
 * Checks walking through parsed XML with iterators, and that input which can't be used gives an
 * empty document rather than a crash.
 */
#include "engine/files/Xml.h"

#include <gtest/gtest.h>

#include <string>

namespace Tessaro {
namespace {

// The root name is the one expected: a document with another root counts as empty.
XMLDocument parse(const std::string& text, const char* root) {
    return XMLDocument(text.data(), text.size(), root);
}

TEST(Xml, IteratesOverElementsAndSkipsText) {
    XMLDocument document = parse("<A>text<B n='1'/><C/><!-- no --><B n='2'><D v='x'/></B></A>", "A");
    std::string seen;
    for (auto node = document.getRootIterator().getChildIterator(); node; ++node)
        seen += node.getNodeName();
    EXPECT_EQ(seen, "BCB");
    int sum = 0;
    for (auto node = document.getRootIterator().getChildNamedIterator("B"); node; ++node)
        sum += node.getAttribute("n").asInt();
    EXPECT_EQ(sum, 3);
    // D lies inside the second B, so the search goes deeper than the root's children.
    EXPECT_EQ(document.getIteratorTo("D").getAttribute("v").asString(), "x");
    EXPECT_FALSE(document.getIteratorTo("E"));
}

TEST(Xml, BrokenDocumentsAreEmptyAndHarmless) {
    std::string deep;
    // A parser that calls itself for each level could run out of stack here.
    for (int i = 0; i < 1000000; ++i)
        deep += "<a>";
    const std::string bomb = "<!DOCTYPE a [<!ENTITY x SYSTEM 'file:///etc/passwd'>]><a v='1'>&x;</a>";
    for (const std::string& text : {std::string(), std::string("<a"), std::string("<b/>"), deep})
        EXPECT_FALSE(parse(text, "a").getRootIterator());
    // The entity must not be replaced by the content of the file it names.
    EXPECT_EQ(parse(bomb, "a").getRootIterator().getText(), "");
}

}
}
