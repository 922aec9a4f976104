#include "content/baker/Xml.h"

#include <libxml/parser.h>

#include <stdexcept>

namespace Baker {

XmlDocument parseXml(const std::string& text) {
    XmlDocument document(
        xmlReadMemory(text.data(), int(text.size()), nullptr, nullptr, XML_PARSE_NONET | XML_PARSE_HUGE));
    if (!document || !xmlDocGetRootElement(document.get()))
        throw std::runtime_error("broken XML");
    return document;
}

std::string attribute(xmlNode* element, const char* name) {
    xmlChar* text = xmlGetProp(element, reinterpret_cast<const xmlChar*>(name));
    std::string value = text ? reinterpret_cast<char*>(text) : "";
    xmlFree(text);
    return value;
}

}
