#pragma once

namespace Tessaro {

// What is kept clear within a widget, in shares of its size.
struct Sides {
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;
};

}
