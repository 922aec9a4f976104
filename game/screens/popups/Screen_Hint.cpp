/*
 * Explains what is special about a level, on up to three pages. _collectPages() reads the level
 * file, and findThings() turns its contents into names; if a game is running, findInGround() adds
 * what its ground and fluids call for. The names are matched against kThings, whose order decides
 * which of them get a page, and texts written for this level then replace or extend the result.
 * _show() needs at least one page, which the last lines of findThings() ensure.
 */
#include "game/screens/popups/Screen_Hint.h"

#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/FluvoGame.h"
#include "game/ground/Ground.h"
#include "game/play/Screen_Game.h"
#include "game/ui/ScreenIds.h"
#include "game/world/LevelFriend.h"
#include "game/world/World.h"
#include "game/world/loading/LevelFile.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/loading/ObjectPlacement.h"
#include "game/world/winning/Outlook.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kTowelPlace = 200, kBack = 1, kWords = 3, kPrevious = 4, kNext = 5, kPicture = 7 };
constexpr std::size_t kMostPages = 3;

// The things that can be explained, the most important ones first. `definition` is how the file names
// of their definitions begin.
constexpr const char* kTouchedTap = "tap_touch";
constexpr const char* kSleepingDuck = "sleeping_duck";   // one that mustn't wake up
constexpr const char* kDucksDiffer = "ducks_differ";     // the ducks want different fluids
constexpr const char* kMossAndPink = "moss_and_pink";    // pink water removes the moss
constexpr const char* kMossAndOoze = "moss_and_ooze";    // ooze turns it to stone
constexpr const char* kMossAlone = "moss_alone";         // nothing removes it
constexpr const char* kCoals = "coals";                  // coals in the ground, and clean or pink water
constexpr const char* kPink = "pink";                    // pink and clean water, which mix
constexpr const char* kSoil = "soil";                    // for fingers that dig, but don't break stone
constexpr const char* kScarce = "scarce";                // fluid that can run out
// A definition matches each name that begins with it, and matched names are used up. So the longer
// beginnings have to stand first: if "star" came before "star_hot", it would take the hot ducks
// too.
constexpr struct {
    const char* definition;
    const char* words;
    const char* picture;
} kThings[] = {{kSleepingDuck, "HINT_SLEEPING_DUCK", "hint_duck_asleep.png"},
               {"star_travel", "HINT_TRAVELLER", "PFD2_DUCK_InGame_mystery_duck_filled.png"},
               {"star_mega", "HINT_BIG_DUCK", "PFD2_DUCK_InGame_mega_duck_filled.png"},
               {"star_hot", "HINT_HOT_DUCK", "duck_hot.png"},
               {"star_cold", "HINT_COLD_DUCK", "duck_cold.png"},
               {"tap_hot", "HINT_HOT_TAP", "hint_hot_tap.png"},
               {kDucksDiffer, "HINT_DUCKS_DIFFER", "hint_ducks_differ.png"},
               {kMossAndPink, "HINT_MOSS", "moss_cushion.png"},
               {kMossAndOoze, "HINT_MOSS_OOZE", "moss_cushion.png"},
               {kMossAlone, "HINT_MOSS_ALONE", "moss_cushion.png"},
               {"bomb", "HINT_BOMB", "bomb.png"},
               {"tap_ooze", "HINT_OOZE", "hint_ooze.png"},
               {kTouchedTap, "HINT_TAP", "spout.png"},
               {"switch", "HINT_SWITCH", "switch_off.png"},
               {"button", "HINT_BUTTON", "switch_on.png"},
               {"board", "HINT_BOARD", "hint_board.png"},
               {"plug.hs", "HINT_BOARD", "hint_board.png"},
               {"balloon", "HINT_BALLOON", "balloon.png"},
               {"fan", "HINT_FAN", "fan.png"},
               {"vent", "HINT_VENT", "vent.png"},
               {kCoals, "HINT_COALS", "PFD2_coal_0.png"},
               {"sponge", "HINT_SPONGE", "sponge.png"},
               {"icicle", "HINT_ICICLE", "icicle.png"},
               {"hot_stone", "HINT_HOT_STONE", "hot_stone.png"},
               {"toadstool", "HINT_TOADSTOOL", "toadstool.png"},
               {"star_note", "HINT_NOTE_DUCK", "hint_note.png"},
               {"star_poison", "HINT_POISON_DUCK", "duck_moss.png"},
               {"star_steam", "HINT_STEAM_DUCK", "duck_scarf.png"},
               {"star_baby", "HINT_BABY_DUCK", "PFD2_DUCK_InGame_duckling_filled.png"},
               {kPink, "HINT_PINK", "hint_pink.png"},
               {"star", "HINT_DUCK", "duck_plain.png"},
               {kSoil, "HINT_SOIL", "PFD2_UI_hand.webp"},
               {kScarce, "HINT_FLUID", "drain.png"}};

// Lists what is in the level, by the names in kThings, without what a challenge forbids to use.
std::vector<std::string> findThings(const LevelFile& level, const LevelStart& start) {
    std::vector<std::string> found;
    const LevelRules& rules = level.rules;
    // A single 0 among the counts is enough to have each duck of the level listed as a sleeping
    // one.
    const bool mustDucksSleep = std::ranges::count(rules.duckCounts, 0) > 0;
    bool isEndless = false;
    for (const LevelFile::Thing& thing : level.things) {
        if (!ObjectPlacement::isPlaced(thing, start, rules) ||
            std::ranges::count(rules.untouchedSwitches, thing.name) > 0 ||
            std::ranges::count(rules.untouchedSpouts, thing.name) > 0)
            continue;
        const std::string file = ObjectPlacement::getDefinition(thing, start, rules);
        // Keeps what follows the last slash, so "things/star_hot.xml" becomes "star_hot.xml".
        // Without a slash, npos + 1 wraps to 0 and the whole name stays.
        const std::string name = file.substr(file.rfind('/') + 1);
        found.push_back(mustDucksSleep && name.starts_with("star") ? kSleepingDuck : name);
        // One tap without a particle limit makes the supply endless for the whole level.
        isEndless = isEndless || (name.starts_with("tap") && !thing.properties.keyExists("NumberParticles"));
        // Such a tap is listed twice, by its definition and as kTouchedTap, so it can match two
        // entries. Lower case makes the spelling in the file irrelevant.
        if (StringHelper::toLowerCase(thing.properties.getString("SpoutType")) == "touchspout")
            found.push_back(kTouchedTap);
    }
    // The dot in "star." restricts it to the plain duck; "star_hot" doesn't match.
    constexpr const char* kPlainDucks[] = {"star.", "star_poison", "star_steam"};   // want different fluids
    const auto isA = [](const char* duck) {
        return [duck](const std::string& name) { return name.starts_with(duck); };
    };
    const auto isThere = [&](const char* duck) { return std::ranges::any_of(found, isA(duck)); };
    // Counts kinds, not ducks: three plain ducks give 1 and change nothing, while one plain and
    // one steam duck give 2. Then the names of these kinds make way for one common explanation.
    if (std::ranges::count_if(kPlainDucks, isThere) > 1) {
        for (const char* duck : kPlainDucks)
            std::erase_if(found, isA(duck));
        found.push_back(kDucksDiffer);
    }
    if (isThere("star_cold") && !isThere("tap_cold"))   // explain how cold water is made, not hot water
        for (const char* hot : {"star_hot", "tap_hot"})
            std::erase_if(found, isA(hot));
    if (rules.tool == FingerTool::None)
        found.push_back(kSoil);
    // With no tool, kSoil is already in the list, so kScarce is added only if no tap is endless.
    // With a tool it is added in any case. Both have an entry in kThings, so at least one page
    // comes out.
    if (rules.tool != FingerTool::None || !isEndless)   // so there is always at least one tip
        found.push_back(kScarce);
    return found;
}

// Whether there is moss in the way. The moss on Grumbo's food isn't.
bool hasMoss(World& world) {
    constexpr float kDish = 5;   // world units
    const Soil& soil = world.ground().soil;
    const Grid& grid = soil.grid();
    const LevelFriend* resident = world.getFriend();
    // The first moss cell that counts ends the search. Cells up to and including 5 units from the
    // food are passed over; without a resident, each moss cell counts.
    for (int i = 0; i < grid.count(); ++i)
        if (const GridCell cell = grid.cellOf(i);
            soil.at(cell) == kAlgae &&
            (!resident || distance(grid.getCellCenter(cell), resident->getFoodPlace()) > kDish))
            return true;
    return false;
}

// Adds what is in the ground, by the names in kThings.
void findInGround(World& world, std::vector<std::string>& found) {
    const bool hasPink = world.outlook().hasFluid(kPoison);
    const bool hasWater = world.outlook().hasFluid(kWater);
    // Relies on the names from findThings(), so this function has to run after it.
    const bool hasHotStone =
        std::ranges::any_of(found, [](const std::string& name) { return name.starts_with("hot_stone"); });
    if (hasPink && hasWater)
        found.push_back(kPink);
    if ((hasWater || hasPink) && std::ranges::count(world.ground().soil.cells(), kCoal) > 0)
        found.push_back(kCoals);
    // At most one moss tip is added. Pink water takes precedence over hot stones if the level has
    // both.
    if (hasMoss(world))
        found.push_back(hasPink ? kMossAndPink : hasHotStone ? kMossAndOoze : kMossAlone);
}

}

Screen_Hint::Screen_Hint() : ResizablePopupScreen(kScreenHint) {}

void Screen_Hint::loadPropertyList(const PropertyList& properties) {
    mLevel = LevelDescription::of(LevelChoice::of(properties));
}

void Screen_Hint::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_hint"}});
    if (!loadLayout("/Fluvo/Data/SN_Hint.xml"))
        return;
    // The pages have to exist before _show() picks one.
    _collectPages();
    _show(0);
    openTowel(false, kTowelPlace);
}

void Screen_Hint::_collectPages() {
    LevelStart start = LevelStart::of(mLevel);
    start.hasPresentation = false;   // the ducks are those that the player has to fill
    // Without a file of its own for the things, the level uses the one named like its soil:
    // "pond.png" leads to "pond.xml".
    const LevelFile level = LevelFile::read(
        start.things.empty() ? StringHelper::changeExtension(start.soil, ".xml") : start.things, start);
    std::vector<std::string> found = findThings(level, start);
    // Fluids and ground are taken from the running world, so without one these tips are left out.
    if (const Screen_Game* game = Screen_Game::find(); game && game->getStage().world)
        findInGround(*game->getStage().world, found);
    for (const auto& thing : kThings) {
        // Each thing is explained only once: what is true for most ducks may be wrong for a special one.
        const auto isMeant = [&](const std::string& name) { return name.starts_with(thing.definition); };
        // erase_if() returns how many names it removed, so several things of a kind make one page.
        // From "star_hot.xml", "star.xml" and "star.xml", the hot duck gets the first page and the
        // two plain ones share the second.
        if (std::erase_if(found, isMeant) > 0 && mPages.size() < kMostPages)
            mPages.push_back({thing.words, thing.picture});
    }
    // Looks for up to three texts of the level's own: for the id "12" these are HINT_12_1 to
    // HINT_12_3, or HINT_12_MYSTERY_1 and so on for a mystery. A gap in the numbers doesn't end
    // the search.
    for (std::size_t i = 0; i < kMostPages; i++) {
        const std::string own =
            "HINT_" + mLevel.id + (mLevel.isMystery() ? "_MYSTERY_" : "_") + std::to_string(i + 1);
        if (!TextManager::hasString(own))
            continue;
        // An own text replaces the words of its page and keeps the picture. Beyond the last page
        // it adds one with the previous picture: with one page and the texts 1 and 2, both pages
        // show the first picture. As a page is added only if i has reached the size, there are
        // never more than three.
        if (i < mPages.size())
            mPages[i].words = own;
        else
            mPages.push_back({own, mPages.back().picture});
    }
}

void Screen_Hint::_show(int page) {
    // Keeps the page within the list, so going past either end stays on the last valid page. An
    // empty list would put the upper bound at -1, below the lower one, which std::clamp doesn't
    // allow.
    mPage = std::clamp(page, 0, int(mPages.size()) - 1);
    mWidgets.neededWidget<Widget_Label>(kWords).setText(TextManager::getString(mPages[mPage].words));
    mWidgets.neededWidget(kPicture).setTexture(
        0, TextureManager::getManager()->getTexture("/Fluvo/Textures/" + mPages[mPage].picture));
    // Of three pages, the first shows just the next button, the second both and the third just the
    // previous one.
    mWidgets.neededWidget(kPrevious).setVisible(mPage > 0);
    mWidgets.neededWidget(kNext).setVisible(mPage + 1 < int(mPages.size()));
}

void Screen_Hint::buttonPressed(int id) {
    if (id == kPrevious || id == kNext)
        return _show(mPage + (id == kNext ? 1 : -1));
    // Once mClosing is set, further presses of the back button are dropped, so that leaving isn't
    // logged again.
    if (id != kBack || mClosing)
        return;
    FluvoGame::getInstancePtr()->logEvent("navigation_action", {{"button_pressed", "back_button"},
                                                                {"from_location", "screen_hint"},
                                                                {"to_location", "screen_game"}});
    closeTowel();
}

}
