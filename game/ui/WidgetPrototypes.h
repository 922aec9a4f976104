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

// Labels and buttons that no layout holds and a screen takes copies of. Their file knows nothing else; sizes
// and places in it are shares of the parent, and the screen is the root.
//
//     WidgetPrototypes prototypes("/Fluvo/Data/WidgetPrototypes-InGame.xml");
//     if (const Widget* number = prototypes.find(1000))
//         mWidgets.addWidget(number->clone(1001));
class WidgetPrototypes {
public:
    explicit WidgetPrototypes(const std::string& path);
    ~WidgetPrototypes();

    Tessaro::Widget* getRoot() const { return mRoot; }   // null when the file has none
    Tessaro::Widget* find(int id) const;                 // among those right below the root

private:
    void _read(const Tessaro::LayoutElement& element);
    void _place(const Tessaro::LayoutElement& element, Tessaro::Widget& widget,
                const Tessaro::Widget* parent) const;

    std::vector<std::unique_ptr<Tessaro::Widget>> mWidgets;
    std::vector<Tessaro::Widget*> mPrototypes;
    Tessaro::Widget* mRoot = nullptr;
};

}
