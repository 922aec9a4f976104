/*
 * Copies an XML node with all its descendants into plain structs and reads typed attributes from
 * that copy.
 */
#include "engine/actions/ScriptElement.h"

#include "engine/core/StringHelper.h"
#include "engine/files/Xml.h"

#include <strings.h>

namespace Tessaro {

ScriptElement::ScriptElement(const XMLNodeIterator& node)
    : name(node.getNodeName()), attributes(node.getAttributes()) {
    // Each child is built by this same constructor, so the recursion ends at nodes without
    // children.
    for (XMLNodeIterator child = node.getChildIterator(); child; ++child)
        children.emplace_back(child);
}

bool ScriptElement::isNamed(const char* other) const { return strcasecmp(name.c_str(), other) == 0; }

bool ScriptElement::getFlag(const char* attribute) const {
    return StringHelper::isYes(attributes.getString(attribute));
}

int ScriptElement::getInt(const char* attribute, int missing) const {
    return attributes.getInt(attribute, missing);
}

}
