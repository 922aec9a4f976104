#pragma once

#include "engine/core/Rect.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetFingers.h"
#include "engine/ui/WidgetType.h"

#include <memory>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Tessaro {

class ActionLoader;
class LayoutCustomizer;
class NamedActionPlayer;
class SkeletonActor;
class Sprite;

// Owns the widgets of one screen, updates and draws them, and gives them the touches.
//
//     auto* label = mWidgets.addWidget(std::make_unique<Widget_Label>(10, centre, size));
//
// The listener may add and remove widgets at any time. A removed widget stays in memory until the call that
// reached the listener has returned.
class WidgetManager {
public:
    explicit WidgetManager(WidgetListener* listener = nullptr, Vector2 screenSize = screenMetrics().size);
    ~WidgetManager();
    WidgetManager(const WidgetManager&) = delete;
    WidgetManager& operator=(const WidgetManager&) = delete;

    // A finger is offered to widgets of lower priority first. Among equal ones, the newest comes first.
    template <class Kind> Kind* addWidget(std::unique_ptr<Kind> widget, int priority = 0) {
        return addWidget(std::move(widget), priority, mRoot);
    }
    template <class Kind> Kind* addWidget(std::unique_ptr<Kind> widget, int priority, Node& parent) {
        Kind* added = widget.get();
        _add(std::move(widget), priority, parent);
        return added;
    }
    std::unique_ptr<Widget>
    detachWidget(Widget* widget);        // its children stay attached to it, but this manager still owns them
    void removeWidget(Widget* widget);   // with its children
    void deleteAllWidgets();

    Widget* getWidget(int id) const;   // the newest with this id, or null
    // Also null if the widget has another type.
    template <class Kind> Kind* getWidget(int id) const { return dynamic_cast<Kind*>(getWidget(id)); }
    // For widgets that the screen can't do without. If the layout lacks the widget, this is logged once, and
    // a hidden stand-in is created.
    template <class Kind = Widget> Kind& neededWidget(int id) {
        if (Kind* found = getWidget<Kind>(id))
            return *found;
        if constexpr (std::is_abstract_v<Kind>)
            return _addStandIn(id);
        else
            return static_cast<Kind&>(_addStandIn(std::make_unique<Kind>(id, Vector2(), Vector2())));
    }
    int getLargestWidgetId() const { return mLargestId; }
    int getLayerCount() const { return mLayerCount; }   // the highest layer so far, plus one
    Node& getRoot() { return mRoot; }
    WidgetListener* getListener() const { return mListener; }
    Vector2 getScreenSize() const { return mScreenSize; }

    // Calls visit(Widget&) for every widget, a parent before its children, the newest first.
    template <class Visit> void visitWidgets(Visit&& visit) { visitBelow(mRoot, visit); }
    template <class Visit> static void visitBelow(Node& top, Visit&& visit) {   // including `top`
        top.visitTree([&](Node& node) {
            if (Widget* widget = node.asWidget())   // the tree may have other nodes, too
                visit(*widget);
        });
    }

    void update(float dt);
    // Layer by layer. On the same layer, children are drawn above their parents, and newer widgets above
    // older.
    void draw(SpriteBatch& batch);
    void drawLayers(SpriteBatch& batch, int minLayer, int maxLayer);   // inclusive; -1: no limit
    // Draws only widgets inside `visible`, the area that a moving camera sees, and the marked fingers.
    void drawWithOffset(SpriteBatch& batch, const Rect& visible, int minLayer, int maxLayer);

    void touchDown(int fingerId, Vector2 position);
    void touchMoved(int fingerId, Vector2 position, Vector2 previousPosition);
    void touchUp(int fingerId, Vector2 position);
    void releaseAllFingers();

    bool isEnabled() const { return mEnabled; }
    void setEnabled(bool enabled);   // while disabled, nothing moves or can be touched
    void turnWheel(float notches);   // scrolls the first widget that can scroll
    void setMultiTouch(bool allowed) { mFingers.multiTouch = allowed; }   // otherwise one finger at a time

    void setCustomizeMode(bool customize);   // the player drags widgets instead of using them
    bool hasLayoutChanged() const;
    void showFingers(SharedPtr<Texture> marker) { mFingerMarker = std::move(marker); }   // null: hide them

    NamedActionPlayer& getActions() { return *mActions; }   // the layout's scripts
    void addLayoutName(const std::string& file);            // for the log

    // Drawn above the widgets. The caller updates them.
    void addActor(SharedPtr<SkeletonActor> actor) { mActors.push_back(std::move(actor)); }
    void addSprite(SharedPtr<Sprite> sprite) { mSprites.push_back(std::move(sprite)); }

    AABB getBounds();   // of all widgets, also hidden ones; invalid if there are none

private:
    friend class Widget;
    friend class WidgetFingers;
    class Busy;

    void _add(std::unique_ptr<Widget> widget, int priority, Node& parent);
    void _forget(Widget& widget);
    void _renamed(Widget& widget, int oldId);
    Widget& _addStandIn(std::unique_ptr<Widget> widget);
    Widget& _addStandIn(int id);
    void _layerChanged(int layer);
    void _drawWidgets(SpriteBatch& batch, const Rect& visible, int minLayer, int maxLayer);
    void _playTriggerOf(const Widget& widget, const WidgetUpdateRecord& record);

    struct Seen {
        int layer;
        int order;
        Widget* widget;
        bool operator<(const Seen& other) const {
            return layer != other.layer ? layer < other.layer : order < other.order;
        }
    };

    Node mRoot{"Root"};
    std::vector<std::unique_ptr<Widget>> mWidgets;
    std::unordered_map<int, Widget*> mById;
    std::vector<std::unique_ptr<Widget>> mRemoved;   // they may still be on the call stack
    int mBusy = 0;                                   // the number of Busy instances
    std::vector<Widget*> mFrame;                     // used only by update(); a member to save allocations
    std::vector<SharedPtr<SkeletonActor>> mActors;
    std::vector<SharedPtr<Sprite>> mSprites;
    std::unique_ptr<ActionLoader> mActionLoader;
    std::unique_ptr<NamedActionPlayer> mActions;
    std::unique_ptr<LayoutCustomizer> mCustomizer;   // null unless the player can move widgets
    SharedPtr<Texture> mFingerMarker;
    std::vector<Node*> mWay;   // used only for drawing; a member to save allocations
    std::vector<Seen> mSeen;   // used only for drawing, too
    WidgetListener* mListener;
    WidgetFingers mFingers;
    Vector2 mScreenSize;
    std::string mLayoutNames;
    bool mEnabled = true;
    int mLayerCount = 1;
    int mLargestId = -1;
};

}
