#include "game/screens/map/MapPathObject.h"

#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetPainter.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kPiecesPerCurve = 48;

// Widths are shares of the bed's.
const struct {
    const char* texture;
    float width;
    float shiftDown;
    float pictureLength;
    float speed;
} kBands[] = {
    {"map_water_glow.webp", 1.45f, 0, 64, 0},
    {"map_water_bed.webp", 1.1428572f, 0, 64, 0},
    {"map_water.webp", 0.5714286f, 0.1428572f, 64, 0},
    {"map_water_sparks.webp", 0.5714286f, 0.1428572f, 128, 0.4f},
};

}

MapPathObject::MapPathObject(int id, const std::vector<Vector2>& points, float width)
    : Widget(id, WT_GROUP, {}, {}) {
    AABB area;
    for (Vector2 point : points)
        area.expandToInclude(point);
    const Vector2 margin(width, width);
    setSize(area.size() + margin * 2);
    setLocalPosition(area.centre());
    Line line = smoothLine(points, kPiecesPerCurve);
    for (Vector2& point : line)
        point = point - area.centre();
    for (const auto& band : kBands)
        mBands.push_back({.texture = TextureManager::getManager()->getTexture(
                              std::string("/Fluvo/Textures/") + band.texture),
                          .ribbon = Ribbon(line, width * band.width),
                          .shift = {0, width * band.shiftDown},
                          .pictureLength = band.pictureLength,
                          .speed = band.speed});
    mLength = mBands.front().ribbon.length();
}

void MapPathObject::startFlow(float seconds) {
    mReach = 1;
    mFlow = mLength / seconds;
}

bool MapPathObject::update(WidgetUpdateRecord&, float dt) {
    mReach = std::min(mReach + mFlow * dt, mLength);
    if (mReach >= mLength)
        mFlow = 0;
    for (Band& band : mBands)
        band.flowed = std::fmod(band.flowed + band.speed * dt, 1.f);
    return false;
}

void MapPathObject::paint(const WidgetPainter& painter) const {
    if (isDry())
        return;
    for (std::size_t i = 0; i < mBands.size(); ++i)
        _paintBand(painter, mBands[i], painter.layer + int(i));
}

// Its beginning is round, and so is its head while it is on its way.
void MapPathObject::_paintBand(const WidgetPainter& painter, const Band& band, int layer) const {
    const std::vector<Ribbon::Vertex>& edge = band.ribbon.vertices();
    const Color color = faded({}, painter.opacity);
    std::vector<SpriteBatch::Vertex> strip;
    strip.reserve(edge.size() + 2);
    const auto addPair = [&](Vector2 left, Vector2 right, float along) {
        const Vector2 middle = (left + right) * 0.5f;
        const float radius = distance(left, right) / 2;
        const float toEnd = std::min(along, mFlow > 0 ? mReach - along : along) / std::max(radius, 1.f);
        const float narrow = toEnd >= 1 ? 1 : std::sqrt(std::max(1 - (1 - toEnd) * (1 - toEnd), 0.f));
        const Vector2 place = painter.centre + band.shift;
        const float u = along / band.pictureLength - band.flowed;
        strip.push_back({place + lerp(middle, left, narrow), {u, 0}, color});
        strip.push_back({place + lerp(middle, right, narrow), {u, 1}, color});
    };
    for (std::size_t i = 0; i < edge.size(); i += 2) {
        if (edge[i].along < mReach) {
            addPair(edge[i].position, edge[i + 1].position, edge[i].along);
            continue;
        }
        if (i > 0) {
            const float t = (mReach - edge[i - 2].along) / std::max(edge[i].along - edge[i - 2].along, 1e-3f);
            addPair(lerp(edge[i - 2].position, edge[i].position, t),
                    lerp(edge[i - 1].position, edge[i + 1].position, t), mReach);
        }
        break;
    }
    painter.batch.drawStrip(band.texture, strip.data(), int(strip.size()), layer);
}

}
