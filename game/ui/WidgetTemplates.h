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

// Sets the largest size that a label's text may have. `baseSize` is 1 for texts, 2 for headings. Wide screens
// get larger texts.
void fitLabelText(Tessaro::Widget_Label& label, float baseSize);

// Gives labels and buttons of a row the size of the smallest text among them, so that they look alike.
void equaliseTextScale(Tessaro::WidgetManager& widgets, const std::vector<int>& ids);

// A copy of a widget. The layout of a list contains one entry, and the code makes copies of it. `text` is a
// text key or the text itself, and textures are file names in the texture folder. If one of these is empty,
// the copy keeps the original's.
struct WidgetCopy {
    int id;
    int row;   // the copy is moved by `row` times `step`
    Tessaro::Vector2 step;
    std::string text;
    std::string texture;
    std::string hilightTexture;
};
std::unique_ptr<Tessaro::Widget> copyWidgetFromTemplate(const Tessaro::Widget& original,
                                                        const WidgetCopy& copy);

// Copies a widget and all its children. `id` is the id of the copy. The children's ids are shifted by the
// same amount.
Tessaro::Widget* copyWidgetTree(Tessaro::WidgetManager& widgets, const Tessaro::Widget& original, int id,
                                Tessaro::Node& parent);

}
