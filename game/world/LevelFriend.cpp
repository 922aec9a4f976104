/*
 * Gives a level its friend: a skeleton actor, the pictures of the room and, for Ferra, notes from
 * an organ. What differs between friends stands in one table, and setMainCharacter() loads actor
 * and pictures by it, so another friend can move into the same room later. Animations go by names
 * of groups: play() starts one, the actor reports its end, and _rest() leads back to waiting. Food
 * must be set before "Win" is played, or no bite follows.
 */
#include "game/world/LevelFriend.h"

#include "engine/core/Random.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/ParticleEmitter.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/SkeletonActorManager.h"
#include "game/objects/InteractiveObject.h"

namespace Fluvo {

namespace {

constexpr const char* kSlot = "main_character";
constexpr Vector2 kOrgan = {9.5f, 2.5f};   // upper end of its pipes, relative to LevelFriend::getPlace()
constexpr int kDishes = 12;                // number of files x_food_*.hs
constexpr float kBiteSeconds = 0.4f;       // from the start of the animation "Win" to the bite
// 720 pixels make 64 units. Sizes multiplied by this get a negative height, which turns a picture
// whose rows run downwards the right way up in the world.
constexpr Vector2 kPicture = {64 / 720.0f, -64 / 720.0f};   // world units per pixel; the world's y points up

}

struct LevelFriend::Home {
    const char* name;
    const char* skeleton;
    const char* movements;
    Vector2 place;   // of the actor, relative to getPlace()
    float scale;
    Vector2 shower;
    const char* hat;   // a bone; the friend reaches `hatHeight` above it
    float hatHeight;
    Vector2 shadow;   // the middle of the shadow on the floor
    float shadowWidth;
    const char* showerDefinition;
};

// Indexed by Character: the rows must stand in the order of that enum, or a friend gets another's
// skeleton and room.
const LevelFriend::Home LevelFriend::kHomes[kCharacterCount] = {
    {"gubbo",
     "/Fluvo/Skeletons/Gubbo_gubbo_bind-P.skeleton",
     "/Fluvo/Animations/Gubbo_Gubbo.xml",
     {0.7f, -6.6f},
     0.065f,
     {0, 9.6f},
     "cap",
     4.4f,
     {0, -12.9f},
     13.2f,
     "/Fluvo/Objects/shower_head_gubbo.hs"},
    {"grumbo",
     "/Fluvo/Skeletons/Grumbo_grumbo_bind-P.skeleton",
     "/Fluvo/Animations/Grumbo_Grumbo.xml",
     {-0.5f, -3.8f},
     0.04f,
     {0, 11.2f},
     "moss",
     5,
     {0, -12.9f},
     19.9f,
     "/Fluvo/Objects/shower_head_grumbo.hs"},
    {"ferra",
     "/Fluvo/Skeletons/Ferra_ferra_rig-P.skeleton",
     "/Fluvo/Animations/Ferra_Ferra.xml",
     {-0.5f, -3.3f},
     0.065f,
     {0, 9.6f},
     "head",
     5,
     {3, -12.9f},
     26.7f,
     "/Fluvo/Objects/shower_head_ferra.hs"},
};

LevelFriend::LevelFriend(Character who, Vector2 room, float aside, std::string location)
    : mWho(who), mPlace(room + Vector2(aside, 0)), mRoom(room), mLocation(std::move(location)) {
    setMainCharacter(who);
}

LevelFriend::~LevelFriend() {
    // The actor is shared and may outlive this object, while its callback holds `this`.
    if (mActor)
        mActor->removeCallback(this);
}

void LevelFriend::setMainCharacter(Character who) {
    // The old actor must stop reporting here: _rest() asks mActor, which is about to be another
    // one.
    if (mActor)
        mActor->removeCallback(this);
    mWho = who;
    const Home& home = kHomes[who];
    mActor = Tessaro::SkeletonActorManager::getInstancePtr()->getCharacter(kSlot, home.name);
    if (!mActor->isReady())
        mActor->load(home.name, home.skeleton, home.movements);
    mActor->setScene(mPlace + home.place, "GeneralLevel", {home.scale, home.scale});
    mActor->setColor({});
    mActor->addCallback(this, [this](const Tessaro::ActorEvent& event) {
        if (event.code == Tessaro::ActorEvent::kFinished)
            _rest();
    });
    // Only Ferra gets an emitter. For the others it stays null, which is what playOrgan(),
    // update() and drawNotes() check.
    mNotes.reset();
    if (who == kFerra) {
        mNotes = std::make_unique<Tessaro::ParticleEmitter>("/Fluvo/Emitters/ferra_win.emitter");
        mNotes->active = true;
        mNotes->setLocalPosition(mPlace + kOrgan);
        mNotes->setLocalScale(Vector2(1, -1));
    }
    const std::string picture = std::string("/Fluvo/Textures/") + home.name;
    mInterior = Tessaro::TextureManager::getManager()->getTexture(picture + "_portal_interior.webp");
    mFrame = Tessaro::TextureManager::getManager()->getTexture(picture + "_portal_frame.webp");
    mShadow = Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/friend_shadow.webp");
}

// kPicture.y is negative, so subtracting goes up: a picture 360 pixels high gives 180 * -64 / 720
// = -16, and the ceiling lies 16 units above the middle.
Vector2 LevelFriend::getCeiling() const { return mRoom - Vector2(0, mInterior->getSize().y / 2) * kPicture; }
Vector2 LevelFriend::getShowerPlace() const { return mPlace + kHomes[mWho].shower; }
// Follows the bone, and so the animation. Without a skeleton or bone, the height is counted from
// getPlace().
Vector2 LevelFriend::getCrown() const {
    Tessaro::Skeleton* skeleton = mActor->getSkeleton();
    const Tessaro::Node* hat = skeleton ? skeleton->getBone(kHomes[mWho].hat) : nullptr;
    return (hat ? hat->getWorldPosition2D() : mPlace) + Vector2(0, kHomes[mWho].hatHeight);
}
const char* LevelFriend::getShowerDefinition(Character who) { return kHomes[who].showerDefinition; }

std::string LevelFriend::chooseFood() {
    return "/Fluvo/Objects/x_food_" + std::to_string(1 + Tessaro::Chance::show().below(kDishes)) + ".hs";
}

void LevelFriend::play(const std::string& group) {
    if (mActor->hasGroup(group))
        mActor->playAnimationFromGroup(group, {.crossFade = true});
    if (group == "Win" && mFood)
        mBiteIn = kBiteSeconds;
    if (group.ends_with("Fail") && mNotes)
        mNotes->number = 0;   // the organ falls silent
}

void LevelFriend::tap() {
    const std::string own = mLocation + "_Tap";
    // Worry goes first, then the reaction for this location, then the general one. A tap while the
    // chosen group is playing doesn't start it over.
    const std::string group = mIsWorried ? "WorriedTap" : mActor->hasGroup(own) ? own : "Tap";
    if (!mActor->isCurrentAnimationInGroup(group))
        play(group);
}

void LevelFriend::setWorried(bool isWorried) {
    if (mIsWorried == isWorried)
        return;
    // Asked before the flag changes, because isIdle() counts "Worried" as idle only while
    // mIsWorried is set. Asked later, a friend who calms down would seem busy and keep the worried
    // animation.
    const bool wasIdle = isIdle();
    mIsWorried = isWorried;
    if (wasIdle)
        _wait();
}

void LevelFriend::_wait() { play(mIsWorried ? "Worried" : mLocation + "_Idle"); }

// Lets the friend wait again after a short animation. The long happy and sad ones aren't in this list.
void LevelFriend::_rest() {
    // "Worried" is in the list too, so it starts again when it ends, as long as the worry lasts.
    static const char* const kShort[] = {
        "Tap",       "location1_Tap",  "location3_Tap",  "location2_Tap", "Win",
        "Fail",      "OutOfFluidFail", "Explosion",      "OozeFail",      "PoisonFail",
        "WaterFail", "UpsideDown",     "ChallengeStart", "Worried",       "WorriedTap"};
    for (const char* group : kShort)
        if (mActor->isCurrentAnimationInGroup(group)) {
            _wait();
            return;
        }
}

bool LevelFriend::isIdle() const {
    return mActor->isCurrentAnimationInGroup(mLocation + "_Idle") ||
           mActor->isCurrentAnimationInGroup("Waiting") ||
           (mIsWorried && mActor->isCurrentAnimationInGroup("Worried"));
}

void LevelFriend::playOrgan() {
    constexpr int kNotes = 8;
    if (mNotes)
        mNotes->number = kNotes;
}

void LevelFriend::update(float dt) {
    mActor->update(dt);
    if (mNotes)
        mNotes->update(dt);
    // Counts down only while positive, so the removal is requested once: with steps of 0.25 s, 0.4
    // becomes 0.15 and then -0.1, where it stays until the next "Win".
    if (mBiteIn > 0 && (mBiteIn -= dt) <= 0 && mFood)
        mFood->requestRemoval();
}

void LevelFriend::drawRoom(Tessaro::SpriteBatch& batch) const {
    const Home& home = kHomes[mWho];
    batch.drawQuad(mInterior, {.centre = mRoom, .size = mInterior->getSize() * kPicture, .layer = 1});
    batch.drawQuad(mShadow, {.centre = mPlace + home.shadow,
                             .size = {home.shadowWidth, mShadow->getSize().y * kPicture.y},
                             .layer = 2});
}

void LevelFriend::drawActor(Tessaro::SpriteBatch& batch) const { mActor->draw(batch); }

void LevelFriend::drawShapeOfRoom(Tessaro::SpriteBatch& batch) const {
    const Vector2 rim = Vector2(kRim, kRim);
    // Only the rim needs the picture for its shape. Inside it the interior is opaque, so a plain
    // quad covers the same area.
    _drawRim(batch, mInterior);
    batch.drawQuad({.centre = mRoom, .size = (mInterior->getSize() - rim * 2) * kPicture, .layer = 1});
}

void LevelFriend::drawFrame(Tessaro::SpriteBatch& batch) const { _drawRim(batch, mFrame); }

void LevelFriend::_drawRim(Tessaro::SpriteBatch& batch, const SharedPtr<Tessaro::Texture>& picture) const {
    const Vector2 size = picture->getSize(), rim = Vector2(kRim, kRim) / size;
    for (const Tessaro::Rect& part : {Tessaro::Rect{{0, 0}, {1, rim.y}},
                                      {{0, 1 - rim.y}, {1, rim.y}},
                                      {{0, rim.y}, {rim.x, 1 - 2 * rim.y}},
                                      {{1 - rim.x, rim.y}, {rim.x, 1 - 2 * rim.y}}})
        batch.drawQuad(picture, {.centre = mRoom + (part.centre() - Vector2(0.5f, 0.5f)) * size * kPicture,
                                 .size = part.size * size * kPicture,
                                 .layer = 1,
                                 .part = part});
}

void LevelFriend::drawNotes(Tessaro::SpriteBatch& batch) const {
    if (mNotes)
        mNotes->draw(batch);
}

}
