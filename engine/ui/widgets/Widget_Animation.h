#pragma once

#include "engine/ui/Widget.h"

#include <deque>
#include <functional>

namespace Tessaro {

class SkeletonActor;
struct AnimationEvent;

// A character that idles, and plays something else when it is tapped. It reports nothing; who plays an
// animation hears of its end through a callback.
class Widget_Animation : public Widget {
public:
    using Callback = std::function<void()>;

    Widget_Animation(int id, Vector2 position, Vector2 size);
    Widget_Animation(const Widget_Animation& other);   // loads an actor of its own
    ~Widget_Animation() override;
    std::unique_ptr<Widget> clone(int id) const override { return cloneOf(*this, id); }

    // Lists divided by "|" restrict what is loaded; empty ones don't.
    bool loadActor(const std::string& skeletonFile, const std::string& animationFile,
                   const std::string& scene = {}, const std::string& scenesToLoad = {},
                   const std::string& groupsToLoad = {});
    SkeletonActor* getActor() { return mActor.get(); }   // null before it was loaded

    // A group, of which chance picks one, or a single animation. False when there is neither.
    bool playAnimation(const std::string& name, Callback whenOver = {});
    void queueAnimation(const std::string& name, Callback whenOver = {});   // after that one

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
