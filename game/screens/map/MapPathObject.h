#pragma once

#include "engine/ui/Widget.h"
#include "game/objects/Ribbon.h"

namespace Fluvo {

using Tessaro::SharedPtr;

// The water between two levels, in the bed that it has washed out. It is dry until the way there is open, and
// then the water runs along.
class MapPathObject : public Tessaro::Widget {
public:
    MapPathObject(int id, const std::vector<Vector2>& points, float width);   // a chain of Bezier curves
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void flood() { mReach = mLength; }   // it has been there for long
    void startFlow(float seconds);       // from the beginning to the end
    bool isDry() const { return mReach <= 0; }

    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    // What lies one above the other, from the glow in the soil to the sparks on the water.
    struct Band {
        SharedPtr<Tessaro::Texture> texture;
        Ribbon ribbon;
        Vector2 shift;         // water lies low in its bed
        float pictureLength;   // pixels of the way that one picture covers
        float speed = 0;       // pictures a second
        float flowed = 0;
    };
    void _paintBand(const Tessaro::WidgetPainter& painter, const Band& band, int layer) const;

    std::vector<Band> mBands;
    float mLength = 0;
    float mReach = 0;   // how far the water has come
    float mFlow = 0;    // pixels a second, while it runs there
};

}
