#pragma once

#include "engine/ui/HeldWidget.h"
#include "engine/ui/Scroller.h"
#include "engine/ui/WidgetType.h"

#include <algorithm>
#include <vector>

namespace Tessaro {

class Widget_Slider;

// A row of pages; a swipe shows the next one. The set itself is invisible and reports nothing. A slider can
// show and select the page.
class Widget_ScrollableSet : public HeldWidget {
public:
    enum Axis { kHorizontal = 0, kVertical = 1 };

    Widget_ScrollableSet(int id, Vector2 position, Vector2 size)
        : HeldWidget(id, WT_SCROLLABLE_SET, position, size) {}
    std::unique_ptr<Widget> clone(int id) const override;   // without the pages

    // Page i is at i times the spacing along the axis, in the coordinates of its parent. So if the pages are
    // children of the set, page 0 is in the middle of it.
    void addEntry(Widget& entry);
    void clearEntries();
    void setAxis(Axis axis) { mAxis = axis; }
    void setSpacing(float spacing) { mSpacing = spacing; }   // 0: 0.7 of the width
    void setWraps(bool wraps) { mWraps = wraps; }   // endless; the page after the current one is enlarged
    void setTargetNode(Node* node);                 // this node moves instead of the pages
    void setIndicator(Widget_Slider* slider);
    void followIndicator(const Widget_Slider& slider);   // called when the player has moved the slider

    int getIndex() const { return mIndex; }
    int getCount() const { return int(mEntries.size()); }
    float getOffset() const { return mScroll.position; }   // -i times the spacing when page i is shown
    void scrollToIndex(int index, float duration);         // also waits for `duration` / 4 before and after
    void jumpAndScrollToIndex(int from, int to, float duration);

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchRect() const override { return visiblePart(getDrawRect()); }
    AABB getTouchBounds() const override { return getTouchRect(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    bool acceptNewFingerEntered(const FingerInfo& finger) override;

protected:
    void dragged(const FingerInfo& finger) override;
    void letGo() override;

private:
    struct Entry {
        LivePtr<Widget> widget;
        float across;   // its position on the other axis, which doesn't change
    };

    float _spacing() const { return mSpacing > 0 ? mSpacing : 0.7f * getScaledSize().x; }
    // The offset that shows the page.
    float _offsetOf(int index) const { return -_spacing() * float(index); }
    int _clamped(int index) const { return std::clamp(index, 0, std::max(getCount() - 1, 0)); }
    void _goRound();
    void _place();

    std::vector<Entry> mEntries;
    LivePtr<Widget_Slider> mIndicator;
    LivePtr<Node> mTarget;
    Vector2 mTargetStart;
    Axis mAxis = kHorizontal;
    float mSpacing = 0;
    bool mWraps = false;

    int mIndex = 0;
    int mIndexAtTouch = 0;
    Scroller mScroll;
};

}
