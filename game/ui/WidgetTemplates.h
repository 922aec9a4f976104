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

// The largest size that a label's words may have: 1 for text, 2 for headings. Wide screens read larger ones.
void fitLabelText(Tessaro::Widget_Label& label, float baseSize);

// Labels and buttons of a row look like one when all have the size of the smallest text among them.
void equaliseTextScale(Tessaro::WidgetManager& widgets, const std::vector<int>& ids);

// For lists: the layout has one entry, code makes the others. Pictures are names in the texture folder; what
// is empty stays as in the original. Text is a key, or the words themselves.
struct WidgetCopy {
    int id;
    int row;   // how often it is moved by `step`
    Tessaro::Vector2 step;
    std::string text;
    std::string texture;
    std::string hilightTexture;
};
std::unique_ptr<Tessaro::Widget> copyWidgetFromTemplate(const Tessaro::Widget& original,
                                                        const WidgetCopy& copy);

// With all below it. The ids of its parts lie as far from `id` as theirs from the original's.
Tessaro::Widget* copyWidgetTree(Tessaro::WidgetManager& widgets, const Tessaro::Widget& original, int id,
                                Tessaro::Node& parent);

}
