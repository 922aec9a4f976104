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

// The things that come and go with an actor's animations or scenes. Each is a sprite or a skeleton of its
// own.
class ActorProps {
public:
    ActorProps();
    ~ActorProps();

    void create(const std::vector<ActorProp>& descriptions, Skeleton& skeleton);
    void clear();

    // Shows those of the scenes. Who hangs on nothing stands beside the actor.
    void enterScene(SceneMask scenes, Vector2 position, Vector2 scale);
    void leaveAnimation();   // what came with it goes; what belongs to the scene stays
    // `shownWith` are the scenes of the animation that the action names.
    void apply(const PropAction& action, SceneMask shownWith);

    bool isAnyAwaited() const;   // one that is there plays something that must end first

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
