#include "engine/scene/SkeletonActor.h"

namespace Tessaro {

class Skeleton {};

SkeletonActor::SkeletonActor() = default;
SkeletonActor::~SkeletonActor() = default;

bool SkeletonActor::load(const std::string&, const std::string&, const std::string&) { return false; }
bool SkeletonActor::loadSkeleton(const std::string&, const std::string&) { return false; }
bool SkeletonActor::loadAnimationDescription(const std::string&, const std::string&, const std::string&) {
    return false;
}
bool SkeletonActor::isReady() const { return false; }
void SkeletonActor::setScene(Vector2, const std::string&, Vector2, bool) {}
void SkeletonActor::setPosition(Vector2) {}
void SkeletonActor::setAngle(float) {}
void SkeletonActor::setColor(Color) {}
void SkeletonActor::playAnimation(const std::string&, const ActorPlay&) {}
void SkeletonActor::playAnimationFromGroup(const std::string&, const ActorPlay&) {}
std::string SkeletonActor::stepAnimation(bool, const ActorPlay&) { return {}; }
bool SkeletonActor::hasGroup(const std::string&) const { return false; }
bool SkeletonActor::isCurrentAnimationInGroup(const std::string&) const { return false; }
std::string SkeletonActor::getCurrentAnimation() const { return {}; }
void SkeletonActor::update(float) {}
void SkeletonActor::draw(SpriteBatch&, int) {}
void SkeletonActor::addCallback(const void* key, std::function<void(const ActorEvent&)> callback) {
    mCallbacks[key] = std::move(callback);
}
void SkeletonActor::removeCallback(const void* key) { mCallbacks.erase(key); }

}
