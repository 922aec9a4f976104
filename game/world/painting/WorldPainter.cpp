#include "game/world/painting/WorldPainter.h"

#include "engine/render/FrameTrace.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/world/LevelParts.h"
#include "game/world/painting/SoilGrowthPainter.h"

#include <algorithm>

namespace Fluvo {

namespace {

// Positions on the z axis; lower is further back. Things at the same position are drawn from back to front.
constexpr float kBeforeSoil = -0.9f;   // only the shape of the friend's room
constexpr float kBehindRoom = -0.95f;
constexpr float kSoilDepth = -1;
constexpr float kBehindSoil = -2;

constexpr Tessaro::Color kHollow = {0x4a, 0x35, 0x47};   // colour of dug channels

// While a Depth exists, everything is drawn at its `depth` on the z axis.
class Depth {
public:
    explicit Depth(float depth) {
        glPushMatrix();
        glTranslatef(0, 0, depth);
    }
    ~Depth() { glPopMatrix(); }
};

template <class F> void drawBatch(Tessaro::SpriteBatch& batch, F&& draw) {
    batch.start(Tessaro::BatchMode::LayersInOrder);
    draw();
    batch.flush();
}

bool mayHaveDrillerRock(const LevelParts& level) {
    const Ground& ground = level.ground;
    return level.start.isInEditor || ground.rules.petrified == kDrillerRock ||
           std::ranges::count(ground.soil.cells(), kDrillerRock) > 0;
}

}

WorldPainter::WorldPainter(const LevelParts& level, const SoilGrowthPainter& growth)
    : mLevel(level), mGrowth(growth), mSoil(level.ground.field.play.size().x + level.cellSize()),
      mTrinkets(level.ground, level.objects, level.start.character), mBubbles(level.ground.field.simulation) {
    static const char* const kNames[kCharacterCount] = {"Gubbo", "Grumbo", "Ferra"};
    const std::string rock = std::string("PFD2_Pattern_") + kNames[level.start.character] + "_Rock.webp";
    const auto load = [](const std::string& name) {
        return Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
    };
    mSoil.setPattern(kDirt, load("level_dirt.webp"));
    mSoil.setPattern(kRock, load(rock));
    if (mayHaveDrillerRock(level))   // few levels have it, and the picture is large
        mSoil.setPattern(kDrillerRock, load("PFD2_Driller_Rock.webp"));
    if (const std::string cap = level.file.properties.getString("RockTexture"); !cap.empty())
        mSoil.setCap(load(cap));
}

void WorldPainter::update(float dt) {
    mBubbles.update(mLevel.ground.fluid, dt);
    mTemperature.update(mLevel.ground.fluid, dt);
    if (const LevelFriend* resident = mLevel.resident.get())
        mShower.update(mLevel.ground.fluid, *resident, dt);
}

void WorldPainter::draw(Tessaro::SpriteBatch& batch, int layers) {
    const bool wasOpen = batch.getMode() != Tessaro::BatchMode::Closed;
    if (wasOpen)
        batch.flush();
    _drawAll(batch, layers);
    if (wasOpen)
        batch.start();
}

void WorldPainter::_drawAll(Tessaro::SpriteBatch& batch, int layers) {
    const AABB view = mLevel.camera;
    mSoil.update(mLevel.ground.soil);
    if (layers & kFluids)
        mFluids.drawFields(mLevel.ground.fluid, view.centre(), view.size());
    Tessaro::useWorldProjection(view.centre(), view.size());
    if (!Tessaro::FrameTrace::isOnlyCompared())
        Tessaro::FrameTrace::clearDepth();
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    if (layers & kSoil) {
        Depth depth(kSoilDepth);
        mSoil.drawBodies([&] { drawBatch(batch, [&] { mTrinkets.draw(batch); }); });
    }
    glDepthMask(GL_FALSE);
    {
        Depth depth(kBehindSoil);
        _drawBehind(batch, layers);
    }
    glDepthMask(GL_TRUE);
    if (layers & kFriendsRoom)
        _keepRoomClear(batch);
    if (layers & kFluids) {
        _keepSkyClear(batch);
        glDepthMask(GL_FALSE);
        Depth depth(kBehindSoil);
        _drawFluids(batch);
    }
    if (layers & kObjects) {
        glDepthMask(GL_FALSE);
        Depth depth(kBehindSoil);
        _drawGates(batch);
    }
    glDepthMask(GL_TRUE);
    if (layers & kSoil) {
        Depth depth(kSoilDepth);
        mSoil.drawLines();
    }
    glDisable(GL_DEPTH_TEST);
    _drawInFront(batch, layers);
}

void WorldPainter::_drawBehind(Tessaro::SpriteBatch& batch, int layers) {
    const LevelFriend* resident = layers & kFriendsRoom ? mLevel.resident.get() : nullptr;
    constexpr Vector2 kShakeMargin = {4, 4};   // when the level shakes, a little more is visible
    drawBatch(batch, [&] {
        if (layers & kBackground)
            batch.drawQuad(
                {.centre = mLevel.ground.field.play.centre() - Vector2(0, kShakeMargin.y / 2),
                 .size = mLevel.ground.field.play.size() + Vector2(2 * kShakeMargin.x, kShakeMargin.y),
                 .color = kHollow,
                 .layer = 0});
    });
    if (layers & kObjects)
        drawBatch(batch, [&] {
            for (const auto& object : mLevel.objects.all())
                object->drawWind(batch);
        });
    // The room covers the soil around it, which has a coarse edge.
    if (resident) {
        glDisable(GL_DEPTH_TEST);
        drawBatch(batch, [&] {
            resident->drawRoom(batch);
            mShower.drawBehind(batch);
        });
        drawBatch(batch, [&] { resident->drawActor(batch); });
        drawBatch(batch, [&] { mShower.drawInFront(batch); });
        glEnable(GL_DEPTH_TEST);
    }
    for (int layer = 0; layer < ObjectSprites::kLayers && (layers & kObjects); ++layer)
        drawBatch(batch, [&] {
            for (const auto& object : mLevel.objects.all())
                if (!object->isGate() && object->getType() != ObjectType::Balloon)
                    object->draw(batch, layer);
        });
}

// Gates are behind the soil, but in front of the fluid that they hold, so that they stay visible.
void WorldPainter::_drawGates(Tessaro::SpriteBatch& batch) {
    for (int layer = 0; layer < ObjectSprites::kLayers; ++layer)
        drawBatch(batch, [&] {
            for (const auto& object : mLevel.objects.all())
                if (object->isGate())
                    object->draw(batch, layer);
        });
}

// Prevents fluids and the soil's lines from being drawn over the room and its frame, even if fingers dig
// beside it.
void WorldPainter::_keepRoomClear(Tessaro::SpriteBatch& batch) {
    if (!mLevel.resident)
        return;
    Depth depth(kBeforeSoil);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glEnable(GL_ALPHA_TEST);
    glAlphaFunc(GL_GREATER, 0.5f);
    drawBatch(batch, [&] { mLevel.resident->drawShapeOfRoom(batch); });
    glDisable(GL_ALPHA_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// Fluid above the ground is behind the ground's edge, except in a shaft that is open to the sky.
void WorldPainter::_keepSkyClear(Tessaro::SpriteBatch& batch) {
    const GroundEdge& edge = mLevel.edge;
    if (!edge.picture)
        return;
    const Soil& soil = mLevel.ground.soil;
    const Grid& grid = soil.grid();
    const float cell = grid.absoluteCellSize().x, rim = GroundEdge::kRim * edge.pixel();
    Depth depth(kSoilDepth);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glEnable(GL_ALPHA_TEST);
    glAlphaFunc(GL_LESS, 0.5f);   // only where the picture has no sky
    drawBatch(batch, [&] {
        for (int column = 0; column < grid.columns(); ++column) {
            const int first = column;
            while (column < grid.columns() && has(kWallGround, soil.at({column, 0})))
                ++column;
            if (column > first)
                edge.drawAir(batch, grid.origin().x + float(first) * cell - rim,
                             grid.origin().x + float(column) * cell + rim);
        }
    });
    glDisable(GL_ALPHA_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// The glow also falls on the soil, so it is drawn without the depth test.
void WorldPainter::_drawFluids(Tessaro::SpriteBatch& batch) {
    glDisable(GL_DEPTH_TEST);
    mFluids.drawGlow();
    glEnable(GL_DEPTH_TEST);
    mFluids.drawSteam();
    drawBatch(batch, [&] { mPuffs.draw(batch, mLevel.ground.fluid); });
    mFluids.drawBodies();
    mFluids.drawDashes();
    drawBatch(batch, [&] {
        mBubbles.draw(batch);
        mTemperature.draw(batch, mLevel.ground.fluid);
    });
}

// Balloons are in front of ducks and fluids, but behind the soil, since they squeeze through tunnels.
void WorldPainter::_drawBalloons(Tessaro::SpriteBatch& batch) {
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_FALSE);
    {
        Depth depth(kBehindSoil);
        for (const auto& object : mLevel.objects.all())
            if (object->getType() == ObjectType::Balloon)
                drawBatch(batch, [&] {
                    for (int layer = 0; layer < ObjectSprites::kLayers; ++layer) {
                        object->draw(batch, layer);
                        object->drawLayer(batch, layer);
                    }
                });
    }
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
}

// In upside-down levels, the friend's pipe comes from below. It ends at the room, which hides the rest of it.
void WorldPainter::_drawPipesBelowRoom(Tessaro::SpriteBatch& batch) {
    glEnable(GL_DEPTH_TEST);
    {
        Depth depth(kBehindRoom);
        drawBatch(batch, [&] {
            for (const auto& object : mLevel.objects.all())
                if (object->getType() == ObjectType::Plain)
                    for (int layer = 0; layer < ObjectSprites::kLayers; ++layer)
                        object->drawLayer(batch, layer);
        });
    }
    glDisable(GL_DEPTH_TEST);
}

void WorldPainter::_drawInFront(Tessaro::SpriteBatch& batch, int layers) {
    const bool showsObjects = layers & kObjects, showsEffects = layers & kBackground;
    const auto& objects = mLevel.objects.all();
    drawBatch(batch, [&] {
        if (showsEffects) {
            mGrowth.draw(batch);
            mLevel.effects.draw(batch, LevelEffects::BehindObjects);
        }
        if (const LevelFriend* resident = mLevel.resident.get(); resident && (layers & kFriendsRoom))
            resident->drawFrame(batch);
    });
    const bool hidesPipes = mLevel.rules().isUpsideDown && mLevel.resident && (layers & kFriendsRoom);
    if (showsObjects && hidesPipes)
        _drawPipesBelowRoom(batch);
    for (int layer = 0; layer < ObjectSprites::kLayers && showsObjects; ++layer)
        drawBatch(batch, [&] {
            for (const auto& object : objects) {
                const bool isDrawn = hidesPipes && object->getType() == ObjectType::Plain;
                if (object->getType() != ObjectType::Balloon && !isDrawn)
                    object->drawLayer(batch, layer);
                object->drawAvoidSign(batch);
            }
        });
    if (showsObjects)
        _drawBalloons(batch);
    drawBatch(batch, [&] {
        if (showsEffects)
            mLevel.effects.draw(batch, LevelEffects::InFront);
        if (const LevelFriend* resident = mLevel.resident.get(); resident && (layers & kFriendsRoom))
            resident->drawNotes(batch);
    });
    drawBatch(batch, [&] {
        if (showsObjects)
            for (const auto& object : objects)
                object->drawOverlay(batch);
    });
}

}
