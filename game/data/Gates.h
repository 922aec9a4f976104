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

// A gate on a map, between two levels. It opens once the player has enough ducks from the levels before it,
// or has watched a video instead.
class Gate {
public:
    int getGateId() const { return mId; }
    std::string getLocation() const;
    Tessaro::Vector2 getMapPosition() const;   // x depends on the shape of the screen
    std::string getTexture() const;
    int getLevelOrder() const;         // of the level behind it
    bool isMiniGate() const;           // inside a location; other gates lead into one
    bool isConstructionGate() const;   // ducks can't open it

    int getRequiredDucks() const { return mRequiredDucks; }
    int getDucksCounted() const;
    int getDucksMissing() const;

    bool isOpen() const;
    bool isReached() const;   // the gate before it is open
    bool isShown() const;     // the map has played its opening
    bool isAtLevel(const LevelPlacementRecord& level) const;
    bool isAfterLevel(const LevelPlacementRecord& level) const;

    bool hasReward() const;
    void grantRewardAndMarkShown();

    void markUnlocked();
    void addVideoAdUnlock(std::int64_t now);
    std::int64_t getLastVideoAdTime() const;   // 0: none
    // Friends who have sent a ticket. Gates don't ask for tickets, so these don't open one.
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

    // These return null if there is none.
    Gate* getGate(int id);
    Gate* findGateByLocation(const std::string& location);   // the gate that leads into it
    Gate* findGateByLevel(const LevelPlacementRecord& level);
    Gate* getFirstClosedGate();
    bool isLocationOpen(const std::string& location);                    // true if no gate leads there
    std::vector<Gate*> getMiniGates(const std::string& location = {});   // empty: of all locations

private:
    GateManager();
    bool messageRx(Tessaro::Message& message) override;
    template <class Test> Gate* _find(Test test);
    Gate* _add(Tessaro::DataTableRow& row, const Gate* previousGate, const std::map<int, int>& ducksByGate);
    friend class Gate;
    void _reportOpened();

    std::map<int, Gate> mGates;
    bool mSuspended = false;   // while the player's rows are replaced
};

}
