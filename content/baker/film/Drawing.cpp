/*
 * Makes a drawing self-contained by copying in the elements of other files that it refers to.
 * Walking the tree and copying call each other: a reference found on the walk brings in an
 * element, and that copy is walked in turn for references of its own. The copies gather in one
 * defs element, which joins the drawing at the end, and their ids get the name of their file as a
 * prefix, so that they don't clash with the film's own.
 */
#include "content/baker/film/Drawing.h"

#include "content/baker/Xml.h"
#include "content/baker/friends/Parts.h"

#include <map>
#include <regex>
#include <set>
#include <stdexcept>

namespace Baker {

namespace {

class Collector {
public:
    Collector(const Source& source, xmlNode* target) : mSource(source), mTarget(target) {}

    // Copies the elements of other files that `node` uses into mTarget, and makes its references lead to the
    // copies. `file` is the file that `node` comes from; empty for the film's own drawing.
    void settle(xmlNode* node, const std::string& file) {
        for (; node; node = node->next) {
            if (node->type != XML_ELEMENT_NODE)
                continue;
            for (xmlAttr* property = node->properties; property; property = property->next) {
                const std::string name = reinterpret_cast<const char*>(property->name);
                const std::string value = attribute(node, name.c_str());
                std::string now = value;
                if (name == "id" && !file.empty())
                    now = _tag(file) + value;
                else if (name == "href")
                    now = "#" + _bring(value, file);
                else if (std::smatch found;
                         std::regex_search(value, found, std::regex("url\\(([^)]*#[^)]+)\\)")))
                    now = std::string(found.prefix()) + "url(#" + _bring(found[1], file) + ")" +
                          std::string(found.suffix());
                if (now != value)
                    xmlSetProp(node, property->name, BAD_CAST now.c_str());
            }
            settle(node->children, file);
        }
    }

private:
    struct Other {
        XmlDocument document;
        std::map<std::string, xmlNode*> byId;
    };

    static std::string _tag(const std::string& file) {
        // "../Textures/rooms.svg" gives "rooms-": the part between the last slash and the next
        // dot.
        const std::size_t first = file.rfind('/') + 1;
        return file.substr(first, file.find('.', first) - first) + "-";
    }

    static void _index(xmlNode* node, std::map<std::string, xmlNode*>& byId) {
        for (; node; node = node->next)
            if (node->type == XML_ELEMENT_NODE) {
                byId[attribute(node, "id")] = node;
                _index(node->children, byId);
            }
    }

    // Copies an element into mTarget, unless it is there already, and returns its new id.
    std::string _bring(const std::string& reference, const std::string& from) {
        const std::size_t mark = reference.find('#');
        // A reference that starts with # stays within the file it was found in. In the film's own
        // drawing that file is empty, and the id is returned unchanged.
        const std::string file = mark > 0 ? reference.substr(0, mark) : from, id = reference.substr(mark + 1);
        if (file.empty())
            return id;
        // The id is noted before the element is copied, so elements that refer to each other in a
        // circle don't recurse forever.
        if (!mKnown.insert(_tag(file) + id).second)
            return _tag(file) + id;
        Other& other = mOthers[file];
        if (!other.document) {
            other.document = parseXml(mSource.neighbour(file));
            _index(xmlDocGetRootElement(other.document.get()), other.byId);
        }
        if (!other.byId.count(id))
            throw std::runtime_error("there is no " + reference);
        xmlNode* copy = xmlDocCopyNode(other.byId[id], mTarget->doc, 1);
        // The copy must be settled before it is added. settle() also walks the following siblings,
        // and elements brought in meanwhile are appended to the same parent, so they would be
        // settled again and get their prefix twice.
        settle(copy, file);
        xmlAddChild(mTarget, copy);
        return _tag(file) + id;
    }

    const Source& mSource;
    xmlNode* mTarget;
    std::map<std::string, Other> mOthers;
    std::set<std::string> mKnown;
};

}

std::string withOthers(const Source& source, const std::string& drawing) {
    const XmlDocument document = parseXml(drawing);
    xmlNode* root = xmlDocGetRootElement(document.get());
    xmlNode* borrowed = xmlNewNode(nullptr, BAD_CAST "defs");
    Collector collector(source, borrowed);
    xmlSetNs(borrowed, root->ns);
    // Copies are made for the document of this node, so it has to be set before settle() runs.
    borrowed->doc = document.get();
    collector.settle(root->children, "");
    xmlAddChild(root, borrowed);
    return textOf(document.get());
}

}
