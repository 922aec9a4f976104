/*
 * Turns the records of a location's file into widgets on the map ground, then keeps them alive:
 * pictures drift, and friends play animations by themselves or when touched. build() must run once
 * before update() and touched(), which work on the lists it fills. These lists point into the
 * location's content and to widgets of the ground, so both must outlive this object. Records that
 * don't fit the normal or expert mode get no widget.
 */
#include "game/screens/map/Decorations.h"

#include "engine/core/Random.h"
#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/BitmapFont.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/ui/Inks.h"
#include "engine/ui/widgets/Widget_Animation.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/progress/LevelProgress.h"
#include "game/screens/map/Fireflies.h"
#include "game/screens/map/MapSprite.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

// Each kind of widget counts up from its own first id. Skipped records use no id, so an id doesn't
// tell the index in the file; mShown does.
enum FirstId { kBackgrounds = 101, kPictures = 2301, kFlipBooks = 6000, kFriends = 8000 };

constexpr float kSignTextScale = 0.76f;
constexpr Vector2 kSignMargin = {48, 12};   // pixels, both sides together
constexpr float kArrowTip = 14;

// The doorway in which the sign to the next location stands: its centre from that of the sign, and its size.
constexpr Vector2 kDoorway = {2, 31};
constexpr Vector2 kDoorwaySize = {192, 166};

SharedPtr<Texture> pictureOf(const auto& record, bool isExpert) {
    // Expert maps fall back to the normal texture if the record names no other. With no name at
    // all, the widget has no picture.
    const std::string& name =
        isExpert && !record.expertTexture.empty() ? record.expertTexture : record.texture;
    return name.empty() ? nullptr : TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
}

// Lets a widget react to taps in another area than its own. `centre` is relative to that of the widget.
void setTapArea(Widget& widget, Vector2 centre, Vector2 size) {
    // The custom rect is in fractions of the widget's size, with 0.5 as its middle. For a widget
    // of 200 by 100, a centred area of 300 by 100 runs from -0.25 to 1.25 across and from 0 to 1
    // down.
    const Vector2 middle(0.5f, 0.5f), half = size / 2;
    widget.setCustomRect(
        {middle + (centre - half) / widget.getSize(), middle + (centre + half) / widget.getSize()});
}

// A picture that can be tapped. The signs to the neighbouring locations are short arrows. Their text may have
// two lines, and must stay out of the tip.
std::unique_ptr<Widget_PushButton> makeSign(const LocationContent::Picture& record, int id, Vector2 size,
                                            const SharedPtr<Texture>& texture, const std::string& text) {
    auto sign = std::make_unique<Widget_PushButton>(id, record.centre, size, texture, false);
    sign->normal.text = sign->pressed.text = Inks::kCream;
    sign->pressed.face = {226, 214, 214, 255};
    sign->setFontName("normal");
    sign->setTextScale(kSignTextScale);
    sign->textPadding = kSignMargin;
    sign->setText(text);
    // The sign of `way` is the side of the tip: 1 for the next location, -1 for the previous one,
    // 0 for a picture without a tip.
    if (const float way = record.role == "end" ? 1 : record.role == "start" ? -1 : 0) {
        if (const BitmapFont* font = sign->getFont())
            sign->setText(font->fitText(text, size - kSignMargin, kSignTextScale).text);
        // Moves the text away from the tip by half its length: -7 pixels for the next location, 7
        // for the previous one.
        sign->normal.textOffset = sign->pressed.textOffset = {-way * kArrowTip / 2, 0};
    }
    if (record.role == "end")
        setTapArea(*sign, kDoorway, kDoorwaySize);
    return sign;
}

// Works by address, so `record` must be a reference to an element of `all`, never a copy. The
// loops below therefore iterate by reference.
template <class Record> std::size_t indexIn(const std::vector<Record>& all, const Record& record) {
    return std::size_t(&record - all.data());
}

}

void Decorations::build() {
    _addBackgrounds();
    _addPictures();
    _addFlipBooks();
    _addFriends();
    if (mLocation.isExpert)
        addFireflies(mGround);
}

void Decorations::_addBackgrounds() {
    int id = kBackgrounds;
    for (const LocationContent::Background& record : mLocation.content.backgrounds) {
        if (record.expertOnly && !mLocation.isExpert)
            continue;
        // Records give a corner, but widgets are placed by their centre: corner {100, 0} and size
        // {400, 200} give {300, 100}.
        Widget* ground = mGround.add(std::make_unique<Widget_Label>(
            id++, record.corner + record.size / 2, record.size, pictureOf(record, mLocation.isExpert)));
        mShown.push_back({"Backgrounds", indexIn(mLocation.content.backgrounds, record), ground});
        ground->setLayer(record.layer);
        mGround.addParallax(*ground, record.parallax);
    }
}

void Decorations::_addPictures() {
    int id = kPictures;
    for (const LocationContent::Picture& record : mLocation.content.pictures) {
        if (record.expertOnly && !mLocation.isExpert)
            continue;
        const int own = id++;
        const SharedPtr<Texture> texture = pictureOf(record, mLocation.isExpert);
        // A record without a size takes that of its texture.
        const Vector2 size = record.size == Vector2() && texture ? texture->getSize() : record.size;
        const bool leadsNowhere = record.role == "end" && !MapLocation::exists(mLocation.next());
        const std::string key = leadsNowhere ? "MORE_COMING_SOON_TITLE" : record.text;
        // The text may be a key or the words themselves; what isn't a known key is shown as it is.
        const std::string text = TextManager::hasString(key) ? TextManager::getString(key) : key;
        // Signs with a role get fixed ids, by which other code can recognise them. The others keep
        // their running number.
        const int widgetId = record.role == "start" ? kPreviousLocation
                             : record.role == "end" ? kNextLocation
                             : record.role == "all" ? kAllLocations
                                                    : own;
        Widget* widget;
        if (record.isButton) {
            widget = mGround.add(makeSign(record, widgetId, size, texture, text), 1);
        } else {
            auto label =
                std::make_unique<Widget_Label>(widgetId, record.centre, size, texture, text, "normal");
            label->textColor = Inks::kCream;
            label->setTextScale(kSignTextScale);
            widget = mGround.add(std::move(label));
        }
        mShown.push_back({"Widgets", indexIn(mLocation.content.pictures, record), widget});
        widget->setLayer(record.layer);
        if (record.isFlipped)
            widget->setLocalScale(Vector2(-1, 1));
        mGround.addParallax(*widget, record.parallax);
        if (record.velocity != Vector2())
            mDrifting.push_back({widget, record.velocity});
        // Must come after the layer is set, because the moon takes its own layer from the sign.
        if (widgetId == kPreviousLocation)
            _showMoonOn(*widget);
    }
}

// Reminds the player of a night that they haven't seen yet in an earlier location.
void Decorations::_showMoonOn(Widget& sign) {
    constexpr int kMoon = 3703;
    bool isWaiting = false;
    // Looks at earlier locations only: in location 4, these are 1 to 3. In the first there is
    // nothing to look at, so no moon appears.
    for (int number = 1; number < mLocation.number(); ++number)
        isWaiting = isWaiting || GameSettings::isNightUnseen(GameSettings::getLocationName(number));
    if (!isWaiting || mLocation.isEdited)
        return;
    const auto moon = TextureManager::getManager()->getTexture("/Fluvo/Textures/PFD2_UI_sign_night.webp");
    // The moon is centred on a corner of the sign: a sign of 200 by 80 at {500, 300} gets it at
    // {600, 260}.
    const Vector2 corner = sign.getLocalPosition2D() + sign.getSize() * Vector2(0.5f, -0.5f);
    mGround.add(std::make_unique<Widget_Label>(kMoon, corner, moon->getSize(), moon))
        ->setLayer(sign.getLayer() + 2);   // in front of the sign's text
    // Half of the moon sticks out of the sign, so the area grows by half a moon on each side and
    // taps on the moon reach the sign.
    setTapArea(sign, {0, 0}, sign.getSize() + moon->getSize());
}

void Decorations::_addFlipBooks() {
    int id = kFlipBooks;
    for (const LocationContent::FlipBook& record : mLocation.content.flipBooks) {
        Widget* sprite =
            mGround.add(std::make_unique<MapSprite>(id++, record.place, record.file, record.animation));
        mShown.push_back({"Sprites", indexIn(mLocation.content.flipBooks, record), sprite});
        sprite->setLocalScale(record.scale);
        sprite->setLayer(record.layer);
        mGround.addParallax(*sprite, record.parallax);
    }
}

void Decorations::_addFriends() {
    int id = kFriends;
    for (const LocationContent::Armature& record : mLocation.content.armatures) {
        // Expert maps leave out the friends meant for the day, normal maps those meant for
        // experts.
        if (mLocation.isExpert ? record.dayOnly : record.expertOnly)
            continue;
        const bool canBeTapped = StringHelper::startsWith(record.type, "tappable");
        auto made = std::make_unique<Widget_Animation>(id++, record.place, record.tapSize);
        if (!record.idle.empty())
            made->idleGroup = record.idle.front();
        made->setEnabled(canBeTapped);
        // A friend whose files can't be loaded is dropped before it gets into any list.
        if (!made->loadActor(record.skeletonFile, record.animationFile))
            continue;
        Widget_Animation* widget = mGround.add(std::move(made), 1);
        mShown.push_back({"Armatures", indexIn(mLocation.content.armatures, record), widget});
        widget->setLocalScale(record.scale);
        widget->setLayer(record.layer);
        if (record.tapSize.x > 0 && record.tapSize.y > 0)   // `place` is where the friend's feet are
            setTapArea(*widget, record.tapCentre - record.place, record.tapSize);
        mGround.addParallax(*widget, record.parallax);
        mFriends.push_back({&record, widget});
        _rest(mFriends.back());
    }
}

void Decorations::_rest(Friend& resting) {
    const Vector2 wait = resting.record->wait;
    resting.wait = Chance::show().between(wait.x, wait.y);
}

void Decorations::update(float dt) {
    for (const auto& [widget, velocity] : mDrifting)
        widget->setLocalPosition(widget->getLocalPosition2D() + velocity * dt);
    // The wait runs down only while the friend stands still, because isMoving is tested first. The
    // new wait is drawn as soon as a move starts, but counts from its end.
    for (Friend& one : mFriends)
        if (one.record->type == "intermittent" && !one.isMoving && (one.wait -= dt) <= 0) {
            _move(one);
            _rest(one);
        }
}

// Plays the friend's next animation, unless it has none left.
void Decorations::_move(Friend& one) {
    const std::vector<std::string>& animations = one.record->animations;
    // Also catches an empty list, for which the remainder below would divide by zero.
    if (one.next >= animations.size())
        return;
    // The callback keeps a reference into mFriends, so the list mustn't grow once animations can
    // run. If playAnimation returns false, the friend stays free to move, though `next` has
    // already advanced.
    one.isMoving = one.widget->playAnimation(animations[one.next++], [&one] { one.isMoving = false; });
    one.widget->queueAnimation(one.widget->idleGroup);
    // With two animations, the order is 0, 1, 0, 1 and so on. A "tappableFinite" friend stops
    // after 1, as `next` stays at 2.
    if (one.record->type != "tappableFinite")
        one.next %= animations.size();
}

void Decorations::touched(const Widget& widget) {
    // Taps during a move are ignored, not saved up.
    for (Friend& one : mFriends)
        if (one.widget == &widget && !one.isMoving)
            _move(one);
}

}
