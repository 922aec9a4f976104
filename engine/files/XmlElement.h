#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Tessaro {

// An XML element with all its contents, which can be changed and written back. Unknown elements and
// attributes are kept. For reading only, use XMLDocument.
struct XmlElement {
    using Attributes = std::vector<std::pair<std::string, std::string>>;

    std::string name;             // empty for a comment; `text` is then the comment
    Attributes attributes = {};   // in document order
    std::string text = {};        // only for elements without children
    std::vector<XmlElement> children = {};
    std::vector<std::string> preface = {};   // comments before the root element
    bool isApart = false;                    // after a blank line

    // Returns nothing if the text can't be parsed or its root has another name. The reason is logged.
    static std::optional<XmlElement> read(std::string_view bytes, const char* rootName);
    std::string write() const;   // as a complete document

    XmlElement& add(std::string childName, Attributes childAttributes = {});
    const std::string* find(std::string_view attribute) const;   // null if it is missing
    void set(std::string_view attribute, std::string value);     // a new attribute becomes the last one
    XmlElement* findChild(std::string_view childName);           // the first one; null if there is none
    const XmlElement* findChild(std::string_view childName) const;

    bool operator==(const XmlElement&) const = default;
};

}
