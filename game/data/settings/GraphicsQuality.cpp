#include "game/data/settings/GraphicsQuality.h"

#include "engine/files/FileHelper.h"
#include "host/Folders.h"

#include <algorithm>
#include <iterator>
#include <string>

namespace Fluvo::GraphicsQuality {

namespace {

struct Level {
    int quality;
    Water water;
};
constexpr Level kLevels[] = {
    {kBest, {1 / 4.0f, 7}}, {2, {1 / 6.0f, 3}}, {1, {1 / 8.0f, 3}}, {0, {1 / 8.0f, 3}}};

const Level* sLevel = &kLevels[0];
bool sHighDetail = true;
bool sIsKnown = false;

std::string path() { return Host::folders().library + "/gfx.bin"; }

}

int get() { return sLevel->quality; }
const Water& water() { return sLevel->water; }

void set(int quality) {
    const Level* found = std::ranges::find(kLevels, quality, &Level::quality);
    sLevel = found == std::end(kLevels) ? &kLevels[0] : found;
}

// The file holds the quality as a little-endian number of four bytes.
void load() {
    const auto bytes = Tessaro::FileHelper::readFile(path());
    sIsKnown = bytes && bytes->size() == 4 && bytes->ends_with(std::string(3, '\0'));
    set(sIsKnown ? (*bytes)[0] : kBest);
}

void save() {
    sIsKnown = true;
    const char bytes[4] = {char(get())};
    Tessaro::FileHelper::writeFile(path(), {bytes, sizeof bytes});
}

bool isKnown() { return sIsKnown; }

bool isHighDetail() { return sHighDetail; }
void setHighDetail(bool high) { sHighDetail = high; }

}
