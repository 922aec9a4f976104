/*
 * Checks movement, lifetime, size and emission of particles against numbers worked out by hand.
 * The first tests drive a ParticleSystem or a single Particle directly, without a file. The
 * emitter tests write small XML files with gameFile(), load them and step the emitter with
 * aliveAfter(), so that the live count shows the effect of rate, ring and limit.
 */
#include "engine/scene/ParticleEmitter.h"
#include "tests/TestCanvas.h"
#include "tests/scene/GameFiles.h"

namespace Tessaro {
namespace {

TEST(ParticleSystem, MovesAgesAndReusesParticles) {
    ParticleSystem system(3);
    Particle* flying = system.spawn();
    flying->launch({1, 0}, {1, 0});
    system.step(1 / 60.0f);
    // launch() takes the speed per 60th of a second, while `velocity` is per second. The damping
    // of 0.9999 comes before the move, so x is 1 + 0.9999.
    EXPECT_NEAR(flying->position.x, 1.9999f, 1e-5f);
    EXPECT_NEAR(flying->velocity.x, 0.9999f * 60, 1e-2f);

    Particle* dying = system.spawn();
    dying->setLife(0.4f);
    Particle* last = system.spawn();
    EXPECT_FALSE(system.spawn());
    system.step(0.5f);
    EXPECT_FALSE(dying->alive);
    EXPECT_EQ(system.getLiveCount(), 2);
    EXPECT_EQ(system.getHighestIndex(), 2);
    system.killParticle(system.indexOf(*last));
    // Slot 1 has died before, so without slot 2 the highest live index falls straight to 0.
    // spawn() then hands out the slot that was freed last: 2, then 1.
    EXPECT_EQ(system.getHighestIndex(), 0);
    EXPECT_EQ(system.spawn(), last);
    EXPECT_EQ(system.spawn(), dying);
}

TEST(ParticleSystem, FliesAsFarAtAnyFrameRate) {
    for (const int framesASecond : {20, 60, 144}) {
        ParticleSystem system(1);
        Particle* thrown = system.spawn();
        thrown->launch({}, {0.1f, 0.2f});
        thrown->spin = 2;
        thrown->inverseMass = 1;
        for (int i = 0; i < framesASecond; ++i) {
            thrown->force = {0, -10};
            system.step(1.0f / float(framesASecond));
        }
        EXPECT_NEAR(thrown->position.x, 6, 0.1f) << framesASecond;
        // 12 a second upwards, less half of 10, gives 7. A plain Euler step misses that by 10 / 20
        // / 2 = 0.25 at 20 frames, hence the wider tolerance.
        EXPECT_NEAR(thrown->position.y, 7, 0.3f) << framesASecond;
        EXPECT_NEAR(thrown->angle, 120, 0.1f) << framesASecond;
    }
}

TEST(ParticleSystem, GrowsAndShrinksOverLife) {
    Particle p;
    p.startSize = {0, 0};
    p.size = {4, 4};
    p.endSize = {2, 2};
    p.growTime = 1;
    p.shrinkStart = 2;
    const float kSizeAtAge[][2] = {{0, 0}, {0.5f, 2}, {1.5f, 4}, {3, 3}, {4, 2}};
    // Age 0.5 is half of `growTime`, so the size is half of 4. Age 3 is half way from
    // `shrinkStart` to the end, between 4 and 2.
    for (const auto& [age, size] : kSizeAtAge) {
        p.totalLife = 4;
        p.life = 4 - age;
        EXPECT_NEAR(p.sizeNow().x, size, 1e-4f) << age;
    }
}

int aliveAfter(ParticleEmitter& emitter, float dt) {
    emitter.update(dt);
    return emitter.getParticles().getLiveCount();
}

TEST(ParticleEmitter, EmitsAsItsFileSays) {
    TestCanvas canvas;
    const std::string ring = "<EmitterZones><EmitterZone position='0 0' ringparticles='8' ringradius='10'/>"
                             "</EmitterZones>";
    auto file = [](const std::string& name, int most, const std::string& zones,
                   const std::string& attributes) {
        return gameFile(name,
                        "<Emitter active='1' maxParticles='" + std::to_string(most) + "'>" + zones +
                            "<Particles " + attributes +
                            "><ParticlesPerSecond min='100'/><LifeTime min='9'/></Particles></Emitter>");
    };
    ParticleEmitter steady(file("steady.emitter", 30, "", ""));
    // 5.5 particles are due, so 5 appear. The next step makes 0.5 + 0.52 = 1.02, one more.
    EXPECT_EQ(aliveAfter(steady, 0.055f), 5);
    EXPECT_EQ(aliveAfter(steady, 0.0052f), 6);   // the half particle that was left over counts, too

    ParticleEmitter rings(file("rings.emitter", 100, ring, "number='3'"));
    EXPECT_EQ(aliveAfter(rings, 1), 24);
    // The 3 rounds of 8 appear once; a second update adds none.
    EXPECT_EQ(aliveAfter(rings, 1), 24);
    // The ring starts at angle 0 in steps of 45 degrees, so the third particle is at 90.
    EXPECT_NEAR((rings.getParticles()[2].position - Vector2(0, 10)).length(), 0, 1e-3f);

    ParticleEmitter small(file("small.emitter", 10, ring, ""));
    EXPECT_EQ(aliveAfter(small, 1), 10);

    ParticleEmitter upwards(gameFile(
        "upwards.emitter", "<Emitter active='1' maxParticles='50'><Particles><ParticlesPerSecond min='50'/>"
                           "<Speed min='1'/><LifeTime min='9'/><Direction><Direction min='90'/>"
                           "<Direction max='45'/></Direction></Particles></Emitter>"));
    ASSERT_EQ(aliveAfter(upwards, 1.01f), 50);
    for (int i = 0; i < 50; ++i)
        EXPECT_NEAR(upwards.getParticles()[i].velocity.x, 0, 0.01f) << "a direction without a minimum counts";

    ParticleEmitter mad(gameFile("mad.emitter", "<Emitter active='1' maxParticles='2000000000'><Particles>"
                                                "<ParticlesPerSecond min='1e30'/></Particles></Emitter>"));
    // 1e29 particles are due here, far more than an int can hold.
    EXPECT_GT(aliveAfter(mad, 0.1f), 0) << "a broken file is no reason to stop";

    EXPECT_FALSE(ParticleEmitter().loadFromXml("/scene/none.emitter"));
    EXPECT_FALSE(ParticleEmitter().loadFromXml(gameFile("odd.emitter", "<Sprite/>")));
}

}
}
