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
    constexpr float kUnderMoss = 0.07f, kUnderOthers = 0.26f;   // of a lamp's height, above the soil's end
    mHook = kUnderMoss;
    if (std::string own = level.getString("EdgeTexture"); !own.empty()) {
        mHook = kUnderOthers;
        if (mLamp)
            own.insert(std::min(own.rfind('.'), own.size()), "_night");
        mPicture = Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/" + own);
    }
}

void Sky::draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera, const Soil& soil) const {
    const AABB& level = camera.getLevel();
    const float highest = camera.getView().max.y;
    const Vector2 size = mPicture->getSize() * (camera.getFullSize().x / mPicture->getSize().x);
    if (highest <= level.max.y) {
        if (mHasBottom && camera.getView().min.y < level.min.y)
            batch.drawQuad(mPicture, {.centre = {level.centre().x, level.min.y - size.y / 2},
                                      .size = {size.x, -size.y}});
        return;
    }
    if (!mHasTop)
        return;
    batch.drawQuad(mPicture,
                   {.centre = {level.centre().x, level.max.y + size.y / 2}, .size = {size.x, -size.y}});
    // Over a low level its topmost line goes on.
    if (const float bottom = level.max.y + size.y, height = highest - bottom; height > 0)
        batch.drawQuad(mPicture, {.centre = {level.centre().x, bottom + height / 2},
                                  .size = {size.x, height},
                                  .part = {{0.5f, 0.02f}, {0, 0}}});
    const float pixel = size.x / mPicture->getSize().x;
    _drawEnds(batch, soil, kOpenGround, mHole, pixel);
    _drawEnds(batch, soil, kRocks, mRock, pixel);
}

// What is dug up to the soil's end goes on a little, under what lies on top, and so does rock.
void Sky::_drawEnds(Tessaro::SpriteBatch& batch, const Soil& soil, MaterialSet what,
                    const Tessaro::SharedPtr<Tessaro::Texture>& picture, float pixel) const {
    constexpr float kRim = 4, kRound = 30;   // pixels of the picture: its line reaches out, its sides bend
    const Grid& grid = soil.grid();
    const float height = picture->getSize().y * pixel, round = kRound / picture->getSize().x;
    const auto goesOn = [&](int column) {
        return column < grid.columns() && has(what, soil.at({column, 0}));
    };
    for (int first = 0, end; first < grid.columns(); first = end + 1) {
        for (end = first; goesOn(end); ++end) {
        }
        if (end == first)
            continue;
        const float cell = grid.absoluteCellSize().x;
        const float left = grid.origin().x + float(first) * cell - kRim * pixel;
        const float width = float(end - first) * cell + 2 * kRim * pixel;
        const float side = std::min(kRound * pixel, width / 2);
        const auto draw = [&](float from, float to, float u, float uWidth) {
            batch.drawQuad(picture, {.centre = {left + (from + to) / 2, grid.origin().y + height / 2},
                                     .size = {to - from, -height},
                                     .part = {{u, 0}, {uWidth, 1}}});
        };
        draw(0, side, 0, round);
        draw(side, width - side, 0.5f, 0);
        draw(width - side, width, 1 - round, round);
    }
}

void Sky::drawLamps(Tessaro::SpriteBatch& batch, const LevelCamera& camera) const {
    constexpr float kPlaces[] = {0.36f, 0.78f};   // shares of the width
    constexpr float kWidest = 3 * Tessaro::kDegree, kPace = 1.4f;
    const AABB& level = camera.getLevel();
    if (!mLamp || !mHasTop || camera.getView().max.y <= level.max.y)
        return;
    const Vector2 size = mLamp->getSize() * (camera.getFullSize().x / mPicture->getSize().x);
    for (const float place : kPlaces) {
        const float angle = kWidest * Tessaro::sine(kPace * mTime + 9 * place);
        const Vector2 hook = {level.min.x + place * level.size().x, level.max.y + mHook * size.y};
        const Vector2 down = Vector2(Tessaro::sine(angle), -Tessaro::cosine(angle)) * (size.y / 2);
        batch.drawQuad(mLamp, {.centre = hook + down, .size = {size.x, -size.y}, .angle = angle});
    }
}

}
