// Bakes the definition of an object, x.hs, into a file of the same name. If it has a base, <InteractiveObject
// base="star.hs">, everything that it inherits is copied into it, so the game never sees bases.

#include "content/baker/Rules.h"
#include "content/baker/Xml.h"

#include <algorithm>
#include <set>
#include <stdexcept>

namespace Baker {

namespace {

std::string nameOf(xmlNode* element) { return reinterpret_cast<const char*>(element->name); }
std::string nameAttribute(xmlNode* element) { return attribute(element, "name"); }

std::vector<xmlNode*> elementsIn(xmlNode* parent) {
    std::vector<xmlNode*> elements;
    for (xmlNode* child = parent->children; child; child = child->next)
        if (child->type == XML_ELEMENT_NODE)
            elements.push_back(child);
    return elements;
}

void removeNode(xmlNode* node) {
    xmlUnlinkNode(node);
    xmlFreeNode(node);
}

// Elements of `variant` replace those of `parent` with the same key. Others are added at the end.
void replaceIn(xmlNode* parent, xmlNode* variant, std::string (*keyOf)(xmlNode*)) {
    const std::vector<xmlNode*> before = elementsIn(parent);
    std::set<xmlNode*> replaced;
    for (xmlNode* element : elementsIn(variant)) {
        xmlNode* copy = xmlDocCopyNode(element, parent->doc, 1);
        xmlNode* place = nullptr;
        for (xmlNode* old : before)
            if (keyOf(old) == keyOf(element)) {
                place = place ? place : old;
                replaced.insert(old);
            }
        if (place)
            xmlAddPrevSibling(place, copy);
        else
            xmlAddChild(parent, copy);
    }
    for (xmlNode* old : replaced)
        removeNode(old);
}

// Properties are replaced by name, all other sections as a whole.
void overwrite(xmlNode* definition, xmlNode* variant) {
    const auto isProperties = [](xmlNode* section) { return nameOf(section) == "DefaultProperties"; };
    const std::vector<xmlNode*> sections = elementsIn(definition);
    const auto inherited = std::find_if(sections.begin(), sections.end(), isProperties);
    for (xmlNode* section : elementsIn(variant))
        if (isProperties(section) && inherited != sections.end()) {
            replaceIn(*inherited, section, nameAttribute);
            removeNode(section);
        }
    replaceIn(definition, variant, nameOf);
}

std::string baseOf(const std::string& text) {
    const XmlDocument document = parseXml(text);
    return attribute(xmlDocGetRootElement(document.get()), "base");
}

// The texts of the definition and its bases. The definition itself is the last one, after its direct base.
std::vector<std::string> withBases(const Source& source) {
    std::vector<std::string> texts = {source.bytes};
    std::set<std::string> seen = {source.path.substr(source.folder().size())};
    for (std::string base; !(base = baseOf(texts.front())).empty();) {
        if (!seen.insert(base).second)
            throw std::runtime_error("its base " + base + " is based on itself");
        const std::string text = source.neighbour(base);
        if (text.empty())
            throw std::runtime_error("there is no base " + base);
        texts.insert(texts.begin(), text);
    }
    return texts;
}

std::vector<File> bake(const Source& source) {
    const std::vector<std::string> texts = withBases(source);
    if (texts.size() == 1)
        return {{source.path, source.bytes}};
    const XmlDocument definition = parseXml(texts.front());
    for (std::size_t i = 1; i < texts.size(); ++i) {
        const XmlDocument variant = parseXml(texts[i]);
        overwrite(xmlDocGetRootElement(definition.get()), xmlDocGetRootElement(variant.get()));
    }
    return {{source.path, writeXml(xmlDocGetRootElement(definition.get()))}};
}

}

void bakeDefinition(const Source& source, std::vector<Task>& tasks) {
    std::string ingredients;
    try {
        for (const std::string& text : withBases(source))
            ingredients += text;
    } catch (const std::exception&) {   // bake() will report the same error
        ingredients = source.bytes;
    }
    tasks.push_back({source.path, ingredients, [source] { return bake(source); }});
}

}
