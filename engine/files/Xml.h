#pragma once

#include "engine/core/PropertyList.h"

#include <cstddef>
#include <memory>
#include <string>

struct _xmlDoc;
struct _xmlNode;

namespace Tessaro {

struct FileReadResult;
struct XmlElement;

// Walks the elements of a document; text and comments are passed over. False at the end, where everything is
// empty: a reader needs no test for what a file may lack.
//
//     for (auto bone = root.getChildNamedIterator("Bone"); bone; ++bone)
//         build(bone.getAttribute("name").asString());
class XMLNodeIterator {
public:
    XMLNodeIterator() = default;

    explicit operator bool() const { return mNode != nullptr; }
    XMLNodeIterator& operator++();   // the next sibling, of the same name when a name was asked for

    std::string getNodeName() const;
    std::string getText() const;   // all text inside the element
    XMLNodeIterator getChildIterator() const;
    XMLNodeIterator getChildNamedIterator(const std::string& name) const;

    bool hasAttribute(const char* name) const;
    bool getAttribute(const char* name, Property& out) const;   // untouched when the attribute is missing
    Property getAttribute(const char* name) const;              // text; empty when the attribute is missing
    PropertyList getAttributes() const;                         // all, by name
    XmlElement copy() const;                                    // with all that is in it

private:
    friend class XMLDocument;
    XMLNodeIterator(const _xmlNode* node, std::string name);

    const _xmlNode* mNode = nullptr;
    std::string mName;
};

// A parsed document. If it can't be read, or has another root than asked for, the log says so in one line,
// and the document is empty: its root iterator is at the end. Nothing outside is read, and no document
// declares entities.
class XMLDocument {
public:
    XMLDocument(const FileReadResult& file, const char* rootName);   // nullptr: any root
    XMLDocument(const void* bytes, std::size_t size, const char* rootName, const std::string& file = {});

    explicit operator bool() const { return mDocument != nullptr; }
    XMLNodeIterator getRootIterator() const;
    // The first of that name, in document order.
    XMLNodeIterator getIteratorTo(const std::string& name) const;

private:
    std::unique_ptr<_xmlDoc, void (*)(_xmlDoc*)> mDocument;
};

}
