#pragma once

#include "engine/ui/Inks.h"
#include "engine/ui/Sides.h"
#include "engine/ui/Widget.h"

namespace Tessaro {

// A line of text that moves across a picture (slot 0), and then comes in again on the other side.
class Widget_MovingTextBox : public Widget {
public:
    enum Direction { kLeft = 0, kRight = 1, kUp = 2, kDown = 3 };

    Widget_MovingTextBox(int id, Vector2 position, Vector2 size);
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setText(const std::string& text);   // the text starts again at the edge
    const std::string& getText() const { return mText; }

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    void readLayout(const LayoutElement& element) override;

    Direction direction = kLeft;
    float speed = 60;   // pixels per second
    float textScale = 1;
    Color textColor = Inks::kBark;
    Color textureColor;
    Sides padding;   // space around the text, as fractions of the size

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    std::string mText;
    float mWay = 0;   // pixels that the text has moved since setText()
};

}
