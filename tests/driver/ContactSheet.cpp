/*
 * Halves each picture on arrival and lays them all out in a grid, saved as one PNG. The collected
 * pictures are taken out before saving, so they are gone even if that fails.
 */
#include "tests/driver/ContactSheet.h"

#include <algorithm>
#include <utility>

void ContactSheet::add(const Host::Picture& picture) {
    Host::Picture& small = mPictures.emplace_back();
    // An odd last row or column is dropped: a width of 5 becomes 2.
    small = {picture.width / 2, picture.height / 2, {}};
    small.pixels.reserve(std::size_t(small.width) * std::size_t(small.height) * 4);
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x)
            for (int channel = 0; channel < 4; ++channel) {
                int sum = 0;
                // The corners 0 to 3 are the pixels (0,0), (1,0), (0,1) and (1,1) of a square.
                for (int corner = 0; corner < 4; ++corner)
                    sum += picture.at(2 * x + corner % 2, 2 * y + corner / 2)[channel];
                small.pixels.push_back(std::uint8_t(sum / 4));
            }
}

bool ContactSheet::save(const std::string& path) {
    constexpr int kColumns = 8, kGap = 6;
    const std::vector<Host::Picture> pictures = std::exchange(mPictures, {});
    if (pictures.empty())
        return false;
    const int columns = std::min(int(pictures.size()), kColumns);
    // Rounds up: 10 pictures make 8 columns and (10 + 7) / 8 = 2 rows.
    const int rows = (int(pictures.size()) + columns - 1) / columns;
    const int width = pictures[0].width + kGap, height = pictures[0].height + kGap;
    Host::Picture sheet{columns * width, rows * height, {}};
    // Opaque white shows in the gaps and unused cells.
    sheet.pixels.assign(std::size_t(sheet.width) * std::size_t(sheet.height) * 4, 255);
    for (std::size_t i = 0; i < pictures.size(); ++i)
        for (int y = 0; y < pictures[i].height; ++y) {
            const int left = int(i) % columns * width, top = int(i) / columns * height;
            std::copy_n(
                pictures[i].at(0, y), pictures[i].width * 4,
                &sheet.pixels[(std::size_t(top + y) * std::size_t(sheet.width) + std::size_t(left)) * 4]);
        }
    return sheet.savePng(path);
}
