#pragma once

#include "engine/core/Vector2.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessaro {
class Node;
class Widget;
class Widget_Label;
class WidgetManager;
}

namespace Fluvo::ScreenSettings {

// Sets the largest size of a label's text: 1 for texts, 2 for headings. It grows with the width of the
// screen.
void fitLabelText(Tessaro::Widget_Label& label, float baseSize);

// Gives labels and buttons of a row the size of the smallest text among them, so that they look alike.
void equaliseTextScale(Tessaro::WidgetManager& widgets, const std::vector<int>& ids);

// For lists: the layout contains one entry, and the code makes copies. Pictures are names in the texture
// folder. Empty fields keep the original's values. The text is a key, or the text itself.
struct WidgetCopy {
    int id;
    int row;   // how many times it is moved by `step`
    Tessaro::Vector2 step;
    std::string text;
    std::string texture;
    std::string hilightTexture;
};
std::unique_ptr<Tessaro::Widget> copyWidgetFromTemplate(const Tessaro::Widget& original,
                                                        const WidgetCopy& copy);

// Copies a widget with everything below it. The ids of its parts have the same distance from `id` as those of
// the original from its id.
Tessaro::Widget* copyWidgetTree(Tessaro::WidgetManager& widgets, const Tessaro::Widget& original, int id,
                                Tessaro::Node& parent);

}
