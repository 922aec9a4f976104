/*
 * Packs pictures into pages, and writes each page as a WebP file and a list that says where on
 * which page a picture is. write() has _layOutPages() divide the pictures into groups, and
 * _layOut() finds the places within one page. Pages only point to the pictures in mPictures, which
 * therefore must not change meanwhile.
 */
#include "content/baker/friends/Atlas.h"

#include <algorithm>
#include <sstream>

namespace Baker {

// Places the pictures in rows, the tallest first. Sides are powers of two, because the game pads most
// textures to that anyway.
Atlas::Page Atlas::_layOut(std::vector<const Picture*> pictures, int width) {
    constexpr int kGap = 2;
    std::stable_sort(pictures.begin(), pictures.end(),
                     [](const Picture* a, const Picture* b) { return a->image.height > b->image.height; });
    // The page has to be wide enough for its widest picture with a gap on both sides, or starting
    // a new row wouldn't help. A picture 1100 wide turns 1024 into 2048.
    for (const Picture* picture : pictures)
        while (width < picture->image.width + 2 * kGap)
            width *= 2;
    Page page{width, 64, std::move(pictures), {}};
    int x = kGap, y = kGap, rowHeight = 0;
    for (const Picture* picture : page.pictures) {
        if (x + picture->image.width + kGap > width) {
            x = kGap;
            y += rowHeight + kGap;
            rowHeight = 0;
        }
        page.corners.emplace_back(x, y);
        x += picture->image.width + kGap;
        rowHeight = std::max(rowHeight, picture->image.height);
    }
    while (page.height < y + rowHeight + kGap)
        page.height *= 2;
    return page;
}

// Pictures that were added together share a page. The game loads a page when it needs one of its pictures,
// and small pages load quickly.
std::vector<Atlas::Page> Atlas::_layOutPages() const {
    constexpr int kSide = 1024;
    std::vector<std::vector<const Picture*>> groups(1);
    for (const Picture& picture : mPictures) {
        groups.back().push_back(&picture);
        // The whole group is laid out again with each new picture. One that makes the page too
        // high starts the next group. A picture on its own is accepted at any height, because no
        // division would help it.
        if (groups.back().size() > 1 && _layOut(groups.back(), kSide).height > kSide) {
            groups.back().pop_back();
            groups.push_back({&picture});
        }
    }
    std::vector<Page> pages;
    for (const auto& group : groups) {
        pages.push_back(_layOut(group, kSide));
        // Another width is taken only if its area is really smaller, so 1024 wins a tie.
        for (int width : {512, 2048})
            if (Page other = _layOut(group, width);
                other.width * other.height < pages.back().width * pages.back().height)
                pages.back() = std::move(other);
    }
    return pages;
}

void Atlas::write(std::vector<File>& files) const {
    if (mPictures.empty())
        return;
    std::ostringstream list;
    list << "<ImageList>\n";
    int number = 0;
    for (const Page& page : _layOutPages()) {
        const std::string file = mPath + (++number == 1 ? "" : "-" + std::to_string(number)) + ".webp";
        Image drawn(page.width, page.height);
        list << "  <Page imgSize=\"" << page.width << ' ' << page.height << "\" file=\"/" << file << "\">\n";
        // Corners are in the order of page.pictures, which _layOut() has sorted, not in the order
        // of add().
        for (std::size_t i = 0; i < page.pictures.size(); ++i) {
            const auto& [left, top] = page.corners[i];
            Image image = page.pictures[i]->image;
            for (int row = 0; row < image.height; ++row)
                std::copy_n(image.at(0, row), std::size_t(image.width) * 4, drawn.at(left, top + row));
            list << "    <Image name=\"" << page.pictures[i]->name << "\" rect=\"" << left << ' ' << top
                 << ' ' << image.width << ' ' << image.height << "\"/>\n";
        }
        list << "  </Page>\n";
        files.push_back({file, encodeWebp(drawn)});
    }
    list << "</ImageList>\n";
    files.push_back({listPath(), list.str()});
}

}
