/*
 * Builds a level and draws it once into a frame buffer of its own instead of onto the screen. The
 * work is split over two calls: the first creates the world and returns false, the second draws
 * it, destroys it and returns true. A caller repeats the call until it gets true.
 */
#include "game/play/LevelRehearsal.h"

#include "engine/core/PropertyList.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/SpriteBatch.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/levels/LevelInfo.h"
#include "game/ground/Ground.h"
#include "game/play/LevelCamera.h"
#include "game/play/Sky.h"
#include "game/world/World.h"
#include "game/world/loading/LevelStart.h"
#include "host/FrameBuffer.h"

#include <memory>

namespace Fluvo {

namespace {

// Draws the world, with some of each fluid.
void draw(World& world) {
    const Vector2 middle = world.getBounds().centre();
    // One particle of each type is enough to have all fluids drawn.
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        world.fluid().addParticle(FluidType(kind), middle);
    world.fluid().frameUpdate();
    world.setCamera(middle, world.getBounds().size());
    LevelCamera camera;
    // The empty list keeps the camera's default height, but fits the width to the screen. fit()
    // then needs that size.
    camera.load({});
    camera.fit(world.getBounds());
    Sky sky;
    sky.load(false);
    sky.levelBuilt(world.getProperties());
    world.setGroundEdge(sky.getEdge(camera));

    const Vector2 screen = Tessaro::screenMetrics().size;
    const Host::FrameBuffer picture(int(screen.x), int(screen.y));
    Tessaro::GraphicsGL::bindFramebuffer(picture.name());
    Tessaro::GraphicsGL::setViewport(0, 0, picture.width(), picture.height());
    camera.camera().applyProjection();
    Tessaro::SpriteBatch batch;
    batch.start();
    sky.draw(batch, camera, world.ground().soil);
    world.draw(batch);
    // The batch must be flushed while the frame buffer still exists and is bound.
    batch.flush();
}

}

bool rehearseLevel() {
    static std::unique_ptr<World> sWorld;
    // Moving the pointer out empties the static one, so the world is freed at the end of this
    // block, and a further call would start again with building.
    if (const std::unique_ptr<World> world = std::move(sWorld)) {
        draw(*world);
        return true;
    }
    const auto levels = GameSettings::getLevelsOfLocation("location1");
    if (levels.empty())
        return true;
    sWorld = std::make_unique<World>(LevelStart::of(LevelDescription::of({.id = levels.front().id})));
    return false;
}

}
