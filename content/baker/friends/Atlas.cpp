#include "content/baker/friends/Atlas.h"

#include <algorithm>
#include <sstream>

namespace Baker {

std::vector<File> Atlas::files(const std::string& path, double drawScale) const {
    constexpr int kWidth = 1024, kGap = 2;
    std::vector<const Picture*> byHeight;
    for (const Picture& picture : mPictures)
        byHeight.push_back(&picture);
    std::stable_sort(byHeight.begin(), byHeight.end(),
                     [](const Picture* a, const Picture* b) { return a->image.height > b->image.height; });

    std::vector<std::pair<int, int>> corners;   // in that order, row by row
    int x = kGap, y = kGap, rowHeight = 0;
    for (const Picture* picture : byHeight) {
        if (x + picture->image.width + kGap > kWidth) {
            x = kGap;
            y += rowHeight + kGap;
            rowHeight = 0;
        }
        corners.emplace_back(x, y);
        x += picture->image.width + kGap;
        rowHeight = std::max(rowHeight, picture->image.height);
    }
    int height = 64;
    while (height < y + rowHeight + kGap)
        height *= 2;

    Image page(kWidth, height);
    std::ostringstream list;
    list << "<ImageList imgSize=\"" << kWidth << ' ' << height << "\" file=\"/" << path
         << ".webp\" drawScale=\"" << drawScale << "\">\n";
    for (std::size_t i = 0; i < byHeight.size(); ++i) {
        const auto& [left, top] = corners[i];
        Image image = byHeight[i]->image;
        for (int row = 0; row < image.height; ++row)
            std::copy_n(image.at(0, row), std::size_t(image.width) * 4, page.at(left, top + row));
        list << "  <Image name=\"" << byHeight[i]->name << "\" rect=\"" << left << ' ' << top << ' '
             << image.width << ' ' << image.height << "\"/>\n";
    }
    list << "</ImageList>\n";
    return {{path + ".webp", encodeWebp(page)}, {path + ".imagelist", list.str()}};
}

}
