/*
 * Parses an SVG with librsvg, measures it once in the constructor, and then measures single
 * elements or paints parts of it through cairo. Boxes that go in or out are in the units of the
 * viewBox, or in pixels if there is none. Painting goes to a cairo surface, whose pixels are then
 * converted into an Image.
 */
#include "content/baker/Svg.h"

#include <librsvg/rsvg.h>
#include <stdexcept>

namespace Baker {

namespace {

struct ReleaseCairo {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};

// Turns a GLib failure into an exception. The error must be set if isDone is false; its message is
// copied first, because freeing the error frees the text too.
void check(bool isDone, GError* error) {
    if (isDone)
        return;
    const std::string reason = error->message;
    g_error_free(error);
    throw std::runtime_error(reason);
}

Image toImage(cairo_surface_t* surface) {
    cairo_surface_flush(surface);
    Image image(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    const unsigned char* rows = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            // Cairo keeps a pixel as one 32-bit number with alpha in the top byte, then red, green
            // and blue. Rows are stride bytes apart, which can be more than four times the width.
            const std::uint32_t pixel = reinterpret_cast<const std::uint32_t*>(rows + y * stride)[x];
            const std::uint32_t alpha = pixel >> 24;
            std::uint8_t* out = image.at(x, y);
            // Cairo's colours are multiplied by alpha, so this divides it out with rounding: red
            // 64 at alpha 128 gives (64 * 255 + 64) / 128 = 128. Alpha 0 skips the loop, as it
            // would divide by zero.
            for (int channel = 0; alpha && channel < 3; ++channel)
                out[channel] = std::uint8_t(
                    std::min(255u, ((pixel >> (16 - 8 * channel) & 255) * 255 + alpha / 2) / alpha));
            out[3] = std::uint8_t(alpha);
        }
    return image;
}

}

void Svg::Release::operator()(_RsvgHandle* handle) const { g_object_unref(handle); }

Svg::Svg(const std::string& text) {
    GError* error = nullptr;
    // The stream points into the text without copying it, so the drawing must be read before the
    // constructor returns.
    GInputStream* stream = g_memory_input_stream_new_from_data(text.data(), gssize(text.size()), nullptr);
    mDrawing.reset(
        rsvg_handle_new_from_stream_sync(stream, nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
    g_object_unref(stream);
    check(mDrawing != nullptr, error);

    gboolean hasBox = false;
    RsvgRectangle box{};
    rsvg_handle_get_intrinsic_dimensions(mDrawing.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
    const bool hasSize = rsvg_handle_get_intrinsic_size_in_pixels(mDrawing.get(), &mWidth, &mHeight);
    if (!hasSize && !hasBox)
        throw std::runtime_error("the drawing has neither a size nor a viewBox");
    if (!hasSize) {
        mWidth = box.width;
        mHeight = box.height;
    }
    mBox = hasBox ? Box{box.x, box.y, box.width, box.height} : Box{0, 0, mWidth, mHeight};
}

Svg::Box Svg::inkOf(const std::string& element) const {
    const RsvgRectangle place = {0, 0, mBox.width, mBox.height};
    RsvgRectangle ink{};
    GError* error = nullptr;
    check(rsvg_handle_get_geometry_for_layer(mDrawing.get(), ("#" + element).c_str(), &place, &ink, nullptr,
                                             &error),
          error);
    // The layout above starts at 0,0, so the corner of the box is added back: if the viewBox
    // starts at -10, ink at 25 is at 15 in the drawing.
    return {ink.x + mBox.x, ink.y + mBox.y, ink.width, ink.height};
}

void Svg::setStyle(const std::string& css) {
    GError* error = nullptr;
    check(rsvg_handle_set_stylesheet(mDrawing.get(), reinterpret_cast<const guint8*>(css.data()), css.size(),
                                     &error),
          error);
}

Image Svg::paint(const Box& box, int width, int height, const std::string& element) const {
    std::unique_ptr<cairo_surface_t, ReleaseCairo> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    std::unique_ptr<cairo_t, ReleaseCairo> context(cairo_create(surface.get()));
    // For a box that starts at 100 and is 200 wide, in an image 400 wide, x = 150 lands on (150 -
    // 100) * 2 = 100.
    cairo_scale(context.get(), width / box.width, height / box.height);
    cairo_translate(context.get(), -box.x, -box.y);

    // The document is laid out at its own size, so that boxes are in the units of the SVG file.
    const RsvgRectangle place = {mBox.x, mBox.y, mBox.width, mBox.height};
    GError* error = nullptr;
    check(element.empty() ? rsvg_handle_render_document(mDrawing.get(), context.get(), &place, &error)
                          : rsvg_handle_render_layer(mDrawing.get(), context.get(), ("#" + element).c_str(),
                                                     &place, &error),
          error);
    return toImage(surface.get());
}

}
