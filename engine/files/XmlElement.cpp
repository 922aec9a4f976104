/*
 * Copies parsed XML into a tree of values that can be edited, and writes such a tree back as text.
 * read() parses into a temporary XMLDocument and copies from its root, so the result doesn't
 * depend on the parser's memory. Comments and blank lines before children are copied as well, and
 * writeElement() puts them back, so that an edited file keeps much of its layout. Indentation
 * isn't stored but derived from the depth.
 */
#include "engine/files/XmlElement.h"

#include "engine/files/Xml.h"

#include <libxml/tree.h>

#include <algorithm>

namespace Tessaro {

namespace {

std::string wordsOf(const xmlNode& node) {
    return node.content ? reinterpret_cast<const char*>(node.content) : "";
}

void escape(std::string_view text, std::string& out) {
    for (const char c : text)
        switch (c) {
        case '&':
            out += "&amp;";
            break;
        case '<':
            out += "&lt;";
            break;
        case '>':
            out += "&gt;";
            break;
        case '"':
            out += "&quot;";
            break;
        // Written as numeric references, so a line feed becomes &#10; and is read back unchanged.
        // This also applies to the text of elements.
        case '\n':
        case '\r':
        case '\t':   // in attributes, parsers turn these into spaces
            out += "&#" + std::to_string(int(c)) + ";";
            break;
        default:
            out += c;
        }
}

// Whether the element is written on one line: all its children are empty elements, or it has a single child
// whose children are all empty elements.
bool isShort(const XmlElement& element) {
    // Attributes don't matter here. A comment has an empty name and so never counts as a value,
    // which forces its parent onto several lines.
    const auto isValue = [](const XmlElement& child) {
        return !child.name.empty() && child.children.empty() && child.text.empty();
    };
    return std::ranges::all_of(element.children, isValue) ||
           (element.children.size() == 1 && std::ranges::all_of(element.children[0].children, isValue));
}

// Once an element is written on one line, everything inside it is too: isInLine is passed down and
// suppresses indents and line ends.
void writeElement(const XmlElement& element, std::size_t depth, std::string& out, bool isInLine = false) {
    const std::string indent(isInLine ? 0 : depth * 2, ' '), end = isInLine ? "" : "\n";
    // Comments are written unescaped, because XML doesn't expand references inside them.
    if (element.name.empty()) {
        out += indent + "<!--" + element.text + "-->" + end;
        return;
    }
    out += indent + "<" + element.name;
    for (const auto& [name, value] : element.attributes) {
        out += " " + name + "=\"";
        escape(value, out);
        out += '"';
    }
    if (element.children.empty() && element.text.empty()) {
        out += "/>" + end;
        return;
    }
    // The root has depth 0 and always spreads its children over several lines. Deeper down,
    // <a><b/><c/></a> and <a><b><c/></b></a> each stay on one line.
    const bool fitsOneLine = isInLine || (depth > 0 && isShort(element));
    out += ">";
    // Text is written only if there are no children, matching copy(), which doesn't keep text that
    // stands between children.
    if (element.children.empty()) {
        escape(element.text, out);
    } else {
        out += fitsOneLine ? "" : "\n";
        for (const XmlElement& child : element.children) {
            out += child.isApart && !fitsOneLine ? "\n" : "";
            writeElement(child, depth + 1, out, fitsOneLine);
        }
        out += fitsOneLine ? "" : indent;
    }
    out += "</" + element.name + ">" + end;
}

}

XmlElement XMLNodeIterator::copy() const {
    XmlElement element{getNodeName()};
    for (const xmlAttr* a = mNode ? mNode->properties : nullptr; a; a = a->next) {
        const char* name = reinterpret_cast<const char*>(a->name);
        element.attributes.emplace_back(name, getAttribute(name).asString());
    }
    // Only elements and comments become children. Other nodes, such as the whitespace between
    // elements, are passed over by the `continue` and serve only to detect blank lines.
    for (const xmlNode* child = mNode ? mNode->children : nullptr; child; child = child->next) {
        if (child->type == XML_ELEMENT_NODE)
            element.children.push_back(XMLNodeIterator(child, "").copy());
        else if (child->type == XML_COMMENT_NODE)
            element.children.push_back({.name = "", .text = wordsOf(*child)});
        else
            continue;
        // Two line feeds in the text just before a child mean a blank line: "\n\n  " sets isApart,
        // "\n  " doesn't.
        const std::string before =
            child->prev && child->prev->type == XML_TEXT_NODE ? wordsOf(*child->prev) : "";
        element.children.back().isApart = std::ranges::count(before, '\n') > 1;
    }
    // Only the root has the document as its parent. Comments before it are its siblings, not its
    // children, so they are collected separately; the loop ends at the root, and comments behind
    // it aren't kept.
    if (mNode && mNode->parent && mNode->parent->type == XML_DOCUMENT_NODE)
        for (const xmlNode* before = mNode->parent->children; before != mNode; before = before->next)
            if (before->type == XML_COMMENT_NODE)
                element.preface.push_back(wordsOf(*before));
    if (element.children.empty())
        element.text = getText();
    // Text of nothing but whitespace is dropped, so an element that holds only a line break is
    // written back as an empty one.
    if (element.text.find_first_not_of(" \t\r\n") == std::string::npos)
        element.text.clear();
    return element;
}

std::optional<XmlElement> XmlElement::read(std::string_view bytes, const char* rootName) {
    const XMLDocument document(bytes.data(), bytes.size(), rootName);
    if (!document)
        return {};
    // The copy is complete before the document is destroyed at the end of this function.
    return document.getRootIterator().copy();
}

std::string XmlElement::write() const {
    std::string out = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n";
    for (const std::string& comment : preface)
        out += "<!--" + comment + "-->\n";
    writeElement(*this, 0, out);
    return out;
}

XmlElement& XmlElement::add(std::string childName, Attributes childAttributes) {
    // The returned reference points into the vector, so adding another child to the same element
    // can invalidate it.
    return children.emplace_back(
        XmlElement{.name = std::move(childName), .attributes = std::move(childAttributes)});
}

const std::string* XmlElement::find(std::string_view attribute) const {
    for (const auto& [key, value] : attributes)
        if (key == attribute)
            return &value;
    return nullptr;
}

void XmlElement::set(std::string_view attribute, std::string value) {
    // An existing attribute keeps its place, so changing a value doesn't reorder the written file.
    for (auto& [key, old] : attributes)
        if (key == attribute) {
            old = std::move(value);
            return;
        }
    attributes.emplace_back(attribute, std::move(value));
}

XmlElement* XmlElement::findChild(std::string_view childName) {
    // Comments are children with an empty name, so a search for a real name passes over them.
    const auto found = std::ranges::find(children, childName, &XmlElement::name);
    return found == children.end() ? nullptr : &*found;
}

const XmlElement* XmlElement::findChild(std::string_view childName) const {
    // The other overload only searches, so nothing is modified despite the cast.
    return const_cast<XmlElement*>(this)->findChild(childName);
}

}
