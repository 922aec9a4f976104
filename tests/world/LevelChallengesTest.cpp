// Tests how the events of an attempt lead to a win or a loss.

#include "game/world/winning/Outlook.h"
#include "tests/world/PaintedAttempt.h"

namespace Fluvo {
namespace {

struct Attempt : PaintedAttempt {
    // Begins a level that is won only if all its ducks are full: a night, or a melody.
    const LevelChallenges& beginWithDucks(int count, bool isMelody) {
        // The fixture's own things are dropped, so the drain, its shower and these ducks are all
        // there is.
        level.things.clear();
        level.put("drain", 5, 5, "Type=spout Filename=/scene/thing.hs Goal=1 ConnectedSpout0=shower");
        level.put("shower", 5, 9, "Type=spout Filename=/scene/thing.hs NumberParticles=0");
        for (int i = 0; i < count; ++i)
            level.put("duck" + std::to_string(i), 20, 20,
                      std::string("Type=star Filename=/scene/thing.hs StarType=") +
                          (isMelody ? "note" : "normal"));
        level.start.isExpert = !isMelody;
        // nextDuck is kept between attempts, so it must go back to 0 before the new ducks are
        // used.
        nextDuck = 0;
        return begin(isMelody ? "<FerraChallenge value='true'/>" : "");
    }
};

TEST_F(Attempt, TheTwentiethDropWinsAndTenMoreCount) {
    begin();
    EXPECT_EQ(world->challenges().goalOverflow(), 0);
    for (int i = 0; i < 30; ++i) {
        EXPECT_EQ(pour(kWater), 1);
        update();
        EXPECT_EQ(world->challenges().isWon(), i >= 19) << i;
    }
    EXPECT_EQ(pour(kWater), 1) << "it still pours after the win";
    // Eleven drops came after the twentieth, yet the overflow stands at 10.
    EXPECT_EQ(world->challenges().goalOverflow(), 10);
    // In a goal that isn't full, poison is taken and loses the level; here it must do neither.
    EXPECT_EQ(pour(kPoison), 0) << "a full goal takes nothing";
    update();
    EXPECT_FALSE(world->challenges().hasFailed());
}

TEST_F(Attempt, WinsSoonIfOnlyOneDropIsMissing) {
    // With 19 of 20 drops the win comes between 2 and 4 seconds after the last one; with 18, or at
    // night, it doesn't come.
    for (const bool isNight : {false, true})
        for (const int had : {18, 19}) {
            level.start.isExpert = isNight;
            const LevelChallenges& referee = begin();
            pour(kWater, had);
            update(2);
            EXPECT_FALSE(referee.isWon());
            update(2);
            EXPECT_EQ(referee.isWon(), had == 19 && !isNight);
        }
}

TEST_F(Attempt, AWrongFluidLosesTheLevel) {
    begin();
    // Steam gives 0 and leaves the attempt open, while a single call with poison gives 3 and loses
    // it.
    EXPECT_EQ(pour(kSteam), 0);
    update();
    EXPECT_FALSE(world->challenges().hasFailed());
    EXPECT_EQ(pour(kPoison), 3);
    update();
    EXPECT_TRUE(world->challenges().hasFailed());
    // The kind of loss is WrongFluid plus the number of the fluid, so the values after WrongFluid
    // must stay free for all fluids.
    EXPECT_EQ(world->challenges().getFailKind(), LevelChallenges::WrongFluid + int(kPoison));
}

TEST_F(Attempt, WaterBelowTheGoalDoesNotCount) {
    for (const float height : {14.0f, -14.0f}) {   // over and under the drain
        const LevelChallenges& referee = begin();
        // Takes away the fluid the level began with, so that the twenty drops below are the only
        // ones.
        dry();
        for (int i = 0; i < 20; ++i)
            world->fluid().addParticle(kWater, {0, height});
        update(4);
        EXPECT_EQ(referee.hasFailed(), height < 0);
        // getFate() gives an answer even while nothing has failed: above the drain it says RanOut
        // and the attempt goes on.
        EXPECT_EQ(referee.getFate(), height < 0 ? FluidFate::Missed : FluidFate::RanOut);
    }
}

TEST_F(Attempt, TellsWhenMossAbsorbedTheWater) {
    // Five drunk drops are the limit: four still count as having run out, although both attempts
    // are lost.
    for (const int drunk : {4, 5}) {
        LevelChallenges& referee = begin();
        dry();
        for (int i = 0; i < drunk; ++i)
            world->outlook().fates().add({GroundEvent::AlgaeGrew, kWater, {}});
        update(1);
        EXPECT_TRUE(referee.hasFailed());
        EXPECT_EQ(referee.getFate(), drunk < 5 ? FluidFate::RanOut : FluidFate::Drunk);
    }
}

TEST_F(Attempt, TellsWhenADrillingDuckWasFullTooEarly) {
    level.paint(10, 10, 20, 20, 'r');   // around the middle: a drain without a shape counts as there
    // Leaves a ring of rock 3 cells thick: 10 to 29 is rock, 13 to 26 is hollow. The water starts
    // inside and needs a driller to get out.
    level.paint(13, 13, 14, 14, '.');
    // One driller lies outside the ring, the other in it.
    for (const int place : {35, 20})
        level.put("driller", place, place,
                  "Type=star Filename=/scene/thing.hs StarType=teleport TeleportID=1 TeleportMoveTime=1 "
                  "CutsRock=1");
    const LevelChallenges& referee = begin();
    dry();
    for (int i = 0; i < 20; ++i)
        world->fluid().addParticle(kWater, {0, 14});
    update(9);
    EXPECT_FALSE(referee.hasFailed()) << "the duck may open a way";
    world->objects().ducks().back()->setState(StarSeed::IsFull);
    nextDuck = 5;
    act('+');
    update(9);
    EXPECT_TRUE(referee.hasFailed());
    EXPECT_EQ(referee.getFate(), FluidFate::NoDriller);
}

TEST_F(Attempt, WithoutFluidItIsLostAfterAShortTime) {
    LevelChallenges& referee = begin();
    dry();
    // Half a second without fluid is allowed once. After the refill even 0.3 seconds are too long,
    // so the allowance isn't renewed.
    update(0.5f);
    EXPECT_FALSE(referee.hasFailed());
    fill(kWater);
    update(1);
    EXPECT_FALSE(referee.hasFailed()) << "fluid came back in time";
    dry();
    update(0.3f);
    EXPECT_TRUE(referee.hasFailed()) << "there is only one such pause";
    EXPECT_EQ(referee.getFailKind(), LevelChallenges::OutOfFluid);
    update(1);
    EXPECT_STREQ(world->challenges().getLoss().why, "out_of_fluid");
}

TEST_F(Attempt, FluidThatCanTurnToWaterCounts) {
    Tessaro::gameFile("ice.hs", "<InteractiveObject/>");
    level.put("ice", 30, 5, "Type=icyhot Filename=/scene/ice.hs FluidType=water");
    LevelChallenges& referee = begin();
    dry();
    // 15 + 5 are just the 20 drops the goal needs, but only if the ice can turn the steam to
    // water. Without the ice 5 are left.
    fill(kSteam, 15);
    fill(kWater, 5);
    update(2);
    EXPECT_FALSE(referee.hasFailed());
    world->objects().remove(*world->objects().find("ice"));
    update(2);
    EXPECT_TRUE(referee.hasFailed());
}

TEST_F(Attempt, IsLostWithTooFewDrops) {
    // Drops in the goal count with those still in the level: 19 + 1 is enough for 20. For kGrumbo
    // 19 water and 1 poison make 20 as well, but 9 + 1 + 9 is 19 and lost.
    const struct {
        Character who;
        int water, poison, had;
        bool failed;
    } cases[] = {
        {kGubbo, 19, 0, 0, true},  {kGubbo, 19, 0, 1, false},  {kGubbo, 2, 40, 0, true},
        {kGrumbo, 0, 19, 0, true}, {kGrumbo, 19, 1, 0, false},   // a little poison dyes all the water
        {kGrumbo, 40, 0, 0, true}, {kGrumbo, 9, 1, 9, true},
    };
    for (const auto& c : cases) {
        // Reads as water and poison, so 1901 is 19 and 1; what is poured into the goal isn't in
        // it.
        SCOPED_TRACE(c.water * 100 + c.poison);
        level.start.character = c.who;
        const LevelChallenges& referee = begin();
        dry();
        fill(kWater, c.water);
        fill(kPoison, c.poison);
        if (c.had > 0)
            pour(c.who == kGubbo ? kWater : kPoison, c.had);
        update(1);
        EXPECT_EQ(referee.hasFailed(), c.failed);
    }
}

TEST_F(Attempt, ChallengesHaveRules) {
    // won and failed don't exclude each other: a win with two ducks out of three sets both and
    // gives no reason. With two touches allowed, the third one loses.
    const struct {
        const char* rules;
        const char* events;   // letters for act()
        bool won, failed;
        const char* reason;
    } cases[] = {
        {"<Tool value='1'/>", "ttt-xw", true, false, ""},
        {"<Duck count='3'/>", "++++", false, true, "success_duck_requirement"},
        {"<Duck count='3'/>", "+---", false, true, "fail_duck_requirement"},
        {"<Duck count='3'/>", "+++--w", true, false, ""},
        {"<Duck count='3'/>", "++w", true, true, ""},
        {"<Duck count='0'/>", "+", false, true, "success_duck_requirement"},
        {"<Explosions count='1'/>", "xm", false, true, "mixing_explosion"},
        {"<Explosions count='1' ignoremixing='true'/>", "mxm", false, false, ""},
        {"<Explosions count='1'/>", "w", true, true, ""},
        {"<Touches count='2'/>", "tt", false, false, ""},
        {"<Touches count='2'/>", "ttt", false, true, "touch"},
        {"<Touches/><Touches count='0'/>", "t", false, false, ""},
        {"<NoSwitch name='b,a'/>", "S", false, false, ""},
        {"<NoSwitch name='b,a'/>", "s", false, true, "activate_switch"},
        {"<NoFingerPop name='a'/>", "p", false, false, ""},
        {"<NoFingerPop name='a'/>", "f", false, true, "balloon_finger_popped"},
        {"<NoPop name='a'/>", "p", false, true, "balloon_popped"},
        {"<NoAlgaeOoze value='true'/>", "o", false, true, "ooze_touch_algae"},
        {"<NoAlgaeOoze value='True'/>", "o", false, false, ""},
        {"<WinWait seconds='10'/>", "w", false, false, ""},
        {"<WinWait seconds='10'/><Duck count='0'/>", "w+", false, true, "success_duck_requirement"},
        {"<Duck count='3'/>", "+++w+", true, false, ""},
    };
    const std::string things = level.things;
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.rules) + " " + c.events);
        // Puts back the things as they were, so whatever begin() adds for one case doesn't reach
        // the next.
        level.things = things;
        nextDuck = 0;
        const LevelChallenges& referee = begin(c.rules);
        for (const char* event = c.events; *event; ++event)
            act(*event);
        EXPECT_EQ(referee.isWon(), c.won);
        EXPECT_EQ(referee.hasFailed(), c.failed);
        const char* why = world->challenges().getLoss().why;
        // why may be null, which EXPECT_STREQ tells apart from an empty string.
        EXPECT_STREQ(why ? why : "", c.reason);
    }
}

TEST_F(Attempt, MoreThanTenDucksCountAsWell) {
    for (const bool isMelody : {false, true})
        for (const int full : {11, 12}) {
            const LevelChallenges& referee = beginWithDucks(12, isMelody);
            for (int i = 0; i < full; ++i)
                act('+');
            act('w');
            // The eleventh and twelfth duck decide the win although countDucks() stops at 10, so
            // the count for the icons must not be used for the rule.
            EXPECT_EQ(referee.isWon() && !referee.hasFailed(), full == 12) << isMelody;
            EXPECT_EQ(referee.countDucks(), 10) << "there is no room for more icons";
        }
}

TEST_F(Attempt, ADuckThatMustBeFullMayFinishDrinking) {
    for (const bool isMelody : {false, true}) {
        SCOPED_TRACE(isMelody);
        for (const bool getsMore : {false, true}) {
            const LevelChallenges& referee = beginWithDucks(1, isMelody);
            // One particle starts the duck but doesn't fill it. The attempt then stays undecided
            // for a second after the win, and is settled within three.
            world->objects().ducks().front()->feedParticle();
            act('w');
            update(1);
            EXPECT_FALSE(referee.hasFailed() || referee.isWon());
            if (getsMore)
                act('+');
            update(2);
            EXPECT_EQ(referee.isWon(), getsMore);
            EXPECT_EQ(referee.hasFailed(), !getsMore);
        }
    }
}

TEST_F(Attempt, ExpertLevelsAreLostWithADuckOrAfterTheTime) {
    level.start.isExpert = true;
    level.things += "<Properties><Property name='PlatinumModeTime' value='2'/></Properties>";
    begin();
    // passTime() runs the clock apart from update(): 1 second is within the limit of 2, 1 + 1.5 is
    // over it.
    world->challenges().passTime(1);
    update();
    EXPECT_FALSE(world->challenges().hasFailed());
    world->challenges().passTime(1.5f);
    update();
    EXPECT_TRUE(world->challenges().hasFailed());
    EXPECT_STREQ(world->challenges().getLoss().why, "out_of_time");
    begin();
    // This attempt has used no time, so the loss comes from the duck alone.
    act('-');
    EXPECT_TRUE(world->challenges().hasFailed());
    level.start.isExpert = false;
    level.start.isMystery = true;
    begin();
    act('-');
    EXPECT_TRUE(world->challenges().hasFailed()) << "a strange duck must not be lost either";
}

}
}
