#pragma once

#include <string>
#include <vector>

namespace Baker {

struct CurvePoint {
    float time;
    float value;
    int easing;   // towards the next point
};

// All curves of a skeleton, in a binary file for the game's CurveManager.
class CurveFile {
public:
    void add(const std::string& name, const std::vector<CurvePoint>& points);
    std::string bytes() const;

private:
    std::string mCurves;
    unsigned mCount = 0;
};

}
