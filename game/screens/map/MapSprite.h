#pragma once

#include "engine/scene/Sprite.h"
#include "engine/ui/Widget.h"

#include <string>

namespace Fluvo {

// A widget that shows an animated sprite. Its size is only used to skip it while it is off the screen.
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
