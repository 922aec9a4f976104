#pragma once

#include <cstdint>
#include <string>

namespace Fluvo {

// Levels cost energy; time gives it back. The numbers lie in the player's rows and in the game's settings,
// and every change is saved at once. `now` is the time of day in whole seconds since 1970.
class EnergySystem {
public:
    float getEnergy() const;
    float getMaxEnergy() const;
    bool isFull() const { return getEnergy() == getMaxEnergy(); }
    bool hasEnoughEnergy(float cost) const { return getEnergy() >= cost; }

    // They answer whether the energy changed. It never passes the maximum nor falls below 0.
    bool addEnergy(float amount);
    bool spendEnergy(float amount);   // what is due is added first
    void setEnergy(float energy);
    void addMaxEnergyBonus(float amount);

    void update(std::int64_t now);                        // adds what is due
    std::string getTimeRemainingText(std::int64_t now);   // "04:50" until the next refill
    int getRechargeRate() const;                          // seconds from one refill to the next

private:
    bool _changeTo(float energy);
    std::int64_t _secondsSinceStart(std::int64_t now) const;
    std::int64_t _secondsUntilNext(std::int64_t now);

    bool mWasFull = false;   // at the end of the last update
};

namespace GameSettings {

EnergySystem& energySystem();
void refillEnergy();   // to the maximum, and tells the meters

}

}
