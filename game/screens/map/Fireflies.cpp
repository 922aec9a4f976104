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

// Places the fireflies in two rows, and then moves each by a random distance.
void addFireflies(MapGround& ground) {
    const Vector2 screen = ground.getWidgets().getScreenSize();
    Random& chance = Chance::show();
    for (int i = 0; i < kRows * kPerRow; ++i) {
        const int row = i / kPerRow, place = i % kPerRow;
        const float angle = chance.between(0, 2 * kPi), radius = chance.between(0, 0.25f * screen.x);
        const Vector2 at = Vector2(chance.between(0.4f, 0.6f) * float(place) * screen.x,
                                   chance.between(0.13f, 0.53f) * float(row + 1) * screen.y) +
                           Vector2(cosine(angle), sine(angle)) * radius;
        if (at.x > ground.getWidth())
            continue;
        auto firefly = std::make_unique<Widget_Animation>(kFirstId + i, at, Vector2(kSize, kSize));
        firefly->idleGroup = "Firefly";
        firefly->setEnabled(false);
        if (!firefly->loadActor("/Fluvo/Skeletons/fireflies_PFD2_firefly_whole-P.skeleton",
                                "/Fluvo/Animations/fireflies_fireflies.xml"))
            return;
        firefly->setLayer(kLayer);
        ground.add(std::move(firefly))->getActor()->update(chance.between(0, kPhase));
    }
}

}
