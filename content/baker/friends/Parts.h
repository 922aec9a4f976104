#pragma once

#include "content/baker/Image.h"
#include "content/baker/Svg.h"

#include <optional>
#include <string>
#include <vector>

struct _xmlDoc;

namespace Baker {

// A part of a friend's drawing, which can turn about one point. Positions are in units of the drawing.
struct Part {
    std::string name;     // "arm-left"; the whole friend is "root"
    std::string parent;   // empty if it isn't attached to another part
    std::string id;       // in the drawing
    double pivotX = 0, pivotY = 0;
    double degrees = 0;   // its rotation and shift in the drawing
    double shiftX = 0, shiftY = 0;
    bool hidden = false;   // true: visible only while a movement shows it
    int layer = -1;        // 0 is at the back; -1 if it only contains others
};

// Reads every element with a data-pivot, in the order of the drawing, so a parent may come after its
// children. `name` is removed from the ids: "gubbo-eyes" is the part "eyes".
std::vector<Part> readParts(const std::string& drawing, const std::string& name);

// An area of an image, in pixels. `right` and `bottom` are just outside.
struct Area {
    int left, top, right, bottom;

    Area with(const Area& other) const;
};
// The area that isn't transparent, and one pixel around it. Nothing if the whole image is transparent.
std::optional<Area> inkOf(Image& image);
Image cropped(Image& image, const Area& area);

std::string textOf(_xmlDoc* document);

struct PartPicture {
    Image image;
    double centreX, centreY;   // in the drawing
};

// Paints a part alone, without its rotation and shift, with `pixels` per unit. Nothing if it only contains
// others.
std::optional<PartPicture> paintPart(const std::string& drawing, const Part& part, double pixels);

}
