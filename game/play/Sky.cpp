#include "game/play/Sky.h"

#include "engine/core/PropertyList.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/play/LevelCamera.h"

namespace Fluvo {

void Sky::load() {
    mPicture = Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/obj_endcap.webp");
}

void Sky::levelBuilt(const Tessaro::PropertyList& level) {
    mHasTop = level.getInt("ShowTopEdge", 0) == 1;
    mHasBottom = level.getInt("ShowBottomEdge", 1) == 1;
}

void Sky::draw(Tessaro::SpriteBatch& batch, const LevelCamera& camera) const {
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
}

}
