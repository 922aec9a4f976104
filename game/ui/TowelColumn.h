#pragma once

#include <vector>

namespace Tessaro {
class WidgetManager;
}

namespace Fluvo {

// Arranges the widgets on the towel of a small popup from top to bottom, by their ids in the layout. Each row
// is as high as its highest widget, labels are as high as their text, and hidden widgets take no room.
struct TowelColumn {
    int towel;   // a group; layOut() sets its height
    int heading;
    int band;   // a woven band below the heading
    std::vector<std::vector<int>> rows;

    void layOut(Tessaro::WidgetManager& widgets) const;
};

}
