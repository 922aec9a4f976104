/*
 * Scatters animated fireflies over the map as disabled widgets, each with its animation moved on
 * by a random time so that they don't flicker in step.
 */
#include "game/screens/map/Fireflies.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/ui/widgets/Widget_Animation.h"
#include "game/screens/map/MapGround.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kFirstId = 6400, kLayer = 20;
constexpr int kRows = 2, kPerRow = 15;
constexpr float kSize = 40;   // pixels
constexpr float kPhase = 8;   // seconds; each firefly's animation starts at a random time within them

}

// Places the fireflies in two rows, and then moves each by a random distance. None leaves the map.
void addFireflies(MapGround& ground) {
    const Vector2 screen = ground.getWidgets().getScreenSize();
    const float farthest = 0.25f * screen.x;
    // The margin on each side equals the farthest random move, so a firefly at the edge of the
    // area still ends on the map. On a screen of 768 x 1024 the margin is 192, and the rows share
    // a height of 640.
    const Vector2 margin(farthest, farthest), area = Vector2(ground.getWidth(), screen.y) - margin * 2;
    Random& chance = Chance::show();
    for (int i = 0; i < kRows * kPerRow; ++i) {
        const int row = i / kPerRow, place = i % kPerRow;
        const float angle = chance.between(0, 2 * kPi), radius = chance.between(0, farthest);
        // Number 17 is in row 1 at place 2, so it starts between 2/15 and 3/15 of the width and in
        // the lower half.
        const Vector2 inRow((float(place) + chance.between(0, 1)) / kPerRow,
                            (float(row) + chance.between(0, 1)) / kRows);
        const Vector2 at = margin + area * inRow + Vector2(cosine(angle), sine(angle)) * radius;
        auto firefly = std::make_unique<Widget_Animation>(kFirstId + i, at, Vector2(kSize, kSize));
        firefly->idleGroup = "Firefly";
        firefly->setEnabled(false);
        // All fireflies use the same two files, so the first failure ends the loop.
        if (!firefly->loadActor("/Fluvo/Skeletons/fireflies_PFD2_firefly_whole-P.skeleton",
                                "/Fluvo/Animations/fireflies_fireflies.xml"))
            return;
        firefly->setLayer(kLayer);
        ground.add(std::move(firefly))->getActor()->update(chance.between(0, kPhase));
    }
}

}
