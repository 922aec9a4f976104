#pragma once

#include "engine/ui/Widget.h"
#include "game/objects/PipeCourse.h"

namespace Fluvo {

using Tessaro::SharedPtr;

// The water between two levels, in the bed that it has washed out, or in a pipe. It is dry until the way
// there is open, and then the water runs along.
class MapPathObject : public Tessaro::Widget {
public:
    static constexpr float kSecondsToLevel = 1.05f, kSecondsToPlace = 1.2f;   // that new water runs

    explicit MapPathObject(int id);   // as /Fluvo/Objects/water_path.hs says
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void loadProperties(const Tessaro::PropertyList& properties);
    void setWidth(float width);   // of the bed, in pixels

    // Pixels of the map, from the upper left corner: a chain of Bezier curves, or the corners of a pipe.
    void setPathPoints(const Line& points);
    const Line& getPathPoints() const { return mPoints; }
    bool isSmooth() const { return mCourse.isSmooth; }
    bool isOnWater(Vector2 place) const;   // or on its bed

    void flood() { mReach = mLength; }   // it has been there for long
    void startFlow(float seconds);       // from the beginning to the end
    bool isDry() const { return mReach <= 0; }

    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    // What lies one above the other, from the glow in the soil to the sparks on the water.
    struct Layer {
        SharedPtr<Tessaro::Texture> texture;
        Band band;
        Vector2 shift;         // water lies low in its bed
        float pictureLength;   // pixels of the way that one picture covers
        float speed = 0;       // pictures a second
        float flowed = 0;
    };
    void _build();
    void _paintLayer(const Tessaro::WidgetPainter& painter, const Layer& layer, int depth) const;
    void _paintPipe(const Tessaro::WidgetPainter& painter) const;

    PipeCourse mCourse;
    Line mPoints;
    Line mLine;         // from its middle
    Polygon mOutline;   // of the map
    std::vector<Layer> mLayers;
    float mLength = 0;
    float mReach = 0;   // how far the water has come
    float mFlow = 0;    // pixels a second, while it runs there
};

}
