#pragma once

#include "engine/core/Vector2.h"
#include "engine/scene/ParticleEmitter.h"
#include "engine/scene/SpriteAnimation.h"

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <variant>
#include <vector>

namespace Tessaro {

// Actions that are triggered when an animation begins, loops, ends or passes a marker.
struct SoundAction {
    int group = -1;
    int index = -1;     // index in the group; -1: a random one
    std::string file;   // used if there is no group
    bool isVoice = false;
};
struct PropAction {
    std::string prop;
    std::string animation;   // empty: its animation doesn't change
    PlaybackMode playbackMode = kPlayOnce;
    int loops = -1;   // -1: endless, if the playback mode repeats at all
    float playOffset = 0;
    std::optional<bool> visible;
    std::optional<int> layer;
    enum { kAsBefore, kShowInScene, kHideFromScene } scene = kAsBefore;
};
struct AnimationAction {
    std::string name;
    bool isGroup = true;
    bool crossFade = true;
    int loops = 0;
    float playOffset = 0;
};
struct EmitterAction {
    int emitter = -1;
    bool active = false;
    std::optional<int> number;   // how many more times it emits; empty: unchanged
};
struct ActorAction {
    int code;     // the AnimationEvent::Code that triggers it
    int marker;   // the marker's number; -1 for other events
    std::variant<SoundAction, PropAction, AnimationAction, EmitterAction> what;
};

using SceneMask = std::uint32_t;   // a bit for each scene
constexpr SceneMask kEveryScene = 0xFFFFFFFF;

struct ActorAnimation {
    std::string name;       // the name that the game uses
    std::string armature;   // the name of the skeleton's animation that is played
    std::set<std::string> groups;
    SceneMask scenes = kEveryScene;
    bool canCrossFade = true;
    // The number of its first marker. Markers are numbered across all animations, since several of them may
    // use the same animation of the skeleton.
    int firstMarker = 0;
    std::vector<float> markers;   // the times of its markers
    std::vector<ActorAction> actions;
};

struct ActorProp {
    std::string name;
    std::string file;
    bool isSkeleton = false;   // false: it is a sprite
    bool onSkeleton = false;   // attached to `bone`, or to the skeleton itself if that is empty
    std::string bone;
    bool isSceneProp = false;   // shown in its scenes, whatever animation plays
    SceneMask scenes = 0;
    std::string startAnimation;
    bool pauseOnStart = false;
    int layer = 0;
    Vector2 position;
    Vector2 scale = {1, 1};
    float angle = 0;
    bool visible = true;
};

struct ActorEmitter {
    std::string file;
    std::string node;   // the skeleton's node that the emitter is attached to, if there is one
    std::vector<EmitterZone> zones;
};

// The contents of an actor's "AnimationList" file.
struct ActorDescription {
    struct NextGroup {
        std::string name;
        int loops = 0;
        int probability = 1;   // its weight in the random choice of the next group
        bool crossFade = true;
    };
    struct Group {
        std::vector<int> animations;
        std::vector<NextGroup> next;
    };

    std::string file;   // for the log
    std::vector<std::string> animationFiles;
    std::map<std::string, SceneMask> scenes;
    std::map<std::string, Group> groups;
    std::vector<ActorAnimation> animations;
    std::vector<ActorProp> props;
    std::vector<ActorEmitter> emitters;

    // With filters, only animations that belong to one of the named groups or scenes are loaded. A prop is
    // only loaded if an action uses it, or if `sceneFilter` names one of its scenes. Returns false if the
    // file can't be read; the description is then empty.
    bool load(const std::string& path, const std::set<std::string>& groupFilter = {},
              const std::set<std::string>& sceneFilter = {});

    int indexOf(const std::string& animation) const;     // -1 if there is none
    SceneMask getScene(const std::string& name) const;   // an empty name means every scene

private:
    using Filter = std::set<std::string>;
    void _readGroup(const XMLNodeIterator& element, const Filter& filter);
    void _readAnimation(const XMLNodeIterator& element, const Filter& groupFilter, const Filter& sceneFilter);
    void _readProp(const XMLNodeIterator& element, const Filter& sceneFilter);
};

}
