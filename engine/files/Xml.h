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

// Iterates over elements; text and comments are skipped. At the end it converts to false and all its getters
// return empty values, so missing elements needn't be checked for.
//
//     for (auto bone = root.getChildNamedIterator("Bone"); bone; ++bone)
//         build(bone.getAttribute("name").asString());
class XMLNodeIterator {
public:
    XMLNodeIterator() = default;

    explicit operator bool() const { return mNode != nullptr; }
    XMLNodeIterator& operator++();   // next sibling; after getChildNamedIterator(), the next of that name

    std::string getFile() const;   // its path, for the log; empty if the document has none
    std::string getNodeName() const;
    std::string getText() const;   // all text inside the element
    XMLNodeIterator getChildIterator() const;
    XMLNodeIterator getChildNamedIterator(const std::string& name) const;

    bool hasAttribute(const char* name) const;
    // `out` is unchanged if the attribute is missing
    bool getAttribute(const char* name, Property& out) const;
    Property getAttribute(const char* name) const;   // as text; empty if the attribute is missing
    PropertyList getAttributes() const;
    XmlElement copy() const;   // with all its contents

private:
    friend class XMLDocument;
    XMLNodeIterator(const _xmlNode* node, std::string name);

    const _xmlNode* mNode = nullptr;
    std::string mName;
};

// A parsed document. If it can't be read or its root has another name than `rootName`, this is logged and the
// document is empty. Documents with entities are rejected, and external files are never read.
class XMLDocument {
public:
    XMLDocument(const FileReadResult& file, const char* rootName);   // nullptr: any root
    XMLDocument(const void* bytes, std::size_t size, const char* rootName, const std::string& file = {});

    explicit operator bool() const { return mDocument != nullptr; }
    XMLNodeIterator getRootIterator() const;
    // The first element of that name, in document order.
    XMLNodeIterator getIteratorTo(const std::string& name) const;

private:
    std::unique_ptr<_xmlDoc, void (*)(_xmlDoc*)> mDocument;
};

}
