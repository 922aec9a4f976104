/*
 * Stands in for a level in tests of single objects. It answers their questions from public fields,
 * which a test sets beforehand, and counts what they report in others, which the test reads
 * afterwards. Nothing reacts to the reports.
 */
#pragma once

#include "game/ground/FluidSimulation.h"
#include "game/objects/DuckEvent.h"
#include "game/objects/LevelServices.h"

#include <vector>

namespace Fluvo {

// A level with nothing but fluid, which records what its objects report.
struct FakeLevel : LevelServices {
    FluidSimulation& fluid() override { return simulation; }
    // soilBelow starts far under the simulation's lower edge at -60, so there is no soil until a
    // test raises it.
    Material materialAt(Vector2 point) const override { return point.y < soilBelow ? soil : kEmpty; }
    float cellSize() const override { return 0.8f; }
    AABB cameraBounds() const override { return {{-32, -48}, {32, 48}}; }
    Character character() const override { return friendOfLevel; }
    // Wind never hits anything, and the RayHit is left as it was.
    bool castWind(const InteractiveObject&, Vector2, Vector2, MaterialSet, float, RayHit&) const override {
        return false;
    }
    void fluidPoured(const Spout&, FluidType, Vector2) override { ++poured; }
    // Takes the whole amount of water and nothing of other fluids, whichever character is set.
    int goalReached(Spout&, FluidType kind, int amount) override { return kind == kWater ? amount : 0; }
    void duckDid(const DuckEvent& event) override { duckEvents.push_back(event.type); }
    void duckEnded(StarSeed&, bool isFull) override { (isFull ? full : spoiled)++; }
    void duckTransformed(StarSeed&) override {}
    bool isLost() const override { return false; }

    FluidSimulation simulation{AABB({-40, -60}, {40, 60})};
    float soilBelow = -1000;
    Material soil = kDirt;
    Character friendOfLevel = kGubbo;
    int poured = 0, full = 0, spoiled = 0;
    std::vector<DuckEvent::Type> duckEvents;
};

}
