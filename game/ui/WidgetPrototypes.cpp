/*
 * Builds a small stock of labels and buttons from an XML file, ready for cloning. The constructor
 * passes the elements to _read() in the order of the file, and _read() looks up each parent among
 * those already read, so the root must come first and parents before their children. mWidgets owns
 * the widgets, while mRoot and mPrototypes just point into it.
 */
#include "game/ui/WidgetPrototypes.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetType.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

// The largest size on the screen with this ratio of width to height.
Vector2 fitScreen(float aspect) {
    const Vector2 screen = screenMetrics().size;
    // Also keeps the division below from a ratio of 0.
    if (aspect <= 0)
        return screen;
    // On a screen of 400 by 800, a ratio of 1 gives 400 by 400, and a ratio of 0.25 gives 200 by
    // 800.
    return screen.y <= screen.x / aspect ? Vector2(screen.y * aspect, screen.y)
                                         : Vector2(screen.x, screen.x / aspect);
}

}

WidgetPrototypes::WidgetPrototypes(const std::string& path) {
    const FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    // The object then stays empty: getRoot() and find() return null.
    if (!file)
        return;
    const XMLDocument document(file, "Widgets");
    const XMLNodeIterator root = document.getRootIterator();
    for (auto node = root.getChildNamedIterator("Widget"); node; ++node)
        _read({node, root.getAttribute("texturePath").asString()});
}

// A vector doesn't promise in which order it destroys its elements, hence the loop. Going from the
// back works because _read() adds a parent before its children.
WidgetPrototypes::~WidgetPrototypes() {
    while (!mWidgets.empty())
        mWidgets.pop_back();   // destroys children before their parents
}

Widget* WidgetPrototypes::find(int id) const {
    const auto found = std::find_if(mPrototypes.begin(), mPrototypes.end(),
                                    [id](const Widget* w) { return w->getWidgetNameAsInt() == id; });
    return found == mPrototypes.end() ? nullptr : *found;
}

void WidgetPrototypes::_read(const LayoutElement& element) {
    WidgetType type;
    if (!findWidgetType(element.getText("type"), type) || (type != WT_LABEL && type != WT_PUSH_BUTTON))
        return;
    const int parentId = element.getInt("parent");
    // A parent of 0 means the root, a positive one a child of the root, and a negative one marks
    // the root itself. As find() knows just the root's children, widgets below those can't be
    // parents.
    Widget* parent = parentId == 0 ? mRoot : parentId > 0 ? find(parentId) : nullptr;
    const bool isRoot = parentId < 0;
    // Drops a second root, and elements whose parent hasn't been read.
    if (isRoot ? mRoot != nullptr : !parent)
        return;

    mWidgets.push_back(makeWidget(type, element.getInt("id", 0)));
    Widget& widget = *mWidgets.back();
    _place(element, widget, parent);
    widget.readLayout(element);
    // Without the attribute, the widget is visible; "enabled" works alike.
    widget.setVisible(!element.has("visible") || element.isTrue("visible"));
    widget.setEnabled(!element.has("enabled") || element.isTrue("enabled"));
    element.read("clipToBounds", widget.clipToBounds);
    if (int layer = 0; element.read("layer", layer))
        widget.setLayer(std::max(layer, 0));

    if (isRoot) {
        mRoot = &widget;
    } else if (parent == mRoot) {
        // Listed, but not added to the root as a child. That is why _place() adds the root's
        // position for these.
        mPrototypes.push_back(&widget);
    } else {
        widget.setPriority(std::max(element.getInt("priority"), 0));
        parent->addChild(&widget);
    }
}

void WidgetPrototypes::_place(const LayoutElement& element, Widget& widget, const Widget* parent) const {
    if (element.isTrue("isScreenBase")) {
        float aspect = 1;
        element.read("forceAspect", aspect);
        widget.setSize(fitScreen(aspect));
    }
    Vector2 place = screenMetrics().size / 2;
    if (Vector2 share; parent && element.read("sizeByParentSize", share))
        widget.setSize(share * parent->getSize());
    // Shares count from the parent's edge, but positions from its centre: a share of 0.75 in a
    // parent 200 wide gives 50.
    if (Vector2 share; parent && element.read("posByParentSize", share)) {
        place = parent->getScaledSize() * (share - Vector2(0.5f, 0.5f));
        if (parent == mRoot)
            place += parent->getWorldPosition2D();
    }
    widget.setLocalPosition(place);
    widget.snapshotAuthoredPosition();
}

}
