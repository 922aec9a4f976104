/*
 * Edits the element tree of a location in place, addressing entries by a pair of indices: the
 * section, and the child within it. These pairs stay valid during editing because add() only
 * appends and hide() only notes the entry in mHidden. all(), and waters() through it, skip the
 * hidden entries, and write() finally leaves them out of the copy that it returns.
 */
#include "game/editors/LocationDocument.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::PropertyList;
using Tessaro::XmlElement;

namespace {

constexpr const char* kValue = "value";

std::string valueOf(const XmlElement& element) {
    const std::string* value = element.find(kValue);
    return value ? *value : "";
}

}

// An entry counts if its name plus "s" is the section's name, so remarks and other elements in
// between are skipped but still take up a number. If several sections have this name, all are
// searched.
std::vector<LocationDocument::Entry> LocationDocument::all(const std::string& section) const {
    std::vector<Entry> entries;
    for (std::size_t s = 0; s < mRoot.children.size(); ++s)
        for (std::size_t i = 0; mRoot.children[s].name == section && i < mRoot.children[s].children.size();
             ++i)
            if (const Entry entry{s, i}; _at(entry).name + "s" == section && !mHidden.contains(entry))
                entries.push_back(entry);
    return entries;
}

PropertyList LocationDocument::valuesOf(Entry entry) const {
    PropertyList values;
    for (const XmlElement& element : _at(entry).children)
        if (!element.name.empty())
            values.setValueForKey(element.name, valueOf(element));
    return values;
}

void LocationDocument::set(Entry entry, const std::string& key, const std::string& value) {
    XmlElement* element = _at(entry).findChild(key);
    (element ? *element : _at(entry).add(key)).set(kValue, value);
}

LocationDocument::Entry LocationDocument::add(const std::string& section, const std::string& kind,
                                              const PropertyList& values) {
    // If the loop finds no section, `at` equals the old number of sections, which is just the
    // index of the one appended next.
    std::size_t at = 0;
    while (at < mRoot.children.size() && mRoot.children[at].name != section)
        ++at;
    if (at == mRoot.children.size())
        mRoot.add(section);
    XmlElement& entry = mRoot.children[at].add(kind);
    for (const auto& [key, value] : values)
        entry.add(key, {{kValue, value.asString()}});
    return {at, mRoot.children[at].children.size() - 1};
}

// The pointers lead into mRoot, so fetch them again after adding elements, which may move the
// others.
std::vector<XmlElement*> LocationDocument::waters() {
    std::vector<XmlElement*> waters;
    for (const Entry path : all("WaterPaths"))
        for (XmlElement& list : _at(path).children)
            for (XmlElement& points : list.children)
                if (list.name == "Properties" && points.name == "Property")
                    waters.push_back(&points);
    return waters;
}

std::size_t LocationDocument::addWater(const std::string& points) {
    const Entry path = add("WaterPaths", "WaterPath", {});
    _at(path).add("Properties").add("Property", {{"name", "PathPoints"}, {kValue, points}});
    const std::vector<XmlElement*> all = waters();
    // The new path isn't always last: it goes into the first "WaterPaths" section, and a second
    // one may follow. With two waters in the first and one in the second, the result is 2, not 3.
    // Hence the search by address.
    return std::size_t(std::ranges::find(all, &_at(path).children[0].children[0]) - all.begin());
}

XmlElement LocationDocument::write() const {
    // Works on a copy, so that entries held by callers still fit mRoot after saving.
    XmlElement root = mRoot;
    // Removes the last entries first, so that the positions of the others stay valid.
    for (auto entry = mHidden.rbegin(); entry != mHidden.rend(); ++entry) {
        auto& section = root.children[entry->section].children;
        section.erase(section.begin() + std::ptrdiff_t(entry->number));
    }
    return root;
}

}
