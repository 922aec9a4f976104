#include "game/objects/Pipe.h"

#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Fluvo {

namespace {

constexpr float kTextureLength = 6;   // units of pipe that one picture covers
constexpr float kSharpestMitre = 45 * Tessaro::kDegree;
constexpr float kGrowthPause = 0.1f;   // seconds
constexpr float kGrowth = 0.05f;       // of its length, at a time

}

Pipe::Pipe(Vector2 position, Vector2 scale, float angle)
    : InteractiveObject(ObjectType::Pipe, position, scale, angle) {}

void Pipe::loadProperties(const PropertyList& p) {
    InteractiveObject::loadProperties(p);
    const std::string type = Tessaro::StringHelper::toLowerCase(p.getString("PipeType"));
    if (type == "smooth" || type == "segmented")
        mIsSmooth = type == "smooth";
    mWidth = p.getFloat("PipeWidth", mWidth);
    mStraightTexture = p.getString("SegmentedSprite_StraightName", mStraightTexture);
    mRepeatStep = p.getFloat("SegmentedSprite_StraightRepeatStep", mRepeatStep);
    if (p.keyExists("SegmentedSprite_AngleOffset"))
        mCornerAngle = p.getFloat("SegmentedSprite_AngleOffset") * Tessaro::kDegree;
    mPiecesPerCurve = p.getInt("Smooth_SegmentsPerCurve", mPiecesPerCurve);
    if (p.keyExists("Smooth_Texture"))
        mTexture = Tessaro::TextureManager::getManager()->getTexture(p.getString("Smooth_Texture"));
    if (p.keyExists("PathPoints"))
        _readPath(p.getString("PathPoints"));
    mIsSolid = p.getInt("GenerateCollision", mIsSolid) == 1;
    if (p.keyExists("SegmentedCorners"))
        _readCorners(p.getString("SegmentedCorners"));
    mIsInFront = p.getInt("SegmentedSpritesAreForeground", mIsInFront) == 1;
    mHasEndcaps = p.getInt("SegmentedSpritesAddEndcaps", mHasEndcaps) == 1;
    mCornerScale = p.getFloat("SegmentedSprite_CornerScaleFactor", mCornerScale);
    mShortestEnd = p.getFloat("SegmentedSprite_EndSegmentMinDistance", mShortestEnd);
    _build();
}

void Pipe::_readPath(const std::string& text) {
    mPath.clear();
    for (const std::string& point : Tessaro::StringHelper::split(text, ','))
        mPath.push_back(Tessaro::Property(point).asVector2());
}

void Pipe::_readCorners(const std::string& text) {
    for (const std::string& corner : Tessaro::StringHelper::split(text, ',')) {
        const auto parts = Tessaro::StringHelper::split(corner, ':');
        if (parts.size() == 2)
            mCorners[Tessaro::Property(parts[0]).asFloat()] = parts[1];
    }
}

void Pipe::setMotorOn(bool on) {
    InteractiveObject::setMotorOn(on);
    if (on && mGrows)
        return;
    mGrows = on;
    mShown = mPause = 0;
    _build();
}

void Pipe::update(float dt) {
    InteractiveObject::update(dt);
    if (!mGrows || (mPause -= dt) > 0)
        return;
    mPause += kGrowthPause;
    mShown = std::min(mShown + kGrowth, 1.0f);
    mGrows = mShown < 1;
    _build();
}

void Pipe::_build() {
    if (mPath.empty())
        return;
    mWind.drop(mShapes);
    mShapes.clear();
    Line line = mIsSmooth ? smoothLine(mPath, mPiecesPerCurve) : mPath;
    if (mShown < 1)
        line = beginningOf(line, mShown * lengthOf(line));
    if (mIsSmooth)
        mRibbon = Ribbon(line, mWidth);
    else
        _buildPieces(line);
    if (mIsSolid && !line.empty())
        mShapes.add(mIsSmooth ? mRibbon.outline() : _segmentedOutline(line));
    refreshShapes(true);
}

Polygon Pipe::_segmentedOutline(const Line& path) const {
    Polygon left, right;
    for (std::size_t i = 0; i < path.size(); ++i) {
        const Vector2 next =
            i + 1 < path.size() ? path[i + 1] - path[i] : path[i] - path[std::max<std::size_t>(i, 1) - 1];
        const Vector2 last = i > 0 ? path[i] - path[i - 1] : next;
        const Vector2 a = last.normalized(), b = next.normalized();
        const Vector2 middle = (a + b).normalized();
        const Vector2 aside(-middle.y, middle.x);
        const float halfTurn = std::acos(std::clamp(dot(a, b), -1.0f, 1.0f)) / 2;
        const float reach = mWidth / 2 / std::max(std::cos(halfTurn), std::cos(kSharpestMitre));
        left.push_back(path[i] + aside * reach);
        right.push_back(path[i] - aside * reach);
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

Sprite& Pipe::_addPiece(const char* name, const std::string& texture, Vector2 place, Vector2 size,
                        float angle, int layer) {
    auto piece = std::make_unique<Sprite>(name, Tessaro::TextureManager::getManager()->getTexture(texture),
                                          place, size, "IDLE", 0, angle);
    return mSprites.add(*this, std::move(piece),
                        mIsInFront ? ObjectSprites::Foreground : ObjectSprites::Background, layer);
}

void Pipe::_buildPieces(Line path) {
    mSprites.clear();
    mStraights.clear();
    if (path.size() < 2)
        return;
    const auto lengthen = [this](Vector2& end, Vector2 inner) {
        if (distance(end, inner) < mShortestEnd)
            end = inner + (end - inner).normalized() * mShortestEnd;
    };
    lengthen(path.front(), path[1]);
    lengthen(path.back(), path[path.size() - 2]);

    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const Vector2 way = path[i + 1] - path[i];
        float angle = Tessaro::angleOf(way.x, way.y);
        // Pictures stand on their head in a level, and the light on a pipe comes from above, or the left.
        const Vector2 seen = localVectorToWorld(way);
        if (seen.x + seen.y > 0)
            angle += Tessaro::kPi;
        Sprite& straight = _addPiece("PipeSprite", mStraightTexture, lerp(path[i], path[i + 1], 0.5f),
                                     {way.length(), mWidth}, angle, 0);
        straight.setVisible(mRepeatStep == 0);
        mStraights.push_back(&straight);
    }
    for (std::size_t i = 0; i < path.size(); ++i) {
        const bool isEnd = i == 0 || i + 1 == path.size();
        if (isEnd && !mHasEndcaps)
            continue;
        const Vector2 out = isEnd || mHasEndcaps ? Vector2(1, 0) : (path[i + 1] - path[i]).normalized();
        const Vector2 in = isEnd || mHasEndcaps ? Vector2(1, 0) : (path[i] - path[i - 1]).normalized();
        const std::string* texture = _cornerFor(in, out);
        if (!texture || texture->size() < 2)
            continue;
        const float side = mCornerScale * mWidth;
        const Vector2 size(cross(in, out) < 0 ? -side : side, side);
        _addPiece("ElbowSprite", *texture + ".png", path[i], size,
                  mCornerAngle + Tessaro::angleOf(out.x, out.y), 1);
    }
}

// The one whose angle completes the turn to a straight line best.
const std::string* Pipe::_cornerFor(Vector2 in, Vector2 out) const {
    const float turn = std::acos(std::clamp(dot(in, out), -1.0f, 1.0f)) / Tessaro::kDegree;
    const std::string* best = nullptr;
    float smallest = 360;
    for (const auto& [angle, texture] : mCorners)
        if (const float off = std::fabs(180 - (turn + angle)); off < smallest) {
            smallest = off;
            best = &texture;
        }
    return best;
}

void Pipe::_drawRepeated(Tessaro::SpriteBatch& batch) const {
    for (const Sprite* straight : mStraights) {
        const Tessaro::SpriteFrame& frame = *straight->getCurrentAnimation()->getCurrentFrame();
        const float length = frame.size.x * straight->getWorldScale2D().x;
        Tessaro::SpriteBatch::Vertex corners[4];
        for (int i = 0; i < 4; ++i) {
            const Vector2 corner(float(i % 2), float(i / 2));
            const Vector2 place = frame.size * (corner - Vector2(0.5f, 0.5f));
            corners[i] = {straight->localToWorld(place), {corner.x * length / mRepeatStep, corner.y}, {}};
        }
        batch.drawStrip(frame.texture, corners, 4);
    }
}

void Pipe::draw(Tessaro::SpriteBatch& batch, int layer) {
    if (layer == 0 && mRepeatStep > 0 && !mIsInFront)
        _drawRepeated(batch);
    InteractiveObject::draw(batch, layer);
}

void Pipe::drawLayer(Tessaro::SpriteBatch& batch, int layer) {
    if (layer == 0 && mRepeatStep > 0 && mIsInFront)
        _drawRepeated(batch);
    if (layer == 1 && mIsSmooth && mTexture) {
        std::vector<Tessaro::SpriteBatch::Vertex> strip;
        strip.reserve(mRibbon.vertices().size());
        for (const Ribbon::Vertex& v : mRibbon.vertices())
            strip.push_back({localToWorld(v.position), {v.along / kTextureLength, v.across}, {}});
        batch.drawStrip(mTexture, strip.data(), int(strip.size()));
    }
    InteractiveObject::drawLayer(batch, layer);
}

}
