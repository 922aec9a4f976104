/*
 * Owns the widgets of a screen, finds them by id, and runs their touches, updates and drawing. The
 * node tree gives the structure and drawing order, `mWidgets` holds the ownership, and `mById`
 * points to the newest widget with an id. In a frame, fingers are handled first, then widgets with
 * their listener and scripts, then running actions. Listeners may remove widgets at any of these
 * points, so loops work on copied lists, skip widgets whose manager is gone, and rely on Busy to
 * delay the deletion. In customize mode, touches go to the customizer and updates stop.
 */
#include "engine/ui/WidgetManager.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutCustomizer.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/actions/ActionLoader.h"

#include <algorithm>
#include <limits>

namespace Tessaro {

// While an instance exists, removed widgets and lifted fingers stay in memory.
class WidgetManager::Busy {
public:
    // A counter rather than a flag, because these nest: `update` may call a listener that calls
    // `removeWidget`. Only the end of the outermost one deletes anything.
    explicit Busy(WidgetManager& manager) : mManager(manager) { ++mManager.mBusy; }
    ~Busy() {
        if (--mManager.mBusy == 0) {
            mManager.mFingers.sweep();
            mManager.mRemoved.clear();
        }
    }
    // A copy would lower the count a second time for a single increase.
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

private:
    WidgetManager& mManager;
};

// The action player is built from `*mActionLoader`, so the loader must be declared before it in
// the class. `mFingers` merely stores the reference to this half-built manager.
WidgetManager::WidgetManager(WidgetListener* listener, Vector2 screenSize)
    : mActionLoader(std::make_unique<ActionLoader>(*this)),
      mActions(std::make_unique<NamedActionPlayer>(*mActionLoader)), mListener(listener), mFingers(*this),
      mScreenSize(screenSize) {}

// Done in the body, while the fingers, the actions and the list of removed widgets still exist.
WidgetManager::~WidgetManager() { deleteAllWidgets(); }

// If the id is already in use, both widgets stay, but getWidget finds the new one from now on.
void WidgetManager::_add(std::unique_ptr<Widget> widget, int priority, Node& parent) {
    TESSARO_ASSERT(widget != nullptr);
    Widget& added = *widget;
    added.setPriority(priority);
    added.mManager = this;
    parent.addChild(&added);
    mWidgets.push_back(std::move(widget));
    mById[added.mId] = &added;
    mLargestId = std::max(mLargestId, added.mId);
    _layerChanged(added.getLayer());
}

// Hands the ownership to the caller, or returns null if this manager doesn't own the widget. Its
// child widgets remain in `mWidgets`; `removeWidget` clears them away beforehand.
std::unique_ptr<Widget> WidgetManager::detachWidget(Widget* widget) {
    const auto owned = std::find_if(mWidgets.begin(), mWidgets.end(),
                                    [&](const auto& candidate) { return candidate.get() == widget; });
    if (owned == mWidgets.end())
        return nullptr;
    std::unique_ptr<Widget> detached = std::move(*owned);
    // This must come before `_forget`, which looks in `mWidgets` for another widget with the same
    // id and would otherwise find this one.
    mWidgets.erase(owned);
    widget->removeFromParent();
    _forget(*widget);
    return detached;
}

void WidgetManager::removeWidget(Widget* widget) {
    if (!widget)
        return;
    Busy busy(*this);
    // Works from the leaves up, so that no child is left below a deleted parent. A removed child
    // is kept in memory by `busy`, which is why `child` can still be used after the recursive
    // call.
    while (Node* child = widget->getFirstChild()) {
        if (Widget* below = child->asWidget())
            removeWidget(below);
        widget->removeChild(child);
    }
    if (std::unique_ptr<Widget> removed = detachWidget(widget)) {
        // The lifetime ends at once, although the object itself exists until the last Busy is
        // gone.
        removed->mLifetime.end();
        mRemoved.push_back(std::move(removed));
    }
}

void WidgetManager::deleteAllWidgets() {
    Busy busy(*this);
    mActions->stopAll();
    // The map has to be empty before the loop. The loop leaves null pointers in `mWidgets`, and
    // `_renamed` would dereference them in its search for a namesake if it still found an entry.
    mById.clear();
    for (std::unique_ptr<Widget>& widget : mWidgets) {
        widget->removeFromParent();
        _forget(*widget);
        widget->mLifetime.end();
        mRemoved.push_back(std::move(widget));
    }
    mWidgets.clear();
}

// Clearing `mManager` marks the widget as removed for running loops. It also has to precede
// `_renamed`, which would otherwise enter the widget into the map again.
void WidgetManager::_forget(Widget& widget) {
    mFingers.forget(widget);
    widget.mManager = nullptr;
    _renamed(widget, widget.mId);
}

// Updates the lookup after a change of id, for which `widget.mId` must already be the new one, and
// after a removal. Example: A and then B were added with id 7, so 7 leads to B. If B goes, the
// backward search finds A and 7 leads to A; if A goes, nothing changes.
void WidgetManager::_renamed(Widget& widget, int oldId) {
    if (const auto entry = mById.find(oldId); entry != mById.end() && entry->second == &widget) {
        const auto namesake = std::find_if(mWidgets.rbegin(), mWidgets.rend(),
                                           [&](const auto& other) { return other->mId == oldId; });
        if (namesake == mWidgets.rend())
            mById.erase(entry);
        else
            entry->second = namesake->get();
    }
    if (widget.mManager == this) {
        mById[widget.mId] = &widget;
        mLargestId = std::max(mLargestId, widget.mId);
    }
}

// The count covers layers from 0, so layer 4 gives at least 5. It doesn't shrink when widgets
// leave.
void WidgetManager::_layerChanged(int layer) { mLayerCount = std::max(mLayerCount, layer + 1); }

Widget* WidgetManager::getWidget(int id) const {
    const auto entry = mById.find(id);
    return entry == mById.end() ? nullptr : entry->second;
}

// The stand-in is too small to be seen, even if the screen makes it visible.
Widget& WidgetManager::_addStandIn(std::unique_ptr<Widget> widget) {
    Logger::printf("Tessaro.GUI.WidgetManager", Logger::Error,
                   "Widget %d is missing, or has another type, in %s\n", widget->mId,
                   mLayoutNames.empty() ? "a screen without a layout" : mLayoutNames.c_str());
    Widget& added = *addWidget(std::move(widget));
    added.setSize({1, 1});
    added.setLocalPosition(Vector3(mScreenSize / 2));
    added.setVisible(false);
    added.setIncluded(false);
    return added;
}

Widget& WidgetManager::_addStandIn(int id) { return _addStandIn(makeWidget(WT_LABEL, id)); }

void WidgetManager::update(float dt) {
    if (!mEnabled || mCustomizer)
        return;
    Busy busy(*this);
    mFingers.update(dt);

    // The listener may add and remove widgets during the loop, so make a list first.
    std::vector<Widget*> visible = std::move(mFrame);
    visible.clear();
    visitWidgets([&](Widget& widget) {
        if (widget.isVisible())
            visible.push_back(&widget);
    });
    for (Widget* widget : visible) {
        // Removed by an earlier listener call. The pointer can still be read because of `busy`.
        if (widget->mManager != this)
            continue;
        WidgetUpdateRecord record;
        const bool isTapped = mFingers.takeTap(*widget, record);
        // The record may already hold a waiting tap when the widget gets it. `update` stands on
        // the left so that it runs in any case; a tap is reported even if the widget has no news.
        if (!widget->update(record, dt) && !isTapped)
            continue;
        // The listener gets the record by reference, so its changes also decide which script is
        // played next.
        if (mListener)
            mListener->onWidgetUpdated(widget->mId, record, *widget);
        _playTriggerOf(*widget, record);
    }
    mFrame = std::move(visible);
    mFingers.endOfFrame();
    mActions->update(dt);
}

// Plays the layout's scripts for buttons and toggles. "@widget" is the widget's id there.
void WidgetManager::_playTriggerOf(const Widget& widget, const WidgetUpdateRecord& record) {
    // A button needs the flag for its script, whereas a toggle plays one on every report, with the
    // flag choosing between on and off.
    if (widget.getType() == WT_PUSH_BUTTON && record.flag)
        mActions->play(Trigger::kButtonPressed, {{"widget", widget.mId}});
    else if (widget.getType() == WT_TOGGLE)
        mActions->play(record.flag ? Trigger::kToggleOn : Trigger::kToggleOff, {{"widget", widget.mId}});
}

void WidgetManager::draw(SpriteBatch& batch) {
    // Negative limits stand for all layers. Actors and sprites come later and so lie above the
    // widgets and the finger markers.
    drawWithOffset(batch, {{}, mScreenSize}, -1, -1);
    for (const SharedPtr<SkeletonActor>& actor : mActors)
        actor->draw(batch);
    for (const SharedPtr<Sprite>& sprite : mSprites)
        sprite->draw(batch);
}

void WidgetManager::drawLayers(SpriteBatch& batch, int minLayer, int maxLayer) {
    _drawWidgets(batch, {{}, mScreenSize}, minLayer, maxLayer);
}

void WidgetManager::drawWithOffset(SpriteBatch& batch, const Rect& visible, int minLayer, int maxLayer) {
    _drawWidgets(batch, visible, minLayer, maxLayer);
    // A marker is 5% of the screen width, for example 64 on a width of 1280.
    if (mFingerMarker)
        mFingers.draw(batch, mFingerMarker, 0.05f * mScreenSize.x);
}

void WidgetManager::_drawWidgets(SpriteBatch& batch, const Rect& visible, int minLayer, int maxLayer) {
    const Vector2 edge(0.5f, 0.5f);   // widgets that only touch the edge aren't visible
    // For a visible area from 0 to 1280, the test range is 0.5 to 1279.5.
    const AABB screen(visible.corner + edge, visible.end() - edge);
    const int highest = maxLayer < 0 ? std::numeric_limits<int>::max() : maxLayer;
    mSeen.clear();
    // `mWay` is the stack of a depth-first walk, which takes each node before its children.
    mWay.assign(1, &mRoot);
    while (!mWay.empty()) {
        Node& node = *mWay.back();
        mWay.pop_back();
        // The children are pushed before the node is tested, so they get their own tests even if
        // this node is skipped.
        for (Node* child = node.getFirstChild(); child; child = child->getNextSibling())
            mWay.push_back(child);   // newest first, so that the oldest one is taken next
        Widget* widget = node.asWidget();
        const int layer = node.getLayer();
        if (!widget || !widget->isVisible() || (minLayer >= 0 && layer < minLayer) || layer > highest)
            continue;
        const Rect place = Rect::around(widget->getWorldPosition2D(), widget->getScaledSize());
        if (screen.intersects({place.corner, place.end()}))
            mSeen.push_back({layer, int(mSeen.size()), widget});
    }
    // The batch also sorts by layer, but not across a Widget_Animation, which flushes it.
    if (!std::is_sorted(mSeen.begin(), mSeen.end()))
        std::sort(mSeen.begin(), mSeen.end());
    for (const Seen& seen : mSeen)
        if (mCustomizer)
            seen.widget->drawAt(batch, mCustomizer->getTremor(*seen.widget));
        else
            seen.widget->draw(batch);
}

void WidgetManager::touchDown(int fingerId, Vector2 position) {
    if (!mEnabled)
        return;
    if (mCustomizer)
        return mCustomizer->touchDown(fingerId, position);
    // A repeated id makes this lift the old finger, which calls widgets and the listener, so
    // removals have to be delayed here too.
    Busy busy(*this);
    mFingers.touchDown(fingerId, position);
}

void WidgetManager::touchMoved(int fingerId, Vector2 position, Vector2 previousPosition) {
    if (!mEnabled)
        return;
    if (mCustomizer)
        return mCustomizer->touchMoved(fingerId, position);
    // No Busy is needed, since this just changes the finger's record and calls no widget.
    mFingers.touchMoved(fingerId, position, previousPosition);
}

void WidgetManager::touchUp(int fingerId, Vector2 position) {
    if (!mEnabled)
        return;
    if (mCustomizer)
        return mCustomizer->touchUp(fingerId);
    Busy busy(*this);
    mFingers.touchUp(fingerId, position);
}

void WidgetManager::setCustomizeMode(bool customize) {
    // From here on, lifts go to the other receiver, so fingers that are still held would never be
    // let go.
    releaseAllFingers();
    mCustomizer = customize ? std::make_unique<LayoutCustomizer>(*this) : nullptr;
}

bool WidgetManager::hasLayoutChanged() const { return mCustomizer && mCustomizer->hasLayoutChanged(); }

void WidgetManager::releaseAllFingers() {
    Busy busy(*this);
    mFingers.releaseAll();
    // Widgets that held no finger are reset as well.
    visitWidgets([](Widget& widget) { widget.clearFingerState(); });
}

void WidgetManager::setEnabled(bool enabled) {
    if (mEnabled && !enabled)
        releaseAllFingers();   // while disabled, the manager isn't told when fingers are lifted
    mEnabled = enabled;
}

void WidgetManager::turnWheel(float notches) {
    if (!mEnabled || mCustomizer)
        return;
    bool hasMoved = false;
    // The first visible widget that accepts the turn gets it. The visit goes on, but `hasMoved`
    // keeps the others from being asked.
    visitWidgets(
        [&](Widget& widget) { hasMoved = hasMoved || (widget.isVisible() && widget.turnWheel(notches)); });
}

void WidgetManager::addLayoutName(const std::string& file) {
    // Loading the same file twice in a row adds its name once: a.xml, b.xml, b.xml gives "a.xml
    // and b.xml".
    if (!mLayoutNames.ends_with(file))
        mLayoutNames += (mLayoutNames.empty() ? "" : " and ") + file;
}

AABB WidgetManager::getBounds() {
    AABB bounds;
    visitWidgets([&](Widget& widget) { bounds.expandToInclude(widget.getDrawRect()); });
    return bounds;
}

}
