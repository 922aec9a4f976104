// x.svg becomes x.webp, x.png.svg becomes x.png, at the drawing's own size.
//
// A drawing with <view> elements yields a picture for each of them instead: `id` is the file, ending
// included, `viewBox` the part of the drawing that it shows, at one pixel a unit unless `width` and `height`
// say otherwise. A drawing may use others of its folder: <use href="ducks.svg#asleep"/>.

#include "content/baker/Image.h"
#include "content/baker/Rules.h"

#include <cmath>
#include <librsvg/rsvg.h>
#include <libxml/parser.h>
#include <memory>
#include <regex>
#include <set>
#include <stdexcept>

namespace Baker {

namespace {

struct View {
    std::string path;
    double x, y, width, height;   // of the drawing
    int pixelsWide, pixelsHigh;
};

struct Release {
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
    void operator()(xmlDoc* document) const { xmlFreeDoc(document); }
};

std::string attribute(xmlNode* node, const char* name) {
    xmlChar* text = xmlGetProp(node, reinterpret_cast<const xmlChar*>(name));
    std::string value = text ? reinterpret_cast<char*>(text) : "";
    xmlFree(text);
    return value;
}

std::string baseName(const Source& source) {
    const std::string path = source.pathWithout(".svg");
    return path.ends_with(".png") ? path : path + ".webp";
}

void findViews(xmlNode* node, const Source& source, std::vector<View>& views) {
    for (; node; node = node->next) {
        if (node->type != XML_ELEMENT_NODE)
            continue;
        if (xmlStrEqual(node->name, reinterpret_cast<const xmlChar*>("view"))) {
            View view{source.folder() + attribute(node, "id"), 0, 0, 0, 0, 0, 0};
            if (std::sscanf(attribute(node, "viewBox").c_str(), "%lf%*[ ,]%lf%*[ ,]%lf%*[ ,]%lf", &view.x,
                            &view.y, &view.width, &view.height) != 4)
                throw std::runtime_error("the view of " + view.path + " has no viewBox");
            const std::string wide = attribute(node, "width"), high = attribute(node, "height");
            view.pixelsWide = int(std::lround(wide.empty() ? view.width : std::stod(wide)));
            view.pixelsHigh = int(std::lround(high.empty() ? view.height : std::stod(high)));
            views.push_back(view);
        }
        findViews(node->children, source, views);
    }
}

std::vector<View> viewsOf(const Source& source, RsvgHandle* drawing) {
    std::vector<View> views;
    std::unique_ptr<xmlDoc, Release> document(xmlReadMemory(
        source.bytes.data(), int(source.bytes.size()), nullptr, nullptr, XML_PARSE_NONET | XML_PARSE_HUGE));
    if (document)
        findViews(xmlDocGetRootElement(document.get()), source, views);
    if (views.empty()) {
        double width = 0, height = 0;
        if (!rsvg_handle_get_intrinsic_size_in_pixels(drawing, &width, &height)) {
            gboolean hasBox = false;
            RsvgRectangle box{};
            rsvg_handle_get_intrinsic_dimensions(drawing, nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
            if (!hasBox)
                throw std::runtime_error("the drawing has neither a size nor a viewBox");
            width = box.width;
            height = box.height;
        }
        views.push_back(
            {baseName(source), 0, 0, width, height, int(std::ceil(width)), int(std::ceil(height))});
    }
    return views;
}

Image paint(RsvgHandle* drawing, const View& view) {
    std::unique_ptr<cairo_surface_t, Release> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, view.pixelsWide, view.pixelsHigh));
    std::unique_ptr<cairo_t, Release> context(cairo_create(surface.get()));
    cairo_scale(context.get(), view.pixelsWide / view.width, view.pixelsHigh / view.height);
    cairo_translate(context.get(), -view.x, -view.y);

    // The document is laid out at its own size, so that a view's units are those of the drawing's text.
    gboolean hasBox = false;
    RsvgRectangle box{};
    rsvg_handle_get_intrinsic_dimensions(drawing, nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
    const RsvgRectangle place = hasBox ? box : RsvgRectangle{0, 0, view.width, view.height};
    GError* error = nullptr;
    if (!rsvg_handle_render_document(drawing, context.get(), &place, &error)) {
        const std::string reason = error->message;
        g_error_free(error);
        throw std::runtime_error(reason);
    }
    cairo_surface_flush(surface.get());

    Image image(view.pixelsWide, view.pixelsHigh);
    const unsigned char* rows = cairo_image_surface_get_data(surface.get());
    const int stride = cairo_image_surface_get_stride(surface.get());
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            const std::uint32_t pixel = reinterpret_cast<const std::uint32_t*>(rows + y * stride)[x];
            const std::uint32_t alpha = pixel >> 24;
            std::uint8_t* out = image.at(x, y);
            for (int channel = 0; alpha && channel < 3; ++channel)
                out[channel] = std::uint8_t(
                    std::min(255u, ((pixel >> (16 - 8 * channel) & 255) * 255 + alpha / 2) / alpha));
            out[3] = std::uint8_t(alpha);
        }
    return image;
}

// The drawing and all others that it uses, and that those use.
std::string withNeighbours(const Source& source) {
    static const std::regex kReference("href=\"([^\"#:]+)[\"#]");
    std::string all = source.bytes;
    std::set<std::string> seen;
    for (std::size_t done = 0; done < all.size();) {
        const std::string piece = all.substr(done);
        done = all.size();
        for (std::sregex_iterator match(piece.begin(), piece.end(), kReference), end; match != end; ++match)
            if (seen.insert((*match)[1]).second)
                all += source.neighbour((*match)[1]);
    }
    return all;
}

std::vector<File> bake(const Source& source) {
    GError* error = nullptr;
    GFile* place = g_file_new_for_path((source.root + "/" + source.path).c_str());
    GInputStream* stream =
        g_memory_input_stream_new_from_data(source.bytes.data(), gssize(source.bytes.size()), nullptr);
    std::unique_ptr<RsvgHandle, Release> drawing(
        rsvg_handle_new_from_stream_sync(stream, place, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
    g_object_unref(stream);
    g_object_unref(place);
    if (!drawing) {
        const std::string reason = error->message;
        g_error_free(error);
        throw std::runtime_error(reason);
    }
    std::vector<File> files;
    for (const View& view : viewsOf(source, drawing.get()))
        files.push_back({view.path, encode(paint(drawing.get(), view), view.path)});
    return files;
}

}

void bakeDrawing(const Source& source, std::vector<Task>& tasks) {
    tasks.push_back({source.path, withNeighbours(source), [source] { return bake(source); }});
}

}
