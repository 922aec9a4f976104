/*
 * Collects the reports of each finger into a stroke, from Down until the first report that is
 * neither Down nor Moved. Strokes that never hit anything are dropped. Finished ones are kept in
 * the order in which they ended, and save() appends copies of those still in progress.
 */
#include "game/play/StrokeRecorder.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "game/data/Messages.h"
#include "game/world/WorldListener.h"
#include "host/Folders.h"

#include <filesystem>
#include <utility>

namespace Fluvo {

namespace {

constexpr float kLeastMove = 0.1f;

}

// Also forgets fingers that are down: their further reports count as unknown until the next Down.
void StrokeRecorder::clear() { *this = {}; }

void StrokeRecorder::record(const FingerReport& report) {
    Stroke::Touch touch = {mFrame, report.previous, report.position};
    if (report.kind == FingerReport::Down) {
        // The stroke starts with one touch, so back() below is valid.
        mFingers[report.finger] = {{{touch}}, touch, report.hit};
        return;
    }
    const auto known = mFingers.find(report.finger);
    if (known == mFingers.end()) {
        Tessaro::Logger::printf("PFD", Tessaro::Logger::Error,
                                "unknown stroke not TET_Down and NOT in map! [%d]\n", report.finger);
        return;
    }
    Finger& finger = known->second;
    finger.hasDug = finger.hasDug || report.hit;
    if (report.kind != FingerReport::Moved) {
        if (finger.hasDug)
            mStrokes.push_back(std::move(finger.stroke));
        mFingers.erase(known);
        return;
    }
    // Each touch begins where the last one ended, even if a report is missing.
    const bool wasMoving = finger.last.previous != finger.last.position;
    if (finger.stroke.touches.size() >= 2 && wasMoving)
        touch.previous = finger.last.position;
    // Measured from the last touch kept, so slow moves add up: with steps of 0.06 units, the first
    // is skipped and the second, at 0.12, is stored.
    if (distance(finger.stroke.touches.back().position, touch.position) > kLeastMove)
        finger.stroke.touches.push_back(touch);
    finger.last = touch;
}

bool StrokeRecorder::save(const std::string& hints) const {
    std::vector<Stroke> strokes = mStrokes;
    for (const auto& [id, finger] : mFingers)
        if (finger.hasDug)
            strokes.push_back(finger.stroke);
    if (strokes.empty())   // an empty file would hide the hint of the game
        return false;
    const std::filesystem::path folder = Host::folders().library + "/Fluvo/Levels";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // Only the file name of `hints` is used: "a/b/x_hints.xml" becomes "x_hints.xml" in the
    // library folder.
    const std::string file = folder / std::filesystem::path(hints).filename();
    if (!writeStrokes(file, strokes))
        return false;
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kStrokesSaved,
                                                           {{"path", file}});
    return true;
}

}
