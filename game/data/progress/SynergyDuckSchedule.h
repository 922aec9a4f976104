#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Fluvo {

// From time to time, a strange duck sits beside a level of a map, under a towel. The player wins it in the
// level's mystery version. Then it leaves, and after a while the next one comes. If it isn't won, it moves to
// another level.
class SynergyDuckSchedule {
public:
    std::string getDuckName() const;   // id of the level where it sits; empty: there is none
    bool isUnlocked() const;           // it has been won, and will leave

    int getFirstGate() const;   // id of the gate that must be open before the first duck comes
    int getStamp() const;       // not a stamp: order, in location 1, of the first duck's level
    bool isFirst() const;       // no duck has arrived yet
    bool isDue(std::int64_t now) const;
    // Puts the duck at one of these levels, at random. False: `levels` is empty.
    bool choose(const std::vector<std::string>& levels);
    void arrive(std::int64_t now);   // for the first duck, call it when the player has read its notice
    bool isTaken() const;            // the player has tried to win it
    void markTaken();
    void leave();   // call it when the player has seen the duck leave
};

namespace GameSettings {

SynergyDuckSchedule& mysteryDuck();

// Each mystery duck that is won adds a stamp to a card with room for three. A full card earns its
// achievement.
struct MysteryCard {
    static constexpr int kStamps = 3;
    int stamps = 0;
    std::string name, texture;   // of the duck that the player gets for a full card
};
std::optional<MysteryCard> getMysteryCard();   // the card with the latest stamp; empty: all ducks are home

}

}
