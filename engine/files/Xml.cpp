/*
 * Parses XML with libxml2 and lets callers walk through the resulting tree. An XMLDocument owns
 * the tree, and the iterators it hands out are bare pointers into it, so the document must outlive
 * them. Parsing, the entity check and the root check all happen in the constructor; a failure in
 * any of them drops the tree. Iterators made from an empty document point to nothing and return
 * empty values.
 */
#include "engine/files/Xml.h"

#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"

#include <libxml/parser.h>

#include <limits>

namespace Tessaro {

namespace {

constexpr const char* kTag = "Tessaro.XML";

// The search begins with the given node itself, so a caller that wants to advance must pass the
// next sibling. An empty name matches any element.
const xmlNode* nextElement(const xmlNode* node, const std::string& name) {
    while (node && (node->type != XML_ELEMENT_NODE ||
                    (!name.empty() && name != reinterpret_cast<const char*>(node->name))))
        node = node->next;
    return node;
}

// Walks the tree in document order without recursion, starting with the node itself. In
// <a><b><c/></b><d/></a>, a search for "d" visits a, b and c, climbs back to b and goes on to its
// sibling d.
const xmlNode* firstNamed(const xmlNode* node, const std::string& name) {
    for (const xmlNode* at = node; at;) {
        if (at->type == XML_ELEMENT_NODE && name == reinterpret_cast<const char*>(at->name))
            return at;
        if (at->children) {
            at = at->children;
            continue;
        }
        // Climbs to the nearest ancestor that has a next sibling. Stopping at the start node keeps
        // the search inside its subtree.
        while (at && at != node && !at->next)
            at = at->parent;
        at = at && at != node ? at->next : nullptr;
    }
    return nullptr;
}

// libxml2 allocates the strings it returns, and the caller must release them with xmlFree(). A
// null pointer becomes an empty string.
std::string taken(xmlChar* text) {
    std::string copy = text ? reinterpret_cast<const char*>(text) : "";
    xmlFree(text);
    return copy;
}

void staySilent(void*, const char*, ...) {}

}

// mNode is declared before mName and so is initialised first. It therefore still sees the name
// before that is moved away.
XMLNodeIterator::XMLNodeIterator(const _xmlNode* node, std::string name)
    : mNode(nextElement(node, name)), mName(std::move(name)) {}

XMLNodeIterator& XMLNodeIterator::operator++() {
    if (mNode)
        mNode = nextElement(mNode->next, mName);
    return *this;
}

std::string XMLNodeIterator::getFile() const {
    return mNode && mNode->doc->URL ? reinterpret_cast<const char*>(mNode->doc->URL) : "";
}

std::string XMLNodeIterator::getNodeName() const {
    return mNode ? reinterpret_cast<const char*>(mNode->name) : "";
}

// libxml2 returns null for a null node, which taken() turns into an empty string.
std::string XMLNodeIterator::getText() const { return taken(xmlNodeGetContent(mNode)); }

XMLNodeIterator XMLNodeIterator::getChildIterator() const { return getChildNamedIterator(""); }

XMLNodeIterator XMLNodeIterator::getChildNamedIterator(const std::string& name) const {
    return mNode ? XMLNodeIterator(mNode->children, name) : XMLNodeIterator();
}

bool XMLNodeIterator::hasAttribute(const char* name) const {
    return xmlHasProp(mNode, reinterpret_cast<const xmlChar*>(name)) != nullptr;
}

bool XMLNodeIterator::getAttribute(const char* name, Property& out) const {
    // Checked first because the other overload returns empty text for a missing attribute, which
    // would overwrite the caller's default.
    if (!hasAttribute(name))
        return false;
    out = getAttribute(name);
    return true;
}

Property XMLNodeIterator::getAttribute(const char* name) const {
    return taken(xmlGetProp(mNode, reinterpret_cast<const xmlChar*>(name)));
}

PropertyList XMLNodeIterator::getAttributes() const {
    PropertyList attributes;
    for (const xmlAttr* attribute = mNode ? mNode->properties : nullptr; attribute;
         attribute = attribute->next) {
        const char* name = reinterpret_cast<const char*>(attribute->name);
        attributes.setValueForKey(name, getAttribute(name));
    }
    return attributes;
}

XMLDocument::XMLDocument(const FileReadResult& file, const char* rootName)
    : XMLDocument(file.data(), file.size(), rootName, file.name) {}

XMLDocument::XMLDocument(const void* bytes, std::size_t size, const char* rootName, const std::string& file)
    : mDocument(nullptr, xmlFreeDoc) {
    const std::string name = file.empty() ? "" : file + ": ";
    // xmlReadMemory() takes the size as an int, so a larger one would be cut off by the cast
    // below.
    if (size > std::size_t(std::numeric_limits<int>::max())) {
        Logger::printf(kTag, Logger::Error, "%sERROR! loadDocMemory(): size too big\n", name.c_str());
        return;
    }
    xmlSetGenericErrorFunc(nullptr, staySilent);
    int options = XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING | XML_PARSE_COMPACT;
    // The file name given here becomes the document's URL, which getFile() returns later.
    mDocument.reset(xmlReadMemory(static_cast<const char*>(bytes), int(size),
                                  file.empty() ? nullptr : file.c_str(), nullptr, options));
    // Reject documents with entities. The game's files have none, and they could exhaust the memory or read
    // other files.
    if (mDocument && mDocument->intSubset)
        mDocument.reset();
    // A document that couldn't be parsed or was rejected above also has no root here, so it is
    // logged with the same message.
    const xmlNode* root = mDocument ? xmlDocGetRootElement(mDocument.get()) : nullptr;
    if (!root) {
        Logger::printf(kTag, Logger::Error, "%sERROR! no root element in XML\n", name.c_str());
        mDocument.reset();
    } else if (rootName && std::string(rootName) != reinterpret_cast<const char*>(root->name)) {
        Logger::printf(kTag, Logger::Error, "%sERROR! Xml file root(%s) does not match '%s' in XML\n",
                       name.c_str(), reinterpret_cast<const char*>(root->name), rootName);
        // The message above must come first, because this frees the tree that holds the root's
        // name.
        mDocument.reset();
    }
}

XMLNodeIterator XMLDocument::getRootIterator() const {
    return mDocument ? XMLNodeIterator(xmlDocGetRootElement(mDocument.get()), "") : XMLNodeIterator();
}

XMLNodeIterator XMLDocument::getIteratorTo(const std::string& name) const {
    if (!mDocument)
        return {};
    // The returned iterator keeps the name, so advancing it visits only later siblings of that
    // name, not matches elsewhere in the tree.
    const xmlNode* found = firstNamed(xmlDocGetRootElement(mDocument.get()), name);
    return found ? XMLNodeIterator(found, name) : XMLNodeIterator();
}

}
