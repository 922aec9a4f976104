#pragma once

#include <libxml/tree.h>

#include <memory>
#include <string>

namespace Baker {

struct ReleaseXml {
    void operator()(xmlDoc* document) const { xmlFreeDoc(document); }
};
using XmlDocument = std::unique_ptr<xmlDoc, ReleaseXml>;

XmlDocument parseXml(const std::string& text);               // throws if the XML is invalid
std::string attribute(xmlNode* element, const char* name);   // empty when missing
std::string writeXml(xmlNode* element);

}
