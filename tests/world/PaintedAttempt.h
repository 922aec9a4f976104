#pragma once

#include "tests/TestTables.h"
#include "tests/world/PaintedLevel.h"

// An attempt at a level of air, with a drain, the friend's shower and five ducks.
class PaintedAttempt : public testing::Test {
protected:
    PaintedAttempt() {
        Tessaro::gameFile("thing.hs", "<InteractiveObject/>");
        level.paint(0, 0, 40, 40, '.');
        level.put("drain", 5, 5, "Type=spout Filename=/scene/thing.hs Goal=1 ConnectedSpout0=shower");
        level.put("shower", 5, 9, "Type=spout Filename=/scene/thing.hs NumberParticles=0");
        for (const char* name : {"a", "b", "c", "d", "e"})
            level.put(name, 20, 20, "Type=star Filename=/scene/thing.hs");
        level.start.id = "here";
    }

    Fluvo::LevelChallenges& begin(const std::string& rules = {}) {
        if (!rules.empty()) {
            level.start.type = Fluvo::kChallengeLevel;
            level.things += "<Challenges><Challenge id='elsewhere'><Touches count='0'/></Challenge>"
                            "<Challenge id='here'>" +
                            rules + "</Challenge></Challenges>";
        }
        world = level.load();
        fill(Fluvo::kWater);
        return world->challenges();
    }
    void fill(Fluvo::FluidType kind, int drops = 20) {
        for (int i = 0; i < drops; ++i)
            world->fluid().addParticle(kind, {0, 0});
    }
    void dry() {
        world->fluid().forEach([&](int drop) { world->fluid().removeParticle(drop); });
    }
    int pour(Fluvo::FluidType kind, int amount = 1) {
        return world->challenges().onFluidReachedGoal(*world->challenges().getGoals().front().spout, kind,
                                                      amount);
    }
    void update(float seconds = Fluvo::World::kStep) {
        for (int i = 0; i < int(seconds * 60 + 0.5f); ++i)
            world->challenges().update(Fluvo::World::kStep);
    }
    // '+': a duck is full. '-': a duck is lost. 'w': the goal is filled. 't': a finger touches. 'x', 'm': an
    // explosion, of a bomb or of mixed fluids. 'o': ooze touches moss. 's', 'S': switch a or c is used.
    // 'p', 'f': balloon a pops, by itself or by a finger.
    void act(char event) {
        Fluvo::LevelChallenges& referee = world->challenges();
        switch (event) {
        case '+':
        case '-':
            referee.onDuckEvent(*world->objects().ducks()[std::size_t(nextDuck++)].get(), event == '+');
            break;
        case 'w':
            pour(Fluvo::kWater, 20);
            break;
        case 't':
            referee.onTouch();
            break;
        case 'x':
            referee.onExplosion();
            break;
        case 'm':
            referee.onMixingExplosion();
            break;
        case 'o':
            referee.onOozeTouchedAlgae({});
            break;
        case 's':
            referee.onSwitchUsed(*world->objects().find("a"));
            break;
        case 'S':
            referee.onSwitchUsed(*world->objects().find("c"));
            break;
        case 'p':
        case 'f':
            referee.onBalloonPopped(*world->objects().find("a"), event == 'f');
            break;
        }
        update();
    }

    TestTables tables;
    PaintedLevel level{40, 40};
    std::unique_ptr<Fluvo::World> world;
    int nextDuck = 0;
};
