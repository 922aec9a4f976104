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

void StrokeRecorder::clear() { *this = {}; }

void StrokeRecorder::record(const FingerReport& report) {
    Stroke::Touch touch = {mFrame, report.previous, report.position};
    const auto known = mFingers.find(report.finger);
    if (known == mFingers.end()) {
        if (report.kind == FingerReport::Down)
            mFingers[report.finger] = {{{touch}}, touch};
        else
            Tessaro::Logger::printf("PFD", Tessaro::Logger::Error,
                                    "unknown stroke not TET_Down and NOT in map! [%d]\n", report.finger);
        return;
    }
    Finger& finger = known->second;
    if (report.kind != FingerReport::Moved && std::exchange(finger.hasDug, false))
        mStrokes.push_back(std::exchange(finger.stroke, {}));
    finger.hasDug = finger.hasDug || report.hit;

    // One touch begins where the one before ended, also where a report got lost.
    const bool wasMoving = finger.last.previous != finger.last.position;
    if (report.kind == FingerReport::Moved && finger.stroke.touches.size() >= 2 && wasMoving)
        touch.previous = finger.last.position;
    if (report.kind != FingerReport::Moved || distance(touch.previous, touch.position) > kLeastMove)
        finger.stroke.touches.push_back(touch);
    finger.last = touch;
}

bool StrokeRecorder::save(const std::string& hints) const {
    const std::filesystem::path folder = Host::folders().library + "/Fluvo/Levels";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    const std::string file = folder / std::filesystem::path(hints).filename();
    if (!writeStrokes(file, mStrokes))
        return false;
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kStrokesSaved,
                                                           {{"path", file}});
    return true;
}

}
