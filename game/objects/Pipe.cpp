/*
 * Builds a pipe along a path, either as one smooth band or as straight and corner sprites, with an
 * outline that can be touched. _build() makes all of this anew from mPath, mCourse and mShown, the
 * share of the length that is visible. It runs after loading, when the motor is switched, and for
 * each piece while the pipe grows. The draw methods only show what it has left in mBand,
 * mStraights and the sprites.
 */
#include "game/objects/Pipe.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/objects/Prospects.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kTextureLength = 6;    // units of pipe that one picture covers
constexpr float kGrowthPause = 0.1f;   // seconds from one piece to the next
constexpr int kSoundGrows = 93;
constexpr float kShutsAfter = 0.68f;   // the sound starts this many seconds before the pipe is complete

}

Pipe::Pipe(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Pipe, position, scale, angle) {}

void Pipe::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    // The kind comes first, so that the values read after it override whatever it sets. _build()
    // needs them all and comes last.
    mCourse.readKind(p.getString("PipeType"));
    mCourse.width = p.getFloat("PipeWidth", mCourse.width);
    mCourse.read(p);
    mGrowthSeconds = p.getFloat("GrowthSeconds", mGrowthSeconds);
    if (p.keyExists("Smooth_Texture"))
        mTexture = Tessaro::TextureManager::getManager()->getTexture(mCourse.smoothTexture);
    if (p.keyExists("PathPoints"))
        mPath = readPath(p.getString("PathPoints"));
    _build();
}

void Pipe::setMotorOn(bool on) {
    const bool wasOn = isMotorOn();
    InteractiveObject::setMotorOn(on);
    // Switching on a motor that is on already must not start the growth over. Any other call sets
    // the visible length back to 0, also when the motor goes off.
    if (wasOn && isMotorOn())
        return;
    mGrows = on;
    mShown = mPause = 0;
    _build();
}

void Pipe::update(float dt) {
    InteractiveObject::update(dt);
    if (!mGrows || (mPause -= dt) > 0)
        return;
    // Adding, rather than setting, keeps the overshoot and so the average pace: a pause of 0.01
    // less a step of 0.03 leaves -0.02, and the next pause is 0.08.
    mPause += kGrowthPause;
    const auto secondsLeft = [this] { return (1 - mShown) * mGrowthSeconds; };
    const bool wasFar = secondsLeft() > kShutsAfter;
    mShown = std::min(mShown + kGrowthPause / mGrowthSeconds, 1.0f);
    // True only for the piece that crosses the mark, so the sound plays once. If growth takes 2
    // seconds, each piece adds 0.05, and the 14th leaves 0.6 seconds. Growth that takes no longer
    // than the mark in total makes no sound.
    if (wasFar && secondsLeft() <= kShutsAfter)
        playSound(kSoundGrows);
    mGrows = mShown < 1;
    _build();
}

// Fluid can't get through the pipe, unless the pipe can move out of the way. Only its core counts, so that
// drops that lie on the pipe aren't inside.
void Pipe::addProspects(Prospects& prospects) const {
    InteractiveObject::addProspects(prospects);
    const bool canMove = isGate() || getParent();
    if (!mFluidsCollide || canMove || mShapes.count() == 0)
        return;
    PipeCourse core = mCourse;
    core.width /= 2;
    // Uses the whole path, so a pipe that is still growing already blocks at its full length once
    // it has a shape.
    Polygon outline = core.outlineOf(core.lineOf(mPath));
    for (Vector2& corner : outline)
        corner = localToWorld(corner);
    prospects.barriers.push_back({std::move(outline), this});
}

// A rough test with the upright box around each stretch, so a slanting stretch counts with its
// whole box. Neither the width nor the growth matters.
bool Pipe::runsThrough(const AABB& area) const {
    for (std::size_t i = 1; i < mPath.size(); ++i) {
        AABB piece;
        piece.expandToInclude(localToWorld(mPath[i - 1]));
        piece.expandToInclude(localToWorld(mPath[i]));
        if (piece.intersects(area))
            return true;
    }
    return false;
}

void Pipe::_build() {
    if (mPath.empty())
        return;
    // The wind keeps its outline among these polygons, so it has to let go of it before they are
    // cleared.
    mWind.drop(mShapes);
    mShapes.clear();
    Line line = mCourse.lineOf(mPath);
    if (mShown < 1)
        line = beginningOf(line, mShown * lengthOf(line));
    if (mCourse.isSmooth)
        mBand = Band(line, mCourse.width);
    else
        _buildPieces(line);
    if (mCourse.isSolid && !line.empty())
        mShapes.add(mCourse.outlineOf(line));
    // The new outline is still in the pipe's own space and has to be placed in the world.
    refreshShapes(true);
}

void Pipe::_buildPieces(const Line& path) {
    mSprites.clear();
    // These point to the sprites just destroyed, so both lists must be cleared together. New
    // pointers stay valid while more sprites are added, because each sprite is allocated
    // separately.
    mStraights.clear();
    for (const PipeCourse::Piece& piece : mCourse.piecesOf(path)) {
        // Pictures are upside-down in a level. This turns them so that the light on a pipe comes from above
        // or from the left.
        const Vector2 seen = localVectorToWorld(piece.way);
        // Ways to the right, (1, 0), or along positive y, (0, 1), get an extra half turn; their
        // opposites don't.
        const float angle = seen.x + seen.y > 0 ? piece.angle + Tessaro::kPi : piece.angle;
        // The last argument is the layer: straights get 0 and corners 1, which puts corners over
        // the ends of the straights.
        Sprite& sprite = mSprites.add(
            *this,
            std::make_unique<Sprite>(piece.isCorner ? "ElbowSprite" : "PipeSprite",
                                     Tessaro::TextureManager::getManager()->getTexture(piece.texture),
                                     piece.place, piece.size, "IDLE", 0, angle),
            mCourse.isInFront ? ObjectSprites::Foreground : ObjectSprites::Background, piece.isCorner);
        if (piece.isCorner)
            continue;
        // When the picture is to repeat, the sprite is hidden but kept, because _drawRepeated()
        // takes its place, size and frame from it.
        sprite.setVisible(mCourse.repeatStep == 0);
        mStraights.push_back(&sprite);
    }
}

// Draws each straight as a strip of two triangles whose texture coordinate runs past 1 to repeat
// the picture: a length of 9 and a step of 3 give 0 to 3. Callers make sure that the step isn't 0.
void Pipe::_drawRepeated(Tessaro::SpriteBatch& batch) const {
    for (const Sprite* straight : mStraights) {
        const Tessaro::SpriteFrame& frame = *straight->getCurrentAnimation()->getCurrentFrame();
        const float length = frame.size.x * straight->getWorldScale2D().x;
        Tessaro::SpriteBatch::Vertex corners[4];
        for (int i = 0; i < 4; ++i) {
            const Vector2 corner(float(i % 2), float(i / 2));
            const Vector2 place = frame.size * (corner - Vector2(0.5f, 0.5f));
            corners[i] = {
                straight->localToWorld(place), {corner.x * length / mCourse.repeatStep, corner.y}, {}};
        }
        batch.drawStrip(frame.texture, corners, 4);
    }
}

void Pipe::draw(Tessaro::SpriteBatch& batch, int layer) {
    // Comes before the base class draws, so that the repeated straights lie beneath what it adds.
    if (layer == 0 && mCourse.repeatStep > 0 && !mCourse.isInFront)
        _drawRepeated(batch);
    InteractiveObject::draw(batch, layer);
}

void Pipe::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    if (layer == 0 && mCourse.repeatStep > 0 && mCourse.isInFront)
        _drawRepeated(batch);
    if (layer == 1 && mCourse.isSmooth && mTexture) {
        std::vector<Tessaro::SpriteBatch::Vertex> strip;
        strip.reserve(mBand.vertices().size());
        // The band is kept in the pipe's own space and converted at each draw, so it follows the
        // object without a rebuild. At 12 units along, the texture coordinate is 2.
        for (const Band::Vertex& v : mBand.vertices())
            strip.push_back({localToWorld(v.position), {v.along / kTextureLength, v.across}, {}});
        batch.drawStrip(mTexture, strip.data(), int(strip.size()));
    }
    InteractiveObject::drawLayer(batch, layer);
}

}
