#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "game/world/FluidShape.h"

#include <span>

namespace Tessaro {
class RenderTexture2D;
class Texture;
}

namespace Fluvo {

using Tessaro::SharedPtr;

class FluidSimulation;

// Draws the fluids of a level, each as one body: first the soft shapes of its particles into a field, before
// the screen is touched, then the screen where the field is strong enough.
class FluidPainter {
public:
    FluidPainter();
    ~FluidPainter();

    // For this frame and what the camera sees.
    void drawFields(const FluidSimulation& fluid, Vector2 cameraCentre, Vector2 cameraSize);

    // All that follows is mostly clear: it tests the depth, but must not write it.

    // The light of the water, over all that is there so far: it also falls on the soil beside it.
    void drawGlow();
    // Drawn before the soil, which hides their edges. A cloud keeps the colour of what runs through it.
    void drawSteam();
    void drawBodies();
    void drawDashes() const;   // they run with the water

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
    void _build(const FluidSimulation& fluid);
    void _buildDashes(const FluidSimulation& fluid);
    void _tellFields() const;
    void _drawFields();
    static const Look kLooks[kFluidTypeCount];

    void _drawBody(int kind);
    void _begin() const;
    void _fill(int kind, Tessaro::Color color, std::span<const Vector2> cover) const;
    void _end() const;
    Vector2 _tileOf(int kind) const;   // its corner in the field

    SharedPtr<Tessaro::RenderTexture2D> mField;
    const SharedPtr<Tessaro::Texture>& _blobOf(int kind) const { return kind == kSteam ? mPuff : mBlob; }

    SharedPtr<Tessaro::Texture> mBlob, mPuff;
    Body mBodies[kFluidTypeCount];
    std::vector<DashVertex> mDashes;
    SharedPtr<Tessaro::Texture> mDash;
    AABB mView;
    bool mAreFieldsDrawn = false;   // as they were built last
    Vector2 mTile;                  // of the field, in pixels
};

}
