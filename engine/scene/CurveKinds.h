#pragma once

#include "engine/scene/Curve.h"

namespace Tessaro {

// Runs smoothly through its keys, according to their tangents.
class HermiteCurve : public Curve {
public:
    Type getType() const override { return Hermite; }

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
};

// Runs straight from key to key.
class LinearCurve : public Curve {
public:
    Type getType() const override { return Linear; }
    void finishKeys() override;   // computes the tangents

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
};

// The handles only change the timing, so the curve never goes beyond the values of its two keys.
class BezierCurve : public Curve {
public:
    Type getType() const override { return Bezier; }

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
    CurveKey readKey(const XMLNodeIterator& element) const override;
};

// Each key has the easing that leads to the next one.
class TweenedLinearCurve : public LinearCurve {
public:
    Type getType() const override { return TweenedLinear; }

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
    CurveKey readKey(const XMLNodeIterator& element) const override;
};

}
