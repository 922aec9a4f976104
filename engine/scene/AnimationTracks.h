#pragma once

#include "engine/core/SharedPtr.h"

#include <array>
#include <string>
#include <variant>
#include <vector>

namespace Tessaro {

class Curve;
class Node;
class Sprite;

// A fade writes the old animation's values times (1 - t), then adds those of the new one times t. So all
// animations of a skeleton must drive the same nodes: one that only the old one drives would shrink to
// nothing.
enum class AnimationBlend { Replace, Add };

// Moves, scales, turns, skews one node. Where there is no curve the channel is held at 1 for scales, 0 for
// all else.
struct NodeAnimationTrack {
    enum Channel {
        PositionX,
        PositionY,
        PositionZ,
        ScaleX,
        ScaleY,
        ScaleZ,
        AngleX,
        AngleY,
        AngleZ,
        PivotX,
        PivotY,
        PivotZ,
        Skew,
        kChannels
    };

    Node* node;
    std::array<SharedPtr<Curve>, kChannels> curves;

    float getLength() const;
    void apply(float time, float weight, AnimationBlend blend) const;
};

// Starts flip-books of one sprite at given times.
struct SpriteAnimationTrack {
    struct Event {
        float time = 0;
        float playOffset = 0;
        std::string animation;
        bool loops = false;
        bool singleFrame = false;   // shows the picture at playOffset and stays there
    };

    Sprite* sprite;
    std::vector<Event> events;   // in the order of their times

    float getLength() const { return events.empty() ? 0 : events.back().time; }
    // Starts what is due at `time`; `next` is the first event that hasn't been started.
    void apply(float time, std::size_t& next, const std::string& animationName) const;
};

// Writes a curve into a number anywhere.
struct NumericAnimationTrack {
    SharedPtr<Curve> curve;
    std::variant<float*, int*> target;

    float getLength() const;
    void apply(float time, float weight, AnimationBlend blend, bool flipped) const;   // flipped negates
};

}
