/*
 * Shows the water path between two levels and lets water run along it. Changes to the properties,
 * the width or the points end in _build(), which derives the line, the outline, the layers and the
 * length from them. How much is wet is a single distance along the line, mReach: startFlow() and
 * flood() set it, update() moves it on, and painting stops there. A smooth path is painted as a
 * stack of bands, a pipe as separate pieces.
 */
#include "game/screens/map/MapPathObject.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/objects/ObjectDefinition.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kWidthFrame = 2048;   // the screen height to which stored widths refer

// The layers of a bed, from the lowest to the highest. Widths and shifts are fractions of the bed's width.
// The layer without a texture is the water itself; waterOf() returns its picture.
const struct {
    const char* texture;
    // With a path width of 70 pixels, the bed is 80 wide and the water 40, shifted down by 10. On
    // a level stretch the water then covers -10 to 30 of a bed from -40 to 40.
    float width;
    float shiftDown;
    float pictureLength;
    float speed;
} kLayers[] = {
    {"/Fluvo/Textures/map_water_glow.webp", 1.45f, 0, 64, 0},
    {"/Fluvo/Textures/map_water_bed.webp", 1.1428572f, 0, 64, 0},
    {nullptr, 0.5714286f, 0.1428572f, 64, 0},
    {"/Fluvo/Textures/map_water_sparks.webp", 0.5714286f, 0.1428572f, 128, 0.4f},
};

// The picture of the water. Some locations have their own.
std::string waterOf(const std::string& location, const std::string& usual) {
    constexpr std::pair<const char*, const char*> kOwn[] = {
        {"location5", "/Fluvo/Textures/obj_water_path_tile_winter.webp"},
        {"location6", "/Fluvo/Textures/obj_water_path_tile_pirate.webp"}};
    for (const auto& [place, texture] : kOwn)
        if (location == place)
            return texture;
    return usual;
}

// The file is read at the first call, and later paths share the result.
const PropertyList& definition() {
    static const PropertyList sDefaults = readObjectDefinition("/Fluvo/Objects/water_path.hs").defaults;
    return sDefaults;
}

}

MapPathObject::MapPathObject(int id) : Widget(id, WT_GROUP, {}, {}) {
    mCourse.isSmooth = true;
    loadProperties(definition());
}

void MapPathObject::loadProperties(const PropertyList& p) {
    mCourse.readKind(p.getString("PathType"));
    // Without this key the present width stays. A stored width of 128 becomes 64 pixels on a
    // screen 1024 high.
    if (p.keyExists("PathWidth"))
        mCourse.width = p.getFloat("PathWidth") * screenMetrics().size.y / kWidthFrame;
    mCourse.read(p);
    if (p.keyExists("PathPoints"))
        mPoints = readPath(p.getString("PathPoints"));
    _build();
}

void MapPathObject::setWidth(float width) {
    mCourse.width = width;
    _build();
}

void MapPathObject::setPathPoints(const Line& points) {
    mPoints = points;
    _build();
}

void MapPathObject::_build() {
    AABB area;
    for (const Vector2 point : mPoints)
        area.expandToInclude(point);
    const Vector2 margin(mCourse.width, mCourse.width);
    // Bezier curves stay within the box of their control points, so the margin has to cover just
    // the thickness. The widest layer, the glow, reaches 0.725 widths from the middle, which is
    // less than the one width added on each side.
    setSize(area.size() + margin * 2);
    setLocalPosition(area.centre());
    mLine = mCourse.lineOf(mPoints);
    // The outline must be taken before the line is moved to the widget's centre, because
    // isOnWater() compares it with places on the map. It stays empty if the course isn't solid.
    mOutline = mCourse.isSolid ? mCourse.outlineOf(mLine) : Polygon();
    for (Vector2& point : mLine)
        point = point - area.centre();
    mLayers.clear();
    for (const auto& layer : kLayers)
        if (mCourse.isSmooth)
            mLayers.push_back(
                {.texture = TextureManager::getManager()->getTexture(
                     layer.texture ? layer.texture
                                   : waterOf(GameSettings::playerPlace().location, mCourse.smoothTexture)),
                 .band = Band(mLine, mCourse.width * layer.width),
                 .shift = {0, mCourse.width * layer.shiftDown},
                 .pictureLength = layer.pictureLength,
                 .speed = layer.speed});
    // This has to be asked before the length changes, so that a full path is still full in its new
    // shape. The test for a length above 0 keeps a new path dry, since 0 >= 0 would count as full.
    const bool wasFull = mLength > 0 && mReach >= mLength;
    mLength = lengthOf(mLine);
    if (wasFull)
        flood();
}

bool MapPathObject::isOnWater(Vector2 place) const { return containsPoint(mOutline, place); }

void MapPathObject::startFlow(float seconds) {
    // One pixel of water is enough for isDry() to be false, so painting begins at once. A path of
    // 420 pixels with 1.05 seconds flows at 400 pixels per second; seconds must not be 0.
    mReach = 1;
    mFlow = mLength / seconds;
}

bool MapPathObject::update(WidgetUpdateRecord&, float dt) {
    mReach = std::min(mReach + mFlow * dt, mLength);
    if (mReach >= mLength)
        mFlow = 0;
    // The shift counts in pictures, so dropping whole ones changes nothing in a repeating pattern
    // and keeps the number small. The sparks move 0.4 * 128 = 51.2 pixels per second.
    for (Layer& layer : mLayers)
        layer.flowed = std::fmod(layer.flowed + layer.speed * dt, 1.f);
    return false;
}

void MapPathObject::paint(const WidgetPainter& painter) const {
    if (isDry())
        return;
    if (!mCourse.isSmooth)
        return _paintPipe(painter);
    for (std::size_t i = 0; i < mLayers.size(); ++i)
        _paintLayer(painter, mLayers[i], painter.layer + int(i));
}

// The beginning of the water is round. So is its end, while the water is still running.
void MapPathObject::_paintLayer(const WidgetPainter& painter, const Layer& layer, int depth) const {
    const std::vector<Band::Vertex>& edge = layer.band.vertices();
    const Color color = faded({}, painter.opacity);
    std::vector<SpriteBatch::Vertex> strip;
    strip.reserve(edge.size() + 2);
    const auto addPair = [&](Vector2 left, Vector2 right, float along) {
        const Vector2 middle = (left + right) * 0.5f;
        const float radius = distance(left, right) / 2;
        // The distance to the nearer end, in radii. When the flow has stopped, the far end no
        // longer counts and is cut straight. The next line turns the distance into the half width
        // of a circle: with a radius of 20, the strip has no width at 0, 0.87 of it at 10 pixels,
        // and all of it from 20 on. The lower limit of 1 prevents a division by zero.
        const float toEnd = std::min(along, mFlow > 0 ? mReach - along : along) / std::max(radius, 1.f);
        const float narrow = toEnd >= 1 ? 1 : std::sqrt(std::max(1 - (1 - toEnd) * (1 - toEnd), 0.f));
        const Vector2 place = painter.centre + layer.shift;
        // Subtracting the shift makes the picture travel towards the end of the path.
        const float u = along / layer.pictureLength - layer.flowed;
        strip.push_back({place + lerp(middle, left, narrow), {u, 0}, color});
        strip.push_back({place + lerp(middle, right, narrow), {u, 1}, color});
    };
    for (std::size_t i = 0; i < edge.size(); i += 2) {
        if (edge[i].along < mReach) {
            addPair(edge[i].position, edge[i + 1].position, edge[i].along);
            continue;
        }
        if (i > 0) {
            // The water ends between two pairs of vertices, so a pair is made at that spot: with
            // pairs at 100 and 110 and water up to 104, t is 0.4. The lower limit avoids a
            // division by zero where two pairs coincide.
            const float t = (mReach - edge[i - 2].along) / std::max(edge[i].along - edge[i - 2].along, 1e-3f);
            addPair(lerp(edge[i - 2].position, edge[i].position, t),
                    lerp(edge[i - 1].position, edge[i + 1].position, t), mReach);
        }
        break;
    }
    painter.batch.drawStrip(layer.texture, strip.data(), int(strip.size()), depth);
}

// Paints the pipe only as far as the water has come.
void MapPathObject::_paintPipe(const WidgetPainter& painter) const {
    for (const PipeCourse::Piece& piece : mCourse.piecesOf(beginningOf(mLine, mReach))) {
        const SharedPtr<Texture> texture = TextureManager::getManager()->getTexture(piece.texture);
        // Some pieces are turned by 180 degrees, so that the light on them comes from above or from the left.
        const bool isTurned = !piece.isCorner && piece.way.y > piece.way.x;
        // With y pointing down, pieces that run down (0, 1) or left (-1, 0) are turned, and those
        // that run right or up aren't. Corners get layer 1 and so cover the ends of the straight
        // pieces.
        SpriteBatch::Quad quad = {.centre = piece.place,
                                  .size = piece.size,
                                  .angle = isTurned ? piece.angle + kPi : piece.angle,
                                  .layer = piece.isCorner};
        // The picture repeats instead of being stretched: a piece of 96 pixels with a step of 32
        // takes a part three times as wide.
        if (!piece.isCorner && mCourse.repeatStep > 0)
            quad.part.size.x *= piece.size.x / mCourse.repeatStep;
        painter.picture(texture, quad);
    }
}

}
