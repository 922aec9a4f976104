/*
 * Wraps libxml2 so that its documents, strings and buffers are freed here and parse errors become
 * exceptions.
 */
#include "content/baker/Xml.h"

#include <libxml/parser.h>

#include <stdexcept>

namespace Baker {

XmlDocument parseXml(const std::string& text) {
    // Nothing is fetched from the network, and libxml2 prints no messages, as the exception below
    // carries them.
    XmlDocument document(
        xmlReadMemory(text.data(), int(text.size()), nullptr, nullptr,
                      XML_PARSE_NONET | XML_PARSE_HUGE | XML_PARSE_NOERROR | XML_PARSE_NOWARNING));
    if (document && xmlDocGetRootElement(document.get()))
        return document;
    const xmlError* error = xmlGetLastError();
    std::string message = error && error->message ? error->message : "";
    // libxml2 ends its messages with a line break. An empty message stays empty, because npos + 1
    // is 0.
    message.erase(message.find_last_not_of('\n') + 1);
    throw std::runtime_error("broken XML, line " + std::to_string(error ? error->line : 0) + ": " + message);
}

std::string attribute(xmlNode* element, const char* name) {
    // xmlGetProp() returns a copy that the caller must free.
    xmlChar* text = xmlGetProp(element, reinterpret_cast<const xmlChar*>(name));
    std::string value = text ? reinterpret_cast<char*>(text) : "";
    xmlFree(text);
    return value;
}

std::string writeXml(xmlNode* element) {
    const std::unique_ptr<xmlBuffer, void (*)(xmlBuffer*)> buffer(xmlBufferCreate(), xmlBufferFree);
    xmlNodeDump(buffer.get(), element->doc, element, 0, 0);
    return reinterpret_cast<const char*>(xmlBufferContent(buffer.get()));
}

}
