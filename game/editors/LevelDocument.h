#pragma once

#include "game/world/LevelFile.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

// A level while it is edited: its things, what belongs together, and which of them are chosen. It knows
// neither screens nor the world; a thing is named by its place in the list, which is the order of drawing.
class LevelDocument {
public:
    struct Connection {
        std::string name;
        float probability = 1;
    };
    struct Thing {
        std::string name;
        std::string definition;   // "/Fluvo/Objects/star.hs"
        Vector2 position;
        float angle = 0;                    // degrees
        Tessaro::PropertyList properties;   // but for what follows
        std::vector<Connection> outlets;    // where comes out what runs into it
        std::set<std::string> switched;     // that it moves
        std::vector<Vector2> path;          // cells, from its place
        bool isPathOneText = false;         // "PathPoints", not "PathPos0" and so on
        bool opensAsPath = false;
        std::set<int> groups;
        std::vector<Tessaro::XmlElement> others, remarks;

        bool isChosen = false;
        bool isHidden = false;
        bool isOfGame = false;   // the game puts it there, no file does
    };
    enum View { All, Normal, Expert };

    LevelDocument() = default;
    LevelDocument(LevelFile file, const Grid& grid);

    const std::vector<Thing>& things() const { return mThings; }
    Thing& thing(int index) { return mThings[std::size_t(index)]; }
    const Thing& thing(int index) const { return mThings[std::size_t(index)]; }
    int find(const std::string& name) const;   // -1: none
    bool isSeen(const Thing& thing) const;
    std::string get(const Thing& thing, const std::string& key) const;   // its own, or its definition's
    std::string kindOf(const Thing& thing) const;                        // in small letters
    std::vector<Vector2> pathOf(const Thing& thing) const;               // likewise; empty: it has none

    // The file that it is saved as, and what the world shows of it.
    LevelFile toFile() const;
    LevelFile toView() const;
    std::vector<std::string> challenges() const;   // their ids
    bool isDuckRush() const { return mFile.properties.getInt("DuckRush") == 1; }

    // What the game adds to what it was given: the friend's shower. It can be connected, and that is all.
    void addOfGame(const std::string& name, const std::string& definition, Vector2 position);

    // Groups lie in a file of their own.
    void readGroups(const Tessaro::XmlElement& data);
    Tessaro::XmlElement writeGroups() const;
    bool hasGroups() const;

    // The choice.
    void choose(int index, bool withGroups);   // once more takes the others of its groups away
    void chooseAll();
    void clearChoice();
    std::vector<int> chosen() const;

    View view = All;

    // The tools. They work on what is chosen.
    int add(const std::string& definition, Vector2 position);   // and chooses it
    void remove();
    void duplicate();
    void bringTo(bool front);
    void hideOrShowAll();
    void group();   // or take the group apart, when just one was chosen
    bool canConnect() const;
    void connect();   // or part them
    bool canFillPath() const;
    const char* pathPiece() const;   // a definition: what lies between the two that are chosen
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
