#pragma once

#include "engine/ui/FittedText.h"
#include "engine/ui/Inks.h"
#include "engine/ui/Widget.h"

namespace Tessaro {

// A button. A tap that begins and ends on it is a click, which is reported with `flag`. With `fireOnPress`,
// it clicks when it is pressed, and reports again, without `flag`, when it is released. A disabled button can
// be pressed, but never clicks.
class Widget_PushButton : public Widget {
public:
    enum Slot { kNormal = 0, kPressed = 1, kDisabled = 2 };   // the last two can be missing

    Widget_PushButton(int id, Vector2 position, Vector2 size);
    Widget_PushButton(int id, Vector2 position, Vector2 size, SharedPtr<Texture> normal, bool fireOnPress);
    std::unique_ptr<Widget> clone(int id) const override;

    void setText(const std::string& text) { mText.setText(text); }   // one line; it shrinks to fit
    const std::string& getText() const { return mText.getText(); }
    void setTextScale(float scale) { mText.setScale(scale); }   // the largest scale that is allowed
    float getTextScale() const;                                 // the scale that fits

    void attachWidget(Widget& widget);   // moves and scales with the button
    void linkLabel(Widget& label);       // moves when the button is pressed, and gets its text colour
    bool isPressed() const { return mPressed; }

    using Widget::setLocalScale;
    void setLocalScale(const Vector3& scale) override;
    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchRect() const override { return visiblePart(getDrawRect()); }
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo&) override { return _press(); }
    bool acceptNewFingerEntered(const FingerInfo&) override { return acceptSlideIn && _press(); }
    bool releaseFingerMoved(const FingerInfo&) override { return false; }
    bool releaseFingerStayed(const FingerInfo&) override { return false; }
    bool releaseFingerLeft(const FingerInfo& finger) override;
    void releaseFingerUp(const FingerInfo& finger) override;
    void notifyFingerLost(const FingerInfo&) override { _setPressed(false); }
    void clearFingerState() override { mPressed = false; }
    void readLayout(const LayoutElement& element) override;

    bool fireOnPress = false;
    bool acceptSlideIn = false;   // a finger that slides onto it presses it
    bool silent = false;
    bool propagateToChildren = false;   // also presses the buttons among its children
    bool propagateToParent = false;

    struct Look {
        Color face;
        Color text;
        Vector2 textOffset;   // also moves the button's children
    };
    Look normal = {{}, Inks::kBark, {}};
    Look pressed = {{127, 127, 127, 255}, {127, 127, 127, 255}, {}};
    Look disabled = {{127, 127, 127, 255}, {127, 127, 127, 255}, {}};
    Vector2 textPadding = {20, 5};   // free pixels: x is left plus right, y is top plus bottom
    Color textOutline = {0, 0, 0, 0};

    // Cuts each picture into nine pieces. The corners keep their size, and the rest is stretched.
    bool ninePieces = false;
    struct Corners {
        float left = 0, right = 0, top = 0, bottom = 0;   // pixels; 0: the size in the picture
    };
    Corners corners[2];   // normal and pressed

    // Without `ninePieces`, the picture is repeated `uvScale` times, and moves by `uvScroll`, a fraction of
    // the picture, every 1/60 second.
    Vector2 uvScale = {1, 1};
    Vector2 uvScroll;

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    const Look& _look() const;
    bool _press();
    void _setPressed(bool pressed);
    void _paintPieces(const WidgetPainter& painter, int slot, Color face) const;

    FittedText mText{false};
    std::vector<LivePtr<Widget>> mLinkedLabels;
    Vector2 mScrolled;
    bool mPressed = false;
};

}
