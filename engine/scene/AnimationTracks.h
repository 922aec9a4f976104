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

// A fade sets each value to the old animation's value times (1 - t), then adds the new animation's value
// times t. So all animations of a skeleton must have tracks for the same nodes: a node that only the old
// animation moves would shrink to nothing.
enum class AnimationBlend { Replace, Add };

// Moves, scales, turns and skews one node. Without a curve, scales are 1 and all other channels 0.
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

// Starts flip-books (series of pictures) of one sprite at certain times.
struct SpriteAnimationTrack {
    struct Event {
        float time = 0;
        float playOffset = 0;
        std::string animation;
        bool loops = false;
        bool singleFrame = false;   // shows the picture at playOffset without playing
    };

    Sprite* sprite;
    std::vector<Event> events;   // sorted by time

    float getLength() const { return events.empty() ? 0 : events.back().time; }
    // Carries out the events that are due at `time`. `next` is the index of the first event that hasn't been
    // carried out.
    void apply(float time, std::size_t& next, const std::string& animationName) const;
};

// Lets a float or an int follow a curve.
struct NumericAnimationTrack {
    SharedPtr<Curve> curve;
    std::variant<float*, int*> target;

    float getLength() const;
    void apply(float time, float weight, AnimationBlend blend, bool flipped) const;   // `flipped` negates
};

}
