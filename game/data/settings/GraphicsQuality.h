#pragma once

namespace Fluvo::GraphicsQuality {

// The quality of water: 4 (the best), 2, 1 or 0. The performance test finds the one for this device.
constexpr int kBest = 4;
int get();
void set(int quality);   // not saved
// The quality and the detail are stored in the player's folder. If a file is missing or damaged, load() sets
// the best value.
void load();
void save();
bool isKnown();   // false: this device hasn't been measured yet

// How water is drawn at a quality.
struct Water {
    float fieldShare;   // the water's resolution as a fraction of the screen's
    int trail;          // number of frames over which a drop's shape is stretched
};
const Water& water();

// Whether water has streaks and light. On slow devices, these are switched off first, since players hardly
// notice that.
bool isHighDetail();
void setHighDetail(bool high);

}
