/*
 * Lists the movable parts of a drawing and paints any of them alone. Reading walks the XML tree
 * once and numbers the layers from back to front along the way. Painting parses the drawing
 * afresh, because it changes the tree: it strips what doesn't belong to the part, writes the tree
 * back to text for the renderer, and crops the result to its visible pixels. The centre of the
 * crop is kept in units of the drawing, so the picture can be put back in its place.
 */
#include "content/baker/friends/Parts.h"

#include "content/baker/Xml.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Baker {

namespace {

bool isPart(xmlNode* node) {
    return node->type == XML_ELEMENT_NODE && xmlHasProp(node, BAD_CAST "data-pivot");
}

// The pivot must be read before this, as a rotation is compared with it. Poses turn only about the
// pivot, so a rotation about another point couldn't be expressed.
void readTransform(const std::string& transform, Part& part) {
    double x = 0, y = 0;
    // One number is enough: "translate(5)" shifts by 5 and 0, as in SVG.
    if (transform.empty() ||
        std::sscanf(transform.c_str(), "translate(%lf%*[ ,]%lf)", &part.shiftX, &part.shiftY) > 0)
        return;
    if (std::sscanf(transform.c_str(), "rotate(%lf%*[ ,]%lf%*[ ,]%lf)", &part.degrees, &x, &y) != 3 ||
        x != part.pivotX || y != part.pivotY)
        throw std::runtime_error(part.id + " may only be shifted, or turned about its own pivot");
}

// Collects the parts in the order of the drawing. `group` is the index of the innermost part around `node`,
// and `tree` the name of the outermost one.
void collect(xmlNode* node, const std::string& prefix, std::size_t group, const std::string& tree, int& layer,
             std::vector<Part>& parts) {
    constexpr std::size_t kNone = std::size_t(-1);
    for (; node; node = node->next) {
        if (node->type != XML_ELEMENT_NODE || xmlStrEqual(node->name, BAD_CAST "defs"))
            continue;
        if (!isPart(node)) {
            // The first plain element directly inside a part gives the part its layer, and later
            // ones don't change it. If "body" has a path, then the part "eyes" with a path, then
            // another path, "body" is 0 and "eyes" is 1.
            if (group != kNone && parts[group].layer < 0)
                parts[group].layer = layer++;
            // Outside of parts, plain groups are searched for parts. Inside a part, they belong to
            // its picture and aren't searched.
            if (group == kNone)
                collect(node->children, prefix, kNone, tree, layer, parts);
            continue;
        }
        Part part;
        part.id = attribute(node, "id");
        // With the prefix "gubbo", "gubbo" becomes "root", "gubbo-eyes" becomes "eyes", and
        // "shadow" stays as it is.
        part.name = part.id == prefix                   ? "root"
                    : part.id.starts_with(prefix + "-") ? part.id.substr(prefix.size() + 1)
                                                        : part.id;
        part.parent = attribute(node, "data-parent");
        // In the drawing, "root" means the outermost part around this one, whatever its name. For
        // an outermost part itself `tree` is empty, so it has no parent.
        if (part.parent == "root")
            part.parent = tree;
        part.hidden = attribute(node, "display") == "none";
        if (std::sscanf(attribute(node, "data-pivot").c_str(), "%lf %lf", &part.pivotX, &part.pivotY) != 2)
            throw std::runtime_error(part.id + " has no pivot");
        readTransform(attribute(node, "transform"), part);
        parts.push_back(part);
        // Passes an index and not a pointer, since adding parts can move the vector's elements.
        collect(node->children, prefix, parts.size() - 1, tree.empty() ? part.name : tree, layer, parts);
    }
}

// Prepares the drawing for painting one part alone: makes the part visible, removes the parts inside it, and
// removes the transforms of all parts.
void isolate(xmlNode* node, const std::string& id, bool isInside = false) {
    for (xmlNode* next = nullptr; node; node = next) {
        // Taken first, because the node may be freed below.
        next = node->next;
        if (node->type != XML_ELEMENT_NODE)
            continue;
        const bool isWanted = attribute(node, "id") == id;
        // Parts inside the wanted one have pictures of their own, so they would be painted twice
        // if they stayed.
        if (isPart(node) && isInside) {
            xmlUnlinkNode(node);
            xmlFreeNode(node);
            continue;
        }
        // Also for the parts around the wanted one, whose transforms would move it. The skeleton
        // applies rotation and shift later.
        if (isPart(node))
            xmlUnsetProp(node, BAD_CAST "transform");
        if (isWanted)
            xmlUnsetProp(node, BAD_CAST "display");
        isolate(node->children, id, isInside || isWanted);
    }
}

}

std::string textOf(_xmlDoc* document) {
    xmlChar* text = nullptr;
    int size = 0;
    xmlDocDumpMemory(document, &text, &size);
    std::string copy(reinterpret_cast<char*>(text), std::size_t(size));
    // The library allocates the text, so it has to be freed with the library's own function after
    // the copy.
    xmlFree(text);
    return copy;
}

Area Area::with(const Area& other) const {
    return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
            std::max(bottom, other.bottom)};
}

std::optional<Area> inkOf(Image& image) {
    std::optional<Area> ink;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (image.at(x, y)[3]) {
                // A single visible pixel at (5, 7) gives 4, 6, 7, 9, which is 3 × 3 pixels. At the
                // border of the image the margin is cut off, so the area always fits into it.
                const Area pixel = {std::max(x - 1, 0), std::max(y - 1, 0), std::min(x + 2, image.width),
                                    std::min(y + 2, image.height)};
                ink = ink ? ink->with(pixel) : pixel;
            }
    return ink;
}

// `area` must lie inside the image and not be empty. Rows are copied one by one, with four values
// per pixel, because the two images differ in width.
Image cropped(Image& image, const Area& area) {
    Image part(area.right - area.left, area.bottom - area.top);
    for (int y = 0; y < part.height; ++y)
        std::copy_n(image.at(area.left, area.top + y), std::size_t(part.width) * 4, part.at(0, y));
    return part;
}

std::vector<Part> readParts(const std::string& drawing, const std::string& name) {
    std::vector<Part> parts;
    int layer = 0;
    const XmlDocument document = parseXml(drawing);
    // Starts below the root element, so that one is never a part itself.
    collect(xmlDocGetRootElement(document.get())->children, name, std::size_t(-1), "", layer, parts);
    return parts;
}

std::optional<PartPicture> paintPart(const std::string& text, const Part& part, double pixels) {
    if (part.layer < 0)
        return {};
    // A fresh tree for each part, since `isolate` removes nodes for good.
    const XmlDocument document = parseXml(text);
    isolate(xmlDocGetRootElement(document.get())->children, part.id);
    const Svg drawing(textOf(document.get()));
    const Svg::Box box = drawing.getBox();
    Image whole = drawing.paint(box, int(std::lround(box.width * pixels)),
                                int(std::lround(box.height * pixels)), part.id);
    const std::optional<Area> ink = inkOf(whole);
    if (!ink)
        return {};
    // The middle of the ink is (left + right) / 2 pixels, divided by `pixels` to get units: with 2
    // per unit, 10 and 30 give 20 pixels, or 10 units from the edge of the box.
    return PartPicture{cropped(whole, *ink), box.x + (ink->left + ink->right) / (2 * pixels),
                       box.y + (ink->top + ink->bottom) / (2 * pixels)};
}

}
