/*
 * Shows the achievements one at a time, with name, texts and picture, and can report the one shown
 * as if it had just been earned. mShown is an index into the list from achievements(), which is
 * fetched anew for each use.
 */
#include "game/screens/developer/Screen_AchievementTest.h"

#include "engine/data/AchievementManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/ui/ScreenIds.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kNext = 0,
    kPrevious = 1,
    kBack = 2,
    kReport = 3,
    kName = 4,
    kIcon = 5,
    kTitle = 6,
    kDescription = 7
};

// Sorts a copy by id, so that an index keeps meaning the same achievement, whatever order the
// manager has.
std::vector<AchievementRecord> achievements() {
    std::vector<AchievementRecord> sorted = AchievementManager::getInstancePtr()->getAchievements();
    std::ranges::sort(sorted, {}, &AchievementRecord::id);
    return sorted;
}

}

Screen_AchievementTest::Screen_AchievementTest() : WidgetScreen(kScreenAchievementTest) {}

void Screen_AchievementTest::enter() {
    if (loadLayout("/Fluvo/Data/SN_AchievementTest.xml"))
        _show();
}

void Screen_AchievementTest::_show() {
    const auto all = achievements();
    if (all.empty())
        return;
    const AchievementRecord& shown = all[std::size_t(mShown)];
    mWidgets.neededWidget<Widget_Label>(kName).setText(shown.id);
    mWidgets.neededWidget<Widget_Label>(kTitle).setText(TextManager::getString(shown.id));
    mWidgets.neededWidget<Widget_Label>(kDescription)
        .setText(TextManager::getString(shown.earnedDescription));
    mWidgets.neededWidget(kIcon).setTexture(
        0, TextureManager::getManager()->getTexture(AchievementManager::getInstancePtr()->getImageFolder() +
                                                    shown.image));
}

// Reports the achievement as newly earned, then restores the player's progress.
void Screen_AchievementTest::_report() {
    const auto all = achievements();
    if (all.empty())
        return;
    // Belongs to the copied list, so percentComplete keeps the player's value while the calls
    // below change the manager's.
    const AchievementRecord& shown = all[std::size_t(mShown)];
    AchievementManager* manager = AchievementManager::getInstancePtr();
    // Goes down to 0 first, so that the next call is a rise even for an achievement already
    // earned. One at 40 goes through 0 and 100 back to 40.
    manager->setPercentComplete(shown.id, 0, false, 0);
    manager->setPercentComplete(shown.id, 0, true, 100);
    manager->setPercentComplete(shown.id, 0, false, shown.percentComplete);
}

void Screen_AchievementTest::buttonPressed(int id) {
    // At least 1, as a remainder by 0 is undefined.
    const int count = std::max(int(achievements().size()), 1);
    if (id == kBack)
        return back();
    if (id == kReport)
        return _report();
    // Going back adds count - 1 to avoid a negative index: of 5 achievements, 0 leads to 4.
    if (id == kNext || id == kPrevious)
        mShown = (mShown + (id == kNext ? 1 : count - 1)) % count;
    _show();
}

}
