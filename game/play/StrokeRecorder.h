#pragma once

#include "game/play/Stroke.h"

#include <map>

namespace Fluvo {

struct FingerReport;

// Writes down what the player digs in an attempt. The strokes of a good one become the hints of a level.
class StrokeRecorder {
public:
    void clear();
    void nextFrame() { ++mFrame; }
    void record(const FingerReport& report);

    const std::vector<Stroke>& getStrokes() const { return mStrokes; }   // those that have ended
    // With those that haven't, as that file in the player's library.
    bool save(const std::string& hints) const;

private:
    struct Finger {
        Stroke stroke;
        Stroke::Touch last;
        bool hasDug = false;
    };

    std::map<int, Finger> mFingers;   // that are down
    std::vector<Stroke> mStrokes;
    int mFrame = 0;
};

}
