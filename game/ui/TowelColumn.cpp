/*
 * Stacks rows of widgets on a towel in two passes. The first notes the distance of each widget
 * from the towel's upper edge, and the second moves the widgets once the total height, and with it
 * that edge, is known.
 */
#include "game/ui/TowelColumn.h"

#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

// In pixels: distances from the upper edge, and the gap between two rows.
constexpr float kHeading = 46;
constexpr float kBand = 93;
constexpr float kFirstRow = 126;
constexpr float kGap = 16;
constexpr float kBelowWords = 12;   // additional gap below labels
constexpr float kBottom = 32;

bool isShown(const Widget* widget) { return widget && widget->isVisible(); }

// Labels get the height of their text; their width stays.
float heightOf(Widget& widget) {
    auto* label = dynamic_cast<Widget_Label*>(&widget);
    // An empty label keeps the height it had.
    if (label && !label->getText().empty())
        label->setSize({label->getSize().x, label->getTextSize().y});
    return widget.getScaledSize().y;
}

}

void TowelColumn::layOut(WidgetManager& widgets) const {
    // These two have fixed distances. Either can be null, which the last loop checks.
    std::vector<std::pair<Widget*, float>> places = {{widgets.getWidget(heading), kHeading},
                                                     {widgets.getWidget(band), kBand}};
    float y = kFirstRow;
    for (const std::vector<int>& row : rows) {
        float height = 0;
        bool words = false;
        const std::size_t first = places.size();
        for (int id : row)
            if (Widget* widget = widgets.getWidget(id); isShown(widget)) {
                places.push_back({widget, 0});
                height = std::max(height, heightOf(*widget));
                words = words || widget->getType() == WT_LABEL;
            }
        // Positions are those of centres, so a row's widgets share its middle: a row 40 high that
        // begins at 126 puts them at 146.
        for (std::size_t i = first; i < places.size(); i++)
            places[i].second = y + height / 2;
        // A row that shows nothing adds no gap either. After a row 40 high, y goes from 126 to
        // 182, or to 194 if the row has a label.
        if (height > 0)
            y += height + kGap + (words ? kBelowWords : 0);
    }
    Widget& cloth = widgets.neededWidget(towel);
    // Replaces the gap after the last row with the lower margin: a y of 182 makes the towel 198
    // high.
    cloth.setSize({cloth.getSize().x, y - kGap + kBottom});
    // Needs the new height, since the upper edge is half of it above the centre.
    const float top = cloth.getWorldPosition2D().y - cloth.getSize().y / 2;
    for (auto [widget, place] : places)
        if (widget)
            widget->setLocalPosition(Vector2(widget->getLocalPosition2D().x, top + place));
}

}
