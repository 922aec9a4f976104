#pragma once

#include "engine/core/PropertyList.h"
#include "host/SharedFolder.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// Friends are players who share a folder. Each keeps a card there that all others read, a name and a value a
// line:
//
//     name ANNA
//     player puddlefind-1c0ffee1c0ffee12      the same on all devices of one player
//     PlayerData__NumDucksCollected 12        and HighestLevelID, MyDuckieID
//     LevelInfo__s_side_trip 2                the ducks of each level that was won
//
// Anybody may have written anything there. So a card is short, its values are only counted and looked up, and
// its name is shown letter by letter.
class FriendsFolder {
public:
    void open(const std::string& folder);   // empty: there is none
    bool isAvailable() const;               // children have no friends here
    void update();                          // keeps the own card true, and tells when others have changed

    // Answers kAskFriendsList: "FieldNames" as asked, "numFriends", and of each "0.id", "0.name", "0.FIELD".
    void sendList(const Tessaro::PropertyList& question) const;
    void sendAll() const;   // of everybody all that is no level

private:
    struct Card {
        std::string id;
        std::string text;
        std::string get(const std::string& name) const;
        long getNumber(const std::string& name) const;
    };

    static std::string _writeCard();
    void _readCard(const std::string& id);

    std::optional<Host::SharedFolder> mFolder;
    std::vector<Card> mCards;
    std::vector<std::string> mToRead;    // ids
    std::map<std::string, Card> mRead;   // by player
    bool mIsWithinReach = true;
    double mNextWrite = 0;
};

}
