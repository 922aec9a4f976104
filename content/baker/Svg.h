#pragma once

#include "content/baker/Image.h"
#include "content/baker/Task.h"

#include <memory>
#include <string>

struct _RsvgHandle;

namespace Baker {

// A drawing, ready to be painted.
class Svg {
public:
    struct Box {
        double x = 0, y = 0, width = 0, height = 0;
    };

    explicit Svg(const std::string& text);

    Box getBox() const { return mBox; }          // the whole drawing, in its own units
    double getWidth() const { return mWidth; }   // the size that the drawing asks for, in pixels
    double getHeight() const { return mHeight; }

    // Fills the image with the part of the drawing that is in `box`. With `element`, only that element is
    // painted, at its place.
    Image paint(const Box& box, int width, int height, const std::string& element = {}) const;

    // The area that an element covers, in the drawing's units. Filters such as a glow may paint beyond it.
    Box inkOf(const std::string& element) const;
    void setStyle(const std::string& css);   // takes precedence over the drawing's own style

private:
    struct Release {
        void operator()(_RsvgHandle* handle) const;
    };
    std::unique_ptr<_RsvgHandle, Release> mDrawing;
    Box mBox;
    double mWidth = 0;
    double mHeight = 0;
};

}
