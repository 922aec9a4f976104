/*
 * Draws a single quad over the whole view, with an opacity that follows the coverage. The base
 * class does the timing, so nothing is stored here between frames.
 */
#include "engine/core/ScreenMetrics.h"
#include "engine/ui/ScreenTransition.h"
#include "engine/ui/transitions/TransitionKinds.h"

namespace Tessaro {

namespace {

// A colour fades in over the view, and out again.
// Parameters: fadeIn, fadeOut.
class Fade : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override {
        ScreenTransition::start(parameters, duration);
        readWays(parameters, "fadeIn", "fadeOut");
    }

protected:
    void drawCover(SpriteBatch& batch) override {
        Vector2 size = screenMetrics().size;
        // Quads are placed by their centre, hence half the size.
        batch.drawQuad({.centre = size / 2, .size = size, .color = faded(mColor, getCoverage())});
    }
};

}

std::unique_ptr<ScreenTransition> makeFade() { return std::make_unique<Fade>(); }

}
