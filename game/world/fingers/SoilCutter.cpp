/*
 * Cuts the soil along a finger's stroke and adds what the player sees and hears. The soil reports
 * which cells changed; a random share of the dirt and rock among them throws pieces, and the kind
 * of stroke chooses the sound. If no cell was cut there are neither pieces nor sounds.
 */
#include "game/world/fingers/SoilCutter.h"

#include "engine/core/Random.h"
#include "game/world/effects/LevelEffects.h"
#include "game/world/effects/LevelSounds.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr int kSoundTap = 0;
constexpr float kSoundSeconds = 0.15f;   // how long the sound goes on after the finger rests

const Puff kCrumb = {.picture = kCrumbs,
                     .pictures = 17,
                     .size = {2, 2.5f},
                     .life = {0.25f, 1},
                     .x = {-0.1f, 0.1f},
                     .y = {0.045f, 0.075f},
                     .turn = Puff::AnyWay,
                     .falls = true};
const Puff kRockPiece = {.picture = kRockPieces,
                         .pictures = 6,
                         .size = {3, 3.5f},
                         .life = {0.25f, 1},
                         .x = {-0.2f, 0.2f},
                         .y = {-0.1f, 0.2f},
                         .turn = Puff::AnyWay,
                         .falls = true};

}

MaterialSet SoilCutter::dig(Vector2 from, Vector2 to, MaterialSet allowed, float radius, Soil::Kept kept) {
    const DigResult result = mSoil.digSegment(from, to, allowed, radius, kept);
    if (result.cut.empty())
        return result.materials;
    // Long, fast strokes throw up more crumbs.
    const float length = (to - from).lengthSquared();
    // `length` is the squared length. Up to 10 units (100) about one dirt cell in 10 throws a
    // crumb; from about 17.3 units (300) on it is one in 5. Rock keeps its own rate of one in 14.
    const int rarity = int(10 - 5 * std::clamp(0.005f * length - 0.5f, 0.0f, 1.0f));
    for (const CellChange& cell : result.cut) {
        const bool isRock = has(kRocks, cell.from);
        if ((isRock || cell.from == kDirt) && Tessaro::Chance::show().below(isRock ? 14 : rarity) == 0)
            mEffects.add(LevelEffects::BehindObjects, isRock ? kRockPiece : kCrumb,
                         mSoil.grid().getCellCenter(cell.cell));
    }
    // A tap has no length and plays one short sound. A stroke prolongs the digging sound with each
    // cut.
    if (from == to)
        playLevelSound(kSoundTap);
    else
        mSounds.keep(LevelSounds::Dig, kSoundSeconds);
    return result.materials;
}

}
