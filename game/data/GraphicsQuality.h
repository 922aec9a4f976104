#pragma once

namespace Fluvo::GraphicsQuality {

// How finely water is drawn: 4 for a fast device, 2, 1, or 0 where even 1 was slow. The performance test
// finds it, and the file gfx.bin keeps it.
constexpr int kBest = 4;
int get();
void set(int quality);   // until the end of the program
void load();             // from the player's folder; without a sound file it is the best
void save();
bool isKnown();   // false: nothing has measured this device yet

// What a quality means for the water.
struct Water {
    float fieldShare;   // of the screen's pixels, each way
    int trail;          // frames that a particle's shape reaches back
};
const Water& water();

// Streaks and light, which the eye misses least.
bool isHighDetail();
void setHighDetail(bool high);

}
