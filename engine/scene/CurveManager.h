#pragma once

#include "engine/core/SharedPtr.h"

#include <set>
#include <string>
#include <unordered_map>
#include <vector>

namespace Tessaro {

class Curve;

// Owns every curve by its name: single ones, whose name is the path of their XML file, and collections,
// binary files with all the curves of a skeleton.
class CurveManager {
public:
    static CurveManager* getManager();

    SharedPtr<Curve> getCurve(const std::string& path);   // null when the file is missing or holds no curve

    // With `names`, only curves from folders of these names are kept. False when the file is missing or
    // broken; then none of its curves is there.
    bool loadCurveCollection(const std::string& path, const std::set<std::string>& names = {});
    void unloadCurveCollection(const std::string& path);

private:
    CurveManager() = default;

    struct Entry {
        SharedPtr<Curve> curve;
        int group = 0;   // the collection it came with, 0 for single curves
    };
    struct Collection {
        std::string path;
        int group;
    };
    std::unordered_map<std::string, Entry> mCurves;
    std::vector<Collection> mCollections;
    int mLastGroup = 0;
};

}
