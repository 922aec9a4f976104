#pragma once

#include "engine/render/SpriteBatch.h"
#include "engine/ui/WidgetListener.h"
#include "engine/ui/WidgetManager.h"

#include <string>
#include <utility>

namespace Fluvo {

// A layout above all screens. It slides in, and stays until leave() is called.
class HouseSheet final : Tessaro::WidgetListener {
public:
    // Slides in from `hidden`, in pixels from its final place.
    HouseSheet(const std::string& layout, Tessaro::Vector2 hidden);

    Tessaro::WidgetManager& widgets() { return mWidgets; }
    Tessaro::Widget* find(int id) const { return mWidgets.getWidget(id); }
    void write(int label, const char* textKey) const;
    void paint(int widget, const std::string& picture) const;   // a picture in /Fluvo/Textures

    // The last button that was pressed, only once; 0: none.
    int takePressed() { return std::exchange(mPressed, 0); }
    void leave() { mIsLeaving = true; }
    bool isLeaving() const { return mIsLeaving; }
    bool isGone() const { return mIsLeaving && mShare == 0; }
    bool contains(Tessaro::Vector2 place) const;   // whether the card, widget 1, covers this place

    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch, int firstLayer = 0, int lastLayer = -1);

private:
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Tessaro::Widget& widget) override;

    Tessaro::WidgetManager mWidgets{this};
    Tessaro::Vector2 mHidden;
    float mShare = 0;   // 0: hidden, 1: at its final place
    bool mIsLeaving = false;
    int mPressed = 0;
};

}
