#pragma once

#include "engine/scene/Sprite.h"
#include "engine/ui/Widget.h"

#include <string>

namespace Fluvo {

// A flip-book as a widget. Its size only serves to find out whether it is in view.
class MapSprite : public Tessaro::Widget {
public:
    MapSprite(int id, Tessaro::Vector2 position, const std::string& file, const std::string& animation);
    std::unique_ptr<Widget> clone(int id) const override;

    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    const std::string mFile, mAnimation;
    mutable Tessaro::Sprite mSprite;   // moved to the widget's place each time it is drawn
};

}
