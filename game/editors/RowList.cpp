/*
 * Shows rows as buttons on one tall label, which a scrollable group moves behind the screen.
 * show() builds everything anew each time, and row i gets the widget ID kFirstRow + i, from which
 * a click can be traced back to its row. The two helpers work on names alone and don't look at the
 * disk.
 */
#include "game/editors/RowList.h"

#include "engine/core/StringHelper.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"

#include <algorithm>

namespace Fluvo::RowList {

using namespace Tessaro;

namespace {

constexpr int kList = 220;
constexpr float kRowHeight = 92, kTopBar = 120;   // pixels
constexpr Vector2 kSize = {620, 80};

}

std::string nameOf(const std::string& file) {
    // Without a slash, rfind() returns npos, and adding 1 wraps to 0, so the whole name is kept.
    return StringHelper::changeExtension(file.substr(file.rfind('/') + 1), "");
}

bool isFolder(const std::string& name) {
    // A name without a point, or with its only point in front, counts as a folder; "star.hs"
    // doesn't.
    const std::size_t point = name.rfind('.');
    return point == std::string::npos || point == 0;
}

void show(WidgetManager& widgets, const std::vector<Row>& rows, int chosen) {
    if (Widget* old = widgets.getWidget(kScroller))
        widgets.removeWidget(old);
    const Vector2 screen = widgets.getScreenSize();
    const float height = std::max(kTopBar * 2 + kRowHeight * float(rows.size()), screen.y);
    auto* list =
        widgets.addWidget(std::make_unique<Widget_Label>(kList, screen / 2, Vector2(screen.x, height)));
    list->setLayer(2);
    for (int i = 0; const Row& row : rows) {
        // Measured from the middle of the list: with 10 rows and a height of 1160, the first is at
        // 120 + 46 - 580 = -414.
        const Vector2 place(0, kTopBar + kRowHeight * (float(i) + 0.5f) - height / 2);
        auto button = std::make_unique<Widget_PushButton>(
            kFirstRow + i++, place, kSize, TextureManager::getManager()->getTexture(row.texture), false);
        button->normal.text = Inks::kCream;
        button->setFontName("normal");
        button->setTextScale(0.7f);
        button->setText(row.words);
        widgets.addWidget(std::move(button), 1, *list)->setLayer(3);
    }
    auto* scroller =
        widgets.addWidget(std::make_unique<Widget_ScrollableGroup>(kScroller, screen / 2, screen));
    scroller->setContentWidget(list);
    scroller->setScrollScale({0, 1});
    // Puts the chosen row in the middle of the screen, as far as the ends allow, and maps 0 to
    // `most` pixels onto -1 to 1. Row 5 of 10 on a screen 800 high: 226 of 360 pixels, about 0.26.
    // If everything fits, `most` is 0 and must not divide.
    const float above = kTopBar + kRowHeight * (float(chosen) + 0.5f) - screen.y / 2,
                most = height - screen.y;
    scroller->setScrollPosition({0, most > 0 ? std::clamp(2 * above / most - 1, -1.0f, 1.0f) : -1});
}

}
