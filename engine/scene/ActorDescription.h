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

// What happens when an animation begins, loops, ends or passes a marker.
struct SoundAction {
    int group = -1;
    int index = -1;     // in the group; -1 any
    std::string file;   // instead of a group
    bool isVoice = false;
};
struct PropAction {
    std::string prop;
    std::string animation;   // empty: goes on as it was
    PlaybackMode playbackMode = kPlayOnce;
    int loops = -1;   // without end, when it loops at all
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
    std::optional<int> number;   // how often it emits
};
struct ActorAction {
    int code;     // of the AnimationEvent
    int marker;   // its number, -1 for all others
    std::variant<SoundAction, PropAction, AnimationAction, EmitterAction> what;
};

using SceneMask = std::uint32_t;   // a bit for each scene
constexpr SceneMask kEveryScene = 0xFFFFFFFF;

struct ActorAnimation {
    std::string name;       // for the game
    std::string armature;   // for the skeleton
    std::set<std::string> groups;
    SceneMask scenes = kEveryScene;
    bool canCrossFade = true;
    int firstMarker = 0;          // several may share a clip, so markers are numbered through all of them
    std::vector<float> markers;   // their times
    std::vector<ActorAction> actions;
};

struct ActorProp {
    std::string name;
    std::string file;
    bool isSkeleton = false;   // else a sprite
    bool onSkeleton = false;   // on the bone, or the skeleton itself when that is empty
    std::string bone;
    bool isSceneProp = false;   // there in its scenes, whatever plays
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
    std::string node;   // it hangs there; on nothing when there is no such node
    std::vector<EmitterZone> zones;
};

// What an "AnimationList" file tells of an actor.
struct ActorDescription {
    struct NextGroup {
        std::string name;
        int loops = 0;
        int probability = 1;   // weight among the choices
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

    // Filters name what is wanted and leave out the rest; empty ones leave out nothing. Props come only when
    // an action names them or one of the filtered scenes has them. False, and empty, when the file is none.
    bool load(const std::string& path, const std::set<std::string>& groupFilter = {},
              const std::set<std::string>& sceneFilter = {});

    int indexOf(const std::string& animation) const;     // -1 when there is none
    SceneMask getScene(const std::string& name) const;   // every scene for the empty name

private:
    using Filter = std::set<std::string>;
    void _readGroup(const XMLNodeIterator& element, const Filter& filter);
    void _readAnimation(const XMLNodeIterator& element, const Filter& groupFilter, const Filter& sceneFilter);
    void _readProp(const XMLNodeIterator& element, const Filter& sceneFilter);
};

}
