#pragma once

#include "content/baker/Image.h"
#include "content/baker/Svg.h"

#include <optional>
#include <string>
#include <vector>

struct _xmlDoc;

namespace Baker {

// A part of a friend's drawing: what turns about one point. Positions are in units of the drawing.
struct Part {
    std::string name;     // "arm-left"; the whole friend is "root"
    std::string parent;   // empty for what stands on the ground by itself
    std::string id;       // in the drawing
    double pivotX = 0, pivotY = 0;
    double degrees = 0;   // how it is turned and shifted where it is drawn
    double shiftX = 0, shiftY = 0;
    bool hidden = false;   // seen only when a movement shows it
    int layer = -1;        // from back to front; -1 for a part that only holds others
};

// Every <g> with a data-pivot, in the order of the drawing, so a parent may come after its children. `name`
// is what all ids begin with.
std::vector<Part> readParts(const std::string& drawing, const std::string& name);

// Pixels of an image, without the last column and row.
struct Area {
    int left, top, right, bottom;

    Area with(const Area& other) const;
};
std::optional<Area> inkOf(Image& image);   // with a clear rim of a pixel; nothing when all is clear
Image cropped(Image& image, const Area& area);

std::string textOf(_xmlDoc* document);

struct PartPicture {
    Image image;
    double centreX, centreY;   // in the drawing
};

// The part alone, unturned, at so many pixels a unit; nothing when it only holds others.
std::optional<PartPicture> paintPart(const std::string& drawing, const Part& part, double pixels);

}
