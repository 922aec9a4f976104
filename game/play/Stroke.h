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

// The way of one finger through the soil, in world units.
struct Stroke {
    struct Touch {
        int frame = 0;   // of the attempt
        Tessaro::Vector2 previous;
        Tessaro::Vector2 position;
    };
    std::vector<Touch> touches;

    static constexpr float kTouchesPerSecond = 45;   // when it is shown
    float getSeconds() const { return float(touches.size()) / kTouchesPerSecond; }
    // A row of dots, as far as it has come after that time.
    void draw(Tessaro::SpriteBatch& batch, Tessaro::Color color,
              float seconds = std::numeric_limits<float>::max()) const;
};

// Strokes as files, "_hints.xml" beside their level. A missing or broken file has none.
std::vector<Stroke> readStrokes(const std::string& path);
bool writeStrokes(const std::string& file, const std::vector<Stroke>& strokes);   // a file of the device

}
