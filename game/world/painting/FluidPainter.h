#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "game/world/painting/FluidShape.h"

#include <span>

namespace Tessaro {
class RenderTexture2D;
class Texture;
}

namespace Fluvo {

using Tessaro::SharedPtr;

class FluidSimulation;

// Draws the fluids of a level, each as one body. First it draws soft shapes of all particles into a texture,
// the field. Then it draws to the screen where the field is strong enough.
class FluidPainter {
public:
    FluidPainter();
    ~FluidPainter();

    // Draws the field for this frame and this view. Call it before anything is drawn to the screen.
    void drawFields(const FluidSimulation& fluid, Vector2 cameraCentre, Vector2 cameraSize);

    // Switch off writing to the depth buffer for the following functions, because they draw mostly
    // transparent pictures.

    // Draws the light of the water over everything so far, also on the soil beside the water.
    void drawGlow();
    // Call these before SoilPainter::drawLines(), which hides their edges. Draw the steam first, so that
    // other fluids in front of it keep their colour.
    void drawSteam();
    void drawBodies();
    void drawDashes() const;   // streaks that run with the water

private:
    struct Look;
    struct Body {
        FluidShape shape;
        SharedPtr<Tessaro::Texture> texture;
    };
    struct DashVertex {
        Vector2 position;
        Vector2 texture;
        Tessaro::Color color;
    };
    static const Look kLooks[kFluidTypeCount];

    void _build(const FluidSimulation& fluid);
    void _buildDashes(const FluidSimulation& fluid);
    void _tellFields() const;
    void _drawFields();
    void _drawBody(int kind);
    void _begin() const;
    void _fill(int kind, Tessaro::Color color, std::span<const Vector2> cover) const;
    void _end() const;
    Vector2 _tileOf(int kind) const;   // corner of the kind's tile in the field
    const SharedPtr<Tessaro::Texture>& _blobOf(int kind) const { return kind == kSteam ? mPuff : mBlob; }

    SharedPtr<Tessaro::RenderTexture2D> mField;
    SharedPtr<Tessaro::Texture> mBlob, mPuff;
    Body mBodies[kFluidTypeCount];
    std::vector<DashVertex> mDashes;
    SharedPtr<Tessaro::Texture> mDash;
    AABB mView;
    bool mAreFieldsDrawn = false;   // whether the field was drawn since the last build
    Vector2 mTile;                  // size of a tile in the field, in pixels
};

}
