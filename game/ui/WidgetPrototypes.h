#pragma once

#include "engine/core/Vector2.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessaro {
class LayoutElement;
class Widget;
}

namespace Fluvo {

// Labels and buttons that screens copy. Their file is like a layout, but other types of widgets in it are
// ignored, and sizes and places are fractions of the parent's size. The root is in the middle of the screen.
//
//     WidgetPrototypes prototypes("/Fluvo/Data/WidgetPrototypes-InGame.xml");
//     if (const Widget* number = prototypes.find(1000))
//         mWidgets.addWidget(number->clone(1001));
class WidgetPrototypes {
public:
    explicit WidgetPrototypes(const std::string& path);
    ~WidgetPrototypes();

    Tessaro::Widget* getRoot() const { return mRoot; }   // null: the file has none
    Tessaro::Widget* find(int id) const;                 // among the root's children; null: none

private:
    void _read(const Tessaro::LayoutElement& element);
    void _place(const Tessaro::LayoutElement& element, Tessaro::Widget& widget,
                const Tessaro::Widget* parent) const;

    std::vector<std::unique_ptr<Tessaro::Widget>> mWidgets;
    std::vector<Tessaro::Widget*> mPrototypes;
    Tessaro::Widget* mRoot = nullptr;
};

}
