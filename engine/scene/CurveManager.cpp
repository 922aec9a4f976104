#include "engine/scene/CurveManager.h"

#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/scene/Curve.h"

#include <algorithm>

namespace Tessaro {

namespace {

// The root says which of the two kinds of file it is.
SharedPtr<Curve> readCurve(const FileReadResult& file) {
    const char* root = file.bytes.find("<XnaContent") != std::string::npos ? "XnaContent" : "Curve";
    return Curve::loadFromXml(XMLDocument(file.data(), file.size(), root).getRootIterator());
}

}

CurveManager* CurveManager::getManager() {
    static CurveManager sManager;
    return &sManager;
}

SharedPtr<Curve> CurveManager::getCurve(const std::string& path) {
    auto found = mCurves.find(path);
    if (found == mCurves.end()) {
        // What is missing is remembered too, or it would be looked for again and again.
        FileReadResult file = FileManager::getInstancePtr()->readFile(path);
        found = mCurves.emplace(path, Entry{file ? readCurve(file) : nullptr}).first;
    }
    return found->second.curve;
}

}
