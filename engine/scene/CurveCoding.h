#pragma once

#include "engine/scene/Curve.h"

#include <string>

namespace Tessaro {

class BinaryReader;

// How the keys of a curve stand in a collection: as they are, or in one or two bytes a number, from the
// lowest to the highest that the collection holds. A number near 0 comes back as exactly 0.
struct CurveCoding {
    enum Flags : unsigned {
        kRaw = 0,
        kOneByte = 1,
        kTwoBytes = 2,
        kPositionAndValue = 4   // nothing else; not for Bezier curves
    };
    struct Range {
        float low = 0;
        float high = 0;
    };

    unsigned flags = kRaw;
    Range positions = {};
    Range values = {};   // also of tangents and handles

    // Null when there is no such type, or when the data ends too soon; the reader has then failed.
    SharedPtr<Curve> read(BinaryReader& reader, int type) const;
    std::string write(const Curve& curve) const;
};

}
