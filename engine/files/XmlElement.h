#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Tessaro {

// An element with all that is in it, as a value: to keep what one doesn't know, to change it and to write it
// back. Who only reads takes an XMLDocument.
struct XmlElement {
    using Attributes = std::vector<std::pair<std::string, std::string>>;

    std::string name;             // empty: a comment, which is its text
    Attributes attributes = {};   // in their order
    std::string text = {};        // of an element without others in it
    std::vector<XmlElement> children = {};
    std::vector<std::string> preface = {};   // comments before the root of a document

    // Nothing, with a line in the log, for what can't be read or has another root.
    static std::optional<XmlElement> read(std::string_view bytes, const char* rootName);
    std::string write() const;   // as a document

    XmlElement& add(std::string childName, Attributes childAttributes = {});
    const std::string* find(std::string_view attribute) const;   // null when it is missing
    void set(std::string_view attribute, std::string value);     // the last one, when it is new
    XmlElement* findChild(std::string_view childName);           // the first; null when there is none
    const XmlElement* findChild(std::string_view childName) const;

    bool operator==(const XmlElement&) const = default;
};

}
