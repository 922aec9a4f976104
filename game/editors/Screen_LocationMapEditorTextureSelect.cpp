/*
 * Fills a scrolling list with one button for each picture that the location's texture list names,
 * and gives the chosen name to the form that opened it. It needs two other screens: the map
 * editor, for the path of the list, and the form, as the receiver of the choice. mChoices connects
 * the IDs of the buttons with the names.
 */
#include "game/editors/Screen_LocationMapEditorTextureSelect.h"

#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "game/editors/Screen_LocationMapEditor.h"
#include "game/editors/Screen_LocationMapEditorAddWidgetScreen.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

// Buttons of pictures count up from kFirstPicture, so it has to stay above the other IDs.
enum Widgets { kNone = 1, kScroller = 2, kList = 3, kFirstPicture = 4 };

constexpr float kMargin = 10;   // pixels

}

void Screen_LocationMapEditorTextureSelect::enter() {
    const Screen_LocationMapEditor* editor = Screen_LocationMapEditor::find();
    if (!loadLayout("/Fluvo/Data/SN_LocationMapEditorTextureSelect.xml") || !editor)
        return;
    const FileReadResult file = FileManager::getInstancePtr()->readFile(editor->getTextureListPath());
    const XMLDocument document(file, "Textures");
    // The names are separated by spaces, so a name can't contain one.
    _list(StringHelper::split(document.getRootIterator().getAttribute("value").asString(), ' '));
}

// Arranges the buttons in rows. Their pictures are scaled to fit the size of kNone, the button that chooses
// no picture.
void Screen_LocationMapEditorTextureSelect::_list(const std::vector<std::string>& names) {
    auto* scroller = mWidgets.getWidget<Widget_ScrollableGroup>(kScroller);
    const Widget* model = mWidgets.getWidget(kNone);
    if (!scroller || !model)
        return;
    const Vector2 step = model->getSize() + Vector2(kMargin, kMargin), area = scroller->getSize();
    // With buttons 100 wide, a step is 110, and an area 460 wide holds 450 / 110, so 4 in a row.
    // At least 1 is used, as the code below divides by it.
    const int perRow = std::max(int((area.x - kMargin) / step.x), 1);
    const float rows = std::ceil(float(names.size()) / float(perRow));
    // 9 names in rows of 4 need 3 rows, so 3 * 110 + 10 = 340 pixels. The list is never lower than
    // the visible area.
    const float height = std::max(rows * step.y + kMargin, area.y);
    auto* list = mWidgets.addWidget(
        std::make_unique<Widget_Label>(kList, scroller->getWorldPosition2D(), Vector2(area.x, height)));
    for (int i = 0; const std::string& name : names) {
        // Places count from the middle of the list, hence the half size taken off. With 4 in a
        // row, number 5 is in column 1 of row 1, and its middle is 170 pixels from the left and
        // the top.
        const Vector2 place = Vector2(float(i % perRow) + 0.5f, float(i / perRow) + 0.5f) * step +
                              Vector2(kMargin, kMargin) / 2 - list->getSize() / 2;
        const auto picture = TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
        // The smaller ratio keeps the shape: a picture of 200 x 50 in a room of 100 x 100 has the
        // ratios 0.5 and 2, and becomes 100 x 25.
        const Vector2 room = model->getSize() / picture->getSize();
        auto button = std::make_unique<Widget_PushButton>(
            kFirstPicture + i, place, picture->getSize() * std::min(room.x, room.y), picture, false);
        mWidgets.addWidget(std::move(button), 1, *list)->setLayer(12);
        // The number goes up only here, after its last use for this picture.
        mChoices[kFirstPicture + i++] = name;
    }
    scroller->setContentWidget(list);
    scroller->setScrollScale({0, 1});
    scroller->setScrollPosition({0, -1});
}

void Screen_LocationMapEditorTextureSelect::buttonPressed(int id) {
    auto* form = dynamic_cast<Screen_LocationMapEditorAddWidgetScreen*>(
        ScreenManager::getScreenWithName(kScreenLocationMapEditorAddWidgetScreen));
    const auto choice = mChoices.find(id);
    // Without the form, while closing, or for an unknown ID, nothing happens. Only kNone may go on
    // without a choice, and the line below then doesn't touch `choice`.
    if (!form || mClosing || (id != kNone && choice == mChoices.end()))
        return;
    form->setEntryTextAndCommit(id == kNone ? "" : choice->second);
    close();
}

}
