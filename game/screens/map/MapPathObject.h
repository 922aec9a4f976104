#pragma once

#include "engine/ui/Widget.h"
#include "game/objects/PipeCourse.h"

namespace Fluvo {

using Tessaro::SharedPtr;

// The path of the water between two levels: a bed or a pipe. The path is dry until the next level opens. Then
// water runs along it.
class MapPathObject : public Tessaro::Widget {
public:
    // Seconds that new water needs to reach the next level or location.
    static constexpr float kSecondsToLevel = 1.05f, kSecondsToPlace = 1.2f;

    explicit MapPathObject(int id);   // with the values of /Fluvo/Objects/water_path.hs
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    void loadProperties(const Tessaro::PropertyList& properties);
    void setWidth(float width);   // of the bed, in pixels

    // In pixels of the map, from its upper left corner: a chain of Bezier curves, or the corners of a pipe.
    void setPathPoints(const Line& points);
    const Line& getPathPoints() const { return mPoints; }
    bool isSmooth() const { return mCourse.isSmooth; }
    bool isOnWater(Vector2 place) const;   // also true on the dry part of the path

    void flood() { mReach = mLength; }   // fills the path at once
    void startFlow(float seconds);       // the water needs this time to reach the end
    bool isDry() const { return mReach <= 0; }

    bool update(Tessaro::WidgetUpdateRecord& record, float dt) override;

protected:
    void paint(const Tessaro::WidgetPainter& painter) const override;

private:
    // One of the layers, from the glow in the soil up to the sparks on the water.
    struct Layer {
        SharedPtr<Tessaro::Texture> texture;
        Band band;
        Vector2 shift;         // down, since the water is low in its bed
        float pictureLength;   // pixels of the path that one picture covers
        float speed = 0;       // pictures per second
        float flowed = 0;
    };
    void _build();
    void _paintLayer(const Tessaro::WidgetPainter& painter, const Layer& layer, int depth) const;
    void _paintPipe(const Tessaro::WidgetPainter& painter) const;

    PipeCourse mCourse;
    Line mPoints;
    Line mLine;         // relative to the widget's centre
    Polygon mOutline;   // in pixels of the map
    std::vector<Layer> mLayers;
    float mLength = 0;
    float mReach = 0;   // pixels of the path that have water
    float mFlow = 0;    // pixels per second, while it is running
};

}
