#pragma once

#include "engine/core/AABB.h"
#include "engine/core/Color.h"
#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"
#include "engine/scene/Node.h"
#include "engine/ui/FingerInfo.h"
#include "engine/ui/WidgetListener.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Tessaro {

class BitmapFont;
class LayoutElement;
class SpriteBatch;
class Texture;
class WidgetManager;
class WidgetPainter;
enum WidgetType : int;

// The base of all parts of a menu: a node that has a size, pictures and a font, and that can be touched. Its
// position is its centre, in pixels, y down. Screens find it by its id.
//
// WidgetManager::addWidget gives it to a manager. Each kind has a file in engine/ui/widgets/ and a row in
// WidgetType.cpp.
class Widget : public Node {
public:
    enum Orientation { kPortraitDown = 0, kPortraitUp = 1, kLandscapeDown = 2, kLandscapeUp = 3 };

    Widget(int id, WidgetType type, Vector2 position, Vector2 size);
    ~Widget() override;
    Widget& operator=(const Widget&) = delete;

    // A copy with everything but parent, children, manager and fingers.
    virtual std::unique_ptr<Widget> clone(int id) const = 0;

    Widget* asWidget() final { return this; }
    WidgetType getType() const { return mType; }
    int getWidgetNameAsInt() const { return mId; }
    void setWidgetName(int id);
    WidgetManager* getManager() const { return mManager; }
    Widget* getParentWidget() const;

    // A finger is offered to widgets of lower priority first.
    int getPriority() const { return getTag(); }
    void setPriority(int priority) { setTag(priority); }

    void setVisible(bool visible) override;   // with its children; a hidden widget lets go of fingers
    void setLayer(int layer) override;
    bool isEnabled() const { return mEnabled; }
    virtual void setEnabled(bool enabled) { mEnabled = enabled; }   // disabled: visible, but takes no fingers
    // Scripts ignore widgets that aren't included. WidgetHelper sets this for a whole tree.
    bool isIncluded() const { return mIncluded; }
    void setIncluded(bool included) { mIncluded = included; }

    // Place and size.
    using Node::setLocalPosition;
    using Node::setLocalScale;
    void setLocalPosition(const Vector3& position) override;
    void translate(Vector2 amount) { setLocalPosition(getLocalPosition2D() + amount); }
    void translateByParentSize(Vector2 share);
    void setAngleDegrees(float degrees);
    Vector2 getSize() const { return mSize; }
    Vector2 getScaledSize() const { return mSize * getWorldScale2D(); }
    virtual void setSize(Vector2 size) { mSize = size; }
    virtual void scaleSize(Vector2 factor);   // with its children
    // Returns the offset from this widget to `other`. From now on, `other` follows this widget at that
    // offset, unless this widget already follows `other`.
    Vector2 getOffsetToWidget(Widget& other);

    // The position from the layout. Scripts that move a widget into the view move it to this position.
    Vector2 getAuthoredPosition() const { return mAuthoredPosition; }
    void setAuthoredPosition(Vector2 position) { mAuthoredPosition = position; }
    void snapshotAuthoredPosition() { mAuthoredPosition = getLocalPosition2D(); }

    Orientation getOrientation() const { return mOrientation; }
    void setOrientation(Orientation orientation) { mOrientation = orientation; }
    static Orientation parseOrientation(std::string_view word);   // "landscape_up", "LandscapeUp"
    float getOrientedWorldAngle() const;                          // radians; how its pictures are turned

    AABB getDrawRect() const;              // on the screen
    virtual AABB getTouchRect() const;     // children are only visible and touchable inside this
    virtual AABB getTouchBounds() const;   // fingers inside this are offered to the widget
    void setCustomRect(const AABB& shares) { mCustomRect = shares; }   // the part for getDrawRect(), 0 to 1
    const AABB& getCustomRect() const { return mCustomRect; }

    // The widget's pictures. Most kinds of widgets have an enum `Slot` for them.
    void setTexture(int slot, SharedPtr<Texture> texture);
    const SharedPtr<Texture>& getTexture(int slot) const;   // empty when there is none
    bool hasTexture(int slot) const { return getTexture(slot) != nullptr; }

    void setFontName(const std::string& name) { mFontName = name; }
    const std::string& getFontName() const { return mFontName; }
    BitmapFont* getFont() const;   // null when there is none of that name

    float getOpacity() const { return mOpacity; }   // 0 to 1; its children fade, too
    void setOpacity(float opacity) { mOpacity = opacity; }
    Vector2 getDrawOffset() const { return mDrawOffset; }
    void setDrawOffset(Vector2 offset) { mDrawOffset = offset; }   // moves the picture, not the widget

    // Returns true if the listener should be told about this frame. `record` may already hold a tap, which
    // the listener is told about in any case.
    virtual bool update(WidgetUpdateRecord& record, float dt);

    void draw(SpriteBatch& batch);   // cut to its parent when `clipToBounds` is set
    void drawAt(SpriteBatch& batch, Vector2 offset);
    void drawDebugRect(SpriteBatch& batch, const Color& color, float thickness) const;

    // The finger protocol. The manager offers a finger that went down on the widget or slid onto it. The
    // widget takes the finger by returning true from acceptNewFinger... While it holds the finger, one of the
    // releaseFinger... functions is called in every frame. The widget lets go by returning true.
    virtual bool acceptNewFingerDown(const FingerInfo& finger);
    virtual bool acceptNewFingerEntered(const FingerInfo& finger);
    virtual bool releaseFingerMoved(const FingerInfo& finger);
    virtual bool releaseFingerStayed(const FingerInfo& finger);
    virtual bool releaseFingerLeft(const FingerInfo& finger);   // the finger is outside of the widget
    virtual void releaseFingerUp(const FingerInfo& finger);
    virtual void notifyFingerLost(const FingerInfo& finger);
    virtual void clearFingerState() {}                // forgets touches that haven't been reported
    bool isHeld() const;                              // by a finger
    virtual bool turnWheel(float) { return false; }   // in notches; returns true if the widget scrolls

    virtual void readProperties(const PropertyList& properties);
    virtual void readLayout(const LayoutElement& element);   // reads the attributes that only this kind has

    bool clipToBounds = true;               // visible and touchable only inside the parent's touch rectangle
    Vector2 clipRectScaleFactor = {1, 1};   // enlarges or narrows ownTouchBounds()
    bool allowCustomize = true;             // the player may drag it to another place
    bool snapWithoutInset = false;          // when dragged, its centre may snap to the edge of the screen

protected:
    Widget(const Widget& other);

    template <class Kind> static std::unique_ptr<Widget> cloneOf(const Kind& source, int id) {
        auto copy = std::make_unique<Kind>(source);
        copy->setWidgetName(id);
        return copy;
    }

    virtual void paint(const WidgetPainter& painter) const;
    virtual void onTextureSet(int slot);
    // Tells the listener about a tap in the next update, unless the widget is hidden before.
    void reportTap(const WidgetUpdateRecord& tap) const;
    void scaleFollowers();               // followers get the same scaling as this widget
    AABB visiblePart(AABB rect) const;   // the part inside the parent
    AABB ownTouchBounds() const;         // the touch bounds of most kinds

private:
    friend class WidgetManager;

    struct Follower {
        LivePtr<Widget> widget;
        Vector2 offset;
        Vector2 scale;
    };
    Vector2 _placeBeside(const Widget& other) const;
    void _placeFollowers();
    bool _leads(const Widget& other) const;   // `other` follows this widget, maybe indirectly

    int mId;
    WidgetType mType;
    Orientation mOrientation = kPortraitUp;
    bool mEnabled = true;
    bool mIncluded = true;
    Vector2 mSize;
    Vector2 mAuthoredPosition;
    Vector2 mDrawOffset;
    float mOpacity = 1;
    AABB mCustomRect;
    WidgetManager* mManager = nullptr;
    std::string mFontName;
    std::vector<SharedPtr<Texture>> mTextures;
    std::vector<Follower> mFollowers;
    Vector2 mFollowerScale = {1, 1};
};

}
