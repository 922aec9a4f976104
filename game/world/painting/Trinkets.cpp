#include "game/world/painting/Trinkets.h"

#include "engine/core/Random.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/ground/Ground.h"
#include "game/objects/Pipe.h"
#include "game/world/LevelObjects.h"
#include "game/world/painting/SoilPainter.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

namespace {

constexpr float kUnitsPerPixel = 64 / 720.0f;   // of the pictures
constexpr Vector2 kPlot = {20, 15};             // size of an area that has at most one thing
constexpr int kTries = 12, kEmptyOneIn = 4;
constexpr Vector2 kRoom = {4.6f, 4};               // to each side of a thing
constexpr Vector2 kRoomOfObjects = {5.5f, 7.5f};   // the same for objects, including their pipes and signs
constexpr float kFromEdge = 4.5f, kSky = 11;

constexpr const char* kNames[kCharacterCount][6] = {{"key", "button", "spoon", "shell", "comb", "cup"},
                                                    {"boot", "bone", "shell", "button", "spoon", "key"},
                                                    {"cup", "comb", "key", "bone", "boot", "button"}};

AABB around(Vector2 middle, Vector2 reach) { return {middle - reach, middle + reach}; }

bool isCovered(const AABB& area, const InteractiveObject& by) {
    const auto* pipe = dynamic_cast<const Pipe*>(&by);
    return area.intersects(around(by.getWorldPosition2D(), kRoomOfObjects)) ||
           (pipe && pipe->runsThrough(area));
}

bool isWholeDirt(const Soil& soil, const AABB& area) {
    const GridCell first = soil.grid().getCellAtPosition({area.min.x, area.max.y});
    const GridCell last = soil.grid().getCellAtPosition({area.max.x, area.min.y});
    for (int row = first.row; row <= last.row; ++row)
        for (int column = first.column; column <= last.column; ++column)
            if (soil.at({column, row}) != kDirt)
                return false;
    return true;
}

}

Trinkets::Trinkets(const Ground& ground, const LevelObjects& objects, Character whose) {
    const Soil& soil = ground.soil;
    AABB room = ground.field.play;
    const float height = room.size().y;
    const float top = room.max.y;
    room.min += Vector2(kFromEdge, kFromEdge);
    room.max -= Vector2(kFromEdge, kSky);
    Tessaro::Random chance(std::uint64_t(soil.grid().rows()) + std::uint64_t(whose));
    std::size_t next = 0;
    for (float low = room.min.y; low < room.max.y; low += kPlot.y)
        for (float left = room.min.x; left < room.max.x; left += kPlot.x)
            for (int i = chance.below(kEmptyOneIn) ? 0 : kTries; i < kTries; ++i) {
                const Vector2 at = {std::min(left + chance.uniform() * kPlot.x, room.max.x),
                                    std::min(low + chance.uniform() * kPlot.y, room.max.y)};
                const AABB area = around(at, kRoom);
                if (!isWholeDirt(soil, area) ||
                    std::ranges::any_of(objects.all(),
                                        [&](const auto& object) { return isCovered(area, *object); }) ||
                    std::ranges::any_of(mThings, [&](const Thing& thing) {
                        return area.intersects(around(thing.position, kPlot * 0.4f));
                    }))
                    continue;
                const std::string name = kNames[whose][next++ % std::size(kNames[whose])];
                mThings.push_back({Tessaro::TextureManager::getManager()->getTexture(
                                       "/Fluvo/Textures/trinket_" + name + ".webp"),
                                   at, (top - at.y) / height});
                break;
            }
}

void Trinkets::draw(Tessaro::SpriteBatch& batch) const {
    for (const Thing& thing : mThings) {
        const Vector2 size = thing.picture->getSize() * kUnitsPerPixel;
        batch.drawQuad(thing.picture, {.centre = thing.position,
                                       .size = {size.x, -size.y},
                                       .color = SoilPainter::shadeOfDirt(thing.depth)});
    }
}

}
