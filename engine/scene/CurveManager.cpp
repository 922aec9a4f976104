/*
 * Keeps curves in one map under their names, whether they come from single XML files or from
 * collections. Each entry has a group number, by which unloading finds the curves of a collection.
 * Collections are numbered from 1, so single curves, with group 0, stay.
 */
#include "engine/scene/CurveManager.h"

#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/scene/Curve.h"
#include "engine/scene/CurveCollection.h"

#include <algorithm>

namespace Tessaro {

namespace {

// There are two kinds of curve files, with different root elements.
SharedPtr<Curve> readCurve(const FileReadResult& file) {
    const char* root = file.bytes.find("<XnaContent") != std::string::npos ? "XnaContent" : "Curve";
    return Curve::loadFromXml(XMLDocument(file, root).getRootIterator());
}

}

CurveManager* CurveManager::getManager() {
    static CurveManager sManager;
    return &sManager;
}

SharedPtr<Curve> CurveManager::getCurve(const std::string& path) {
    auto found = mCurves.find(path);
    if (found == mCurves.end()) {
        // Missing files are remembered, too, so that they aren't looked for again.
        FileReadResult file = FileManager::getInstancePtr()->readFile(path);
        found = mCurves.emplace(path, Entry{file ? readCurve(file) : nullptr}).first;
    }
    return found->second.curve;
}

bool CurveManager::loadCurveCollection(const std::string& path, const std::set<std::string>& names) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    NamedCurves curves;
    // The curves go to a local list first, so that a broken file leaves mCurves as it was.
    if (!file || !readCurveCollection(file.bytes, names, curves))
        return false;
    mCollections.push_back({path, ++mLastGroup});
    // This also replaces a null that getCurve has remembered under the same name before the
    // collection was loaded.
    for (auto& [name, curve] : curves)
        mCurves.insert_or_assign(name, Entry{std::move(curve), mLastGroup});
    return true;
}

void CurveManager::unloadCurveCollection(const std::string& path) {
    auto found = std::find_if(mCollections.begin(), mCollections.end(),
                              [&](const Collection& collection) { return collection.path == path; });
    if (found == mCollections.end())
        return;
    // Curves that a later collection has replaced carry its number and stay. The map comes first,
    // because found is no longer valid after the erase below.
    std::erase_if(mCurves, [&](const auto& named) { return named.second.group == found->group; });
    mCollections.erase(found);
}

}
