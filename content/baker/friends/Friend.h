#pragma once

#include "content/baker/Svg.h"
#include "content/baker/Task.h"
#include "content/baker/friends/Atlas.h"
#include "content/baker/friends/Moves.h"
#include "content/baker/friends/Parts.h"

#include <set>
#include <string>
#include <vector>

namespace Baker {

// A friend, which is a character of the game or a duck: a drawing in parts, and how they move.
class Friend {
public:
    explicit Friend(const Source& source);   // `source` is the drawing

    const Part* find(const std::string& part) const;   // null if there is none
    const Movement& movement(const std::string& name) const;
    bool isMoved(const Part& part) const { return mMoved.count(part.name) != 0; }   // by any movement
    bool isShown(const Part& hidden) const { return mShown.count(hidden.name) != 0; }
    const std::set<std::string>& movedParts() const { return mMoved; }

    // The part that a hidden one replaces: "eyes" for "eyes-wide". Null if there is none.
    const Part* placeOf(const Part& hidden) const;

    const std::string drawing;
    const std::string path;   // of the baked files, without ending: "Fluvo/Friends/gubbo"
    const std::string name;
    const std::vector<Part> parts;
    const Moves moves;

private:
    std::set<std::string> mMoved;
    std::set<std::string> mShown;
};

// These return XML elements of a sprite's file. `x` and `y` are the centre of the picture, which has `pixels`
// per unit.
std::string spriteFrame(const std::string& picture, double x, double y, double pixels);
std::string spriteAnimation(const Atlas& atlas, const std::string& name, double framesPerSecond, bool loops,
                            const std::string& frames);

void bakeSkeletons(const Friend& whose, std::vector<File>& files);
void bakeFilms(const Friend& whose, std::vector<File>& files);

}
