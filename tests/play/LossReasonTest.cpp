// Tests the texts that tell players why they lost.

#include "game/play/LossReason.h"
#include "game/world/winning/Outlook.h"
#include "tests/world/PaintedAttempt.h"

namespace Fluvo {
namespace {

// Adds the final check to the painted attempt: the challenge must have failed, and the reason is
// looked up in the world as the events left it.
struct Loss : PaintedAttempt {
    void expect(const std::string& reason) {
        EXPECT_TRUE(world->challenges().hasFailed());
        const char* found = findLossReason(*world);
        // No reason at all becomes an empty string, because comparing a null pointer with a
        // std::string is undefined. The test then fails with a readable message.
        EXPECT_EQ(found ? found : "", reason);
    }
};

TEST_F(Loss, NamesTheRuleThatWasBroken) {
    // The same rule can have several reasons, depending on the events: five ducks wanted gives
    // LOST_DUCK after "+-", but LOST_DUCK_ASLEEP after "++w".
    const struct {
        const char* rules;
        const char* events;   // letters for act()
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
        {"<Explosions count='1'/>", "w", "LOST_TOO_QUIET"},
        {"<LoseFluid value='water'/>", "w", "LOST_SOME_LEFT"},
        {"<NoSwitch name='a'/>", "s", "LOST_HANDS_OFF"},
        {"<NoPop name='a'/>", "f", "LOST_HANDS_OFF"},
    };
    for (const char* name : {"do", "re"})   // in a melody challenge, these replace the other ducks
        level.put(name, 20, 20, "Type=star StarType=note Filename=/scene/thing.hs");
    const std::string things = level.things;
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.rules) + " " + c.events);
        // Each case starts with the same two notes, whatever the case before it added. nextDuck is
        // a member too and would otherwise go on counting from the last case.
        level.things = things;
        nextDuck = 0;
        begin(c.rules);
        for (const char* event = c.events; *event; ++event)
            act(*event);
        update(3);   // notes may finish drinking
        expect(c.reason);
    }
}

TEST_F(Loss, NamesTheMelodyIfANoteWasOutOfOrder) {
    for (const char* name : {"do", "re"})
        level.put(name, 20, 20, "Type=star StarType=note Filename=/scene/thing.hs");
    for (const int note : {0, 1}) {
        // Picks the note that is lost. Losing "do", the first one, is a plain lost duck; "re"
        // before "do" breaks the order, so the melody is named instead.
        nextDuck = note;
        begin("<FerraChallenge value='true'/>");
        act('-');
        expect(note == 0 ? "LOST_DUCK" : "MELODY_DESC");
    }
}

TEST_F(Loss, OfADuckSaysWhetherItsWaterWasTooColdOrTooHot) {
    const struct {
        const char* wanted;
        float degrees;
        const char* reason;
        FluidType kind = kWater;   // other kinds: the duck accepts them, too
    } cases[] = {{"hot", 0, "LOST_DUCK_COLD"},
                 {"normal", 4, "LOST_DUCK_HOT"},
                 {"cold", 4, "LOST_DUCK_HOT"},
                 {"hot", 0, "LOST_DUCK_COLD", kPoison}};
    level.start.isExpert = true;   // no duck may be lost
    const std::string things = level.things;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.wanted);
        // Takes out the picky duck of the previous case, so that there is just one, with the
        // temperature wanted now.
        level.things = things;
        level.put("picky", 20, 20,
                  std::string("Type=star SwallowSeconds=-1 Filename=/scene/thing.hs FluidTemperature=") +
                      c.wanted);
        begin();
        FluidSimulation& fluid = world->fluid();
        const int drop = fluid.addParticleToKind(c.kind, {}, {}, c.degrees);
        // The picky duck was put into the level last, so it is expected at the end of the list.
        StarSeed& duck = *world->objects().ducks().back().get();
        // Poison must not be refused for its kind, or the last case would not get as far as the
        // temperature.
        duck.setAcceptsAnyFluid(c.kind != kWater);
        EXPECT_TRUE(duck.handleParticle(fluid, drop, 0));
        // There is no update() before this: the attempt has to be lost as soon as the duck has
        // handled the drop.
        expect(c.reason);
    }
}

TEST_F(Loss, TellsWhereTheFluidWent) {
    // The drops compete with 15 others that left below. 20 boiled drops outnumber them and give
    // the reason, 14 don't, so the water ran away. Some fates don't count even with 20 drops: mud
    // that was annihilated, poisoned water for kGrumbo, or boiled water for kFerra.
    const struct {
        Character who;
        GroundEvent::Type what;
        int drops;
        const char* reason;
        FluidType fluid = kWater;
    } cases[] = {
        {kGubbo, GroundEvent::Annihilated, 20, "LOST_TO_OOZE"},
        {kGubbo, GroundEvent::Annihilated, 20, "LOST_RAN_AWAY", kMud},
        {kGubbo, GroundEvent::Boiled, 20, "LOST_BOILED"},
        {kGubbo, GroundEvent::Boiled, 14, "LOST_RAN_AWAY"},
        {kGubbo, GroundEvent::Poisoned, 20, "LOST_DYED"},
        {kGrumbo, GroundEvent::Boiled, 20, "LOST_BOILED"},
        {kGrumbo, GroundEvent::Poisoned, 20, "LOST_RAN_AWAY"},
        {kFerra, GroundEvent::AlgaeGrew, 20, "LOST_TO_MOSS"},
        {kFerra, GroundEvent::Boiled, 20, "LOST_RAN_AWAY"},
    };
    for (const auto& c : cases) {
        // The index of the case. This needs c to be a reference into the table; the address of a
        // copy would give nonsense.
        SCOPED_TRACE(&c - cases);
        level.start.character = c.who;
        begin();
        FluidFate& fates = world->outlook().fates();
        dry();
        for (int i = 0; i < c.drops; ++i)
            fates.add({c.what, c.fluid, {}});
        for (int i = 0; i < 15; ++i)
            fates.add({GroundEvent::LeftBelow, kWater, {}});
        update(1);
        expect(c.reason);
    }
}

TEST_F(Loss, DoesntDenyWhatIsLeft) {
    for (const int left : {2, 15}) {
        begin();
        dry();
        fill(kWater, left);
        update(1);
        // The 5 just tells the two cases apart, 2 drops and 15; the test doesn't pin down where
        // the limit between the reasons is.
        expect(left < 5 ? "LOST_NO_WATER" : "LOST_LITTLE_WATER");
    }
}

TEST_F(Loss, OfADuckWithAnUnusualTasteHasAReason) {
    level.start.isExpert = true;   // all ducks have to drink
    const std::string things = level.things;
    // Only the first pair has to name its type; the braces after it are converted to the same one.
    // Ooze has a reason of its own, while mud falls back to the general one for sleeping ducks.
    for (const auto& [wanted, reason] : {std::pair("ooze", "LOST_NO_OOZE"), {"mud", "LOST_DUCK_ASLEEP"}}) {
        level.things = things;
        level.put("picky", 20, 20, std::string("Type=star Filename=/scene/thing.hs AllowedFluid=") + wanted);
        begin();
        update(1);
        expect(reason);
    }
}

TEST_F(Loss, NamesTheDucksIfTheFriendLikesWhatBecameOfTheWater) {
    const struct {
        Character who;
        GroundEvent::Type what;
        const char* reason;
    } cases[] = {{kGubbo, GroundEvent::Poisoned, "LOST_DYED"},
                 {kGrumbo, GroundEvent::Poisoned, "LOST_DUCK_WANTS_WATER"},
                 {kGrumbo, GroundEvent::Boiled, "LOST_BOILED"},
                 {kFerra, GroundEvent::Boiled, "LOST_DUCK_WANTS_WATER"},
                 {kFerra, GroundEvent::Poisoned, "LOST_DYED"}};
    level.start.isExpert = true;   // all ducks have to drink
    // One put() is enough for all cases, since the loop leaves the things alone. This duck takes
    // only water, so it is still lost when the friend is content with the poison or steam: kGrumbo
    // with poisoned water gets LOST_DUCK_WANTS_WATER, kGubbo gets LOST_DYED.
    level.put("clean", 20, 20, "Type=star Filename=/scene/thing.hs AllowedFluid=water");
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        level.start.character = c.who;
        begin();
        dry();
        for (int i = 0; i < 20; ++i)
            world->outlook().fates().add({c.what, kWater, {}});
        update(1);
        expect(c.reason);
    }
}

TEST_F(Loss, OfAllSteamToIceIsNoMatterOfTaste) {
    level.start.character = kFerra;
    // Steam turned to water in both rounds. If 20 drops of steam are left, the friend's wish for
    // steam is named; if none are, the rain is.
    for (const int left : {0, 20}) {
        begin();
        FluidFate& fates = world->outlook().fates();
        dry();
        fill(kSteam, left);
        fates.turned(kSteam, kWater);
        pour(kWater);
        update();
        expect(left > 0 ? "LOST_WANTS_STEAM" : "LOST_RAINED");
    }
}

TEST_F(Loss, InARushHasSeveralReasons) {
    // 60 eaten drops are blamed on the ooze above 'r', but above 'd' only if there is a tap.
    // Without one, being too slow remains the reason.
    const struct {
        char ground;   // below the water that was left behind
        int eaten;
        const char* reason;
        bool hasTap = false;   // it never runs dry
    } cases[] = {{'r', 0, "LOST_STUCK"},          {'d', 0, "LOST_TOO_SLOW"},      {'.', 0, "LOST_TOO_SLOW"},
                 {'r', 60, "LOST_TO_OOZE"},       {'d', 60, "LOST_TOO_SLOW"},   // the rest waits for a finger
                 {'d', 0, "LOST_TOO_SLOW", true}, {'d', 60, "LOST_TO_OOZE", true}};
    level.start.type = kDuckRush;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.reason);
        // Painting the same area again replaces the ground of the previous case.
        level.paint(0, 12, 40, 5, c.ground);   // a drain without a shape counts as in the middle, at row 20
        // Nothing in the loop removes the tap again, so the cases with a tap have to stay at the
        // end of the table.
        if (c.hasTap)
            level.put("tap", 30, 5, "Type=spout SpoutType=openspout Filename=/Fluvo/Objects/tap.hs");
        begin();
        FluidFate& fates = world->outlook().fates();
        // Gathers all drops in one spot above the painted ground, then moves the camera far from
        // them, so that they are what was left behind.
        world->fluid().forEach([&](int drop) { world->fluid().position(drop) = {12, 10}; });
        world->setCamera({0, -200}, {64, 110});
        update(1);
        for (int i = 0; i < c.eaten; ++i)
            fates.add({GroundEvent::Annihilated, kWater, {}});
        update(2);
        expect(c.reason);
    }
}

}
}
