#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"
#include "engine/ui/WidgetType.h"

#include <vector>

namespace Tessaro {

// Rows of icons in a box, which a finger scrolls up and down. A tap selects and marks an icon, and its value
// is reported as `number`.
class Widget_IconList : public HeldWidget {
public:
    enum Slot { kBox = 0, kThumb = 1, kMark = 2 };   // all can be missing

    Widget_IconList(int id, Vector2 position, Vector2 size) : HeldWidget(id, WT_ICON_LIST, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    // All sizes are in pixels. The width of the list is computed from them.
    void setLayout(Vector2 iconSize, int iconsPerRow, int height, int edgePadding, int iconPadding);
    void addIcon(SharedPtr<Texture> texture, int value);
    void scrollToSelection() { mScrollsToSelection = true; }
    float getScrollOffset() const { return mScroll.position; }   // 0 at the first row, negative further down

    bool update(WidgetUpdateRecord& record, float dt) override;
    void releaseFingerUp(const FingerInfo& finger) override;
    bool turnWheel(float notches) override;
    void readProperties(const PropertyList& properties) override;
    void readLayout(const LayoutElement& element) override;

protected:
    void paint(const WidgetPainter& painter) const override;
    void grabbed(const FingerInfo& finger) override;
    void dragged(const FingerInfo& finger) override;

private:
    struct Icon {
        SharedPtr<Texture> texture;
        int value;
    };

    float _lowest() const;                // the scroll offset that shows the last row
    Vector2 _centreOf(int index) const;   // relative to the middle of the list
    int _indexAt(Vector2 place) const;    // -1: none
    void _paintScrollBar(const WidgetPainter& painter) const;

    std::vector<Icon> mIcons;
    Vector2 mIconSize;
    int mIconsPerRow = 0;
    int mEdgePadding = 0;
    int mIconPadding = 0;

    Scroller mScroll;
    int mPressed = -1;
    int mSelected = -1;
    bool mScrollsToSelection = false;
};

}
