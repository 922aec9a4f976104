#pragma once

#include "engine/ui/FittedText.h"
#include "engine/ui/Inks.h"
#include "engine/ui/Sides.h"
#include "engine/ui/Widget.h"

namespace Tessaro {

// Words, a picture (slot 0), or words on a picture. Words that don't fit between the paddings wrap and
// shrink.
class Widget_Label : public Widget {
public:
    enum Side { kStart = 0, kMiddle = 1, kEnd = 2 };   // left or top; right or bottom

    Widget_Label(int id, Vector2 position, Vector2 size);
    Widget_Label(int id, Vector2 position, Vector2 size, SharedPtr<Texture> background,
                 const std::string& text = {}, const std::string& font = {});
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void setText(const std::string& text) { mText.setText(text); }
    const std::string& getText() const { return mText.getText(); }
    void setTextScale(float scale) { mText.setScale(scale); }   // the largest that the words may have
    float getTextScale() const;                                 // the one they have
    Vector2 getTextSize() const;                                // that the words cover, broken into lines

    void loadFont() override { mText.refit(); }
    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    void readLayout(const LayoutElement& element) override;

    Color textColor = Inks::kBark;
    Color textureColor;
    Side horizontal = kMiddle;
    Side vertical = kMiddle;
    Sides padding;   // what its words keep clear

    // The picture is repeated across the label, and moves by this part of itself in a sixtieth of a second.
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
