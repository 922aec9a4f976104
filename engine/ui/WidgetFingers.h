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

// Knows which widget of a WidgetManager holds which finger, and which taps the listener hasn't been told
// about yet. Movements between two frames are added up for `update`. A tap that begins and ends between two
// frames still counts.
class WidgetFingers {
public:
    explicit WidgetFingers(WidgetManager& manager) : mManager(manager) {}

    void touchDown(int fingerId, Vector2 position);
    void touchMoved(int fingerId, Vector2 position, Vector2 previousPosition);
    void touchUp(int fingerId, Vector2 position);
    void releaseAll();                   // the widgets are told, the listener isn't
    void release(Widget& widget);        // for a widget that is being hidden; the listener isn't told
    void forget(const Widget& widget);   // for a widget that is being removed; it isn't told

    bool isHolding(const Widget& widget) const;
    void addTap(const Widget& widget, const WidgetUpdateRecord& tap);
    bool takeTap(const Widget& widget, WidgetUpdateRecord& tap);   // the oldest; false if there is none

    void update(float dt);   // tells the widgets what the fingers did since the last frame
    void endOfFrame();       // call this after all widgets have been updated
    void sweep();            // deletes lifted fingers; not while a call that uses them is running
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
    std::vector<Widget*> mFound;   // used only by _ask; a member to save allocations
};

}
