#include "game/play/Sky.h"

#include "engine/core/PropertyList.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/Soil.h"
#include "game/play/LevelCamera.h"

#include <algorithm>
#include <string>

namespace Fluvo {

namespace {

// Finds runs of cells in the soil's top row whose material is in `what`. Calls `draw` with the left and the
// right end of each run.
template <class F> void forEachEnd(const Soil& soil, MaterialSet what, F&& draw) {
    const Grid& grid = soil.grid();
    const float cell = grid.absoluteCellSize().x;
    for (int first = 0, end; first < grid.columns(); first = end + 1) {
        for (end = first; end < grid.columns() && has(what, soil.at({end, 0})); ++end) {
        }
        if (end > first)
            draw(grid.origin().x + float(first) * cell, grid.origin().x + float(end) * cell);
    }
}

// A shaft or a rock that continues upwards into the edge of the ground, in world units.
struct End {
    float left, right;
    // Where its sides begin, above the ground. Below that, the soil's outline is in front of them.
    float leftFrom = 0, rightFrom = 0;
};

// `rows`: its height in pixels. The sides of the picture keep their width.
void drawEnd(Tessaro::SpriteBatch& batch, const GroundEdge& edge,
             const Tessaro::SharedPtr<Tessaro::Texture>& picture, const End& end, float rows) {
    constexpr float kSide = 30;   // pixels
    const float pixel = edge.pixel(), share = kSide / picture->getSize().x, rim = GroundEdge::kRim * pixel;
    const float left = end.left - rim, right = end.right + rim;
    const float side = std::min(kSide * pixel, (right - left) / 2);
    const auto draw = [&](float from, float to, float bottom, float u, float uWidth) {
        const float height = rows * pixel - bottom;
        batch.drawQuad(picture, {.centre = {(from + to) / 2, edge.level.max.y + bottom + height / 2},
                                 .size = {to - from, -height},
                                 .part = {{u, 0}, {uWidth, 1}}});
    };
    draw(end.left, end.right, 0, 0.5f, 0);
    draw(left, left + side, end.leftFrom, 0, share);
    draw(right - side, right, end.rightFrom, 1 - share, share);
}

}

void Sky::load(bool isNight) {
    auto* textures = Tessaro::TextureManager::getManager();
    mPicture = textures->getTexture(isNight ? "/Fluvo/Textures/obj_endcap_night.webp"
                                            : "/Fluvo/Textures/obj_endcap.webp");
    mHole = textures->getTexture("/Fluvo/Textures/level_hole.webp");
    mRock = textures->getTexture("/Fluvo/Textures/level_rock.webp");
    mLamp = isNight ? textures->getTexture("/Fluvo/Textures/level_lamp.webp") : nullptr;
}

void Sky::levelBuilt(const Tessaro::PropertyList& level) {
    mHasTop = level.getInt("ShowTopEdge", 0) == 1;
    mHasBottom = level.getInt("ShowBottomEdge", 1) == 1;
    // Height of the hook above the soil, as a fraction of the lamp's height.
    constexpr float kUnderMoss = 0.07f, kUnderOthers = 0.26f;
    mHook = kUnderMoss;
    if (std::string own = level.getString("EdgeTexture"); !own.empty()) {
        mHook = kUnderOthers;
        if (mLamp)
            own.insert(std::min(own.rfind('.'), own.size()), "_night");
        mPicture = Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/" + own);
    }
}

GroundEdge Sky::getEdge(const LevelCamera& camera) const {
    return {mPicture, camera.getLevel(), camera.getFullSize().x};
}

void Sky::draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const {
    const GroundEdge edge = getEdge(camera);
    const float highest = camera.getView().max.y;
    if (highest <= edge.level.max.y) {
        if (mHasBottom && camera.getView().min.y < edge.level.min.y)
            edge.drawBelow(batch);
        return;
    }
    if (!mHasTop)
        return;
    edge.drawGround(batch);
    forEachEnd(soil, kRocks, [&](float left, float right) {
        drawEnd(batch, edge, mRock, {left, right}, mRock->getSize().y);
    });
    edge.draw(batch);
    const float top = edge.level.max.y + GroundEdge::kRows * edge.pixel();
    // If the level is low, the top row of the picture is continued upwards.
    if (const float height = highest - top; height > 0)
        batch.drawQuad(mPicture, {.centre = {edge.level.centre().x, top + height / 2},
                                  .size = {edge.width, height},
                                  .part = {{0.5f, 0.014f}, {0, 0}}});
    forEachEnd(soil, kOpenGround, [&](float left, float right) {
        const float cell = soil.grid().absoluteCellSize().x, row = edge.level.max.y - cell / 2;
        const auto sideFrom = [&](float x) {
            return soil.materialAt({x, row}) == kDirt ? GroundEdge::kJoint : 0;
        };
        drawEnd(batch, edge, mHole, {left, right, sideFrom(left - cell / 2), sideFrom(right + cell / 2)},
                GroundEdge::kAirRows - 4);   // drawAir() hides its end
        const float rim = GroundEdge::kRim * edge.pixel();
        edge.drawAir(batch, left - rim, right + rim);
    });
}

void Sky::drawLamps(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const {
    constexpr float kPlaces[] = {0.36f, 0.78f};   // fractions of the width
    constexpr float kWidest = 3 * Tessaro::kDegree, kPace = 1.4f;
    const AABB& level = camera.getLevel();
    if (!mLamp || !mHasTop || camera.getView().max.y <= level.max.y)
        return;
    const Vector2 size = mLamp->getSize() * (camera.getFullSize().x / mPicture->getSize().x);
    for (const float place : kPlaces) {
        if (has(kOpenGround, soil.at({int(place * float(soil.grid().columns())), 0})))
            continue;
        const float angle = kWidest * Tessaro::sine(kPace * mTime + 9 * place);
        const Vector2 hook = {level.min.x + place * level.size().x, level.max.y + mHook * size.y};
        const Vector2 down = Vector2(Tessaro::sine(angle), -Tessaro::cosine(angle)) * (size.y / 2);
        batch.drawQuad(mLamp, {.centre = hook + down, .size = {size.x, -size.y}, .angle = angle});
    }
}

}
