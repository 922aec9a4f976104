#pragma once

namespace Fluvo::GraphicsQuality {

// How finely water is drawn: 4 on fast devices, then 2, 1, and 0 if even 1 was slow. The performance test
// measures it, and the file gfx.bin stores it.
constexpr int kBest = 4;
int get();
void set(int quality);   // not saved
void load();             // from the player's folder; kBest if the file is missing or damaged
void save();
bool isKnown();   // false: this device hasn't been measured yet

// How water is drawn at a quality.
struct Water {
    float fieldShare;   // the water's resolution as a fraction of the screen's
    int trail;          // number of frames over which a drop's shape is stretched
};
const Water& water();

// Streaks and light. They are switched off first, since players notice that least.
bool isHighDetail();
void setHighDetail(bool high);

}
