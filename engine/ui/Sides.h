#pragma once

namespace Tessaro {

// Free space at the sides of a widget, as fractions of its size.
struct Sides {
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;
};

}
