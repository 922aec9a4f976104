/*
 * Draws a screen transition in which two coloured halves, with the pieces of a ball at their inner
 * edges, meet in the middle of the screen and part again. start() fetches the pictures, and
 * drawCover() places halves and pieces anew from getCoverage(), so no movement is stored here.
 * makeOrb() hands the class out as a plain ScreenTransition.
 */
#include "game/flow/OrbTransition.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/render/TextureManager.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

// Places and widths are fractions of the screen's width. Places are relative to the point where the halves
// meet.
constexpr struct {
    const char* picture;
    Vector2 place;
    float width;
    bool isUpper;
} kPieces[] = {
    {"ui_orb_arm_bottom_2_left", {-0.15f, 0.03f}, 0.195f, false},
    {"ui_orb_arm_bottom_2_left", {0.15f, 0.03f}, -0.195f, false},
    {"ui_orb_arm_top_2_left", {-0.15f, -0.03f}, 0.195f, true},
    {"ui_orb_arm_top_2_left", {0.15f, -0.03f}, -0.195f, true},
    {"ui_orb_bottom", {0, 0.035f}, 0.14f, false},
    {"ui_orb_top", {0, -0.035f}, 0.14f, true},
    {"ui_orb_icon_secret", {0, 0}, 0.05f, true},
};

class Orb final : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override {
        ScreenTransition::start(parameters, duration);
        readWays({{"in", parameters.getInt("Open") != 1}}, "in", "out");
        for (std::size_t i = 0; i < std::size(kPieces); ++i)
            mPictures[i] = TextureManager::getManager()->getTexture(std::string("/Fluvo/Textures/") +
                                                                    kPieces[i].picture + ".png");
    }

protected:
    void drawCover(SpriteBatch& batch) override {
        const Vector2 screen = screenMetrics().size;
        // Coverage 1 gives 0, so the halves touch. Coverage 0 gives 0.6 of the screen's height,
        // which puts their inner edges a tenth of the height outside the screen.
        const float apart = (1 - getCoverage()) * screen.y * 0.6f;   // distance of each half from the middle
        for (const float side : {-1.f, 1.f})
            batch.drawQuad({.centre = {screen.x / 2, screen.y / 2 + side * (apart + screen.y / 4)},
                            .size = {screen.x, screen.y / 2},
                            .color = mColor});
        for (std::size_t i = 0; i < std::size(kPieces); ++i) {
            const auto& [picture, place, width, isUpper] = kPieces[i];
            const Vector2 size = mPictures[i]->getSize();
            // A negative width reaches drawQuad() as a negative size, so one left picture serves
            // both sides. The height needs the absolute value to stay positive.
            const float high = std::abs(width) * screen.x * size.y / size.x;
            batch.drawQuad(mPictures[i],
                           {.centre = screen / 2 + place * screen.x + Vector2(0, isUpper ? -apart : apart),
                            .size = {width * screen.x, high}});
        }
    }

private:
    // In the order of kPieces. start() must have filled it before drawCover() runs.
    SharedPtr<Texture> mPictures[std::size(kPieces)];
};

}

std::unique_ptr<ScreenTransition> makeOrb(int type) {
    return type == ScreenTransition::kOrb ? std::make_unique<Orb>() : nullptr;
}

}
