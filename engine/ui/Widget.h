#pragma once

#include "engine/core/AABB.h"
#include "engine/core/Color.h"
#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"
#include "engine/scene/Node.h"
#include "engine/ui/FingerInfo.h"
#include "engine/ui/WidgetListener.h"
#include "engine/ui/WidgetType.h"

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

// What every menu is made of. A widget is a node with a size, pictures, a font and a way with fingers. Its
// position is its centre, in pixels of the screen, y down. Screens find it by its id.
//
// A widget belongs to a manager from WidgetManager::addWidget on. A kind is one file in engine/ui/widgets/
// and one row in WidgetType.cpp.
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

    // Of two widgets under a finger the one with the lower priority is asked first.
    int getPriority() const { return getTag(); }
    void setPriority(int priority) { setTag(priority); }

    void setVisible(bool visible) override;   // and all below it; what is hidden loses its fingers
    void setLayer(int layer) override;
    bool isEnabled() const { return mEnabled; }
    virtual void setEnabled(bool enabled) { mEnabled = enabled; }   // disabled: seen, but it takes no finger
    // Scripts pass by whatever is not included; WidgetHelper changes it for a whole tree.
    bool isIncluded() const { return mIncluded; }
    void setIncluded(bool included) { mIncluded = included; }

    // Place and size. A widget follows the moves of those that asked for their offset to it.
    using Node::setLocalPosition;
    using Node::setLocalScale;
    void setLocalPosition(const Vector3& position) override;
    void translate(Vector2 amount) { setLocalPosition(getLocalPosition2D() + amount); }
    void translateByParentSize(Vector2 share);
    void setAngleDegrees(float degrees);
    Vector2 getSize() const { return mSize; }
    Vector2 getScaledSize() const { return mSize * getWorldScale2D(); }
    virtual void setSize(Vector2 size) { mSize = size; }
    virtual void scaleSize(Vector2 factor);     // and all below it
    Vector2 getOffsetToWidget(Widget& other);   // from now on `other` keeps it, unless it leads this one

    // Where its layout put it; scripts move widgets in from elsewhere and back to here.
    Vector2 getAuthoredPosition() const { return mAuthoredPosition; }
    void setAuthoredPosition(Vector2 position) { mAuthoredPosition = position; }
    void snapshotAuthoredPosition() { mAuthoredPosition = getLocalPosition2D(); }

    Orientation getOrientation() const { return mOrientation; }
    void setOrientation(Orientation orientation) { mOrientation = orientation; }
    static Orientation parseOrientation(std::string_view word);   // "landscape_up", "LandscapeUp"
    float getOrientedWorldAngle() const;                          // radians; how its pictures are turned

    AABB getDrawRect() const;                                          // on the screen
    virtual AABB getTouchRect() const;                                 // what its children are cut to
    virtual AABB getTouchBounds() const;                               // where it is offered fingers
    void setCustomRect(const AABB& shares) { mCustomRect = shares; }   // narrows the draw rectangle
    const AABB& getCustomRect() const { return mCustomRect; }

    // Pictures by slot; each kind names its slots.
    void setTexture(int slot, SharedPtr<Texture> texture);
    const SharedPtr<Texture>& getTexture(int slot) const;   // empty when there is none
    bool hasTexture(int slot) const { return getTexture(slot) != nullptr; }

    void setFontName(const std::string& name);
    const std::string& getFontName() const { return mFontName; }
    BitmapFont* getFont() const;   // null when there is none of that name
    virtual void loadFont() {}     // it has become another one

    float getOpacity() const { return mOpacity; }   // 0 to 1; fades all below it too
    void setOpacity(float opacity) { mOpacity = opacity; }
    Vector2 getDrawOffset() const { return mDrawOffset; }
    void setDrawOffset(Vector2 offset) { mDrawOffset = offset; }   // seen, but not where it is

    // True: something happened that the listener should hear. `record` already holds a tap that it hears of
    // now.
    virtual bool update(WidgetUpdateRecord& record, float dt);

    void draw(SpriteBatch& batch);   // cut to its parent when `clipToBounds` is set
    void drawAt(SpriteBatch& batch, Vector2 offset);
    void drawDebugRect(SpriteBatch& batch, const Color& color, float thickness) const;

    // The finger protocol. The manager offers a finger that went down on the widget or slid onto it; true
    // takes it. While the widget holds it, it hears every frame what the finger does; true lets it go.
    virtual bool acceptNewFingerDown(const FingerInfo& finger);
    virtual bool acceptNewFingerEntered(const FingerInfo& finger);
    virtual bool releaseFingerMoved(const FingerInfo& finger);
    virtual bool releaseFingerStayed(const FingerInfo& finger);
    virtual bool releaseFingerLeft(const FingerInfo& finger);   // outside, moved or not
    virtual void releaseFingerUp(const FingerInfo& finger);
    virtual void notifyFingerLost(const FingerInfo& finger);
    virtual void clearFingerState() {}   // the widget is hidden or covered: nothing is to follow from a touch
    bool isHeld() const;                 // by a finger
    virtual bool turnWheel(float) { return false; }   // of a mouse, by notches; true: it has moved

    virtual void readProperties(const PropertyList& properties);
    virtual void readLayout(const LayoutElement& element);   // the attributes of the kind

    bool clipToBounds = true;               // seen and touched only inside the parent's touch rectangle
    Vector2 clipRectScaleFactor = {1, 1};   // how far its own touch rectangle reaches
    bool allowCustomize = true;             // the player may drag it to another place
    bool snapWithoutInset = false;          // and right to the edge of the screen

protected:
    Widget(const Widget& other);

    template <class Kind> static std::unique_ptr<Widget> cloneOf(const Kind& source, int id) {
        auto copy = std::make_unique<Kind>(source);
        copy->setWidgetName(id);
        return copy;
    }

    virtual void paint(const WidgetPainter& painter) const;
    virtual void onTextureSet(int slot);
    // The listener hears of it in the next update, unless the widget is hidden before.
    void reportTap(const WidgetUpdateRecord& tap) const;
    void scaleFollowers();               // to the scale of this one
    AABB visiblePart(AABB rect) const;   // what the parent leaves of it
    AABB ownTouchBounds() const;         // the draw rectangle, scaled and cut: what most kinds answer

private:
    friend class WidgetManager;

    struct Follower {
        LivePtr<Widget> widget;
        Vector2 offset;
        Vector2 scale;
    };
    Vector2 _placeBeside(const Widget& other) const;
    void _placeFollowers();
    bool _leads(const Widget& other) const;   // also through others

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
