#pragma once

#include "engine/ui/Widget.h"

#include <deque>
#include <functional>

namespace Tessaro {

class SkeletonActor;
struct AnimationEvent;

// A character that plays idle animations, and a different animation when it is tapped. It reports nothing;
// callbacks tell when an animation has ended.
class Widget_Animation : public Widget {
public:
    using Callback = std::function<void()>;

    Widget_Animation(int id, Vector2 position, Vector2 size);
    Widget_Animation(const Widget_Animation& other);   // loads its own actor
    ~Widget_Animation() override;
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    // `scenesToLoad` and `groupsToLoad` are lists of names, separated by "|". An empty list loads everything.
    bool loadActor(const std::string& skeletonFile, const std::string& animationFile,
                   const std::string& scene = {}, const std::string& scenesToLoad = {},
                   const std::string& groupsToLoad = {});
    SkeletonActor* getActor() { return mActor.get(); }   // null before loadActor()

    // Plays a random animation of the group `name`, or else the animation `name`. False if there is neither.
    bool playAnimation(const std::string& name, Callback whenOver = {});
    void queueAnimation(const std::string& name, Callback whenOver = {});   // starts after the current one

    using Widget::setLocalScale;
    void setLocalScale(const Vector3& scale) override;
    bool update(WidgetUpdateRecord& record, float dt) override;
    AABB getTouchBounds() const override { return ownTouchBounds(); }
    bool acceptNewFingerDown(const FingerInfo& finger) override;
    void readLayout(const LayoutElement& element) override;

    std::string idleGroup;
    std::string tappedGroup;

protected:
    void paint(const WidgetPainter& painter) const override;

private:
    struct Play {
        std::string name;
        Callback whenOver;
    };
    bool _start(Play play);
    bool _idles() const;
    void _placeActor();
    void _onEvent(const AnimationEvent& event);

    std::unique_ptr<SkeletonActor> mActor;
    struct Files {
        std::string skeleton, animation, scene, scenes, groups;
    } mFiles;
    std::deque<Play> mQueue;
    Callback mWhenOver;
};

}
