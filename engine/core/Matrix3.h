#pragma once

#include "engine/core/Vector3.h"

namespace Tessaro {

// Stored column by column. The default is the identity.
class Matrix3 {
public:
    Matrix3() = default;

    static Matrix3 fromEulerAngles(float x, float y, float z);   // in radians; turns about x, then y, then z
    static Matrix3 scaling(Vector3 factors);

    Vector3 transform(Vector3 v) const {
        return {m[0] * v.x + m[3] * v.y + m[6] * v.z, m[1] * v.x + m[4] * v.y + m[7] * v.z,
                m[2] * v.x + m[5] * v.y + m[8] * v.z};
    }
    Matrix3 operator*(const Matrix3& other) const;
    float getDeterminant() const;
    void invert();   // the determinant must not be 0

    float m[9] = {1, 0, 0, 0, 1, 0, 0, 0, 1};
};

}
