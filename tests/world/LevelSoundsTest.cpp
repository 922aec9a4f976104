// Tests the sounds of a level and of the buttons over it, with the sound files of the game.

#include "game/world/effects/LevelSounds.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/ui/WidgetScreen.h"
#include "tests/world/PaintedLevel.h"

#include <algorithm>
#include <cmath>

using namespace Fluvo;

namespace {

// Plays small levels into a loopback speaker and judges the samples that arrive there. The sound
// manager owns the speaker; the tests listen through a plain pointer, which is good until the
// manager is destroyed at the end of each test. Listening doesn't advance the world, so a sound
// that lasts goes on meanwhile, while a short one runs out.
class LevelSoundsTest : public testing::Test {
protected:
    LevelSoundsTest() {
        level.paint(10, 10, 60, 40, '.');
        auto speaker = Host::openLoopback();
        // Has to be taken before the move below, which leaves the local pointer empty.
        mEars = speaker.get();
        EXPECT_TRUE(sounds()->init("/Fluvo/Audio/sounds.xml", std::move(speaker)));
    }
    ~LevelSoundsTest() override { Tessaro::SoundManager::destroyInstance(); }

    static Tessaro::SoundManager* sounds() { return Tessaro::SoundManager::getInstancePtr(); }

    // Listens after all short sounds have ended.
    bool isAnythingHeard() {
        // These four seconds are thrown away. Only the half second after them is judged, so a
        // sound that plays once gives false.
        mEars->listen(4);
        const std::vector<float> heard = mEars->listen(0.5f);
        return std::any_of(heard.begin(), heard.end(), [](float x) { return std::fabs(x) > 0.0005f; });
    }

    // The root mean square of the next second. Nothing is skipped first, so short sounds count
    // here, unlike in isAnythingHeard().
    float loudness() {
        const std::vector<float> heard = mEars->listen(1);
        float sum = 0;
        for (float x : heard)
            sum += x * x;
        return std::sqrt(sum / float(heard.size()));
    }

    PaintedLevel level{80, 60};

private:
    Host::Loopback* mEars = nullptr;
};

TEST_F(LevelSoundsTest, WaterAndDiggingAreHeardWhileTheyLast) {
    // Twenty drops at twenty per second flow for about a second: the tap still runs at the first
    // check and has long run dry at the second.
    level.put("tap", 15, 14,
              "Type=spout Filename=/Fluvo/Objects/tap.hs SpoutType=openspout FluidType=water "
              "NumberParticles=20 ParticlesPerSecond=20");
    const auto world = level.load();
    play(*world, 0.5f);
    EXPECT_TRUE(isAnythingHeard());
    play(*world, 4);
    EXPECT_FALSE(isAnythingHeard());

    const Grid& grid = world->ground().soil.grid();
    // The cave ends at row 49, so this stroke at row 55 goes through soil.
    stroke(*world, grid.getCellCenter({20, 55}), grid.getCellCenter({60, 55}), 0.5f);
    EXPECT_TRUE(isAnythingHeard());
    play(*world, 1);
    EXPECT_FALSE(isAnythingHeard());
}

TEST_F(LevelSoundsTest, ManyWheelsAreAsLoudAsOne) {
    constexpr const char* kWheel = "Filename=/Fluvo/Objects/gate.hs DegreesPerSecond=90 MotorOn=1";
    level.put("wheel", 40, 30, kWheel);
    auto world = level.load();
    play(*world, 0.5f);
    const float one = loudness();
    EXPECT_GT(one, 0.0005f);
    // The old world has to go first, or its wheel would still be heard together with the new ones.
    world.reset();
    // The first wheel is still in the level, so the next world has five wheels.
    for (int i = 0; i < 4; ++i)
        level.put("wheel" + std::to_string(i), 20 + 10 * i, 30, kWheel);
    world = level.load();
    play(*world, 0.5f);
    // Between 0.7 and 1.3 times as loud as one wheel. Sounds that simply added up would be well
    // above that.
    EXPECT_NEAR(loudness() / one, 1, 0.3f);
    for (const auto& wheel : world->objects().all())
        wheel->setMotorOn(false);
    play(*world, 0.2f);
    EXPECT_FALSE(isAnythingHeard());
}

TEST_F(LevelSoundsTest, CoalsAreHeardWhileTheyAreVisible) {
    level.paint(10, 40, 10, 4, 'c');
    const auto world = level.load();
    play(*world, 0.5f);
    EXPECT_TRUE(isAnythingHeard());
    const Vector2 coals = world->ground().soil.grid().getCellCenter({15, 42});
    // Cells are 0.8 units wide, so the coals end less than four units to the right of this point.
    // A view of 20 by 20 around a place 30 units away doesn't show them.
    world->setCamera(coals + Vector2(30, 0), {20, 20});
    play(*world, 0.5f);
    EXPECT_FALSE(isAnythingHeard());
}

TEST_F(LevelSoundsTest, AnIcicleRingsAsItDrips) {
    level.put("icicle", 40, 30, "Type=icyhot Filename=/Fluvo/Objects/icicle.hs");
    const auto world = level.load();
    play(*world, 0.5f);
    EXPECT_LT(loudness(), 0.0005f);
    const Vector2 icicle = world->objects().all().front()->getWorldPosition2D();
    // The icicle was silent until now, so what is heard next comes from the steam that touches it.
    world->fluid().addParticle(kSteam, icicle);
    play(*world, 0.5f);
    EXPECT_GT(loudness(), 0.0005f);
}

TEST_F(LevelSoundsTest, PinkWaterAndOozeAreHeardWhenTheyExplode) {
    const auto world = level.load();
    const Vector2 floor = world->ground().soil.grid().getCellCenter({40, 49});
    world->fluid().addParticle(kPoison, floor);
    world->fluid().addParticle(kOoze, floor + Vector2(1, 0));
    play(*world, 0.1f);
    EXPECT_EQ(world->fluid().count(), 0);
    // An explosion is over quickly, so isAnythingHeard() would miss it.
    EXPECT_GT(loudness(), 0.0005f);
}

TEST_F(LevelSoundsTest, AFanIsSilentInAPauseAndGoesOnAfterIt) {
    level.put("fan", 40, 30, "Type=fan Filename=/Fluvo/Objects/fan.hs VacuumOn=1");
    auto world = level.load();
    play(*world, 0.5f);
    EXPECT_TRUE(isAnythingHeard());
    // Nothing is played between this call and the check. The next play() starts the sound again,
    // because the fan is still on.
    world->stopAllSounds();
    EXPECT_FALSE(isAnythingHeard());
    play(*world, 0.1f);
    EXPECT_TRUE(isAnythingHeard());
    world.reset();
    EXPECT_FALSE(isAnythingHeard());
}

TEST_F(LevelSoundsTest, TheSixthNoteOfAMelodyIsHeard) {
    // Notes count from 0, so 5 is the sixth. No level is loaded for this.
    playNote(5);
    EXPECT_GT(loudness(), 0.0005f);
}

TEST_F(LevelSoundsTest, AButtonIsHeardWhenAFingerPressesIt) {
    struct Page : WidgetScreen {
        Page() : WidgetScreen(0) {}
        void enter() override {}
    } page;
    const Vector2 place(100, 100), size(80, 80);
    page.getWidgetManager()->addWidget(std::make_unique<Tessaro::Widget_PushButton>(1, place, size));
    page.touchDown(0, place);
    page.update(true, 1 / 60.0f);
    EXPECT_GT(loudness(), 0.0005f);
}

}
