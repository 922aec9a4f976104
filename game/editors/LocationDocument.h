#pragma once

#include "engine/core/PropertyList.h"
#include "engine/files/XmlElement.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

// The file of a location that is being edited. Everything that isn't changed is saved as it was: the order,
// comments and unknown sections.
class LocationDocument {
public:
    struct Entry {   // position in the file
        std::size_t section = 0;
        std::size_t number = 0;

        auto operator<=>(const Entry&) const = default;
    };
    LocationDocument() : LocationDocument(Tessaro::XmlElement{"Location"}) {}
    explicit LocationDocument(Tessaro::XmlElement root) : mRoot(std::move(root)) {}

    // Returns the entries that the game reads (such as "Widget" in "Widgets"), without hidden ones.
    std::vector<Entry> all(const std::string& section) const;
    Tessaro::PropertyList valuesOf(Entry entry) const;
    void set(Entry entry, const std::string& key, const std::string& value);
    Entry add(const std::string& section, const std::string& kind, const Tessaro::PropertyList& values);
    void hide(Entry entry) { mHidden.insert(entry); }   // it won't be saved

    // The elements whose "value" has the points of a water path, as "x y,x y". They are in the order in which
    // the game reads them. A "WaterPath" may have several.
    std::vector<Tessaro::XmlElement*> waters();
    std::size_t addWater(const std::string& points);   // returns its position in waters()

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
