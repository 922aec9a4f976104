/*
 * Plays the game at random, with choices drawn from a generator that starts with the player's
 * seed. A walk picks one habit after another by weight; a habit writes lines of a script, and each
 * is printed, played at once and followed by a drawing and a check of the player's belongings. So
 * the last line printed is the one that failed. Two simpler functions at the end tap, or press the
 * back key, until the screens change or the menu is reached, and throw a Failure when their
 * patience runs out.
 */
#include "tests/driver/Monkey.h"

#include "engine/core/Random.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/flow/StartSteps.h"
#include "game/play/Screen_Game.h"
#include "game/ui/DeveloperTools.h"
#include "game/ui/ScreenIds.h"
#include "tests/driver/Plan.h"
#include "tests/driver/Player.h"
#include "tests/driver/Script.h"

#include <cstdarg>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <map>
#include <sstream>

using namespace Tessaro;
using namespace Fluvo;

namespace {

// The attribute lets the compiler check the values against the format. It needs a declaration of
// its own, because GCC doesn't accept it at this place in a definition.
std::string text(const char* format, ...) __attribute__((format(printf, 1, 2)));
std::string text(const char* format, ...) {
    // vsnprintf() cuts off what exceeds 255 characters, so long lines are joined from several
    // strings instead.
    char line[256];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(line, sizeof line, format, arguments);
    va_end(arguments);
    return line;
}

// Strokes along the middle of the screen, from 0.55 to 0.4 of its height, across a wheel that lies
// there.
void turnWheel(Player& player) {
    std::istringstream stroke("stroke 0.3  0.5 0.55  0.5 0.4");
    playScript(player, stroke, "the monkey");
}

// A menu that is still in transition doesn't count.
bool isHome() {
    const GameScreen* top = ScreenManager::peekTop();
    return top && top->getScreenId() == kScreenMainMenu && !ScreenManager::isTransitionActive();
}

// Puts a space before each id, such as " 500 513", so that callers can append the result directly
// to "#" or to a message.
std::string listScreens() {
    std::string screens;
    for (int i = 0; i < ScreenManager::getStackSize(); ++i)
        screens += text(" %d", ScreenManager::getScreenAt(i)->getScreenId());
    return screens;
}

// Checks that the player loses no ducks, unless they reset their progress, and that energy, hints and
// power-ups don't fall below 0.
class Belongings : MessageReceiver {
public:
    Belongings() : MessageReceiver(kGameMessages) {}

    // Compares the ducks with those of the previous check and then remembers the new ones. During
    // the start or while a screen loads, it returns early and keeps the old ones for the next
    // check.
    void check() {
        if (!StartSteps::areDone() || ScreenManager::isLoading())
            return;
        const auto need = [](bool isTrue, const std::string& what) {
            if (!isTrue)
                throw Failure(what);
        };
        need(GameSettings::energySystem().getEnergy() >= 0, "energy is below 0");
        need(GameSettings::hints().getCount() >= 0, "hints are below 0");
        for (int i = 0; i < kPowerupTypeCount; ++i)
            need(GameSettings::powerups().getCount(i) >= 0, "power-ups are below 0");
        std::map<std::string, int> ducks;
        for (DataTableRow* row : DataTableManager::getInstance()->getCompletedLevelProgressRows()) {
            const std::string level = row->getKey().asString();
            ducks[level] = GameSettings::getLevelDucksCollected(level);
        }
        // If a level had 3 ducks, 3 or more pass, while 2 or a missing level fail. After a reset,
        // or with the developer tools, counts may fall, so the comparison is left out; the new
        // counts are remembered all the same.
        if (!mHasBegunAnew && !DeveloperTools::areAllowed())
            for (const auto& [level, count] : mDucks)
                need(ducks.contains(level) && ducks[level] >= count, "what was won in " + level + " is lost");
        mDucks = std::move(ducks);
        // A reset excuses just the first check that gets this far.
        mHasBegunAnew = false;
    }

private:
    // The message arrives while a line is played, but the check comes after the line. So the flag
    // stays set, whatever other messages follow, until check() clears it.
    bool messageRx(Message& message) override {
        mHasBegunAnew = mHasBegunAnew || message.id == Messages::kForgetDevices;
        return false;
    }

    std::map<std::string, int> mDucks;   // of the levels that were won
    bool mHasBegunAnew = false;
};

// Holds what one run must remember. The habits share one generator, so an additional draw in one
// of them changes everything that a seed does afterwards.
class Walk {
public:
    Walk(Player& player, const std::string& plans)
        : mPlayer(player), mPlans(plans), mChance(player.getSeed()) {}

    void play(double seconds);

private:
    struct Habit {
        int weight;
        void (Walk::*act)();
    };
    static const Habit kHabits[];

    void _do(const std::string& line);
    // The list needs at least one entry. The result refers into the list, so when a temporary list
    // is passed, the result must be used within the same expression.
    template <class Item> const Item& _any(const std::vector<Item>& items) {
        return items[std::size_t(mChance.below(int(items.size())))];
    }
    std::string _anywhere() {
        // Drawn in a statement of its own, because C++ doesn't fix the order in which arguments
        // are evaluated. Otherwise x and y could change places with another compiler, and the seed
        // would give another run.
        const float x = mChance.uniform();
        return text("%.3f %.3f", x, mChance.uniform());
    }
    std::string _somewhere();
    void _rest();

    void _tap() { _do("tap " + _somewhere()); }
    void _tapAnywhere() { _do("tap " + _anywhere()); }
    void _tapTogether();
    void _tapAtEdge();
    void _tapOften();
    void _stroke();
    void _press();
    void _useTwoFingers();
    // Finger 1 stays down while other habits run, so their taps and strokes happen with a second
    // finger on the screen.
    void _leaveFinger() { _do("down 1 " + _somewhere()); }
    void _liftFinger() { _do("up 1 " + _somewhere()); }
    void _goBack();
    void _lookAway();
    void _hide();
    void _close();
    void _waitLong();
    void _chooseLevel();
    void _openMap() {
        _do("home");
        // below(3) gives 0 to 2, hence location1 to location3.
        _do(text("go 537 Location=location%d", 1 + mChance.below(3)));
    }
    void _goHome() { _do("home"); }
    void _visit();
    void _goOn() { _do("onward"); }
    // 60 is listed twice, so two of five draws choose it.
    void _changePace() { _do("rate " + _any<std::string>({"15", "30", "60", "60", "144"})); }
    void _speak() { _do("language " + _any<std::string>({"en", "de", "fr", "ja", "ko", "ru", "zh-Hans"})); }
    void _forget() { _do("forget"); }
    void _followLink();
    void _callDeveloper() { _do("developer"); }
    void _followPlan();
    // Opens the question that progress from another device of the player may cause at any time.
    void _beAsked() {
        if (!mPlayer.seesAd())
            _do("screen 513 DialogueType=1 Header=? Body=?");
    }

    Player& mPlayer;
    const std::string mPlans;
    Random mChance;
    Belongings mBelongings;
    std::deque<std::string> mPlan;   // the lines that are left for this level
    // The id and version that mPlan was read for. If another level is played, _followPlan() drops
    // what is left.
    std::string mPlannedLevel;
    // The screens after the last line, so that _do() prints them only when they have changed.
    std::string mScreens;
};

// The weights add up to 1434, so _tap and _followPlan each get about 28 of 100 draws. play()
// computes the sum itself, so a new row needs no other change. But a new row, another weight or
// another order changes what each seed does.
const Walk::Habit Walk::kHabits[] = {
    {400, &Walk::_tap},        {80, &Walk::_tapTogether},   {15, &Walk::_beAsked},
    {5, &Walk::_changePace},   {3, &Walk::_speak},          {60, &Walk::_tapAnywhere},
    {40, &Walk::_tapAtEdge},   {40, &Walk::_tapOften},      {120, &Walk::_stroke},
    {25, &Walk::_press},       {30, &Walk::_useTwoFingers}, {15, &Walk::_leaveFinger},
    {20, &Walk::_liftFinger},  {60, &Walk::_goBack},        {15, &Walk::_lookAway},
    {10, &Walk::_hide},        {3, &Walk::_close},          {15, &Walk::_waitLong},
    {20, &Walk::_chooseLevel}, {6, &Walk::_openMap},        {4, &Walk::_goHome},
    {4, &Walk::_forget},       {6, &Walk::_followLink},     {3, &Walk::_callDeveloper},
    {400, &Walk::_followPlan}, {10, &Walk::_goOn},          {25, &Walk::_visit},
};

void Walk::_do(const std::string& line) {
    std::puts(line.c_str());
    // The line must be written out before it is played. If the program crashed, a line that is
    // still in the buffer would be lost, and it is the one that is needed to reproduce the crash.
    std::fflush(stdout);
    std::istringstream script(line);
    if (!playScript(mPlayer, script, "the monkey"))
        throw Failure("this line fails");
    const std::string screens = listScreens();
    // exchange() stores the new list and returns the old one for the comparison. The output begins
    // with "#", like a remark in a plan.
    if (std::exchange(mScreens, screens) != screens)
        std::printf("#%s\n", screens.c_str());
    mPlayer.look();   // fails on an OpenGL error
    mBelongings.check();
}

// A place that may react: mostly the centre of a visible button.
std::string Walk::_somewhere() {
    const std::vector<Vector2> buttons = mPlayer.findButtons();
    // One time in 12, the place is random although there are buttons. Without buttons it must be,
    // because _any() needs an entry.
    if (buttons.empty() || mChance.below(12) == 0)
        return _anywhere();
    const Vector2 place = _any(buttons);
    return text("%.3f %.3f", place.x, place.y);
}

void Walk::_rest() {
    // 0 and 1 mean no rest, so two of ten actions are followed directly by the next one. 2 to 8
    // wait for up to 0.7 seconds, and 9 waits for 1 to 4 seconds.
    const int kind = mChance.below(10);
    if (kind > 1)
        _do(text("step %.2f", kind < 9 ? mChance.between(0.02f, 0.7f) : mChance.between(1, 4)));
}

void Walk::_tapAtEdge() {
    const float near = mChance.between(0, 0.08f), along = mChance.uniform();
    // The place lies within 8 % of an edge. With `near` 0.05 and `along` 0.3, the far edge gives
    // 0.95; if it isn't a side, the line is "tap 0.300 0.950".
    const float across = mChance.below(2) ? near : 1 - near;
    const bool isSide = mChance.below(2);
    _do(text("tap %.3f %.3f", isSide ? across : along, isSide ? along : across));
}

void Walk::_tapTogether() {
    std::string line = "tap";
    // Gives 2 to 4 places, which go into a single line so that the fingers are down together.
    for (int i = 2 + mChance.below(3); i > 0; --i)
        line += " " + _somewhere();
    _do(line);
}

void Walk::_tapOften() {
    // Chosen once, so that the later taps hit the same spot even if the first one has changed the
    // screen.
    const std::string place = _somewhere();
    for (int i = mChance.between(2, 6); i > 0; --i)
        _do("tap " + place);
}

void Walk::_stroke() {
    std::string line = text("stroke %.2f", mChance.between(0.05f, 1.2f));
    // On average, one point in three comes from _somewhere(), so that strokes also touch buttons.
    for (int i = mChance.between(2, 5); i > 0; --i)
        line += "  " + (mChance.below(3) ? _anywhere() : _somewhere());
    _do(line);
}

void Walk::_press() {
    const std::string place = _somewhere();
    _do("down 0 " + place);
    _do(text("step %.2f", mChance.between(0.5f, 3)));
    _do("up 0 " + place);
}

void Walk::_useTwoFingers() {
    const std::string place = _somewhere();
    _do("down 1 " + place);
    _stroke();
    if (mChance.below(2))
        _do("tap " + _somewhere());
    // Half of the time, the finger goes up at another place than it went down, with no move
    // between.
    _do("up 1 " + (mChance.below(2) ? place : _anywhere()));
}

void Walk::_goBack() {
    // One time in four, the key is pressed twice with no step between, so the second press may
    // meet a transition that the first one has begun.
    for (int i = mChance.below(4) ? 1 : 2; i > 0; --i)
        _do("back");
}

void Walk::_lookAway() {
    _do("leave");
    if (mChance.below(2))
        _do(text("later %d", 1 + mChance.below(3000)));
    // Half of the time, the game also plays frames while it has no focus: 6 of them at 60 per
    // second.
    if (mChance.below(2))
        _do("step 0.1");
    _do("return");
}

// Hides the window, which also loses the focus. Devices report these two events in either order.
void Walk::_hide() {
    const bool isFirst = mChance.below(2);
    _do(isFirst ? "hide" : "leave");
    _do(isFirst ? "leave" : "hide");
    // One time in eight the game ends here. "show" and "return" are left out, because the crash
    // starts a new program, which was never hidden.
    if (mChance.below(8) == 0)
        return _do("crash");   // as if the device had ended the game to free memory
    _do(text("later %d", 1 + mChance.below(100000)));
    // Undoes the two events in reverse order: hide, leave, return, show; or leave, hide, show,
    // return.
    _do(isFirst ? "return" : "show");
    _do(isFirst ? "show" : "return");
}

void Walk::_close() { _do(_any<std::string>({"crash", "restart", "close"})); }

void Walk::_waitLong() {
    if (mChance.below(2))
        _do(text("later %d", 1 + mChance.below(200000)));
    _do(text("step %.1f", mChance.between(3, 12)));
}

void Walk::_chooseLevel() {
    // The habit may be drawn while the game is still starting, and the list of levels is read
    // right after this.
    StartSteps::runAll();
    // Each level adds itself and those of its expert, mystery and challenge forms that exist. So a
    // level with more forms is chosen more often.
    std::vector<std::string> doors;
    for (const LevelPlacementRecord& level : GameSettings::getAllLevels()) {
        doors.push_back(level.id);
        if (!level.expertModeLevelID.empty())
            doors.push_back(level.id + " " + "gubbo expert");
        if (!level.mysteryLevelID.empty())
            doors.push_back(level.id + " " + "gubbo mystery");
        if (const std::string challenge = GameSettings::getChallengeLevel(level.id); !challenge.empty())
            doors.push_back(challenge);
    }
    _do("home");
    _do((mChance.below(2) ? "start " : "level ") + _any(doors));
}

// Opens screens that random taps rarely reach.
void Walk::_visit() {
    _do("home");
    // Some entries hold several commands, one on each line. _do() plays them all before it looks
    // at the screens and checks the belongings.
    _do(_any<std::string>({"go 574", "screen 560 NextScreen=508", "screen 560 NextScreen=500",
                           "screen 560 NextScreen=567", "screen 562\nscreen 561",
                           "screen 562\nscreen 561\nscreen 563",
                           "screen 562\nscreen 561\nscreen 563\nscreen 582"}));
}

void Walk::_followLink() {
    _do("link puddlefind://" + _any<std::string>({"screen:MainMenu", "screen:MyDuckie", "screen:LocationMap",
                                                  "locationMapPopup:Inbox", "PauseTolocationMapPopup",
                                                  "screen:MainMenu?PopAllScreens=True", "nowhere?a"}));
}

// Plays the next lines of the plan that wins this level.
void Walk::_followPlan() {
    const Screen_Game* game = mPlans.empty() ? nullptr : Screen_Game::find();
    // The strokes are meant for the level itself, so nothing is played while another screen lies
    // above it.
    if (!game || ScreenManager::peekTop() != game)
        return;
    const LevelChoice& choice = game->getChoice();
    const std::string level = choice.id + text(" %d", int(choice.version));
    // A plan is read again when it is used up or when another level or version is played.
    // Otherwise it goes on where it stopped, even if other habits have acted since then.
    if (mPlan.empty() || mPlannedLevel != level) {
        const auto row = GameSettings::findLevel(choice.id);
        if (!row)
            return;
        std::string name = mPlans + "/" + std::string(std::filesystem::path(row->fileName).filename());
        // For a level file 02_side_trip, the plans are 02_side_trip.plan, 02_side_trip.expert.plan
        // and 02_side_trip_Myst.plan. A challenge whose id ends in "_C_melody" has
        // 02_side_trip.melody.plan.
        const std::size_t challenge = choice.id.find("_C_");
        if (choice.version != LevelVersion::Normal)
            name += choice.version == LevelVersion::Expert ? ".expert" : "_Myst";
        else if (challenge != std::string::npos)
            name += "." + choice.id.substr(challenge + 3);
        if (!std::filesystem::exists(name + ".plan"))
            return;
        const Plan plan = Plan::read(name + ".plan");
        mPlan.assign(plan.lines.begin(), plan.lines.end());
        mPlannedLevel = level;
    }
    // Plays 1 to 8 lines at a time, so that other habits come between the strokes of a plan.
    for (int i = 1 + mChance.below(8); i > 0 && !mPlan.empty(); --i) {
        const std::string line = mPlan.front();
        mPlan.pop_front();
        _do(line);
    }
    // After the last stroke, the level may still need time until it is won.
    if (mPlan.empty())
        _do(text("step %.1f", mChance.between(1, 20)));
}

void Walk::play(double seconds) {
    int sum = 0;
    for (const Habit& habit : kHabits)
        sum += habit.weight;
    // The player's time grows only in Player::frame(), so habits that play no frames don't bring
    // the end closer.
    const double end = mPlayer.getTime() + seconds;
    while (mPlayer.getTime() < end) {
        int what = mChance.below(sum);
        const Habit* habit = kHabits;
        // A draw of 450 passes _tap, which leaves 50, and stops at _tapTogether, because 50 is
        // less than 80. The draw is less than the sum of the weights, so the loop ends within the
        // table.
        for (; what >= habit->weight; ++habit)
            what -= habit->weight;
        (this->*habit->act)();
        _rest();
    }
    _do("home");
}

}

void Monkey::play(Player& player, double seconds, const std::string& plans) {
    Walk(player, plans).play(seconds);
}

void Monkey::goOn(Player& player) {
    constexpr int kPatience = 90;
    constexpr double kLook = 1;
    Random chance(player.getSeed());
    player.liftFingers();
    const std::string before = listScreens();
    for (int i = 0; i < kPatience; ++i) {
        // The buttons of an advertisement aren't among these, so it is tapped anywhere.
        const std::vector<Vector2> buttons = player.seesAd() ? std::vector<Vector2>() : player.findButtons();
        // 0 turns a wheel, 1 taps anywhere, and the other eight tap a button, or anywhere if there
        // is none.
        const int what = chance.below(10);
        if (what == 0)
            turnWheel(player);
        else if (what == 1 || buttons.empty())
            player.tap({chance.uniform(), chance.uniform()});
        else
            player.tap(buttons[std::size_t(chance.below(int(buttons.size())))]);
        player.step(kLook);
        // Any difference counts, so a popup that opens is enough.
        if (listScreens() != before)
            return;
    }
    throw Failure("no tap leads away from the screens" + before);
}

void Monkey::goHome(Player& player) {
    constexpr int kPatience = 400;   // tries; in a level, the back key only opens and closes the pause screen
    constexpr double kLook = 1;
    Random chance(player.getSeed());
    player.liftFingers();   // a finger on a wheel would stop it
    for (int i = 0; i < kPatience; ++i) {
        // Comes before the first look, too, so that a transition that is under way can end.
        player.step(kLook);
        if (isHome() && !player.seesAd())
            return;
        const std::vector<Vector2> buttons = player.findButtons();
        // 0 to 4 press the back key, 5 turns the wheel, and 6 to 9 tap a button or, if there is
        // none, the centre. The taps are needed where the back key doesn't lead out.
        const int what = chance.below(10);
        if (what < 5)
            player.handle({Host::Event::Back});
        else if (what == 5)   // the wheel that asks for the player's age
            turnWheel(player);
        else if (buttons.empty())
            player.tap({0.5f, 0.5f});
        else
            player.tap(buttons[std::size_t(chance.below(int(buttons.size())))]);
    }
    throw Failure("no way to the menu, the screens are " + player.getState()["screens"].print());
}
