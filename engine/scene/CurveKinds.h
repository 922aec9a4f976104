#pragma once

#include "engine/scene/Curve.h"

namespace Tessaro {

// Smooth through its keys, with their tangents.
class HermiteCurve : public Curve {
public:
    Type getType() const override { return Hermite; }

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
};

// Straight from key to key.
class LinearCurve : public Curve {
public:
    Type getType() const override { return Linear; }
    void finishKeys() override;   // tangents

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
};

// The handles bend time, not value: a curve never swings beyond its two keys.
class BezierCurve : public Curve {
public:
    Type getType() const override { return Bezier; }

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
    CurveKey readKey(const XMLNodeIterator& element) const override;
};

// Each key names the easing with which the way to the next one is gone.
class TweenedLinearCurve : public LinearCurve {
public:
    Type getType() const override { return TweenedLinear; }

protected:
    float evaluateSegment(const CurveKey& from, const CurveKey& to, float t) const override;
    CurveKey readKey(const XMLNodeIterator& element) const override;
};

}
