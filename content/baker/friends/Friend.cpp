// Bakes a friend from x.friend.svg (its parts) and x.moves (how they move). The results are
// "Fluvo/Friends/gubbo" with the endings .webp and .imagelist (pictures), .ani and .curves (movements), a
// sprite for each part, and the skeletons and flip-books that x.moves names.

#include "content/baker/friends/Friend.h"

#include "content/baker/Neighbours.h"
#include "content/baker/Rules.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

// Puts the file's name in front of the error, because the drawing and the movements are read from
// different files.
Moves readMovesBeside(const Source& source, const std::string& file) {
    try {
        return readMoves(source.neighbour(file));
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ", " + error.what());
    }
}

}

// Members are initialised in the order of their declaration, and later ones use earlier ones here:
// name needs path, parts need drawing and name, and moves need name. Their order in the class has
// to keep to this.
Friend::Friend(const Source& source)
    : drawing(withNeighbours(source)), path(source.pathWithout(".friend.svg")),
      name(path.substr(path.rfind('/') + 1)), parts(readParts(drawing, name)),
      moves(readMovesBeside(source, name + ".moves")) {
    for (const Movement& movement : moves.movements) {
        for (const auto& [part, keys] : movement.parts)
            mMoved.insert(part);
        for (const Shown& shown : movement.shown)
            mShown.insert(shown.parts.begin(), shown.parts.end());
    }
    // Stops at a misspelt part in the movements, so find() doesn't return null later for a name
    // that they move or show.
    for (const auto& named : {mMoved, mShown})
        for (const std::string& part : named)
            if (!find(part))
                throw std::runtime_error("no such part is drawn: " + part);
}

const Part* Friend::find(const std::string& part) const {
    const auto found =
        std::find_if(parts.begin(), parts.end(), [&](const Part& other) { return other.name == part; });
    return found == parts.end() ? nullptr : &*found;
}

const Movement& Friend::movement(const std::string& wanted) const {
    for (const Movement& movement : moves.movements)
        if (movement.name == wanted)
            return movement;
    throw std::runtime_error("no movement: " + wanted);
}

// Shortens a hidden part's name dash by dash until another part has that name: "arm-left-up" looks
// for "arm-left" first and then for "arm". The result is null if none is found, or if the part
// isn't hidden.
const Part* Friend::placeOf(const Part& hidden) const {
    std::string begin = hidden.hidden ? hidden.name : "";
    for (std::size_t dash; (dash = begin.rfind('-')) != std::string::npos;) {
        begin.resize(dash);
        if (const Part* place = find(begin))
            return place;
    }
    return nullptr;
}

std::string spriteFrame(const std::string& picture, double x, double y, double pixels) {
    std::ostringstream out;
    // The scale undoes the resolution of the picture: 1.5 pixels a unit give 0.666667, so that the
    // frame has the size of the drawing again.
    out << "<Frame name=\"" << picture << "\" offset=\"" << x << ' ' << y << "\" scale=\"" << 1 / pixels
        << ' ' << 1 / pixels << "\"/>";
    return out.str();
}

std::string spriteAnimation(const Atlas& atlas, const std::string& name, double framesPerSecond, bool loops,
                            const std::string& frames) {
    std::ostringstream out;
    out << "  <Animation name=\"" << name << "\" fps=\"" << framesPerSecond
        << "\" loopCount=\"0\" playbackMode=\"" << (loops ? "loop" : "once") << "\" atlas=\"/"
        << atlas.listPath() << "\">" << frames << "</Animation>\n";
    return out.str();
}

namespace {

std::vector<File> bake(const Source& source) {
    // Both steps only read the friend and append to `files`.
    const Friend whose(source);
    std::vector<File> files;
    bakeSkeletons(whose, files);
    bakeFilms(whose, files);
    return files;
}

}

// Only describes the work; the friend is read and baked when the task's function is called. The
// function has its own copy of the source, so it doesn't depend on the caller's. The text in the
// middle joins the drawing, its neighbours and the movements, so it changes if one of them does.
void bakeFriend(const Source& source, std::vector<Task>& tasks) {
    const std::string path = source.pathWithout(".friend.svg");
    const std::string moves = source.neighbour(path.substr(path.rfind('/') + 1) + ".moves");
    tasks.push_back({source.path + " with " + path.substr(path.rfind('/') + 1) + ".moves",
                     withNeighbours(source) + moves, [source] { return bake(source); }});
}

}
