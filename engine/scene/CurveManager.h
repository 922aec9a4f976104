#pragma once

#include "engine/core/SharedPtr.h"

#include <set>
#include <string>
#include <unordered_map>
#include <vector>

namespace Tessaro {

class Curve;

// Stores all curves by name. The name of a single curve is the path of its XML file. Collections are binary
// files with all curves of a skeleton.
class CurveManager {
public:
    static CurveManager* getManager();

    SharedPtr<Curve> getCurve(const std::string& path);   // null if the file is missing or contains no curve

    // With `names`, only curves from folders with these names are kept. False if the file is missing or
    // broken; none of its curves are then loaded.
    bool loadCurveCollection(const std::string& path, const std::set<std::string>& names = {});
    void unloadCurveCollection(const std::string& path);

private:
    CurveManager() = default;

    struct Entry {
        SharedPtr<Curve> curve;
        int group = 0;   // the number of its collection; 0 for single curves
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
