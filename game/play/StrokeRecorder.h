#pragma once

#include "game/play/Stroke.h"

#include <map>

namespace Fluvo {

struct FingerReport;

// Records the strokes of an attempt. Developers save those of a good attempt as the hints of the level.
class StrokeRecorder {
public:
    void clear();
    void nextFrame() { ++mFrame; }
    void record(const FingerReport& report);

    const std::vector<Stroke>& getStrokes() const { return mStrokes; }   // without unfinished ones
    // Saves all strokes, also unfinished ones, to the library folder, with the file name of `hints`.
    bool save(const std::string& hints) const;

private:
    struct Finger {
        Stroke stroke;
        Stroke::Touch last;
        bool hasDug = false;
    };

    std::map<int, Finger> mFingers;   // fingers that are down
    std::vector<Stroke> mStrokes;
    int mFrame = 0;
};

}
