#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Fluvo {

// Now and then a strange duck sits beside a level of a map, under a towel. It is won in that level's mystery
// version, and leaves; after a while the next one comes. One that nobody wins moves on.
class SynergyDuckSchedule {
public:
    std::string getDuckName() const;   // the level where it sits, by id; empty: there is none
    bool isUnlocked() const;           // it has been won, and will leave

    int getFirstGate() const;   // before which none comes
    int getStamp() const;       // the order of the level where the first one sits
    bool isFirst() const;       // none has come yet
    bool isDue(std::int64_t now) const;
    bool choose(const std::vector<std::string>& levels, std::int64_t now);   // one of them, by chance
    bool isTaken() const;                                                    // the player has tried to win it
    void markTaken();
    void leave();   // he has seen it go
};

namespace GameSettings {

SynergyDuckSchedule& mysteryDuck();

// Each that is won leaves a stamp on a card, which has room for three. A full card earns its achievement.
struct MysteryCard {
    static constexpr int kStamps = 3;
    int stamps = 0;
    std::string name, texture;   // of the duck that the player gets for it
};
MysteryCard getMysteryCard();   // the last one that was stamped

}

}
