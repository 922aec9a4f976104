#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenTransition.h"
#include "engine/ui/transitions/TransitionKinds.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

namespace {

// A hole in the middle of the view turns and closes, then opens again.
// Parameters: irisBladeCount (number of the hole's corners), irisMaxAngle (degrees by which it turns),
// irisTextureName (picture around the hole), irisIn, irisOut.
class Iris : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override {
        ScreenTransition::start(parameters, duration);
        readWays(parameters, "irisIn", "irisOut");
        mBlades = std::clamp(parameters.getInt("irisBladeCount", 48), 3, kMostBlades);
        mMaxAngle = parameters.getFloat("irisMaxAngle") * kDegree;
        if (parameters.keyExists("irisTextureName"))
            mTexture = TextureManager::getManager()->getTexture(parameters.getString("irisTextureName"));
    }

protected:
    void drawCover(SpriteBatch& batch) override {
        Vector2 centre = screenMetrics().size / 2;
        // When fully open, the hole must contain the corners of the view.
        float reach = centre.length() / std::cos(kTurn / 2 / mBlades);
        float open = 1 - getCoverage();
        SpriteBatch::Vertex ring[2 * (kMostBlades + 1)];
        for (int i = 0; i <= mBlades; i++) {
            float angle = kTurn * i / mBlades + mMaxAngle * open;
            Vector2 ray(std::cos(angle), std::sin(angle));
            float share = float(i) / mBlades;
            ring[2 * i] = {centre + ray * reach * open, {share, 1}, mColor};
            ring[2 * i + 1] = {centre + ray * reach * 1.5f, {share, 0}, mColor};
        }
        batch.drawStrip(mTexture, ring, 2 * (mBlades + 1));
    }

private:
    static constexpr int kMostBlades = 64;
    static constexpr float kTurn = 2 * kPi;
    int mBlades = 0;
    float mMaxAngle = 0;
    SharedPtr<Texture> mTexture;
};

}

std::unique_ptr<ScreenTransition> makeIris() { return std::make_unique<Iris>(); }

}
