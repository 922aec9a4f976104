#include "game/data/rewards/EnergySystem.h"

#include "engine/core/Message.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace Fluvo {

namespace {

using GameSettings::getPlayerValue;
using GameSettings::setPlayerValue;

// The player's row "MaxEnergy" holds how much their maximum exceeds the game's usual one, plus this number.
constexpr float kBonusOffset = 7;
constexpr int kShortestRecharge = 300;   // seconds
constexpr int kLongestRecharge = 3600;   // seconds
// Seconds. A longer wait for the next refill means that the clock was set back.
constexpr int kLongestWait = 90000;

Tessaro::Property setting(const char* name) {
    return DataTableManager::getInstance()->energySettings.getRow(name).getColumn("Value");
}

std::int64_t timerStart() {
    constexpr std::int64_t kEndOfTime = 1LL << 40;
    return std::clamp<std::int64_t>(
        std::atoll(getPlayerValue("NextHeartDueToTimerStartTime").asString().c_str()), -1, kEndOfTime);
}
void startTimer(std::int64_t now) { setPlayerValue("NextHeartDueToTimerStartTime", std::to_string(now)); }

// Limits the number, since a damaged file may hold anything.
float numberOf(const char* key) {
    constexpr float kMost = 1e6f;
    const float number = Tessaro::Property(getPlayerValue(key).asString()).asFloat();
    return number > 0 ? std::min(number, kMost) : 0;
}
float storedEnergy() { return numberOf("HeartCount"); }
float maxEnergyBonus() { return std::max(numberOf("MaxEnergy") - kBonusOffset, 0.0f); }

}

float EnergySystem::getEnergy() {
    _refill(Host::Clock::unixTime());
    return storedEnergy();
}

float EnergySystem::getMaxEnergy() const { return maxEnergyBonus() + setting("MaxEnergy").asFloat(); }

void EnergySystem::setEnergy(float energy) {
    setPlayerValue("HeartCount", energy, std::to_string(Host::Clock::localTime()));
}

bool EnergySystem::_changeTo(float energy) {
    bool changed = energy != storedEnergy();
    if (changed)
        setEnergy(energy);
    return changed;
}

bool EnergySystem::addEnergy(float amount) {
    return _changeTo(std::min(storedEnergy() + amount, getMaxEnergy()));
}

bool EnergySystem::spendEnergy(float amount) {
    const bool changed = _changeTo(std::max(getEnergy() - amount, 0.0f));
    _refill(Host::Clock::unixTime());   // if the energy was full, the timer for the next refill starts now
    return changed;
}

void EnergySystem::addMaxEnergyBonus(float amount) {
    setPlayerValue("MaxEnergy", std::max(maxEnergyBonus() + amount, 0.0f) + kBonusOffset);
}

int EnergySystem::getRechargeRate() const {
    return std::clamp(setting("RechargeRate").asInt(), kShortestRecharge, kLongestRecharge);
}

std::int64_t EnergySystem::_secondsSinceStart(std::int64_t now) const {
    if (now < timerStart())
        startTimer(now);   // the clock was set back
    return now - timerStart();
}

std::int64_t EnergySystem::_secondsUntilNext(std::int64_t now) {
    std::int64_t wait = timerStart() + getRechargeRate() - now;
    if (wait <= kLongestWait)
        return wait;
    startTimer(now);
    setEnergy(getMaxEnergy());
    return getRechargeRate();
}

std::string EnergySystem::getTimeRemainingText() {
    const std::int64_t now = Host::Clock::unixTime();
    _refill(now);
    int seconds = int(_secondsUntilNext(now));
    if (seconds < 0) {
        startTimer(now);
        seconds = getRechargeRate();
    }
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

void EnergySystem::_refill(std::int64_t now) {
    addEnergy(0);   // takes away what is above the maximum, which a later version may have lowered
    if (timerStart() < 0)
        return;   // refills are switched off
    const auto isFull = [this] { return storedEnergy() == getMaxEnergy(); };
    if (mWasFull && !isFull()) {
        startTimer(now);
        mWasFull = false;
    }
    if (!isFull() && now < timerStart()) {
        _secondsUntilNext(now);
        _secondsSinceStart(now);   // the clock was set back, so the timer starts again
    }
    int rate = getRechargeRate();
    if (!isFull() && timerStart() + rate <= now) {
        std::int64_t refills = _secondsSinceStart(now) / rate;
        // Time that isn't enough for another refill counts towards the next one.
        if (addEnergy(setting("RechargeAmount").asFloat() * float(refills)))
            startTimer(now - _secondsSinceStart(now) % rate);
    }
    mWasFull = mWasFull || isFull();
}

namespace GameSettings {

EnergySystem& energySystem() {
    static EnergySystem sEnergySystem;
    return sEnergySystem;
}

float getPrice(const LevelChoice& level, Try which) {
    if (level.from != LevelOrigin::Map)
        return 0;
    return setting(which == Try::First ? "PlayCost" : "RetryCost").asFloat();
}

bool canPay(const LevelChoice& level, Try which) {
    return getPrice(level, which) <= 0 || !energySystem().isEmpty();
}

void refillEnergy() {
    energySystem().addEnergy(energySystem().getMaxEnergy() - energySystem().getEnergy());
    Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGameMessages, Messages::kEnergyRestored);
}

}

}
