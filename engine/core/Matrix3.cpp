#include "engine/core/Matrix3.h"

#include "engine/core/Assert.h"
#include "engine/core/Trigonometry.h"

namespace Tessaro {

Matrix3 Matrix3::fromEulerAngles(float x, float y, float z) {
    float sx = sine(x), cx = cosine(x), sy = sine(y), cy = cosine(y), sz = sine(z), cz = cosine(z);
    Matrix3 r;
    r.m[0] = cz * cy;
    r.m[1] = sz * cy;
    r.m[2] = -sy;
    r.m[3] = cz * sy * sx - sz * cx;
    r.m[4] = sz * sy * sx + cz * cx;
    r.m[5] = cy * sx;
    r.m[6] = cz * sy * cx + sz * sx;
    r.m[7] = sz * sy * cx - cz * sx;
    r.m[8] = cy * cx;
    return r;
}

Matrix3 Matrix3::scaling(Vector3 factors) {
    Matrix3 r;
    r.m[0] = factors.x;
    r.m[4] = factors.y;
    r.m[8] = factors.z;
    return r;
}

Matrix3 Matrix3::operator*(const Matrix3& other) const {
    Matrix3 r;
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row)
            r.m[column * 3 + row] = m[row] * other.m[column * 3] + m[3 + row] * other.m[column * 3 + 1] +
                                    m[6 + row] * other.m[column * 3 + 2];
    return r;
}

float Matrix3::getDeterminant() const {
    return m[0] * (m[4] * m[8] - m[7] * m[5]) - m[3] * (m[1] * m[8] - m[7] * m[2]) +
           m[6] * (m[1] * m[5] - m[4] * m[2]);
}

void Matrix3::invert() {
    float determinant = getDeterminant();
    TESSARO_ASSERT(determinant != 0);
    float k = 1 / determinant;
    Matrix3 r;
    r.m[0] = (m[4] * m[8] - m[7] * m[5]) * k;
    r.m[1] = (m[7] * m[2] - m[1] * m[8]) * k;
    r.m[2] = (m[1] * m[5] - m[4] * m[2]) * k;
    r.m[3] = (m[6] * m[5] - m[3] * m[8]) * k;
    r.m[4] = (m[0] * m[8] - m[6] * m[2]) * k;
    r.m[5] = (m[3] * m[2] - m[0] * m[5]) * k;
    r.m[6] = (m[3] * m[7] - m[6] * m[4]) * k;
    r.m[7] = (m[6] * m[1] - m[0] * m[7]) * k;
    r.m[8] = (m[0] * m[4] - m[3] * m[1]) * k;
    *this = r;
}

}
