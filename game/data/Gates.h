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

// Stands on a map between two levels until the player has enough ducks from the levels before it, or has paid
// with a video.
class Gate {
public:
    int getGateId() const { return mId; }
    std::string getLocation() const;
    Tessaro::Vector2 getMapPosition() const;   // its x follows the shape of the screen
    std::string getTexture() const;
    int getLevelOrder() const;         // of the level behind it
    bool isMiniGate() const;           // within a location; the others are the way into one
    bool isConstructionGate() const;   // no duck opens it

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
    std::int64_t getLastVideoAdTime() const;   // 0 when there was none
    // Friends. No gate asks for tickets, so none opens it.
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

// All gates by their id. It tells when one opens, by Messages::kGateOpened. Keep ids, not gates: a
// map that is built anew reloads them.
class GateManager : Tessaro::MessageReceiver {
public:
    static GateManager* getInstancePtr();
    static void destroyInstance();

    void reload();
    Gate* addGate(Tessaro::DataTableRow& row, const Gate* previousGate);

    // Null when there is none.
    Gate* getGate(int id);
    Gate* findGateByLocation(const std::string& location);   // the way into it
    Gate* findGateByLevel(const LevelPlacementRecord& level);
    Gate* getFirstClosedGate();
    bool isLocationOpen(const std::string& location);   // no gate leads there, or an open one
    std::vector<Gate*> getMiniGates(const std::string& location = {});   // of all locations

private:
    GateManager();
    bool messageRx(Tessaro::Message& message) override;
    template <class Test> Gate* _find(Test test);
    Gate* _add(Tessaro::DataTableRow& row, const Gate* previousGate, const std::map<int, int>& ducksByGate);
    friend class Gate;
    void _tellWhatOpened();

    std::map<int, Gate> mGates;
    bool mSuspended = false;   // while the player's rows are replaced
};

}
