#pragma once

#include "engine/render/SpriteBatch.h"
#include "engine/ui/WidgetListener.h"
#include "engine/ui/WidgetManager.h"

#include <string>
#include <utility>

namespace Fluvo {

// A layout above all screens. It slides in from the edge that it is told, and stays until it is asked to go.
class HouseSheet final : Tessaro::WidgetListener {
public:
    HouseSheet(const std::string& layout, Tessaro::Vector2 hidden);   // pixels from its place

    Tessaro::WidgetManager& widgets() { return mWidgets; }
    Tessaro::Widget* find(int id) const { return mWidgets.getWidget(id); }
    void write(int label, const char* textKey) const;
    void paint(int widget, const std::string& picture) const;   // of /Fluvo/Textures

    int takePressed() { return std::exchange(mPressed, 0); }   // the button, once; 0 for none
    void leave() { mIsLeaving = true; }
    bool isLeaving() const { return mIsLeaving; }
    bool isGone() const { return mIsLeaving && mShare == 0; }
    bool contains(Tessaro::Vector2 place) const;   // of its widget 1

    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch, int firstLayer = 0, int lastLayer = -1);

private:
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Tessaro::Widget& widget) override;

    Tessaro::WidgetManager mWidgets{this};
    Tessaro::Vector2 mHidden;
    float mShare = 0;   // of the way in
    bool mIsLeaving = false;
    int mPressed = 0;
};

}
