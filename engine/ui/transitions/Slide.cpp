/*
 * Moves a quad of the view's size across the view, with an optional picture at both ends. start()
 * reads the direction and the picture, and drawCover() works out the position anew from the
 * coverage and the phase.
 */
#include "engine/core/ScreenMetrics.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenTransition.h"
#include "engine/ui/transitions/TransitionKinds.h"

namespace Tessaro {

namespace {

// A sheet slides over the view, and out at the other side.
// Parameters: slideDirection, slideIn, slideOut, slideMaskTexture (picture along both ends of the sheet),
// slideMaskSize (size of that picture, in pixels).
class Slide : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override {
        ScreenTransition::start(parameters, duration);
        readWays(parameters, "slideIn", "slideOut");
        // Normalized, so that the length of the parameter doesn't change the distance.
        mDirection = parameters.getVector2("slideDirection", {-1, 0}).normalized();
        if (parameters.keyExists("slideMaskTexture"))
            mEdge = TextureManager::getManager()->getTexture(parameters.getString("slideMaskTexture"));
        mEdgeSize = parameters.getVector2("slideMaskSize", mEdge ? mEdge->getSize() : Vector2());
    }

protected:
    void drawCover(SpriteBatch& batch) override {
        Vector2 size = screenMetrics().size;
        float away = 1 - getCoverage();
        // With direction (-1, 0) and a view 800 wide, the sheet comes from 800 on the right, is
        // 200 away at half coverage, and later leaves to the left. The square slows it down near
        // the middle.
        Vector2 offset = mDirection * size * (isUncovering() ? away * away : -away * away);
        batch.drawQuad({.centre = size / 2 + offset, .size = size, .color = mColor});
        if (!mEdge)
            return;
        // Half of both sizes, so that picture and sheet touch: 450 for a sheet of 800 and a
        // picture of 100.
        Vector2 reach = (size + mEdgeSize) / 2 * mDirection;
        for (Vector2 side : {reach, -reach})
            batch.drawQuad(mEdge, {.centre = size / 2 + offset + side, .size = mEdgeSize, .color = mColor});
    }

private:
    Vector2 mDirection;
    SharedPtr<Texture> mEdge;
    Vector2 mEdgeSize;
};

}

std::unique_ptr<ScreenTransition> makeSlide() { return std::make_unique<Slide>(); }

}
