#pragma once

#include "game/data/levels/LevelChoice.h"

#include <cstdint>
#include <string>

namespace Fluvo {

// Levels cost energy, which comes back with time. The player's rows and the game's settings hold the numbers;
// every change is saved at once. getEnergy() first adds what has come back since the last call.
class EnergySystem {
public:
    float getEnergy();
    float getMaxEnergy() const;
    bool isFull() { return getEnergy() == getMaxEnergy(); }
    bool isEmpty() { return getEnergy() <= 0.00001f; }   // ignores rounding errors
    bool hasEnoughEnergy(float cost) { return getEnergy() >= cost; }

    // addEnergy() and spendEnergy() keep the energy between 0 and the maximum. True: it has changed.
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

    bool mWasFull = false;   // at the end of the last call of _refill()
};

namespace GameSettings {

EnergySystem& energySystem();

// Retries have their own price in energy. Further: a retry without leaving the level.
enum class Try { First, Further };
float getPrice(const LevelChoice& level, Try which);
bool canPay(const LevelChoice& level, Try which);   // the last bit of energy is enough for any price

void refillEnergy();   // to the maximum; also updates the meters

}

}
