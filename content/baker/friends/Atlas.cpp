#include "content/baker/friends/Atlas.h"

#include <algorithm>
#include <sstream>

namespace Baker {

// Row by row. Sides are powers of two, because the game would pad them to that anyway.
Atlas::Layout Atlas::_layOut(const std::vector<const Picture*>& pictures, int width) {
    constexpr int kGap = 2;
    Layout layout{width, 64, {}};
    int x = kGap, y = kGap, rowHeight = 0;
    for (const Picture* picture : pictures) {
        if (x + picture->image.width + kGap > width) {
            x = kGap;
            y += rowHeight + kGap;
            rowHeight = 0;
        }
        layout.corners.emplace_back(x, y);
        x += picture->image.width + kGap;
        rowHeight = std::max(rowHeight, picture->image.height);
    }
    while (layout.height < y + rowHeight + kGap)
        layout.height *= 2;
    return layout;
}

void Atlas::write(std::vector<File>& files) const {
    if (mPictures.empty())
        return;
    std::vector<const Picture*> byHeight;
    for (const Picture& picture : mPictures)
        byHeight.push_back(&picture);
    std::stable_sort(byHeight.begin(), byHeight.end(),
                     [](const Picture* a, const Picture* b) { return a->image.height > b->image.height; });
    Layout layout = _layOut(byHeight, 1024);
    for (int width : {512, 2048})
        if (Layout other = _layOut(byHeight, width);
            other.width * other.height < layout.width * layout.height)
            layout = std::move(other);

    Image page(layout.width, layout.height);
    std::ostringstream list;
    list << "<ImageList imgSize=\"" << page.width << ' ' << page.height << "\" file=\"/" << mPath
         << ".webp\">\n";
    for (std::size_t i = 0; i < byHeight.size(); ++i) {
        const auto& [left, top] = layout.corners[i];
        Image image = byHeight[i]->image;
        for (int row = 0; row < image.height; ++row)
            std::copy_n(image.at(0, row), std::size_t(image.width) * 4, page.at(left, top + row));
        list << "  <Image name=\"" << byHeight[i]->name << "\" rect=\"" << left << ' ' << top << ' '
             << image.width << ' ' << image.height << "\"/>\n";
    }
    list << "</ImageList>\n";
    files.push_back({mPath + ".webp", encodeWebp(page)});
    files.push_back({listPath(), list.str()});
}

}
