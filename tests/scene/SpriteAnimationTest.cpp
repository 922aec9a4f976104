/*
 * Checks how sprite animations turn time into frame indices and events, and how SpriteManager
 * finds and frees sprites. The animation tests share tenFrames(), one second with ten frames, so
 * going forwards the index is the time times ten. update() returns what happened during the step
 * and hands out the number of a key through its second argument. The manager tests write a sprite
 * file or a binary collection and look at what is left after a release or an unload.
 */
#include "engine/scene/Sprite.h"
#include "engine/scene/SpriteManager.h"
#include "tests/scene/GameFiles.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

SharedPtr<const SpriteFrames> tenFrames(PlaybackMode mode) {
    SpriteFrames frames{.name = "walk", .framesPerSecond = 10, .playbackMode = mode};
    for (int i = 0; i < 10; ++i) {
        frames.frames.push_back({});
        frames.sequence.push_back(i);
    }
    return std::make_shared<const SpriteFrames>(frames);
}

TEST(SpriteAnimation, EndsTurnsOrStartsAgain) {
    const struct {
        PlaybackMode mode;
        // There and back takes 18 slots, 0 to 9 and then 8 to 1, so neither end shows twice. At
        // 1.25 s ping-pong is in slot 12, which is frame 18 - 12 = 6, while the loop is at 2
        // again.
        int lastIndex, result, next;
    } kCases[] = {{kPlayOnce, 9, SpriteAnimation::kFinished, 9},
                  {kPlayLoop, 0, SpriteAnimation::kLooped, 2},
                  {kPlayPingPong, 9, SpriteAnimation::kLooped, 6}};
    for (const auto& c : kCases) {
        SpriteAnimation animation(tenFrames(c.mode));
        int value = -1;
        EXPECT_EQ(animation.update(0.25f, value), SpriteAnimation::kNothing);
        EXPECT_EQ(animation.getFrameIndex(), 0);   // it doesn't play yet
        animation.play(0);
        for (int index : {2, 5, 7}) {
            EXPECT_EQ(animation.update(0.25f, value), SpriteAnimation::kNothing);
            EXPECT_EQ(animation.getFrameIndex(), index);
        }
        // The fourth step ends at exactly 1 s. Only this step reports the end; the one after it
        // returns kNothing.
        EXPECT_EQ(animation.update(0.25f, value), c.result);
        EXPECT_EQ(animation.getFrameIndex(), c.lastIndex);
        EXPECT_EQ(animation.update(0.25f, value), SpriteAnimation::kNothing);
        EXPECT_EQ(animation.getFrameIndex(), c.next);
    }
}

TEST(SpriteAnimation, ReportsKeysAndStartsAnywhere) {
    SpriteAnimation animation(tenFrames(kPlayOnce));
    animation.addEvent(7, 0.5f);
    animation.play(0.3f);
    EXPECT_EQ(animation.getFrameIndex(), 3);
    int value = -1;
    EXPECT_EQ(animation.update(0, value), SpriteAnimation::kNothing);   // nothing happens without a time step
    // The step goes from 0.3 to 0.6 s and so passes the key at 0.5.
    EXPECT_EQ(animation.update(0.3f, value), SpriteAnimation::kKey);
    EXPECT_EQ(value, 7);
}

TEST(SpriteAnimation, PlaysForwardsAfterItWasOnItsWayBack) {
    SpriteAnimation animation(tenFrames(kPlayPingPong));
    int value = -1;
    animation.play(0);
    // A full second reaches the turn, so the animation is heading backwards when play(0) is called
    // and has to drop that direction.
    EXPECT_EQ(animation.update(1, value), SpriteAnimation::kLooped);
    animation.setPlaybackMode(kPlayOnce);
    animation.play(0);
    EXPECT_EQ(animation.update(1, value), SpriteAnimation::kFinished);
}

TEST(SpriteAnimation, PlaysBackwardsAtANegativeSpeed) {
    // From 0.25 s the steps lead to 0.05, -0.15 and -0.35. kPlayOnce stays at 0, the loop wraps to
    // 0.85 and 0.65, and ping-pong comes to slots -2 and -4, which mirror to 2 and 4.
    const std::pair<PlaybackMode, std::vector<int>> kIndices[] = {
        {kPlayOnce, {0, 0, 0}}, {kPlayLoop, {0, 8, 6}}, {kPlayPingPong, {0, 2, 4}}};
    for (const auto& [mode, indices] : kIndices) {
        SpriteAnimation animation(tenFrames(mode));
        animation.speed = -1;
        animation.play(0.25f);
        int value = -1;
        for (int index : indices) {
            animation.update(0.2f, value);
            EXPECT_EQ(animation.getFrameIndex(), index) << mode;
        }
    }
}

TEST(Sprite, KeepsItsAnimationIfTheNewOneIsMissing) {
    Sprite sprite;
    std::vector<int> codes;
    sprite.onEvent = [&](const SpriteEvent& event) { codes.push_back(event.code); };
    sprite.addAnimation(tenFrames(kPlayOnce));
    EXPECT_TRUE(sprite.playAnimation("walk"));
    EXPECT_FALSE(sprite.playAnimation("fly"));
    sprite.getCurrentAnimation()->addEvent(3, 5);   // never reached
    sprite.update(2);
    // The failed call for `fly` sends no event and doesn't stop `walk`, which ends within the 2 s.
    EXPECT_EQ(codes, (std::vector<int>{SpriteEvent::kStarted, SpriteEvent::kFinished}));
}

TEST(SpriteManager, FreesFilesThatNoSpriteUses) {
    SpriteManager& manager = *SpriteManager::getInstancePtr();
    const std::string path =
        gameFile("seldom.sprite", "<Sprite><Animation name='a'><Frame/></Animation></Sprite>");
    auto sprite = manager.createSprite(path);
    // A weak pointer watches the description without keeping it alive.
    const std::weak_ptr<const SpriteDescription> description = manager.getDescription(path);
    manager.releaseUnused();
    EXPECT_FALSE(description.expired());
    sprite.reset();
    manager.releaseUnused();
    EXPECT_TRUE(description.expired());
}

// A folder of a collection with one sprite. Its only frame lasts for two time slots.
std::string folder(const std::string& name, const std::string& sprite, std::uint32_t folders) {
    std::string bytes;
    auto put = [&bytes](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
    auto text = [&](const std::string& value) {
        // The length includes the closing zero, so an empty text has length 1.
        put(std::uint32_t(value.size() + 1));
        bytes += value + '\0';
    };
    text(name);
    put(std::uint32_t(0));
    put(std::uint32_t(1));
    // Says how many subfolders follow after this folder's own bytes.
    put(folders);
    text(sprite);
    put(std::uint32_t(1));
    text("open");
    text("");
    put(4.f);
    put(std::int16_t(-1));
    put(std::uint16_t(kPlayLoop));
    put(std::uint32_t(1));
    text("");
    bytes += std::string(24, 'x');
    put(std::uint32_t(2));
    return bytes;
}

TEST(SpriteManager, FindsSpritesInTheFoldersOfACollection) {
    const std::uint32_t header[] = {0xC081DA00, 1, 0, 0};
    std::string bytes(reinterpret_cast<const char*>(header), sizeof header);
    // The order is depth first: `map` has the two subfolders `left` and `right`, and `inner` comes
    // between them as the child of `left`.
    bytes += folder("map", "gate", 2) + folder("left", "door", 1) + folder("inner", "door", 0) +
             folder("right", "door", 0);
    SpriteManager& manager = *SpriteManager::getInstancePtr();
    const std::string path = gameFile("map.bin", bytes);
    ASSERT_TRUE(manager.loadCollection(path));
    for (const char* name : {"map/gate", "map/left/door", "map/left/inner/door", "map/right/door"}) {
        auto sprite = manager.createSprite(name);
        ASSERT_TRUE(sprite->getCurrentAnimation()) << name;
        // One frame of two slots at 4 slots a second lasts 0.5 s.
        EXPECT_EQ(sprite->getCurrentAnimation()->getDuration(), 0.5f);
    }
    manager.unloadCollection(path);
    // createSprite() still returns a sprite for a name that is gone, but one without an animation.
    EXPECT_FALSE(manager.createSprite("map/gate")->getCurrentAnimation());
    // The file is cut at every fifth length, starting with an empty one, and has to be refused
    // each time.
    for (std::size_t size = 0; size < bytes.size(); size += 5)
        EXPECT_FALSE(manager.loadCollection(gameFile("cut.bin", bytes.substr(0, size)))) << size;
}

}
}
