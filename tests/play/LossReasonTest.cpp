// Whoever loses is told why.

#include "game/play/LossReason.h"
#include "tests/world/PaintedAttempt.h"

namespace Fluvo {
namespace {

struct Loss : PaintedAttempt {
    void expect(const std::string& reason) {
        EXPECT_TRUE(world->challenges().hasFailed());
        const char* found = findLossReason(*world);
        EXPECT_EQ(found ? found : "", reason);
    }
};

TEST_F(Loss, NamesTheRuleThatWasBroken) {
    const struct {
        const char* rules;
        const char* events;   // see act
        const char* reason;
    } cases[] = {
        {"<Touches count='1'/>", "tt", "LOST_LINE"},
        {"<Duck count='0'/>", "+", "LOST_DUCK_WOKE"},
        {"<Duck count='5'/>", "+-", "LOST_DUCK"},
        {"<Duck count='5'/>", "++w", "LOST_DUCK_ASLEEP"},
        {"<FerraChallenge value='true'/>", "+w", "LOST_NOTE"},
        {"<FerraChallenge value='true'/>", "+-", "LOST_DUCK"},
        {"<Explosions count='0'/>", "x", "LOST_BANG"},
        {"<Explosions count='0'/>", "m", "LOST_BANG"},
        {"<NoSwitch name='a'/>", "s", "LOST_HANDS_OFF"},
        {"<NoPop name='a'/>", "f", "LOST_HANDS_OFF"},
    };
    for (const char* name : {"do", "re"})   // ducks of a melody alone
        level.put(name, 20, 20, "Type=star StarType=note Filename=/scene/thing.hs");
    const std::string things = level.things;
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.rules) + " " + c.events);
        level.things = things;
        nextDuck = 0;
        begin(c.rules);
        for (const char* event = c.events; *event; ++event)
            act(*event);
        expect(c.reason);
    }
}

TEST_F(Loss, KnowsWhoseTurnItWas) {
    for (const char* name : {"do", "re"})
        level.put(name, 20, 20, "Type=star StarType=note Filename=/scene/thing.hs");
    for (const int note : {0, 1}) {
        nextDuck = note;
        begin("<FerraChallenge value='true'/>");
        act('-');
        expect(note == 0 ? "LOST_DUCK" : "MELODY_DESC");
    }
}

}
}
