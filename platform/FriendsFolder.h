#pragma once

#include "engine/core/PropertyList.h"
#include "host/SharedFolder.h"

#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// Friends are players who share a folder. Each has a file there, a card, which the others read. Its lines are
// names and values:
//
//     name ANNA
//     player puddlefind-1c0ffee1c0ffee12      the same on all devices of one player
//     PlayerData__NumDucksCollected 12        also HighestLevelID and MyDuckieID
//     LevelInfo__s_side_trip 2                the ducks of each level that was won
//
// Cards aren't trusted, because anybody may change them. So their length is limited, their values are only
// used as numbers and keys, and control characters are removed from the names.
class FriendsFolder {
public:
    void open(const std::string& folder);   // empty: the player has set none
    bool isAvailable() const;               // always false for children
    void update();   // writes the player's own card, and sends the list when other cards have changed

    // Answers kAskFriendsList with the "FieldNames" of the question, "numFriends", and "0.id", "0.name" and
    // "0.FIELD" for each friend.
    void sendList(const Tessaro::PropertyList& question) const;
    void sendAll() const;   // all friends, with everything but their levels

private:
    struct Card {
        std::string id;
        std::string text;
        std::string get(const std::string& name) const;
        long getNumber(const std::string& name) const;
    };

    static std::string _writeCard();
    void _readCards();

    std::optional<Host::SharedFolder> mFolder;
    std::vector<Card> mCards;
    double mNextWrite = 0;
};

}
