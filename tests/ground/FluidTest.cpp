/*
 * Checks the fluid simulation by itself, without soil: how particles get, lose and change their
 * places, which pairs count as contacts, and how a step moves them. Each test builds its own
 * simulation, adds particles and compares counts or positions, mostly after calls of update. The
 * index that addParticle returns is the handle for all else until the particle is removed or
 * converted; a conversion returns the index to use from then on. The crowd tests compute their
 * expected values a second, slower way.
 */
#include "engine/core/Logger.h"
#include "game/ground/FluidKind.h"
#include "game/ground/FluidSimulation.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <map>
#include <vector>

namespace Fluvo {
namespace {

constexpr float kStep = 1 / 60.0f;
const AABB kBounds({-50, -50}, {50, 50});

TEST(Fluid, AFullKindTakesNoMoreAndPlacesAreReused) {
    FluidSimulation fluid(kBounds, 8);
    int drops[8];
    for (int i = 0; i < 8; ++i)
        drops[i] = fluid.addParticle(kWater, {float(i), 0});
    EXPECT_EQ(fluid.addParticle(kWater, {0, 5}), kNoParticle);
    EXPECT_NE(fluid.addParticle(kMud, {0, 5}), kNoParticle);

    const ParticleRef third = fluid.refTo(drops[3]);
    fluid.removeParticle(drops[3]);
    fluid.removeParticle(drops[7]);
    EXPECT_FALSE(fluid.isAlive(third));
    // The place freed last is filled first: 3 and then 7 were freed, so 7 comes back before 3. The
    // old reference stays dead even after its place is taken again, which a bare index could not
    // show.
    EXPECT_EQ(fluid.addParticle(kWater, {0, 0}), drops[7]);
    EXPECT_EQ(fluid.addParticle(kWater, {0, 0}), drops[3]);
    EXPECT_FALSE(fluid.isAlive(third));
}

TEST(Fluid, AKindThatStaysFullIsReportedOnce) {
    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Info);
    testing::internal::CaptureStderr();
    testing::internal::CaptureStdout();
    FluidSimulation fluid(kBounds, 8);
    for (int i = 0; i < 20; ++i)
        fluid.addParticle(kWater, {float(i), 0});
    for (int i = 0; i < 5; ++i) {   // like a tap that replaces what a drain removes
        fluid.removeParticle(8 + i);
        fluid.addParticle(kWater, {float(i), 0});
    }
    const std::string log = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn);
    const std::string line = "No more free particles!!!";
    // Both checks are needed: find and rfind also agree when the line is missing altogether.
    EXPECT_NE(log.find(line), std::string::npos);
    EXPECT_EQ(log.find(line), log.rfind(line));
}

TEST(Fluid, ConvertingKeepsWhatTheNewKindCanKeep) {
    FluidSimulation fluid(kBounds, 4);
    int drop = fluid.addParticleToKind(kMud, {1, 2}, {1, 1}, 4);
    fluid.dryness(drop) = 0.6f;
    drop = fluid.convertParticle(drop, kMud);
    EXPECT_EQ(fluid.dryness(drop), 0.6f);
    drop = fluid.convertParticle(drop, kWater, 0.5f);
    EXPECT_EQ(fluid.dryness(drop), 0);
    EXPECT_EQ(fluid.temperature(drop), 4);
    // The factor 0.5 halves the motion: the drop went from y = 1 to 2, so its previous place moves
    // up to 1.5.
    EXPECT_EQ(fluid.previous(drop), Vector2(1, 1.5f));
    EXPECT_EQ(fluid.count(kMud), 0);
}

TEST(Fluid, ADropCanAlwaysChangeItsKind) {
    FluidSimulation fluid(kBounds, 4);
    // Five kinds with 4 places each make 20. Each round turns 4 drops of water into poison and so
    // makes room for water again, until poison holds all 20 places, far more than its own 4.
    for (int round = 0; round < 5; ++round) {   // until no kind has room for more
        for (int i = 0; i < 4; ++i)
            EXPECT_NE(fluid.addParticle(kWater, {0, 0}), kNoParticle) << round;
        fluid.forEach(kWater, [&](int drop) { fluid.convertParticle(drop, kPoison); });
        EXPECT_EQ(fluid.count(kPoison), 4 * (round + 1));
    }
    EXPECT_EQ(fluid.getRoom(kPoison), 0);
    EXPECT_EQ(fluid.addParticle(kWater, {0, 0}), kNoParticle);
    EXPECT_EQ(fluid.addConverted(kWater, {0, 0}, {0, 0}, 0), kNoParticle);
    fluid.update(kStep);
    fluid.forEach(kPoison, [&](int drop) { fluid.convertParticle(drop, kWater); });
    EXPECT_EQ(fluid.count(kWater), 20);
}

TEST(Fluid, TwoParticlesPushEachOtherApart) {
    FluidSimulation fluid(kBounds);
    const int a = fluid.addParticle(kWater, {0, 0}), b = fluid.addParticle(kWater, {1, 0});
    fluid.update(kStep);
    EXPECT_EQ(fluid.contactCount(), 1);
    EXPECT_NEAR(fluid.position(a).x, -0.0138f, 1e-4);
    EXPECT_NEAR(fluid.position(b).x, 1.0138f, 1e-4);
    // Gravity alone: 10 / 3600 = 0.00278 in one step, as the push between the two is level.
    EXPECT_NEAR(fluid.position(a).y, -0.00278f, 1e-5);

    fluid.position(a) = {0, 0};
    fluid.position(b) = {1, 0};
    fluid.separate();
    EXPECT_NEAR(fluid.position(a).x, -0.0375f, 1e-5);
    EXPECT_NEAR(fluid.position(b).x, 1.0375f, 1e-5);
}

TEST(Fluid, ContactsEndAtTheReachAndSteamOnlyMeetsSteam) {
    // A distance of 2.4 is a contact and 2.5 no longer is. Steam and water ignore each other at 1,
    // where water and mud meet.
    const struct {
        FluidType a, b;
        float distance;
        int contacts;
    } cases[] = {{kWater, kWater, 2.4f, 1},
                 {kWater, kWater, 2.5f, 0},
                 {kSteam, kWater, 1, 0},
                 {kSteam, kSteam, 1, 1},
                 {kWater, kMud, 1, 1}};
    for (const auto& c : cases) {
        FluidSimulation fluid(kBounds);
        fluid.addParticle(c.a, {0.9f, 0.3f});
        fluid.addParticle(c.b, {0.9f, 0.3f - c.distance});
        fluid.update(kStep);
        EXPECT_EQ(fluid.contactCount(), c.contacts) << c.a << c.b << c.distance;
    }
}

TEST(Fluid, AllClosePairsInACrowdAreFound) {
    FluidSimulation fluid(kBounds);
    for (int i = 0; i < 300; ++i)   // all kinds mixed, also beyond a corner of the bounds
        fluid.addParticle(FluidType(i * 7 % 5),
                          {-52 + float(i * 37 % 101) * 0.13f, -51 + float(i * 53 % 103) * 0.12f});
    // Has to be counted before update, which moves the particles. The condition a < b counts each
    // pair once and leaves out a particle paired with itself.
    int expected = 0;
    fluid.forEach([&](int a) {
        fluid.forEach([&](int b) {
            const bool meet = (fluid.kindOf(a) == kSteam) == (fluid.kindOf(b) == kSteam);
            expected += a < b && meet && distance(fluid.position(a), fluid.position(b)) < 2.499999f;
        });
    });
    fluid.update(kStep);
    EXPECT_EQ(fluid.contactCount(), expected);
}

// Computes the pairs one by one and compares the result with the simulation, which handles four at a time.
TEST(Fluid, EachPairInACrowdPushesAndDragsEachOther) {
    constexpr float kReach = 2.5f;
    FluidSimulation fluid(kBounds);
    std::vector<int> crowd;
    for (int i = 0; i < 200; ++i) {
        const Vector2 place(float(i * 37 % 101) * 0.12f, float(i * 53 % 103) * 0.1f);
        const Vector2 speed(float(i % 7) - 3, float(i % 5) - 2);
        crowd.push_back(fluid.addParticleToKind(FluidType(i * 7 % 5), place, place - speed * kStep));
        fluid.velocity(crowd.back()) = speed;
    }
    // A lower index means a lower or equal kind, so a < b below makes a the one whose stiffness
    // and rest density apply to the pair.
    std::ranges::sort(crowd);   // by kind
    struct Pair {
        int a, b;   // a of the lower kind
        float weight;
        Vector2 normal;
    };
    std::vector<Pair> pairs;
    std::map<int, Vector2> density, force, goal;   // in `density`, y is the near density
    for (const int a : crowd)
        for (const int b : crowd) {
            const Vector2 way = fluid.position(b) - fluid.position(a);
            const bool areSteam = fluid.kindOf(a) == kSteam;
            if (a >= b || areSteam != (fluid.kindOf(b) == kSteam) || way.length() > kReach - 1e-5f)
                continue;
            // Halves the distance of the bits from those of 1: the square 4 gives exactly 2, but 2
            // gives 1.5 instead of 1.414.
            const float length =   // the approximate root that the simulation uses
                std::bit_cast<float>(((std::bit_cast<int>(way.lengthSquared()) - 0x3f800000) >> 1) +
                                     0x3f800000);
            // The estimate can pass the reach although the true length does not: 2.45 comes out as
            // 2.5006, which would make the weight negative.
            const float weight = std::max(1 - length / kReach, 0.0f);
            pairs.push_back({a, b, weight, way / length});
            for (const int one : {a, b})
                density[one] += Vector2(weight * weight, weight * weight * weight);
        }
    ASSERT_GT(pairs.size(), 1000u);
    // Needs a loop of its own, since the densities must include all pairs before a push can be
    // computed.
    for (const auto& [a, b, weight, normal] : pairs) {
        const FluidKind& kind = kFluidKinds[fluid.kindOf(a)];
        const Vector2 both = density[a] + density[b];
        // Turns into a pull when the two densities together lie far enough below twice the rest
        // density.
        const Vector2 push =
            normal *
            (0.5f * weight *
             (kind.stiffness * (both.x - 2 * kind.restDensity) + kind.nearStiffness * weight * both.y));
        force[a] -= push;
        force[b] += push;
        const Vector2 slower = fluid.velocity(b) - fluid.velocity(a);
        // Only particles whose directions are less than 90 degrees apart drag each other. Each is
        // drawn towards the other's velocity with its own viscosity; its mass cancels out when the
        // force is divided by it below.
        if (dot(fluid.velocity(a), fluid.velocity(b)) > 0)
            for (const int one : {a, b}) {
                const FluidKind& own = kFluidKinds[fluid.kindOf(one)];
                force[one] +=
                    slower * (own.viscosity * own.mass * weight / 4 / kStep * (one == a ? 1.0f : -1.0f));
            }
    }
    for (const int one : crowd) {
        const FluidKind& kind = kFluidKinds[fluid.kindOf(one)];
        const Vector2 fall(0, -10 * kind.gravity);
        goal[one] = fluid.position(one) + (fluid.position(one) - fluid.previous(one)) * kind.damping +
                    (fall + force[one] / kind.mass) * (kStep * kStep);
    }
    fluid.update(kStep);
    for (const int one : crowd)
        EXPECT_LT(distance(fluid.position(one), goal[one]), 1e-4f) << one;
}

TEST(Fluid, ShowersFallDownInAnUpsideDownLevel) {
    FluidSimulation fluid(AABB({-50, -50}, {50, 50}));
    fluid.setGravityDirection({0, 1});
    const int drop = fluid.addParticle(kWater, {-10, 0});
    fluid.fromCharacter(fluid.addParticle(kWater, {10, 0})) = true;
    const int poisoned = fluid.convertParticle(fluid.addParticle(kWater, {0, 0}), kPoison);
    const int showered = fluid.addParticle(kWater, {20, 0});
    fluid.fromCharacter(showered) = true;
    const int spoiled = fluid.convertParticle(showered, kPoison);
    for (int step = 0; step < 30; ++step)
        fluid.update(1 / 60.0f);
    EXPECT_GT(fluid.position(drop).y, 1);
    EXPECT_GT(fluid.position(poisoned).y, 1);
    // The second drop got the place after the first, hence drop + 1. It is marked as coming from
    // the character, so it falls down as far as the first one rises.
    EXPECT_NEAR(fluid.position(drop + 1).y, -fluid.position(drop).y, 1e-4f);
    EXPECT_LT(fluid.position(spoiled).y, -1);
}

TEST(Fluid, LonelyOozeDisappearsAndMudDries) {
    FluidSimulation fluid(kBounds);
    fluid.setGravityDirection({0, 0});
    const int still = fluid.addParticle(kOoze, {0, 0});
    const int moving = fluid.addParticleToKind(kOoze, {-40, 20}, {-40.1f, 20});
    const int mud = fluid.addParticle(kMud, {20, 0});
    // After 179 steps, just under 3 seconds, the resting ooze is still there; two steps later it
    // is gone. The mud gains about 0.1 dryness a second in that time.
    for (int i = 0; i < 179; ++i)
        fluid.update(kStep);
    EXPECT_TRUE(fluid.isAlive(still));
    fluid.update(kStep);
    fluid.update(kStep);
    EXPECT_FALSE(fluid.isAlive(still));
    EXPECT_TRUE(fluid.isAlive(moving));
    EXPECT_NEAR(fluid.dryness(mud), 0.3f, 0.01f);
}

}
}
