#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/ui/FingerInfo.h"
#include "engine/ui/WidgetListener.h"

#include <map>
#include <vector>

namespace Tessaro {

class SpriteBatch;
class Texture;
class WidgetManager;

// Knows for a WidgetManager which widget holds which finger, and which taps the listener hasn't heard of yet.
// What moves between two frames is handed on once, by update; a tap that begins and ends between them is not
// lost.
class WidgetFingers {
public:
    explicit WidgetFingers(WidgetManager& manager) : mManager(manager) {}

    void touchDown(int fingerId, Vector2 position);
    void touchMoved(int fingerId, Vector2 position, Vector2 previousPosition);
    void touchUp(int fingerId, Vector2 position);
    void releaseAll();                   // the listener hears nothing
    void release(Widget& widget);        // likewise, for one that is hidden
    void forget(const Widget& widget);   // it is removed

    bool isHolding(const Widget& widget) const;
    void addTap(const Widget& widget, const WidgetUpdateRecord& tap);
    bool takeTap(const Widget& widget, WidgetUpdateRecord& tap);   // the oldest; false: there is none

    void update(float dt);   // hands on what the fingers did since the last frame
    void endOfFrame();       // their movement has been seen
    void sweep();            // drops those that were lifted, once nobody looks at them any more
    void draw(SpriteBatch& batch, const SharedPtr<Texture>& marker, float size) const;

    bool multiTouch = false;

private:
    struct Tap {
        const Widget* widget;
        WidgetUpdateRecord record;
    };

    void _tellHolder(FingerInfo& finger);
    bool _handOver(FingerInfo& finger);
    void _offer(FingerInfo& finger);
    void _lift(FingerInfo& finger);
    template <class Question> bool _ask(Vector2 point, Question&& question);
    void _report(Widget& widget, WidgetFingerEvent event);

    WidgetManager& mManager;
    std::map<int, FingerInfo> mFingers;
    std::vector<Tap> mTaps;
    std::vector<Widget*> mFound;   // by _ask; only its memory counts
};

}
