/*
 * Plays a test script line by line. A line is split into words: the first picks a function from a
 * table, which takes its arguments from the rest and drives the player or the game's global state
 * with them. Trouble is reported by throwing, and playScript() turns the exception into a message
 * with the script's name and line, then stops. Words that a command leaves over count as trouble
 * too, so it must take exactly what it understands.
 */
#include "tests/driver/Script.h"

#include "engine/core/Random.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/settings/Languages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/editors/CanvasScreen.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/StartSteps.h"
#include "game/play/Screen_Game.h"
#include "game/ui/ScreenIds.h"
#include "host/Clock.h"
#include "host/Folders.h"
#include "tests/driver/ContactSheet.h"
#include "tests/driver/HintFollower.h"
#include "tests/driver/Launch.h"
#include "tests/driver/Monkey.h"
#include "tests/driver/Player.h"
#include "tests/driver/ScreenNames.h"
#include "tests/driver/Traveller.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <vector>

using namespace Tessaro;

namespace {

// The place of a thing in an editor, by its name.
Vector2 findThing(const std::string& name) {
    auto* editor = dynamic_cast<Fluvo::CanvasScreen*>(ScreenManager::peekTop());
    // With no screen, or with one that isn't an editor, the cast gives null, which ends in the
    // same failure as an unknown name.
    const auto place = editor ? editor->reveal(name) : std::nullopt;
    if (!place)
        throw Failure("the editor doesn't show " + name);
    // Touches are given from 0 to 1 across the view, so the editor's place is divided by the
    // screen's size.
    return *place / screenMetrics().size;
}

// The words of a line. If one is missing, or isn't a number, the script ends.
class Words {
public:
    // Spaces, tabs and the \r of Windows line ends part the words, and quotes don't join them. A #
    // at the start of a word begins a comment unless a digit follows, because widgets are written
    // that way: `tap #12 # go on` gives the words "tap" and "#12".
    explicit Words(const std::string& line) {
        for (std::size_t start = 0; start < line.size();) {
            const std::size_t end = std::min(line.find_first_of(" \t\r", start), line.size());
            if (line[start] == '#' && (start + 1 == line.size() || !std::isdigit(line[start + 1])))
                break;
            // Several separators in a row give no empty words, so peek()[0] always is a real
            // character.
            if (end > start)
                mWords.push_back(line.substr(start, end - start));
            start = end + 1;
        }
    }

    bool empty() const { return mNext == mWords.size(); }
    const std::string& peek() const {
        if (empty())
            throw Failure("a word is missing");
        return mWords[mNext];
    }
    // The reference stays good for as long as the Words object does, since the list doesn't change
    // after the constructor.
    const std::string& take() {
        const std::string& word = peek();
        ++mNext;
        return word;
    }
    double takeNumber() {
        const std::string& word = take();
        char* end = nullptr;
        const double number = std::strtod(word.c_str(), &end);
        // The whole word must be a number: "3x" leaves an x at `end`, and "nan" and "inf" are
        // parsed by strtod() but aren't finite.
        if (*end || !std::isfinite(number))
            throw Failure("'" + word + "' isn't a number");
        return number;
    }
    // Decimals are cut off, not rounded: 2.9 gives 2.
    int takeInt() { return int(takeNumber()); }
    int takeScreen() {
        // The word is only peeked at here, so that one that isn't a screen's name is still there
        // for takeInt().
        if (const auto id = findScreenId(peek())) {
            take();
            return *id;
        }
        return takeInt();
    }
    Vector2 takePlace() {
        // A place is either one word, @ and the name of a thing in the editor, or two numbers, x
        // and then y.
        if (peek()[0] == '@')
            return findThing(take().substr(1));
        const double x = takeNumber();
        return {float(x), float(takeNumber())};
    }

private:
    std::vector<std::string> mWords;
    std::size_t mNext = 0;
};

void tap(Player& player, Words& words) {
    std::vector<Vector2> places;
    // The loop runs at least once, so a `tap` without a place fails in peek(). All places of the
    // line are touched together: `tap #12 0.5 0.9` uses two fingers, one on widget 12 and one near
    // the bottom or top edge, depending on where y begins.
    do {
        const bool isWidget = words.peek()[0] == '#';
        places.push_back(isWidget ? player.findWidget(std::atoi(words.take().c_str() + 1))
                                  : words.takePlace());
    } while (!words.empty());
    player.tapTogether(places);
}

// Moves one finger from point to point, at an even speed.
void drag(Player& player, double seconds, const std::vector<Vector2>& points) {
    // distances[i] is the length of the path up to point i, so the last one is the length of the
    // whole path.
    std::vector<float> distances{0};   // from the first point
    for (std::size_t i = 1; i < points.size(); ++i)
        distances.push_back(distances.back() + distance(points[i - 1], points[i]));
    player.touch(Host::Event::TouchDown, 0, points.front());
    // A frame is 1/60 s, so 0.5 s gives 30 moves. Even 0 seconds gives one, which also keeps the
    // division below from dividing by 0.
    const long frames = std::max(1l, std::lround(seconds * 60));
    std::size_t leg = 1;
    for (long i = 1; i <= frames; ++i) {
        const float way = distances.back() * float(i) / float(frames);
        // Goes on to the leg in which this frame's way ends. One frame can pass a corner without
        // touching it: with distances 0, 0.25 and 1 and two frames, the first way is 0.5, so the
        // finger goes straight to a third of the second leg.
        while (leg + 1 < points.size() && distances[leg] < way)
            ++leg;
        // With a single point there is no leg, and a leg between equal points has no length to
        // divide by. The finger then rests where it is, which makes a long press.
        if (leg < points.size() && distances[leg] > distances[leg - 1]) {
            const float share = (way - distances[leg - 1]) / (distances[leg] - distances[leg - 1]);
            const Vector2 from = points[leg - 1], to = points[leg];
            // Rounding could bring the share slightly above 1, which would carry the finger past
            // the point.
            player.touch(Host::Event::TouchMoved, 0, from + (to - from) * std::min(share, 1.0f));
        }
        player.frame();
    }
    // Lifting the finger takes a frame of its own, so a stroke of 30 moves lasts 31 frames.
    player.touch(Host::Event::TouchUp, 0, points.back());
    player.frame();
}

void stroke(Player& player, Words& words) {
    const double seconds = words.takeNumber();
    std::vector<Vector2> points{words.takePlace()};
    while (!words.empty())
        points.push_back(words.takePlace());
    drag(player, seconds, points);
}

// The kind is a template argument, so that each kind gives a plain function that fits the table of
// commands. The finger's number lets a script hold several fingers down across lines.
template <Host::Event::Kind kind> void touch(Player& player, Words& words) {
    const int finger = words.takeInt();
    player.touch(kind, finger, words.takePlace());
    player.frame();
}

// The folder with plans is given relative to the script's own folder.
void fidget(Player& player, Words& words) {
    const double seconds = words.takeNumber();
    // A path that is absolute replaces the script's folder instead of being added to it. Without a
    // second word, Monkey::play() gets an empty string.
    const std::string plans = words.empty() ? "" : (player.scriptFolder / words.take()).string();
    Monkey::play(player, seconds, plans);
}

template <bool inPlaceOfAll> void openScreen(Player& player, Words& words) {
    const int id = words.takeScreen();
    PropertyList properties;
    while (!words.empty()) {
        const std::string& word = words.take();
        // The first = parts name and value, so the value may have more of them: a=b=c sets a to
        // "b=c".
        const std::size_t equals = word.find('=');
        if (equals == std::string::npos)
            throw Failure("'" + word + "' has no =");
        properties.setValueForKey(word.substr(0, equals), word.substr(equals + 1));
    }
    Fluvo::StartSteps::runAll();
    ScreenManager::change({.closesAll = inPlaceOfAll, .opens = {{id, properties}}});
    player.frame();
    // The screen is looked for after the frame, so an id that brings up no screen fails here and
    // not in some later command.
    if (!ScreenManager::getScreenWithName(id))
        throw Failure("there is no such screen");
}

// The words after the level are optional but have a fixed order: to give the kind, a script must
// give the character as well. `level` goes without the intro, `start` with it.
template <bool withIntro> void level(Player& player, Words& words) {
    Launch::Level level{words.take()};
    if (!words.empty())
        level.character = words.take();
    if (!words.empty())
        level.kind = words.take();
    Launch::playLevel(player, level, withIntro);
}

void winLevel(const std::string& id, int ducks) {
    if (Fluvo::GameSettings::getGlobalLevelNumber(id) == -1)   // expert versions have a number, too
        throw Failure("the game has no level " + id);
    Fluvo::GameSettings::winLevel(id, {.ducks = ducks});
}

void win(Player&, Words& words) {
    Fluvo::StartSteps::runAll();
    const std::string id = words.take();
    // The word can name a location or a level. A location wins all its levels with every possible
    // duck and takes no number, so a number after it is one word too many. A level needs the
    // number of ducks as the next word.
    const auto levels = Fluvo::GameSettings::getLevelsOfLocation(id);
    if (levels.empty())
        return winLevel(id, words.takeInt());
    for (const Fluvo::LevelPlacementRecord& level : levels)
        winLevel(level.id, level.ducksPossible);
}

// Writes the strokes of this attempt into a folder, as the hints of the level.
void record(Player&, Words& words) {
    const auto* game =
        dynamic_cast<Fluvo::Screen_Game*>(ScreenManager::getScreenWithName(Fluvo::kScreenGame));
    if (!game)
        throw Failure("no level is played");
    // The strokes must be saved before the copy, which takes the whole folder and not just this
    // level. The target is relative to the working directory, unlike the plans of fidget().
    game->saveStrokes();
    using Copy = std::filesystem::copy_options;
    std::filesystem::copy(Host::folders().library + "/Fluvo/Levels", words.take(),
                          Copy::recursive | Copy::overwrite_existing);
}

// Returns a part of the state as JSON. The path leads through the names of fields and the numbers of
// elements, such as "goals.0.taken". Nothing if there is no such part.
std::optional<std::string> look(Player& player, const std::string& path) {
    PellValue part = player.getState();
    for (const std::string& name : StringHelper::split(path, '.')) {
        // Elements of a list are entered under "0", "1" and so on, so that one lookup serves both
        // maps and lists. In {"goals":[{"taken":2}]}, the path goals.0.taken goes through the list
        // to its element 0 and ends at 2.
        PellFields fields = part.getMap();
        for (const PellValue& element : part.getList())
            fields[std::to_string(fields.size())] = element;
        const auto found = fields.find(name);
        if (found == fields.end())
            return {};
        part = PellValue(found->second);
    }
    return part.print();
}

// Takes a value in JSON, and writes it as look() does. The order of fields doesn't matter.
std::string takeValue(Words& words) {
    const std::string& word = words.take();
    const auto value = PellValue::parse(word);
    if (!value)
        throw Failure(word + " isn't JSON, a text needs quotes");
    // Printing the parsed value brings it into the same form as the state, so that comparing two
    // strings is enough.
    return value->print();
}

void expect(Player& player, Words& words) {
    const std::string& path = words.take();
    const std::string expected = takeValue(words);
    const auto value = look(player, path);
    // A missing field fails with its own message, so it can't be mistaken for a field that holds
    // null.
    if (!value)
        throw Failure("the state has no " + path);
    if (*value != expected)
        throw Failure("it is " + *value);
}

void expectGone(Player& player, Words& words) {
    const std::string& widget = words.take();
    // Here the exception is the good outcome. Only Failure is caught, so other errors still end
    // the script, and the throw below stands outside the try, or it would be caught as well.
    try {
        player.findWidget(std::atoi(widget.c_str() + 1));
    } catch (const Failure&) {
        return;
    }
    throw Failure("widget " + widget + " is still there");
}

// Plays on, for `seconds` at most, until a field of the state has this value.
void until(Player& player, Words& words) {
    constexpr double kLook = 0.25;
    const std::string path = words.take(), expected = takeValue(words);
    const double end = player.getTime() + words.takeNumber();
    // The first look comes before any time passes, so a value that's already there costs nothing.
    // The time limit is checked after a look, so the last look may come a little late: with a
    // limit of 1.1 s, it's at 1.25 s. A field that doesn't exist yet is waited for like a wrong
    // value.
    for (;; player.step(kLook)) {
        const auto value = look(player, path);
        if (value == expected)
            return;
        if (player.getTime() >= end)
            throw Failure(value ? "it is " + *value : "the state has no " + path);
    }
}

// Gathers the pictures of `glance` for `sheet`. It belongs to the process and not to a player, so
// scripts played one after another share it.
ContactSheet sSheet;

void saveSheet(Player&, Words& words) {
    const std::string& path = words.take();
    if (!sSheet.save(path))
        throw Failure("can't write " + path);
}

void speak(Player& player, Words& words) {
    Fluvo::StartSteps::runAll();
    Fluvo::GameSettings::selectLanguage(TextManager::getLanguageFromCode(words.take()));
    player.frame();   // the frame saves the language
    // The program starts again from its files, so the language must be chosen and saved before
    // this.
    player.restart();
}

void configure(Player&, Words& words) {
    // Adds a line at the end and creates the file if need be. The stream is a temporary that
    // closes with this statement, so the next command finds the line on disk.
    std::ofstream(Host::folders().documents + "/config.txt", std::ios::app) << words.take() << "\n";
}

// Changes one of the player's documents as if by hand: replaces the first place with the old text.
void edit(Player&, Words& words) {
    const std::string path = Host::folders().documents + "/" + words.take();
    const std::string old = words.take(), fresh = words.take();
    // A missing file counts as empty, and so fails below like one without the old text.
    std::string text = FileHelper::readFile(path).value_or("");
    const std::size_t place = text.find(old);
    if (place == std::string::npos)
        throw Failure(path + " has no " + old);
    FileHelper::writeFile(path, text.replace(place, old.size(), fresh));
}

// Puts a folder where a file should be, so that it can't be written, as on a full disk.
void blockFile(Player&, Words& words) {
    // The inner folder keeps the outer one from being empty, so a plain remove() can't clear it
    // away. If a file already has this name, create_directories() throws and the script ends.
    std::filesystem::create_directories(Host::folders().documents + "/" + words.take() + "/in the way");
}

void expectSame(Player&, Words& words) {
    // Outlives restarts of the program, which is what lets a script compare a file before and
    // after one. The first call for a file only notes its contents; later calls compare with the
    // call before. A missing file is the same as an empty one.
    static std::map<std::string, std::string> sKnown;
    const std::string file = words.take();
    const std::string now = FileHelper::readFile(Host::folders().documents + "/" + file).value_or("");
    if (const auto known = sKnown.find(file); known != sKnown.end() && known->second != now)
        throw Failure(file + " has changed");
    sKnown[file] = now;
}

// Plays a level with the things that were saved in the editor, and with the ground that it has in the game.
void adoptLevel(Player& player, Words& words) {
    const std::string name = words.take();
    const std::string folder = Host::folders().caches + "/Adopted/";
    const FileReadResult ground = FileManager::getInstancePtr()->readFile("/Fluvo/Levels/" + name + ".png");
    std::filesystem::create_directories(folder);
    const std::string things =
        FileHelper::readFile(Host::folders().documents + "/Levels/" + name + ".xml").value_or("");
    // The order matters: without saved things, nothing is written. Both files get the same base
    // name, since the level is then opened by one path without an ending.
    if (things.empty() || !FileHelper::writeFile(folder + name + ".xml", things) ||
        !FileHelper::writeFile(folder + name + ".png", ground.bytes))
        throw Failure("no level " + name + " was saved");
    Launch::playLevel(player, {folder + name}, false);
}

using Command = void (*)(Player&, Words&);
// Names must be unique, as a map keeps just one entry for each. Lambdas here can't capture,
// because they turn into plain function pointers; what a command has to remember goes into the
// player, the game or a static. Mind that `won` calls win() above, while `win` calls
// Traveller::win().
const std::map<std::string, Command> kCommands = {
    {"seed", [](Player& player, Words& words) { player.seed(std::uint64_t(words.takeNumber())); }},
    {"rate", [](Player& player, Words& words) { player.setFrameRate(words.takeInt()); }},
    {"language", speak},
    {"config", configure},
    {"glance", [](Player& player, Words&) { sSheet.add(player.look()); }},
    {"sheet", saveSheet},
    {"newcomer", [](Player& player, Words&) { player.answerFirstQuestions(false); }},
    {"step", [](Player& player, Words& words) { player.step(words.takeNumber()); }},
    {"later", [](Player&, Words& words) { Host::Clock::advance(words.takeNumber()); }},
    {"wait",
     [](Player& player, Words& words) {
         // Taken in a statement of its own, because C++ doesn't fix the order in which the
         // arguments of a call are evaluated. Two takes in one call could swap the words.
         const int screen = words.takeScreen();
         player.waitFor(screen, words.takeNumber());
     }},
    {"tap", tap},
    {"stroke", stroke},
    {"down", touch<Host::Event::TouchDown>},
    {"move", touch<Host::Event::TouchMoved>},
    {"up", touch<Host::Event::TouchUp>},
    {"back",
     [](Player& player, Words&) {
         player.handle({Host::Event::Back});
         player.frame();
     }},
    {"follow",
     [](Player& player, Words& words) {
         // Taken first for the same reason as in `wait`.
         const double seconds = words.takeNumber();
         followHint(player, seconds, words.takeNumber());
     }},
    {"fidget", fidget},
    {"home", [](Player& player, Words&) { Monkey::goHome(player); }},
    {"onward", [](Player& player, Words&) { Monkey::goOn(player); }},
    {"editor", [](Player& player, Words& words) { player.openEditor(words.take()); }},
    {"edit", edit},
    {"block", blockFile},
    {"same", expectSame},
    {"adopt", adoptLevel},
    {"hear", [](Player& player, Words& words) { player.hear(words.empty() ? "" : words.take()); }},
    {"watch",
     [](Player& player, Words& words) {
         player.drawsAll = true;
         TextureManager::getManager()->setAhead(true);
         // Without a word, frames take as long as for a player; `watch hastily` still draws them
         // all but doesn't wait. No command switches drawing every frame off again.
         player.isLive = words.empty() || words.take() != "hastily";
     }},
    {"developer", [](Player& player, Words&) { player.handle({Host::Event::DeveloperKey}); }},
    {"wheel",
     [](Player& player, Words& words) {
         player.handle({Host::Event::Wheel, 0, 0, float(words.takeNumber())});
     }},
    {"leave", [](Player& player, Words&) { player.leave(); }},
    {"return", [](Player& player, Words&) { player.handle({Host::Event::FocusGained}); }},
    {"hide", [](Player& player, Words&) { player.handle({Host::Event::Hidden}); }},
    {"show", [](Player& player, Words&) { player.handle({Host::Event::Shown}); }},
    {"forget", [](Player& player, Words&) { player.handle({Host::Event::LowMemory}); }},
    {"close",
     [](Player& player, Words&) {
         // If the program has ended by the time of the frame, frame() starts it again first, so
         // the script can go on.
         player.handle({Host::Event::Quit});
         player.frame();
     }},
    {"link", [](Player& player, Words& words) { player.openLink(words.take()); }},
    {"restart", [](Player& player, Words&) { player.restart(); }},
    {"crash", [](Player& player, Words&) { player.crash(); }},
    {"level", level<false>},
    {"won", win},
    {"enter", [](Player& player, Words& words) { Traveller::enter(player, words.take()); }},
    {"win",
     [](Player& player, Words& words) {
         const std::string plans = words.take();
         // The word is taken only if it's the expected one. Another word stays, and playScript()
         // then rejects it.
         const bool isCareless = !words.empty() && words.peek() == "carelessly";
         if (isCareless)
             words.take();
         Traveller::win(player, plans, isCareless);
     }},
    {"found",
     [](Player&, Words& words) {
         Fluvo::StartSteps::runAll();
         Fluvo::GameSettings::unlockCollectible(words.takeInt());
     }},
    {"played",
     [](Player&, Words& words) { Fluvo::GameSettings::setPlayerValue("LevelsPlayed", words.takeInt()); }},
    {"gone", expectGone},
    {"hints", [](Player&, Words& words) { Fluvo::GameSettings::hints().addCount(words.takeInt()); }},
    {"notice",
     [](Player&, Words& words) {
         // The script gives the key of a text, not the text itself, which could hold spaces.
         const std::string text = TextManager::getString(words.take());
         Fluvo::NotificationSingleton::getInstancePtr()->post(text, float(words.takeNumber()));
     }},
    {"start", level<true>},
    {"record", record},
    {"screen", openScreen<false>},
    {"go", openScreen<true>},
    {"layout", [](Player& player, Words& words) { Launch::showLayout(player, words.take()); }},
    {"state", [](Player& player, Words&) { std::printf("%s\n", player.getState().print().c_str()); }},
    {"slowest",   // the slowest frame since the last call
     [](Player& player, Words&) {
         const Player::Time slowest = player.takeSlowestFrame();
         std::printf("%.1f ms, %.1f of work, %.1f before drawing\n", slowest.passed, slowest.worked,
                     slowest.updated);
     }},
    {"ahead", [](Player&, Words&) { TextureManager::getManager()->setAhead(true); }},
    {"light",
     [](Player& player, Words& words) {
         // Counts in millions: 2500000 pixels are 2.5, so `light 2` fails. Asking also resets the
         // maximum, so the next `light` judges only the frames after this one.
         const double most = double(player.takeMostPixels()) / 1e6;
         if (most > words.takeNumber())
             throw Failure("it was " + std::to_string(most));
     }},
    {"drawn",
     [](Player& player, Words& words) {
         // Resets its maximum as `light` does, but measures the share of the view that was drawn.
         const double most = player.takeMostDrawn();
         if (most > words.takeNumber())
             throw Failure("it was " + std::to_string(most));
     }},
    {"whole", [](Player& player, Words& words) { player.stepInWholeFrames(words.takeNumber()); }},
    {"expect", expect},
    {"until", until},
    {"shot", [](Player& player, Words& words) { player.shoot(words.take()); }},
};

}

bool playScript(Player& player, std::istream& script, const std::string& name) {
    int number = 0;
    for (std::string line; std::getline(script, line);) {
        // Blank lines and comments count too, so that the number in a message matches the line in
        // the file.
        ++number;
        try {
            Words words(line);
            if (words.empty())
                continue;
            const auto command = kCommands.find(words.take());
            if (command == kCommands.end())
                throw Failure("there is no such command");
            command->second(player, words);
            // This is checked after the command has run, so its effects have already happened when
            // a surplus word ends the script.
            if (!words.empty())
                throw Failure("'" + words.peek() + "' is one word too many");
        } catch (const std::exception& failure) {
            // Output of earlier commands may still be in the buffer; flushing it first keeps it
            // ahead of the error message.
            std::fflush(stdout);
            std::fprintf(stderr, "%s:%d: %s: %s\n", name.c_str(), number, line.c_str(), failure.what());
            // The first failure ends the script, as later lines build on the state that earlier
            // ones left.
            return false;
        }
    }
    return true;
}
