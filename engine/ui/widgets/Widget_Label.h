#pragma once

#include "engine/ui/FittedText.h"
#include "engine/ui/Inks.h"
#include "engine/ui/Sides.h"
#include "engine/ui/Widget.h"

namespace Tessaro {

// A text, a picture (slot 0), or a text on a picture. A text that doesn't fit between the paddings wraps and
// shrinks.
class Widget_Label : public Widget {
public:
    enum Side { kStart = 0, kMiddle = 1, kEnd = 2 };   // kStart: left or top; kEnd: right or bottom

    Widget_Label(int id, Vector2 position, Vector2 size);
    Widget_Label(int id, Vector2 position, Vector2 size, SharedPtr<Texture> background,
                 const std::string& text = {}, const std::string& font = {});
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setText(const std::string& text) { mText.setText(text); }
    const std::string& getText() const { return mText.getText(); }
    void setTextScale(float scale) { mText.setScale(scale); }   // the largest scale that is allowed
    float getTextScale() const;                                 // the scale that fits
    Vector2 getTextSize() const;                                // size of the text, broken into lines

    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    void readLayout(const LayoutElement& element) override;

    Color textColor = Inks::kBark;
    Color textureColor;
    Side horizontal = kMiddle;
    Side vertical = kMiddle;
    Sides padding;   // space around the text

    // The picture is repeated `tiles` times, and moved by `tileOffset`, a fraction of the picture.
    // setTileAnimation() adds `step` to the offset every 1/60 second.
    Vector2 tiles = {1, 1};
    Vector2 tileOffset;
    void setTileAnimation(Vector2 step) { mTileAnimation = step; }

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    Vector2 _textBox() const;

    FittedText mText{true};
    Vector2 mTileAnimation;
};

}
