/*
 * Builds a sprite or a skeleton for each described prop and switches it on and off as the actor
 * changes scene or animation. enterScene sets which props are active, apply activates and changes
 * single ones, and leaveAnimation turns off those that don't belong to the scene. A prop's
 * `awaited` flag is set when it starts an animation that will end, and cleared by the event that
 * reports the end, so isAnyAwaited depends on update being called.
 */
#include "engine/scene/ActorProps.h"

#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"

#include <algorithm>

namespace Tessaro {

ActorProps::ActorProps() = default;
ActorProps::~ActorProps() = default;

// Needs a prop that create has filled in; with neither object set, this would dereference null.
Node& ActorProps::Prop::node() const { return skeleton ? static_cast<Node&>(*skeleton) : *sprite; }

void ActorProps::Prop::rewind() {
    if (skeleton)
        skeleton->getAnimations().stop();
    else if (SpriteAnimation* animation = sprite->getCurrentAnimation())
        animation->reset();
}

// `mode` is a plain number because it is read as a different enum for each kind of prop. A
// skeleton is awaited if it plays once or has a loop count of 0 or more; with -1 it would never
// finish. A sprite ignores `loops` and is awaited only when played once.
void ActorProps::Prop::play(const std::string& animation, int mode, int loops, float startTime) {
    rewind();
    if (skeleton) {
        auto how = AnimationManager::PlayMode(mode);
        bool found = skeleton->getAnimations().playAnimation(animation, how, loops, startTime);
        awaited = found && (mode == AnimationManager::kOnce || loops >= 0);
    } else {
        awaited = sprite->playAnimation(animation, PlaybackMode(mode), startTime) && mode == kPlayOnce;
    }
}

void ActorProps::Prop::pause() {
    if (skeleton)
        skeleton->getAnimations().pause();
    else if (SpriteAnimation* animation = sprite->getCurrentAnimation())
        animation->stop();
}

void ActorProps::create(const std::vector<ActorProp>& descriptions, Skeleton& skeleton) {
    for (const ActorProp& description : descriptions) {
        Prop& prop = mProps[description.name];
        prop.description = description;
        if (description.isSkeleton) {
            prop.skeleton = Skeleton::load(description.file, description.name);
            // A skeleton that can't be loaded is replaced by an empty one, so that node() and the
            // other methods still have an object to work on.
            if (!prop.skeleton)
                prop.skeleton = std::make_unique<Skeleton>(description.name);
            prop.skeleton->setLocalScale(description.scale);
            // The handler may keep a reference to the prop, because a std::map doesn't move its
            // entries when others are added.
            prop.skeleton->getAnimations().onEvent = [&prop](const AnimationEvent& event) {
                prop.awaited &= event.code != AnimationEvent::kFinished;
            };
        } else {
            // Pictures must be flipped, because y points up in a skeleton.
            prop.sprite =
                std::make_unique<Sprite>(description.name, Vector2(), description.scale * Vector2(1, -1));
            prop.sprite->loadFromFile(description.file);
            prop.sprite->onEvent = [&prop](const SpriteEvent& event) {
                prop.awaited &= event.code != SpriteEvent::kFinished;
            };
        }
        Node& node = prop.node();
        node.setLayer(description.layer);
        node.setVisible(description.visible);
        node.setLocalAngle(description.angle);
        node.setLocalPosition(description.position);
        if (description.onSkeleton) {
            // A bone that is unnamed or not found falls back to the skeleton itself.
            Node* bone = description.bone.empty() ? nullptr : skeleton.getBone(description.bone);
            (bone ? bone : &skeleton)->addChild(&node);
        }
    }
}

void ActorProps::clear() { mProps.clear(); }

void ActorProps::enterScene(SceneMask scenes, Vector2 position, Vector2 scale) {
    for (auto& [name, prop] : mProps) {
        const ActorProp& description = prop.description;
        // Attached props follow their parent, and scene props stay where create put them. For the
        // others, an actor at x = 100 with scale 2 puts a prop with the relative x = 10 at 120.
        if (!description.onSkeleton && !description.isSceneProp)
            prop.node().setLocalPosition(position + description.position * scale);
        prop.active = (description.scenes & scenes) != 0;
        if (!prop.active || description.startAnimation.empty())
            continue;
        prop.play(description.startAnimation, kPlayOnce, 0, 0);
        // play may have set the flag, but the actor must not wait for a start animation.
        prop.awaited = false;
        if (description.pauseOnStart)
            prop.pause();
    }
}

void ActorProps::leaveAnimation() {
    for (auto& [name, prop] : mProps) {
        prop.awaited = false;
        if (prop.active && !prop.description.isSceneProp) {
            prop.active = false;
            prop.rewind();
        }
    }
}

void ActorProps::apply(const PropAction& action, SceneMask shownWith) {
    auto found = mProps.find(action.prop);
    if (found == mProps.end())
        return;
    Prop& prop = found->second;
    prop.active = true;
    if (action.visible)
        prop.node().setVisible(*action.visible);
    if (action.layer)
        prop.node().setLayer(*action.layer);
    // This changes the prop's own copy of the description, so it also affects later calls of
    // enterScene and leaveAnimation. A prop hidden from the scene stays active for now and goes
    // with the next leaveAnimation.
    if (action.scene != PropAction::kAsBefore) {
        prop.description.isSceneProp = action.scene == PropAction::kShowInScene;
        prop.description.scenes = prop.description.isSceneProp ? shownWith : 0;
    }
    if (!action.animation.empty())
        prop.play(action.animation, action.playbackMode, action.loops, action.playOffset);
}

bool ActorProps::isAnyAwaited() const {
    // Hidden props don't animate, so they never finish.
    return std::any_of(mProps.begin(), mProps.end(), [](const auto& named) {
        const Prop& prop = named.second;
        return prop.awaited && prop.active && prop.node().isVisible();
    });
}

void ActorProps::update(float dt) {
    for (auto& [name, prop] : mProps) {
        if (!prop.active || !prop.node().isVisible())
            continue;
        if (prop.skeleton)
            prop.skeleton->update(dt);
        else
            prop.sprite->update(dt);
    }
}

void ActorProps::draw(SpriteBatch& batch) const {
    for (const auto& [name, prop] : mProps) {
        if (prop.active && prop.skeleton)
            prop.skeleton->draw(batch);
        else if (prop.active)
            prop.sprite->draw(batch);
    }
}

}
