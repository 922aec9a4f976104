/*
 * Requests a list of files by message and turns the reply into rows of buttons. enter() sends the
 * request once the layout has loaded, and messageRx() fills mLocations and the rows in step. A
 * button's ID minus RowList::kFirstRow is therefore an index into mLocations, which is how
 * buttonPressed() finds the location. Both ways out go through mClosing, so only the first of
 * several taps changes the screen.
 */
#include "game/editors/Screen_LocationMapSelect.h"

#include "game/data/Messages.h"
#include "game/editors/RowList.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBack = 100, kWaiting = 210 };

}

void Screen_LocationMapSelect::enter() {
    if (loadLayout("/Fluvo/Data/SN_LocationMapSelect.xml"))
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kListFiles,
                                                      {{"FolderSize", 3},
                                                       {"Folder0", "Content"},
                                                       {"Folder1", "Fluvo"},
                                                       {"Folder2", "Locations"},
                                                       {"extension", "xml"},
                                                       {"refresh", true}});
}

bool Screen_LocationMapSelect::messageRx(Message& message) {
    if (message.id != Messages::kFilesListed)
        return false;
    // A repeated reply replaces the old list instead of adding to it.
    mLocations.clear();
    std::vector<RowList::Row> rows;
    for (int i = 0; i < message.properties.getInt("count"); ++i) {
        const std::string file = message.properties.getString(std::to_string(i));
        if (RowList::isFolder(file) || file.ends_with("_textures_list.xml"))
            continue;
        // Rows count what is kept here, not `i`: if file 0 is a folder, file 1 becomes row 0.
        mLocations.push_back(RowList::nameOf(file));
        rows.push_back({mLocations.back(), "/Fluvo/Textures/editor_file.webp"});
    }
    RowList::show(mWidgets, rows);
    if (Widget* waiting = mWidgets.getWidget(kWaiting))
        waiting->setVisible(false);
    return true;
}

void Screen_LocationMapSelect::back() {
    if (!std::exchange(mClosing, true))
        ScreenSettings::goMainMenu();
}

void Screen_LocationMapSelect::buttonPressed(int id) {
    // An ID below kFirstRow wraps to a huge number here, so `row` counts only after the range
    // checks below. mClosing is set last in that condition, so a tap on no row doesn't block later
    // ones.
    const std::size_t row = std::size_t(id - RowList::kFirstRow);
    if (id == kBack)
        back();
    else if (id >= RowList::kFirstRow && row < mLocations.size() && !std::exchange(mClosing, true))
        ScreenSettings::goLocationMapEditor(mLocations[row]);
}

}
