/*
 * Writes the pose of one moment: node and numeric tracks evaluate their curves, multiply the
 * result by a weight and store it, while sprite tracks start the flip-books whose time has come.
 * In a fade, the call with Replace must come before the one with Add, because Add reads back what
 * the target holds. Sprite tracks don't store their progress; the caller keeps the index of the
 * next event.
 */
#include "engine/scene/AnimationTracks.h"

#include "engine/core/Trigonometry.h"
#include "engine/scene/Curve.h"
#include "engine/scene/Sprite.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Tessaro {

float NodeAnimationTrack::getLength() const {
    float length = 0;
    for (const auto& curve : curves)
        if (curve)
            length = std::max(length, curve->getLength());
    return length;
}

void NodeAnimationTrack::apply(float time, float weight, AnimationBlend blend) const {
    auto value = [&](Channel channel) {
        // A scale without a curve is 1, so its share is the weight itself: in a fade, 0.75 and
        // 0.25 add up to 1 again.
        if (!curves[channel])
            return channel >= ScaleX && channel <= ScaleZ ? weight : 0;
        return curves[channel]->evaluate(time) * weight;
    };
    auto three = [&](Channel x) { return Vector3(value(x), value(Channel(x + 1)), value(Channel(x + 2))); };
    // Angles are reduced to half a turn at most, so that a fade takes the shorter way.
    auto angle = [&](Channel channel) {
        float radians = curves[channel] ? curves[channel]->evaluate(time) : 0;
        // 270 degrees become -90. The result can also be minus half a turn, which is then replaced
        // by plus half a turn, so that this angle has only one sign.
        if (std::fabs(radians) >= kPi)
            radians = std::remainder(radians, 2 * kPi);
        return (radians <= -kPi ? kPi : radians) * weight;
    };
    Vector3 position = three(PositionX), scale = three(ScaleX), pivot = three(PivotX);
    Vector3 angles = {angle(AngleX), angle(AngleY), angle(AngleZ)};
    float skew = angle(Skew);
    if (blend == AnimationBlend::Add) {
        position = node->getLocalPosition() + position;
        scale = node->getLocalScale() + scale;
        angles = node->getLocalAngles() + angles;
        pivot = node->getLocalPivot() + pivot;
        skew += node->getLocalSkew();
    }
    node->setLocalPosition(position);
    node->setLocalScale(scale);
    node->setLocalAngle(angles);
    node->setLocalPivot(pivot);
    node->setLocalSkew(skew);
}

void SpriteAnimationTrack::apply(float time, std::size_t& next, const std::string& animationName) const {
    // The tolerance keeps rounding from delaying an event. If several are due, they are carried
    // out in order, so the last one determines what is shown.
    for (; next < events.size() && events[next].time <= time + 1e-5f; ++next) {
        const Event& event = events[next];
        SpriteAnimation* shown = sprite->getAnimation(event.animation);
        if (shown && event.singleFrame) {
            sprite->playAnimation(event.animation, event.playOffset);
            shown->stop();
        } else if (shown) {
            // Use the file's mode, not the current one: an earlier event may have made the animation loop.
            PlaybackMode mode = event.loops ? kPlayLoop : shown->getModeOfFile();
            // Starts as far in as the event is late: an event at 1 with an offset of 0.2 that is
            // carried out at 1.05 starts at 0.25.
            sprite->playAnimation(event.animation, mode, time - event.time + event.playOffset);
        } else if (event.singleFrame) {
            std::printf("MISSING SYMBOL ANIMATION: %s in Sprite '%s' in Animation '%s'\n",
                        event.animation.c_str(), sprite->getName().c_str(), animationName.c_str());
        }
    }
}

float NumericAnimationTrack::getLength() const { return curve ? curve->getLength() : 0; }

void NumericAnimationTrack::apply(float time, float weight, AnimationBlend blend, bool flipped) const {
    if (!curve)
        return;
    float value = curve->evaluate(time) * weight * (flipped ? -1.f : 1.f);
    // Number is float or int, depending on the target. For an int, the value is cut toward 0, so
    // 2.9 gives 2.
    std::visit(
        [&](auto* number) {
            using Number = std::remove_pointer_t<decltype(number)>;
            *number = (blend == AnimationBlend::Add ? *number : Number(0)) + Number(value);
        },
        target);
}

}
