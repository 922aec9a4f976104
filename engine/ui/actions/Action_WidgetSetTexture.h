#pragma once

#include "engine/ui/actions/WidgetTween.h"

#include <utility>

namespace Tessaro {

class Texture;

// Sets one or both pictures of a widget. Null: that picture stays as it is.
class Action_WidgetSetTexture : public WidgetTween {
public:
    Action_WidgetSetTexture(Widget& widget, SharedPtr<Texture> texture, SharedPtr<Texture> hilightTexture)
        : WidgetTween(widget, 0), mTextures{std::move(texture), std::move(hilightTexture)} {}

protected:
    void apply(Widget& widget, float) override {
        for (int slot = 0; slot < 2; slot++)
            if (mTextures[slot])
                widget.setTexture(slot, mTextures[slot]);
    }

private:
    SharedPtr<Texture> mTextures[2];
};

}
