#pragma once

#include "game/world/loading/LevelFile.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

// A level that is being edited: its things, their connections and groups, and which of them are chosen. It
// needs neither screens nor the world. A thing is identified by its index in the list, which is also the
// order of drawing.
class LevelDocument {
public:
    struct Connection {
        std::string name;
        float probability = 1;
    };
    struct Thing {
        std::string name;
        std::string definition;   // such as "/Fluvo/Objects/star.hs"
        Vector2 position;
        float angle = 0;                    // degrees
        Tessaro::PropertyList properties;   // without those that have their own fields below
        std::vector<Connection> outlets;    // spouts where fluid that enters this thing comes out
        std::set<std::string> switched;     // things that it turns on
        std::vector<Vector2> path;          // in cells, relative to its position
        bool isPathOneText = false;         // saved as "PathPoints", not as "PathPos0" and so on
        bool opensAsPath = false;
        std::set<int> groups;
        std::vector<Tessaro::XmlElement> others, remarks;

        bool isChosen = false;
        bool isHidden = false;
        bool isOfGame = false;   // the game adds it by itself; it isn't saved
    };
    enum View { All, Normal, Expert };

    LevelDocument() = default;
    LevelDocument(LevelFile file, const Grid& grid);

    const std::vector<Thing>& things() const { return mThings; }
    Thing& thing(int index) { return mThings[std::size_t(index)]; }
    const Thing& thing(int index) const { return mThings[std::size_t(index)]; }
    // Of several things with this name, returns the chosen one, or else a visible one; -1: none.
    int find(const std::string& name) const;
    bool isSeen(const Thing& thing) const;
    // Returns a property of the thing, or else the default in its definition.
    std::string get(const Thing& thing, const std::string& key) const;
    std::string kindOf(const Thing& thing) const;   // in lower case
    // Returns the path of the thing, or else the path in its definition; empty: none.
    std::vector<Vector2> pathOf(const Thing& thing) const;

    // toFile() returns the level to save. toView() returns the level to show, with visible things only.
    LevelFile toFile() const;
    LevelFile toView() const;
    std::vector<std::string> challenges() const;   // their ids

    // Adds the friend's shower, which the game puts into the level by itself. It can be connected to other
    // things, but not removed or duplicated.
    void addOfGame(const std::string& name, const std::string& definition, Vector2 position);

    // Groups are saved in a file of their own.
    void readGroups(const Tessaro::XmlElement& data);
    Tessaro::XmlElement writeGroups() const;
    bool hasGroups() const;

    // Chooses a thing. With `withGroups`, the other things in its groups are chosen, too, or unchosen if this
    // thing was already chosen.
    void choose(int index, bool withGroups);
    void chooseAll();
    void clearChoice();
    std::vector<int> chosen() const;

    View view = All;
    bool isDuckRush = false;   // a duck rush has neither challenges nor a night

    // Tools. All but add() and setPath() work on the chosen things.
    int add(const std::string& definition, Vector2 position);   // also chooses it
    void remove();
    void duplicate();
    void bringTo(bool front);
    void hideOrShowAll();
    void group();   // if a whole group is chosen, dissolves it instead
    bool canConnect() const;
    void connect();   // or disconnects them
    bool canFillPath() const;
    const char* pathPiece() const;   // the definition of the pieces between the two chosen things
    void fillPath(float pieceLength);
    void setPath(int index, std::vector<Vector2> path);

private:
    enum Role { kOther, kSource, kDrain, kSwitch, kBalloon };
    Role _roleOf(const Thing& thing) const;
    const Tessaro::PropertyList& _defaultsOf(const std::string& definition) const;
    LevelFile::Thing _write(const Thing& thing) const;
    std::string _newName(const std::string& prefix);

    LevelFile mFile;   // without its things
    std::vector<Thing> mThings;
    int mNextNumber = 1;
    int mNextGroup = 0;
    mutable std::map<std::string, Tessaro::PropertyList> mDefaults;
};

}
