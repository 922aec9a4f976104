#pragma once

#include "engine/core/Message.h"
#include "engine/core/Vector2.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Tessaro {
class DataTableRow;
}

namespace Fluvo {

struct LevelPlacementRecord;

// A gate on a map, between two levels. It opens once the player has collected enough ducks, or has watched a
// video instead.
class Gate {
public:
    int getGateId() const { return mId; }
    std::string getLocation() const;
    Tessaro::Vector2 getMapPosition() const;   // x depends on the shape of the screen
    std::string getTexture() const;
    int getLevelOrder() const;         // of the first level after the gate
    bool isMiniGate() const;           // between two levels of a location; false: at the location's start
    bool isConstructionGate() const;   // ducks can't open it

    int getRequiredDucks() const { return mRequiredDucks; }
    int getDucksCounted() const;
    int getDucksMissing() const;

    bool isOpen() const;
    bool isReached() const;   // the previous gate is open
    bool isShown() const;     // the player has seen it open, and has read what it gave
    bool isAtLevel(const LevelPlacementRecord& level) const;
    bool isAfterLevel(const LevelPlacementRecord& level) const;

    bool hasReward() const;
    Tessaro::DataTableRow& getReward() const;   // call it only if there is one
    std::string describeReward() const;         // see GameSettings::describeReward()
    void grantRewardAndMarkShown();

    void markUnlocked();
    void addVideoAdUnlock(std::int64_t now);
    std::int64_t getLastVideoAdTime() const;   // 0: none
    // Ids of the friends who have sent a ticket. Tickets don't open gates.
    std::vector<std::string> getTicketSenders() const;

private:
    friend class GateManager;
    Gate(Tessaro::DataTableRow& row, int previousGateId, const std::map<int, int>& ducksByGate);

    Tessaro::DataTableRow* mRow;
    int mId;
    int mPreviousGateId;
    int mRequiredDucks;
    bool mKnownOpen;
};

// All gates, by id. Sends Messages::kGateOpened when one opens. Keep ids, not pointers: opening a map reloads
// the gates.
class GateManager : Tessaro::MessageReceiver {
public:
    static GateManager* getInstancePtr();
    static void destroyInstance();

    void reload();
    Gate* addGate(Tessaro::DataTableRow& row, const Gate* previousGate);

    // These return null if there is no such gate.
    Gate* getGate(int id);
    Gate* findGateByLocation(const std::string& location);   // at the start of this location
    Gate* findGateByLevel(const LevelPlacementRecord& level);
    Gate* getFirstClosedGate();
    bool isLocationOpen(const std::string& location);   // also true without a gate at its start
    std::vector<Gate*> getMiniGates(const std::string& location = {});   // empty: of all locations

private:
    GateManager();
    bool messageRx(Tessaro::Message& message) override;
    template <class Test> Gate* _find(Test test);
    Gate* _add(Tessaro::DataTableRow& row, const Gate* previousGate, const std::map<int, int>& ducksByGate);
    friend class Gate;
    void _reportOpened();

    std::map<int, Gate> mGates;
    bool mSuspended = false;   // true while the player's rows are replaced: no gate is reported as opened
};

}
