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

// Decides for a WidgetManager which widget holds which finger, and tells both sides. What moves between two
// frames is handed on once, by update; a tap that begins and ends between them is not lost.
class WidgetFingers {
public:
    explicit WidgetFingers(WidgetManager& manager) : mManager(manager) {}

    void touchDown(int fingerId, Vector2 position);
    void touchMoved(int fingerId, Vector2 position, Vector2 previousPosition);
    void touchUp(int fingerId, Vector2 position);
    void releaseAll();   // the holders lose them; the listener hears nothing
    void forget(const Widget& widget);

    void update();       // hands on what the fingers did since the last frame
    void endOfFrame();   // their movement has been seen
    void sweep();        // drops those that were lifted, once nobody looks at them any more
    void draw(SpriteBatch& batch, const SharedPtr<Texture>& marker, float size) const;

    bool multiTouch = false;

private:
    void _tellHolder(FingerInfo& finger);
    bool _handOver(FingerInfo& finger);
    void _offer(FingerInfo& finger);
    void _lift(FingerInfo& finger);
    template <class Question> bool _ask(Vector2 point, Question&& question);
    void _report(Widget& widget, WidgetFingerEvent event);

    WidgetManager& mManager;
    std::map<int, FingerInfo> mFingers;
    std::vector<Widget*> mFound;   // by _ask; only its memory counts
};

}
