#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "engine/scene/Tween.h"

#include <vector>

namespace Tessaro {

class XMLNodeIterator;

struct CurveKey {
    float position = 0;
    float value = 0;

    float tangentIn = 0;   // for Hermite curves; linear curves use it to continue beyond their ends
    float tangentOut = 0;
    bool step = false;   // for Hermite curves: keeps its value until the next key

    Vector2 handleLeft;   // for Bezier curves: position and value
    Vector2 handleRight;

    Tween::EaseFunction ease = nullptr;   // for tweened curves: the easing to the next key
};

// A value that depends on time or on any other position. Animations, actions and objects share the curves
// that CurveManager has loaded.
class Curve {
public:
    enum Type { Hermite = 0, Bezier = 1, Linear = 2, TweenedLinear = 3 };   // the numbers are used in files
    enum LoopType { Constant = 0, Cycle = 1, CycleOffset = 2, Oscillate = 3, Continue = 4 };

    virtual ~Curve() = default;

    // The root must be "XnaContent" or "Curve", otherwise the result is null. `threshold` is explained at
    // addKeys; Hermite curves ignore it.
    static SharedPtr<Curve> loadFromXml(const XMLNodeIterator& root, float threshold = 0);

    float evaluate(float position) const;   // 0 without keys
    float getLength() const;                // the position of the last key

    const std::vector<CurveKey>& getKeys() const { return mKeys; }
    bool addCurveKey(const CurveKey& key);   // false if its position isn't higher than the last one
    // Of several keys in a row whose values differ by less than `threshold` from the key before them, only
    // the last one is added. False if a key was refused.
    bool addKeys(const std::vector<CurveKey>& keys, float threshold = 0);
    void setPreLoop(LoopType type) { mPreLoop = type; }
    void setPostLoop(LoopType type) { mPostLoop = type; }
    LoopType getPreLoop() const { return mPreLoop; }
    LoopType getPostLoop() const { return mPostLoop; }

    virtual Type getType() const = 0;
    // Computes what depends on neighbouring keys. Call it when all keys have been added.
    virtual void finishKeys() {}

protected:
    // `t` runs from 0 at one key to 1 at the next.
    virtual float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const = 0;
    virtual CurveKey readKey(const XMLNodeIterator& element) const;

    std::vector<CurveKey> mKeys;

private:
    std::vector<CurveKey> _readLoopsAndKeys(const XMLNodeIterator& root);
    float _evaluateInside(float position) const;

    LoopType mPreLoop = Constant;
    LoopType mPostLoop = Constant;
};

}
