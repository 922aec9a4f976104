#pragma once

#include <vector>

namespace Tessaro {
class WidgetManager;
}

namespace Fluvo {

// What lies on the towel of a small popup, from top to bottom, as ids of its layout. Each row is as high as
// its highest widget, labels are as high as their words, and what is hidden takes no room.
struct TowelColumn {
    int towel;   // a group: it gets the height that all of them need, around the middle of the screen
    int heading;
    int band;   // woven, below the heading
    std::vector<std::vector<int>> rows;

    void layOut(Tessaro::WidgetManager& widgets) const;
};

}
