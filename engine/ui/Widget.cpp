/*
 * Implements what all kinds of widgets share: place and size, the rectangles for drawing and
 * touching, followers, pictures and the reading of properties. A widget works without a manager,
 * but only a manager gives it fingers and taps, and it is told about new ids and layers. Moving a
 * widget also moves its followers, which in turn move theirs. Touch and draw areas are cut by
 * asking the parent widgets upwards. The virtual functions at the end do nothing or refuse, so a
 * kind overrides just what it needs.
 */
#include "engine/ui/Widget.h"

#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/FontManager.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetPainter.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace Tessaro {

Widget::Widget(int id, WidgetType type, Vector2 position, Vector2 size)
    : Node(std::to_string(id), 0), mId(id), mType(type), mSize(size), mAuthoredPosition(position) {
    // Calls Node directly, because there is no manager to tell and no follower to move yet.
    Node::setLayer(1);
    Node::setLocalPosition(Vector3(position));
}

// Lists the members by hand, so a new one must be added here or the copy gets its default.
// Manager, followers, follower scale and draw offset are left out on purpose of this list: the
// copy starts with none of them. Pictures are shared with the source. As the copy has no manager,
// cloneOf() can rename it without telling one.
Widget::Widget(const Widget& other)
    : Node(other), clipToBounds(other.clipToBounds), clipRectScaleFactor(other.clipRectScaleFactor),
      allowCustomize(other.allowCustomize), snapWithoutInset(other.snapWithoutInset), mId(other.mId),
      mType(other.mType), mOrientation(other.mOrientation), mEnabled(other.mEnabled),
      mIncluded(other.mIncluded), mSize(other.mSize), mAuthoredPosition(other.mAuthoredPosition),
      mOpacity(other.mOpacity), mCustomRect(other.mCustomRect), mFontName(other.mFontName),
      mTextures(other.mTextures) {}

Widget::~Widget() = default;

void Widget::setWidgetName(int id) {
    const int oldId = mId;
    mId = id;
    setName(std::to_string(id));
    if (mManager)
        mManager->_renamed(*this, oldId);
}

// The manager's root counts as no parent, and so does a plain node.
Widget* Widget::getParentWidget() const {
    Node* parent = getParent();
    return !parent || (mManager && parent == &mManager->getRoot()) ? nullptr : parent->asWidget();
}

// Fingers are released before the widget disappears. The value is passed to all children, so
// showing a widget also shows a child that was hidden on its own.
void Widget::setVisible(bool visible) {
    if (!visible && mManager)
        mManager->mFingers.release(*this);
    Node::setVisible(visible);
    for (Node* child = getFirstChild(); child; child = child->getNextSibling())
        child->setVisible(visible);
}

void Widget::setLayer(int layer) {
    // Leaves room for the layers above, which widgets use for their own parts.
    constexpr int kHighest = 1 << 24;
    Node::setLayer(std::min(layer, kHighest));
    // Passes on the layer after the limit was applied, not the one that was asked for.
    if (mManager)
        mManager->_layerChanged(getLayer());
}

// Followers are moved through this same function, so a chain of them moves as a whole. A circle
// would never end, which is why getOffsetToWidget() refuses one.
void Widget::setLocalPosition(const Vector3& position) {
    Node::setLocalPosition(position);
    _placeFollowers();
}

// This widget's position relative to the parent of `other`.
Vector2 Widget::_placeBeside(const Widget& other) const {
    const Node* space = other.getParent();
    if (space == getParent())
        return getLocalPosition2D();
    if (space && (space->getWorldScale2D().x == 0 || space->getWorldScale2D().y == 0))
        return other.getLocalPosition2D();   // nothing can be seen there
    return space ? space->worldToLocal(getWorldPosition2D()) : getWorldPosition2D();
}

// The offset is measured in the space of the other widget's parent: from (100, 50) to (130, 50) it
// is (30, 0). An older entry for the same widget is replaced, and entries of destroyed widgets are
// removed. The offset is returned even if the widget can't become a follower.
Vector2 Widget::getOffsetToWidget(Widget& other) {
    const Vector2 offset = other.getLocalPosition2D() - _placeBeside(other);
    std::erase_if(mFollowers, [&](const Follower& f) { return !f.widget || f.widget.get() == &other; });
    if (other._leads(*this))
        Logger::printf("Tessaro.GUI.Widget", Logger::Warn, "Widget %d can't follow %d, which follows it\n",
                       other.mId, mId);
    else if (&other != this)
        mFollowers.push_back({&other, offset, other.getLocalScale2D()});
    return offset;
}

// The recursion ends because followers never form a circle.
bool Widget::_leads(const Widget& other) const {
    return std::any_of(mFollowers.begin(), mFollowers.end(), [&](const Follower& f) {
        return f.widget && (f.widget.get() == &other || f.widget->_leads(other));
    });
}

void Widget::_placeFollowers() {
    for (const Follower& follower : mFollowers)
        if (follower.widget)
            follower.widget->setLocalPosition(_placeBeside(*follower.widget.get()) +
                                              follower.offset * mFollowerScale);
}

// Starts from the scale stored when the following began, so repeated calls don't add up: a
// follower stored with 0.5 gets 1 under a leader scaled to 2, however often this runs. The offsets
// grow as well, here from (30, 0) to (60, 0), so the followers must be placed again.
void Widget::scaleFollowers() {
    mFollowerScale = getLocalScale2D();
    for (const Follower& follower : mFollowers)
        if (follower.widget)
            follower.widget->setLocalScale(follower.scale * mFollowerScale);
    _placeFollowers();
}

// A share of 0.5 with a parent 200 wide and scaled to 2 moves the widget by 200. Without a parent
// widget, the value is used as the distance itself.
void Widget::translateByParentSize(Vector2 share) {
    if (const Widget* parent = getParentWidget())
        share = share * parent->getSize() * parent->getLocalScale2D();
    translate(share);
}

void Widget::setAngleDegrees(float degrees) { setLocalAngle(degrees * kDegree); }

// Goes down through widgets only: those below a plain node keep their size.
void Widget::scaleSize(Vector2 factor) {
    setSize(mSize * factor);
    for (Node* child = getFirstChild(); child; child = child->getNextSibling())
        if (Widget* widget = child->asWidget())
            widget->scaleSize(factor);
}

// Ignores case and underscores. A word that isn't known gives kPortraitUp.
Widget::Orientation Widget::parseOrientation(std::string_view word) {
    std::string letters = StringHelper::toLowerCase(word);
    std::erase(letters, '_');
    return letters == "portraitdown"    ? kPortraitDown
           : letters == "landscapedown" ? kLandscapeDown
           : letters == "landscapeup"   ? kLandscapeUp
                                        : kPortraitUp;
}

float Widget::getOrientedWorldAngle() const {
    // In the order of the enum Orientation, which is the index. A world angle of 120 degrees with
    // kLandscapeDown gives 390, which becomes 30. One correction is enough for world angles from
    // -360 to 360.
    static constexpr float kTurns[] = {180, 0, 270, 90};
    float degrees = getWorldAngle() / kDegree + kTurns[mOrientation];
    if (degrees > 360)
        degrees -= 360;
    else if (degrees < 0)
        degrees += 360;
    return degrees * kDegree;
}

AABB Widget::getDrawRect() const {
    const Vector2 size = getScaledSize();
    Vector2 half = size * 0.5f;
    // Both landscape values come last in the enum. A widget of 100 by 40 at (200, 100) then covers
    // (180, 50) to (220, 150).
    if (mOrientation >= kLandscapeDown)
        std::swap(half.x, half.y);
    // A mirrored widget can have a negative width, which would put the left edge to the right of
    // the other.
    half.x = std::fabs(half.x);
    const Vector2 corner = getWorldPosition2D() - half;
    if (mCustomRect.valid)
        return {corner + mCustomRect.min * size, corner + mCustomRect.max * size};
    return {corner, corner + half * 2};
}

// The widget's own size plays no part here: the question goes up through the parents until one
// overrides this, has no parent widget or isn't clipped. The last two give the whole screen.
AABB Widget::getTouchRect() const {
    const Widget* parent = getParentWidget();
    return parent && clipToBounds ? parent->getTouchRect() : AABB({}, screenMetrics().size);
}

AABB Widget::getTouchBounds() const { return {{}, screenMetrics().size}; }

AABB Widget::visiblePart(AABB rect) const {
    if (const Widget* parent = clipToBounds ? getParentWidget() : nullptr)
        rect.clipTo(parent->getTouchRect());
    return rect;
}

// Scales around the centre, then cuts to the parent: a width of 100 with a factor of 1.5 reaches
// 25 further on each side.
AABB Widget::ownTouchBounds() const {
    const AABB rect = getDrawRect();
    const Vector2 half = rect.size() * clipRectScaleFactor * 0.5f;
    return visiblePart({rect.centre() - half, rect.centre() + half});
}

void Widget::setTexture(int slot, SharedPtr<Texture> texture) {
    if (slot < 0)
        return;
    // Slots that are skipped stay empty: setting slot 3 first makes a list of four.
    if (slot >= int(mTextures.size()))
        mTextures.resize(slot + 1);
    mTextures[slot] = std::move(texture);
    onTextureSet(slot);
}

const SharedPtr<Texture>& Widget::getTexture(int slot) const {
    // Lets a missing slot return a reference that stays valid. A reference to a real slot lasts
    // only until setTexture() makes the list longer.
    static const SharedPtr<Texture> sNone;
    return slot >= 0 && slot < int(mTextures.size()) ? mTextures[slot] : sNone;
}

BitmapFont* Widget::getFont() const { return FontManager::getInstancePtr()->getFont(mFontName); }

void Widget::draw(SpriteBatch& batch) {
    const Widget* parent = clipToBounds ? getParentWidget() : nullptr;
    // Declared outside the condition so that the clip lives until paint() is done.
    std::optional<SpriteBatch::Clip> clip;
    if (parent) {
        const AABB area = parent->getTouchRect();
        clip.emplace(batch, Rect{area.min, area.size()});
    }
    paint(WidgetPainter(batch, *this));
}

// Puts the old offset back afterwards, so one widget can be drawn at several places while its
// touch area stays where it is.
void Widget::drawAt(SpriteBatch& batch, Vector2 offset) {
    const Vector2 before = std::exchange(mDrawOffset, offset);
    draw(batch);
    mDrawOffset = before;
}

void Widget::drawDebugRect(SpriteBatch& batch, const Color& color, float thickness) const {
    const AABB rect = getDrawRect();
    const Vector2 c = rect.centre();
    const Vector2 s = rect.size();
    // The lines are centred on the edges, so half of the thickness lies outside the rectangle.
    for (float side : {0.5f, -0.5f}) {
        batch.drawQuad({.centre = {c.x, c.y + side * s.y}, .size = {s.x, thickness}, .color = color});
        batch.drawQuad({.centre = {c.x + side * s.x, c.y}, .size = {thickness, s.y}, .color = color});
    }
}

bool Widget::update(WidgetUpdateRecord&, float) { return false; }
void Widget::paint(const WidgetPainter&) const {}
void Widget::onTextureSet(int) {}

bool Widget::acceptNewFingerDown(const FingerInfo&) { return false; }
bool Widget::acceptNewFingerEntered(const FingerInfo&) { return false; }
// Returning true lets go, so a kind that accepts a finger must override these to keep it for
// longer than a frame.
bool Widget::releaseFingerMoved(const FingerInfo&) { return true; }
bool Widget::releaseFingerStayed(const FingerInfo&) { return true; }
bool Widget::releaseFingerLeft(const FingerInfo&) { return true; }
void Widget::releaseFingerUp(const FingerInfo&) {}
void Widget::notifyFingerLost(const FingerInfo&) {}

bool Widget::isHeld() const { return mManager && mManager->mFingers.isHolding(*this); }

// Without a manager, the tap is dropped.
void Widget::reportTap(const WidgetUpdateRecord& tap) const {
    if (mManager)
        mManager->mFingers.addTap(*this, tap);
}

// A key that is missing leaves its value as it was, so this can be called on a widget that is
// already set up. For the flags, only 1 means true.
void Widget::readProperties(const PropertyList& properties) {
    if (const Property* orientation = properties.getValueForKey("Orientation"))
        mOrientation = parseOrientation(orientation->asString());
    if (const Property* visible = properties.getValueForKey("Visible"))
        Node::setVisible(visible->asInt() == 1);   // doesn't affect the children
    if (const Property* enabled = properties.getValueForKey("Enabled"))
        setEnabled(enabled->asInt() == 1);
    allowCustomize = properties.getInt("AllowCustomize", allowCustomize) == 1;
    if (const Property* font = properties.getValueForKey("Font"))
        setFontName(font->asString());
    mOpacity = properties.getFloat("Transparency", mOpacity);
    // Names fill the slots in the order of the list: "a,b" puts a in slot 0 and b in slot 1.
    int slot = 0;
    for (const std::string& name : StringHelper::split(properties.getString("Textures"), ','))
        setTexture(slot++, TextureManager::getManager()->getTexture(name));
}

void Widget::readLayout(const LayoutElement&) {}

}
