// x.svg becomes x.webp, x.png.svg becomes x.png, at the drawing's own size.
//
// If a drawing has <view> elements, each of them becomes a picture instead: `id` is the file's name with its
// ending, and `viewBox` the part of the drawing that it shows. One unit is one pixel, unless `width` and
// `height` say otherwise.

#include "content/baker/Neighbours.h"
#include "content/baker/Number.h"
#include "content/baker/Rules.h"
#include "content/baker/Svg.h"
#include "content/baker/Xml.h"

#include <cmath>
#include <stdexcept>

namespace Baker {

namespace {

struct View {
    std::string path;
    Svg::Box box;
    int width, height;   // in pixels
};

std::string baseName(const Source& source) {
    const std::string path = source.pathWithout(".svg");
    return path.ends_with(".png") ? path : path + ".webp";
}

void findViews(xmlNode* node, const Source& source, std::vector<View>& views) {
    for (; node; node = node->next) {
        if (node->type != XML_ELEMENT_NODE)
            continue;
        if (xmlStrEqual(node->name, reinterpret_cast<const xmlChar*>("view"))) {
            View view{source.folder() + attribute(node, "id"), {}, 0, 0};
            Svg::Box& box = view.box;
            if (std::sscanf(attribute(node, "viewBox").c_str(), "%lf%*[ ,]%lf%*[ ,]%lf%*[ ,]%lf", &box.x,
                            &box.y, &box.width, &box.height) != 4)
                throw std::runtime_error("the view of " + view.path + " has no viewBox");
            const std::string wide = attribute(node, "width"), high = attribute(node, "height");
            view.width = int(std::lround(wide.empty() ? box.width : readNumber(wide)));
            view.height = int(std::lround(high.empty() ? box.height : readNumber(high)));
            views.push_back(view);
        }
        findViews(node->children, source, views);
    }
}

std::vector<View> viewsOf(const Source& source, const Svg& drawing) {
    std::vector<View> views;
    const XmlDocument document = parseXml(source.bytes);
    findViews(xmlDocGetRootElement(document.get()), source, views);
    if (views.empty())
        views.push_back({baseName(source), drawing.getBox(), int(std::ceil(drawing.getWidth())),
                         int(std::ceil(drawing.getHeight()))});
    return views;
}

std::vector<File> bake(const Source& source) {
    const Svg drawing(withNeighbours(source));
    std::vector<File> files;
    for (const View& view : viewsOf(source, drawing))
        files.push_back({view.path, encode(drawing.paint(view.box, view.width, view.height), view.path)});
    return files;
}

}

void bakeDrawing(const Source& source, std::vector<Task>& tasks) {
    tasks.push_back({source.path, withNeighbours(source), [source] { return bake(source); }});
}

}
