#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"

#include <limits>
#include <string>
#include <vector>

namespace Tessaro {
class SpriteBatch;
}

namespace Fluvo {

// The path of one finger through the soil, in world units.
struct Stroke {
    struct Touch {
        int frame = 0;   // number of the frame in the attempt
        Tessaro::Vector2 previous;
        Tessaro::Vector2 position;
    };
    std::vector<Touch> touches;

    static constexpr float kTouchesPerSecond = 45;   // when the stroke is replayed
    float getSeconds() const { return float(touches.size()) / kTouchesPerSecond; }
    // Draws a row of dots along the part of the stroke that is replayed within `seconds`.
    void draw(Tessaro::SpriteBatch& batch, Tessaro::Color color,
              float seconds = std::numeric_limits<float>::max()) const;
};

// Strokes are saved in files that end with "_hints.xml". A missing or broken file gives an empty list.
std::vector<Stroke> readStrokes(const std::string& path);
// `path` is on the device, not in the game's content.
bool writeStrokes(const std::string& path, const std::vector<Stroke>& strokes);

}
