#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/XmlElement.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

// The file of a location as it stands. What is changed is written anew, and all else comes back as it was:
// the order, comments, sections of which nobody here has heard.
class LocationDocument {
public:
    struct Entry {   // its place in the file
        std::size_t section = 0;
        std::size_t number = 0;

        auto operator<=>(const Entry&) const = default;
    };
    LocationDocument() : LocationDocument(Tessaro::XmlElement{"Location"}) {}
    explicit LocationDocument(Tessaro::XmlElement root) : mRoot(std::move(root)) {}

    // What the game reads there ("Widget" in "Widgets"), without what is hidden.
    std::vector<Entry> all(const std::string& section) const;
    Tessaro::PropertyList valuesOf(Entry entry) const;
    void set(Entry entry, const std::string& key, const std::string& value);
    Entry add(const std::string& section, const std::string& kind, const Tessaro::PropertyList& values);
    void hide(Entry entry) { mHidden.insert(entry); }   // it isn't written any more

    // Water, as points "x y,x y".
    std::string getPoints(Entry path) const;
    void setPoints(Entry path, const std::string& points);

    Tessaro::XmlElement write() const;

private:
    Tessaro::XmlElement& _at(Entry entry) { return mRoot.children[entry.section].children[entry.number]; }
    const Tessaro::XmlElement& _at(Entry entry) const {
        return mRoot.children[entry.section].children[entry.number];
    }

    Tessaro::XmlElement mRoot;
    std::set<Entry> mHidden;
};

}
