#pragma once

#include "engine/scene/ActorDescription.h"

#include <map>
#include <memory>
#include <string>

namespace Tessaro {

class Node;
class Skeleton;
class Sprite;
class SpriteBatch;

// The props that appear with an actor's animations or scenes. Each one is a sprite or a skeleton.
class ActorProps {
public:
    ActorProps();
    ~ActorProps();

    void create(const std::vector<ActorProp>& descriptions, Skeleton& skeleton);
    void clear();

    // Shows the props of these scenes. `position` and `scale` are the actor's; they place the props that are
    // neither attached to the skeleton nor scene props.
    void enterScene(SceneMask scenes, Vector2 position, Vector2 scale);
    void leaveAnimation();   // hides the animation's props; those of the scene stay
    // `shownWith`: the scenes in which an action with kShowInScene shows its prop.
    void apply(const PropAction& action, SceneMask shownWith);

    bool isAnyAwaited() const;   // true while the actor must wait for the animation of a visible prop

    void update(float dt);
    void draw(SpriteBatch& batch) const;

private:
    struct Prop {
        ActorProp description;
        std::unique_ptr<Sprite> sprite;
        std::unique_ptr<Skeleton> skeleton;
        bool active = false;
        bool awaited = false;

        Node& node() const;
        void rewind();
        void play(const std::string& animation, int mode, int loops, float startTime);
        void pause();
    };

    std::map<std::string, Prop> mProps;
};

}
