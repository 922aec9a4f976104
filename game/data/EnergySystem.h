#pragma once

#include "game/data/LevelChoice.h"

#include <cstdint>
#include <string>

namespace Fluvo {

// Levels cost energy; time gives it back. The numbers lie in the player's rows and in the game's settings,
// and every change is saved at once. Whoever asks gets what is due by then.
class EnergySystem {
public:
    float getEnergy();
    float getMaxEnergy() const;
    bool isFull() { return getEnergy() == getMaxEnergy(); }
    bool isEmpty() { return getEnergy() <= 0.00001f; }   // what rounding leaves is nothing
    bool hasEnoughEnergy(float cost) { return getEnergy() >= cost; }

    // They answer whether the energy changed. It never passes the maximum nor falls below 0.
    bool addEnergy(float amount);
    bool spendEnergy(float amount);
    void setEnergy(float energy);
    void addMaxEnergyBonus(float amount);

    std::string getTimeRemainingText();   // "04:50" until the next refill
    int getRechargeRate() const;          // seconds from one refill to the next

private:
    void _refill(std::int64_t now);
    bool _changeTo(float energy);
    std::int64_t _secondsSinceStart(std::int64_t now) const;
    std::int64_t _secondsUntilNext(std::int64_t now);

    bool mWasFull = false;   // after the last refill
};

namespace GameSettings {

EnergySystem& energySystem();

// What a level costs, and each further try by whoever stays there.
enum class Try { First, Further };
float getPrice(const LevelChoice& level, Try which);

void refillEnergy();   // to the maximum, and tells the meters

}

}
