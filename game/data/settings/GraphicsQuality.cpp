/*
 * Keeps the current quality as a pointer into a fixed table, so the number and its water values
 * change together. set() and setHighDetail() only change memory; save() and load() exchange both
 * values with two small files in the player's folder.
 */
#include "game/data/settings/GraphicsQuality.h"

#include "engine/files/FileHelper.h"
#include "host/Folders.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <string>

namespace Fluvo::GraphicsQuality {

namespace {

struct Level {
    int quality;
    Water water;
};
// The best level must stay first: it is the start value and the one that set() falls back to.
constexpr Level kLevels[] = {
    {kBest, {1 / 4.0f, 7}}, {2, {1 / 6.0f, 3}}, {1, {1 / 8.0f, 3}}, {0, {1 / 8.0f, 3}}};

const Level* sLevel = &kLevels[0];
bool sHighDetail = true;
bool sIsKnown = false;

constexpr const char *kQualityFile = "/gfx.bin", *kDetailFile = "/gfxdetail.bin";

// Each file holds a little-endian number of four bytes, which is never above 4.
std::optional<int> read(const char* file) {
    // The number fits into the first byte, so the other three must be zero. A file of another size
    // or with other bytes counts as damaged.
    const auto bytes = Tessaro::FileHelper::readFile(Host::folders().library + file);
    if (!bytes || bytes->size() != 4 || !bytes->ends_with(std::string(3, '\0')))
        return {};
    return (*bytes)[0];
}

void write(const char* file, int number) {
    // The three bytes that aren't listed become zero, as read() demands.
    const char bytes[4] = {char(number)};
    Tessaro::FileHelper::writeFile(Host::folders().library + file, {bytes, sizeof bytes});
}

}

int get() { return sLevel->quality; }
const Water& water() { return sLevel->water; }

// A number that isn't in the table, such as 3, selects the best level.
void set(int quality) {
    const Level* found = std::ranges::find(kLevels, quality, &Level::quality);
    sLevel = found == std::end(kLevels) ? &kLevels[0] : found;
}

void load() {
    // Each value has its own fallback. If only the detail is missing, the stored quality is still
    // used, but isKnown() returns false.
    const std::optional<int> quality = read(kQualityFile), detail = read(kDetailFile);
    sIsKnown = quality && detail;
    set(quality.value_or(kBest));
    sHighDetail = detail.value_or(1) != 0;
}

void save() {
    sIsKnown = true;
    write(kQualityFile, get());
    write(kDetailFile, sHighDetail);
}

bool isKnown() { return sIsKnown; }

bool isHighDetail() { return sHighDetail; }
void setHighDetail(bool high) { sHighDetail = high; }

}
