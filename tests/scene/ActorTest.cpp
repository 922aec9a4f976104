/*
 * Plays the animations of a character with one bone in fixed steps of time and checks where its
 * hand is and which events were heard. The fixture writes a chain of files, from curves over
 * clips, skeleton and sprite to the description that joins them, and loads them into one
 * SkeletonActor. Its clips keep the hand at 0 or at 10 or move it from 0 to 4, so the position
 * tells which one plays. The later tests go below the actor and use AnimationManager, with XML and
 * binary files, and the tracks of nodes and sprites directly.
 */
#include "engine/render/SpriteBatch.h"
#include "engine/scene/ActorDescription.h"
#include "engine/scene/CurveKinds.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/Sprite.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/scene/GameFiles.h"

#include <algorithm>
#include <cstring>

namespace Tessaro {
namespace {

// An animation that moves the hand from `from` to `to` within `seconds`.
std::string clip(const std::string& name, float seconds, float from, float to) {
    auto key = [](float position, float value) {
        return "<Key position='" + std::to_string(position) + "' value='" + std::to_string(value) + "'/>";
    };
    // The curve file is named after the clip, so two clips of the same name write to the same
    // file.
    std::string curve = gameFile(name + "_hand.xml", "<Curve type='linear'><Keys>" + key(0, from) +
                                                         key(seconds, to) + "</Keys></Curve>");
    return "<Animation name='" + name + "'><NodeAnimationTrack node='hand' posXRelCurvePath='" + curve +
           "'/></Animation>";
}

// A character with one bone. Its greeting lasts one second, but its prop waves for two.
class Actors : public testing::Test {
protected:
    Actors() {
        const std::string clips = clip("one", 1, 0, 0) + clip("two", 2, 10, 10) + clip("walk", 1, 0, 4);
        const std::string animations = gameFile("clips.ani", "<Animations>" + clips + "</Animations>");
        skeleton = gameFile("hand.skeleton", "<Skeleton name='hand' animations='" + animations +
                                                 "'><Bone name='hand' localAngleDeg='90'/></Skeleton>");
        // One frame at 1 fps, repeated once, makes the two seconds of the flag.
        const std::string flag = gameFile(
            "flag.sprite", "<Sprite><Animation name='wave' fps='1' loopCount='1' playbackMode='once'>"
                           "<Frame repeat='1'/></Animation></Sprite>");
        auto greeting = [](const char* name, const char* prop, const char* animation) {
            return "<Animation name='" + std::string(name) +
                   "' armatureName='one'><Groups><Group name='Greet'/></Groups><Events>"
                   "<Event type='began'><PropAction propName='" +
                   prop + "' animationName='" + animation + "'/></Event></Events></Animation>";
        };
        // Both nods below play clip one and differ only in the time at which they hide the friend.
        auto nod = [](const char* name, const char* time) {
            return "<Animation name='" + std::string(name) +
                   "' armatureName='one'><Events><Event type='marker' time='" + time +
                   "'><PropAction propName='friend' visible='0'/></Event></Events></Animation>";
        };
        // Each of the two starts the other twice as soon as it begins, so that their number would
        // not just go on but double.
        auto start = [](const char* name, const char* next) {
            return "<Animation name='" + std::string(name) +
                   "' armatureName='one'><Events><Event type='began'><AnimationAction animation='" + next +
                   "' isSpecific='1'/><AnimationAction animation='" + next +
                   "' isSpecific='1'/></Event></Events></Animation>";
        };
        // Greet holds both greetings and is followed by Rest, whose only member is Walk. Walk
        // alone belongs to a scene, and it forbids fading.
        description = gameFile(
            "actor.xml",
            "<AnimationList aniFiles='" + animations +
                "'><Scenes><Scene name='a'/><Scene name='b'/></Scenes>"
                "<Groups><Group name='Greet'><NextAnimationGroup name='Rest' crossFade='0'/></Group>"
                "<Group name='Rest'/></Groups><Animations>" +
                greeting("GreetWithFriend", "friend", "two") + greeting("GreetWithFlag", "flag", "wave") +
                "<Animation name='Walk' armatureName='walk' canCrossFade='0'><Scenes><Scene "
                "name='b'/></Scenes>"
                "<Groups><Group name='Rest'/></Groups><Events/></Animation>"
                "<Animation name='Stand' armatureName='two'><Events/></Animation>"
                "<Animation name='Juggle' armatureName='one'><Events><Event type='began'><PropAction "
                "propName='friend' animationName='walk' playbackMode='loop'/></Event></Events></Animation>"
                "<Animation name='Hide' armatureName='one'><Events><Event type='began'><PropAction "
                "propName='friend' animationName='two' visible='0'/></Event></Events></Animation>" +
                nod("Nod", "0.8") + nod("NodEarly", "0.2") + start("Spin", "Turn") + start("Turn", "Spin") +
                "</Animations>"
                "<Props><Prop name='friend' type='skeleton' bone='hand' skeleton='" +
                skeleton + "'/><Prop name='flag' type='skeleton' sprite='" + flag +
                "'/></Props></AnimationList>");
        EXPECT_TRUE(actor.load("hand", skeleton, description));
        actor.setScene({100, 0});
        actor.addCallback(this, [this](const ActorEvent& event) { heard.push_back(event); });
    }

    void run(float seconds) {
        // Steps of 1/64 add up without rounding errors. Their number is rounded instead: 0.1
        // seconds become 6 steps, which are 0.094.
        for (int i = 0; i < int(seconds * 64 + 0.5f); ++i)
            actor.update(1 / 64.f);
    }
    float hand() { return actor.getSkeleton()->getBone("hand")->getLocalPosition2D().x; }
    int count(int code) {
        return int(
            std::count_if(heard.begin(), heard.end(), [&](auto& event) { return event.code == code; }));
    }

    TestCanvas canvas;   // sprites need textures
    std::string skeleton, description;
    SkeletonActor actor;
    std::vector<ActorEvent> heard;
};

TEST_F(Actors, FadesFromOneAnimationToTheNext) {
    actor.playAnimation("GreetWithFlag");
    run(0.1f);
    EXPECT_EQ(hand(), 0);
    actor.playAnimation("Stand", {.crossFade = true});
    run(0.25f);
    // Half of the fade is over, so the hand is midway between 0 and 10.
    EXPECT_NEAR(hand(), 5, 0.2f);
    run(0.3f);
    EXPECT_NEAR(hand(), 10, 1e-4f);
    EXPECT_NEAR(actor.getSkeleton()->getBone("hand")->getLocalScale2D().x, 1, 1e-4f);

    actor.playAnimation("Walk", {.crossFade = true});   // doesn't allow a fade
    // The first pose is applied by playAnimation itself, without an update.
    EXPECT_EQ(hand(), 0);
    run(0.5f);
    EXPECT_NEAR(hand(), 2, 0.1f);
}

TEST_F(Actors, RepeatsAsOftenAsAsked) {
    actor.playAnimation("Walk", {.mode = ActorPlay::kRepeat, .loops = 2});
    run(1.1f);
    EXPECT_EQ(count(ActorEvent::kLooped), 1);
    // The actor reports its own names, not that of the clip, which is walk.
    EXPECT_EQ(heard.at(0).animation, "Walk");
    run(3);
    // Two loops are two repeats after the first pass, so the end comes after three seconds.
    EXPECT_EQ(count(ActorEvent::kLooped), 2);
    EXPECT_EQ(count(ActorEvent::kFinished), 1);
    EXPECT_NEAR(hand(), 4, 0.1f);   // stays in its last pose
}

TEST_F(Actors, WaitsForItsProps) {
    for (const char* greeting : {"GreetWithFriend", "GreetWithFlag"}) {
        heard.clear();
        actor.playAnimation(greeting);
        run(1.9f);
        // The clip itself ended at 1; the end is held back until the prop is done at 2.
        EXPECT_EQ(count(ActorEvent::kFinished), 0) << greeting;
        run(0.2f);
        EXPECT_EQ(count(ActorEvent::kFinished), 1) << greeting;
        run(3);
        EXPECT_EQ(count(ActorEvent::kFinished), 1) << greeting;
    }
}

TEST_F(Actors, DoesNotWaitForEndlessOrHiddenProps) {
    actor.playAnimation("Juggle");
    run(1.5f);
    // The friend's clip loops and never ends, so waiting for it would hold back this event for
    // good.
    EXPECT_EQ(count(ActorEvent::kFinished), 1);
    Node* friendsHand = actor.getSkeleton()->findNodeByName("friend")->getFirstChild();
    EXPECT_NEAR(friendsHand->getLocalPosition2D().x, 2, 0.2f);   // the prop has started again

    actor.playAnimation("Hide");
    run(1.5f);
    EXPECT_EQ(count(ActorEvent::kFinished), 2);
}

TEST_F(Actors, DistinguishesMarkersOfTheSameClip) {
    Node* prop = actor.getSkeleton()->findNodeByName("friend");
    actor.playAnimation("Nod");
    run(0.5f);
    // NodEarly has put its marker at 0.2 on the same clip; it must not act while Nod plays.
    EXPECT_TRUE(prop->isVisible());
    run(0.4f);
    EXPECT_FALSE(prop->isVisible());
}

TEST_F(Actors, MayBeDestroyedByACallback) {
    auto guest = std::make_unique<SkeletonActor>();
    guest->load("guest", skeleton, description);
    guest->setScene({});
    const int keys[2] = {};
    int told = 0;
    for (const int& key : keys)
        guest->addCallback(&key, [&](const ActorEvent&) {
            ++told;
            guest.reset();
        });
    guest->playAnimation("Walk");
    for (int i = 0; i < 10 && guest; ++i)
        guest->update(0.25f);
    EXPECT_FALSE(guest);
    // The second callback must not be called once the first has destroyed the actor that calls
    // them.
    EXPECT_EQ(told, 1);
}

TEST_F(Actors, GoesOnWithTheNextGroup) {
    // Either greeting may be picked; both are over after two seconds.
    actor.playAnimationFromGroup("Greet");
    EXPECT_TRUE(actor.isCurrentAnimationInGroup("Greet"));
    run(2.2f);
    EXPECT_EQ(actor.getCurrentAnimation(), "Walk");

    // A callback may start something else instead.
    actor.addCallback(&heard, [this](const ActorEvent& event) {
        // Without this check the events of Stand itself would start it again.
        if (event.animation != "Stand")
            actor.playAnimation("Stand");
    });
    actor.playAnimationFromGroup("Greet");
    run(2.2f);
    EXPECT_EQ(actor.getCurrentAnimation(), "Stand");
}

TEST_F(Actors, SurviveAnimationsThatStartEachOtherInACircle) {
    const Hush hush;
    actor.playAnimation("Spin");
    run(1.5f);
    EXPECT_EQ(count(ActorEvent::kFinished), 1);
    actor.playAnimation("Walk");
    EXPECT_EQ(actor.getCurrentAnimation(), "Walk");
}

TEST_F(Actors, LoadsOnlyTheWantedScenes) {
    actor.loadAnimationDescription(description, "", "a");
    EXPECT_FALSE(actor.hasAnimation("Walk"));   // only belongs to scene b
    EXPECT_TRUE(actor.hasAnimation("Stand"));   // belongs to no scene
    // Without a scene but with a group: only its members are loaded, and what was there before is
    // dropped.
    actor.loadAnimationDescription(description, "Rest");
    EXPECT_TRUE(actor.hasAnimation("Walk"));
    EXPECT_FALSE(actor.hasAnimation("Stand"));
}

TEST_F(Actors, ForgetsAnEndWithItsDescription) {
    actor.playAnimation("GreetWithFriend");
    run(1.5f);   // it has ended, its prop hasn't
    actor.loadAnimationDescription(description);
    run(1);
    EXPECT_EQ(actor.getCurrentAnimation(), "");
    // Nothing was heard before the load either, so a mere beginning isn't reported to callbacks.
    EXPECT_TRUE(heard.empty());
}

TEST_F(Actors, WithoutFilesNothingHappens) {
    SkeletonActor nobody;
    EXPECT_FALSE(nobody.load("nobody", "/scene/none.skeleton", "/scene/none.xml"));
    nobody.setScene({}, "a");
    EXPECT_TRUE(nobody.isReady());
    nobody.playAnimation("Walk");
    nobody.playAnimationFromGroup("Rest");
    nobody.update(1);
    SpriteBatch batch;
    batch.start();
    nobody.draw(batch);
    batch.flush();
}

TEST(AnimationManager, LoopsAndReportsMarkers) {
    Skeleton skeleton;
    skeleton.addBone("hand");
    AnimationManager& manager = skeleton.getAnimations();
    ASSERT_TRUE(manager.loadAnimations(
        gameFile("loop.ani", "<Animations>" + clip("walk", 1, 0, 4) + "</Animations>")));
    manager.getAnimation("walk")->addEvent(3, 0.6f);
    std::vector<int> codes;
    manager.onEvent = [&](const AnimationEvent& event) { codes.push_back(event.code); };
    using Event = AnimationEvent;

    manager.playAnimation("walk", AnimationManager::kLoop, 2);
    for (int i = 0; i < 16; ++i)
        manager.update(0.25f);
    // Three passes: the marker at 0.6 is met in each, the first two end as kLooped and the last as
    // kFinished. The 16 steps last 4 seconds, one longer than needed.
    EXPECT_EQ(codes, (std::vector<int>{Event::kBegan, Event::kMarker, Event::kLooped, Event::kMarker,
                                       Event::kLooped, Event::kMarker, Event::kFinished}));
    EXPECT_FALSE(manager.isPlaying());

    codes.clear();
    manager.playAnimation("walk", AnimationManager::kPingPong, 0);
    for (int i = 0; i < 6; ++i)
        manager.update(0.25f);
    // After 1.5 seconds it is 0.5 from the start of the clip, where the value is 2.
    EXPECT_NEAR(skeleton.getBone("hand")->getLocalPosition2D().x, 2, 1e-4f);   // on its way back
    for (int i = 0; i < 6; ++i)
        manager.update(0.25f);
    // The marker is reported on the way there but not on the way back.
    EXPECT_EQ(codes, (std::vector<int>{Event::kBegan, Event::kMarker, Event::kFinished}));
    EXPECT_FALSE(manager.playAnimation("fly", AnimationManager::kOnce));
}

// Builds a binary file.
struct Bytes {
    std::string text;

    template <class T> Bytes& operator<<(T value) {
        text.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    // Preferred to the template for literals, which would otherwise store the address. The length
    // counts the closing zero, so an empty string is the number 1 and a zero byte.
    Bytes& operator<<(const char* words) {
        *this << std::uint32_t(std::strlen(words) + 1);
        text.append(words, std::strlen(words) + 1);
        return *this;
    }
};

std::string record(const char* name, const char* bone) {
    clip("still", 2, 5, 5);   // writes the file of its curve
    Bytes body;
    body << 0.f << std::uint32_t(0) << std::uint32_t(1) << bone << std::uint32_t(0x1 | 0x40 | 0x80)
         << "/scene/"
         << "still_hand.xml"
         << "/still_hand.xml" << std::uint32_t(0);
    Bytes whole;
    // The length counts the whole record, including itself: 8 is for the two numbers around the
    // name. For wave that is 5 + 8 and the body.
    whole << name << std::uint32_t(std::strlen(name) + 1 + 8 + body.text.size());
    return whole.text + body.text;
}

TEST(AnimationManager, ReadsBinaryFiles) {
    Skeleton skeleton;
    Node* hand = skeleton.addBone("hand");
    Bytes file;
    file << std::uint32_t(0xC081DA11) << std::uint16_t(1) << std::uint16_t(0) << std::uint32_t(3) << "";
    file.text += record("wave", "hand") + record("kick", "foot") + record("point", "hand");
    AnimationManager& manager = skeleton.getAnimations();
    // wave isn't wanted and has to be skipped by its length to get to kick.
    ASSERT_TRUE(manager.loadAnimations(gameFile("clips.bin", file.text), {"kick", "point"}));
    EXPECT_FALSE(manager.getAnimation("wave"));
    EXPECT_EQ(manager.getAnimation("kick")->getNodeTracks().size(), 0u);   // the skeleton has no foot
    ASSERT_TRUE(manager.playAnimation("point", AnimationManager::kOnce));
    EXPECT_EQ(hand->getLocalPosition2D(), Vector2(5, 0));
    // Angles are kept within half a turn, so 5 becomes about -1.283.
    EXPECT_NEAR(hand->getLocalAngle(), 5 - 2 * 3.14159265f, 1e-5f);

    const Hush hush;
    // Wherever a file breaks off, loading has to fail rather than read past the end.
    for (std::size_t size = 0; size < file.text.size(); size += 3)
        EXPECT_FALSE(manager.loadAnimations(gameFile("cut.bin", file.text.substr(0, size)))) << size;

    // A record that claims to end before it begins could be read endlessly.
    Bytes loop;
    // The file claims 4294967295 records. wave isn't the one asked for, so it would be skipped by
    // its length of 0 and read again as the next.
    loop << std::uint32_t(0xC081DA11) << std::uint16_t(1) << std::uint16_t(0) << std::uint32_t(-1) << ""
         << "wave" << std::uint32_t(0);
    EXPECT_FALSE(manager.loadAnimations(gameFile("loop.bin", loop.text), {"kick"}));
}

TEST(AnimationTracks, TurnByHalfATurnAtMost) {
    Node node;
    NodeAnimationTrack track{&node, {}};
    // 4 is more than half a turn and comes out as 4 - 6.283 = -2.283. At 1e20 neighbouring floats
    // are much further apart than a full turn, so no exact angle can be expected and the tolerance
    // of 3.15 only asks for one within half a turn.
    for (auto [value, angle] : {std::pair{4.f, 4 - 6.2831853f}, {-3.1415927f, 3.1415927f}, {1e20f, 0.f}}) {
        auto curve = std::make_shared<LinearCurve>();
        curve->addCurveKey({.value = value});
        track.curves[NodeAnimationTrack::AngleZ] = curve;
        track.apply(0, 1, AnimationBlend::Replace);
        EXPECT_NEAR(node.getLocalAngle(), angle, value > 10 ? 3.15f : 1e-5f) << value;
    }
}

TEST(AnimationTracks, LoopAFlipBookOnlyUntilTheNextEvent) {
    Sprite sprite;
    sprite.addAnimation(std::make_shared<SpriteFrames>(
        SpriteFrames{.name = "wave", .frames = {{}}, .sequence = {0}, .playbackMode = kPlayOnce}));
    // Both events start the same flip book, which by itself plays once. loops overrides that for
    // the first, and the second has to bring back the original mode although the name is the same.
    SpriteAnimationTrack track{&sprite,
                               {{.animation = "wave", .loops = true}, {.time = 1, .animation = "wave"}}};
    std::size_t next = 0;
    track.apply(0, next, "greet");
    EXPECT_EQ(sprite.getCurrentAnimation()->getPlaybackMode(), kPlayLoop);
    track.apply(1, next, "greet");
    EXPECT_EQ(sprite.getCurrentAnimation()->getPlaybackMode(), kPlayOnce);
}

}
}
