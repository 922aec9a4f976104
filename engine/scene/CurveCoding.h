#pragma once

#include "engine/scene/Curve.h"

#include <string>

namespace Tessaro {

class BinaryReader;

// How the keys of a curve are stored in a collection: as floats, or as integers of one or two bytes. The
// integers stand for evenly spaced values in the collection's range. Values near 0 become exactly 0.
struct CurveCoding {
    enum Flags : unsigned {
        kRaw = 0,
        kOneByte = 1,
        kTwoBytes = 2,
        kPositionAndValue = 4   // no tangents; not for Bezier curves
    };
    struct Range {
        float low = 0;
        float high = 0;
    };

    unsigned flags = kRaw;
    Range positions = {};
    Range values = {};   // also for tangents and handles

    // Null if the type is unknown, or if the data is damaged.
    SharedPtr<Curve> read(BinaryReader& reader, int type) const;
    std::string write(const Curve& curve) const;
};

}
