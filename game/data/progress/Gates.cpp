/*
 * Decides which gates are open, from the ducks collected and from flags in the player's progress
 * rows, and announces each gate that opens. A Gate reads its content and progress from the tables
 * when asked; it stores only its ids, its price and whether its opening is already known. Whatever
 * may open a gate ends in GateManager::_reportOpened(), which compares that memory with isOpen(),
 * saves the result and sends Messages::kGateOpened. While the player's rows are being replaced,
 * these reports are suspended.
 */
#include "game/data/progress/Gates.h"

#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/rewards/Rewards.h"

#include <algorithm>
#include <memory>

namespace Fluvo {

namespace {

DataTableManager& tables() { return *DataTableManager::getInstance(); }

// About a third of the ducks in the levels before the gate, in steps of five.
int priceOf(int gateID, const std::map<int, int>& ducksByGate) {
    constexpr int kStep = 5;
    constexpr double kStepsADuck = 0.06999999999999999;   // just below 0.07, so that halves are rounded down
    // Ducks listed under the gate's own id don't count. With 50 ducks before it, the sum is just
    // below 3.5 steps, which rounds to 3 and a price of 15; 60 ducks make 4.2 steps and a price of
    // 20.
    int before = 0;
    for (auto [gate, ducks] : ducksByGate)
        if (gate < gateID)
            before += ducks;
    return kStep * int(before * kStepsADuck + 0.5);
}

DataTableRow& progressOf(int gateID) { return tables().gateProgress.getRow(std::to_string(gateID)); }

// Saves at once, so the flag doesn't depend on a later save.
void mark(int gateID, const char* column) {
    DataTableRow& row = progressOf(gateID);
    row.getColumn(column) = true;
    row.save();
}

std::unique_ptr<GateManager>& instance() {
    static std::unique_ptr<GateManager> sInstance;
    return sInstance;
}

}

// Members are initialised in the order of their declaration, and isOpen() reads mRow, mId and
// mRequiredDucks, so mKnownOpen must be declared after them. A gate that is open already when it
// is created is known as open and isn't announced.
Gate::Gate(DataTableRow& row, int previousGateId, const std::map<int, int>& ducksByGate)
    : mRow(&row), mId(row.getColumn("ID").asInt()), mPreviousGateId(previousGateId),
      mRequiredDucks(priceOf(mId, ducksByGate)), mKnownOpen(isOpen()) {}

// The gate points to its row instead of copying it, so the row has to outlive the gate.
std::string Gate::getLocation() const { return mRow->getColumn("Location").asString(); }
std::string Gate::getTexture() const { return mRow->getColumn("Texture").asString(); }
int Gate::getLevelOrder() const { return mRow->getColumn("LevelOrder").asInt(); }
bool Gate::isMiniGate() const { return mRow->getColumn("IsMiniGate").asBool(); }
bool Gate::isConstructionGate() const { return mRow->getColumn("IsConstructionGate").asBool(); }

Tessaro::Vector2 Gate::getMapPosition() const {
    return GameSettings::placeOnMap(mRow->getColumn("Position").asVector2());
}

// Capped at the price, so getDucksMissing() can't be negative: at a price of 35, 50 ducks count as
// 35 with none missing, and 20 leave 15 missing.
int Gate::getDucksCounted() const { return std::min(tables().getTotalDucksCollected(), mRequiredDucks); }
int Gate::getDucksMissing() const { return mRequiredDucks - getDucksCounted(); }

bool Gate::isOpen() const {
    // A gate that was open stays open, even if later content asks for more ducks.
    DataTableRow& progress = progressOf(mId);
    if (progress.getColumn("HasPaidToUnlock").asBool() || progress.getColumn("Shown").asBool())
        return true;
    // Ducks never open a construction gate; it needs one of the flags above. Another gate with a
    // price of 0 is open from the start.
    return getDucksMissing() == 0 && !isConstructionGate();
}

bool Gate::isReached() const {
    // The first gate has -1 as its previous id, which finds no gate, so it counts as reached.
    const Gate* previous = GateManager::getInstancePtr()->getGate(mPreviousGateId);
    return !previous || previous->isOpen();
}

bool Gate::isShown() const { return progressOf(mId).getColumn("Shown").asBool(); }

bool Gate::isAtLevel(const LevelPlacementRecord& level) const {
    return level.location == getLocation() && level.levelOrder == getLevelOrder();
}

// True for levels before the gate: if it stands at 10, level 9 passes here, while level 10 belongs
// to isAtLevel().
bool Gate::isAfterLevel(const LevelPlacementRecord& level) const {
    return level.location == getLocation() && level.levelOrder < getLevelOrder();
}

bool Gate::hasReward() const { return !mRow->getColumn("RewardID").asString().empty(); }

// Call hasReward() first; without a reward, this would look up an empty id.
DataTableRow& Gate::getReward() const {
    return tables().unlockRewards.getRow(mRow->getColumn("RewardID").asString());
}

std::string Gate::describeReward() const {
    return hasReward() ? GameSettings::describeReward(getReward()) : "";
}

void Gate::grantRewardAndMarkShown() {
    if (hasReward())
        GameSettings::grantReward(getReward());
    // This flag also makes isOpen() true from now on. It isn't checked before the reward is
    // granted, so callers that want to grant it once ask isShown() first.
    mark(mId, "Shown");
}

void Gate::markUnlocked() {
    // The flag must be set before the report, because _reportOpened() finds the gate through
    // isOpen().
    mark(mId, "HasPaidToUnlock");
    GateManager::getInstancePtr()->_reportOpened();
}

void Gate::addVideoAdUnlock(std::int64_t now) {
    // The time is the row's key, so ads watched at different times have separate rows, and
    // getLastVideoAdTime() looks for the latest.
    DataTableRow& row = tables().gateVideoAds.getRow(std::to_string(now));
    row.getColumn("GateID") = std::to_string(mId);
    row.getColumn("LastTimeVideoAdsWatched") = int(now);
    row.save();
    GateManager::getInstancePtr()->_reportOpened();
}

std::int64_t Gate::getLastVideoAdTime() const {
    // Stays 0 if no ad was watched for this gate.
    int last = 0;
    for (DataTableRow* row : tables().gateVideoAds.getRows())
        if (row->getColumn("GateID").asString() == std::to_string(mId))
            last = std::max(last, row->getColumn("LastTimeVideoAdsWatched").asInt());
    return last;
}

std::vector<std::string> Gate::getTicketSenders() const {
    std::vector<std::string> senders;
    for (DataTableRow* row : tables().gateTickets.getRows())
        if (row->getColumn("GateID").asString() == std::to_string(mId))
            senders.push_back(row->getColumn("SenderFacebookID").asString());
    return senders;
}

GateManager::GateManager() : MessageReceiver(Tessaro::kGameMessages | Tessaro::kGateMessages) {}

GateManager* GateManager::getInstancePtr() {
    if (!instance()) {
        // Stored before reload(), so that a call of getInstancePtr() while the gates are built
        // returns this object instead of starting again.
        instance().reset(new GateManager);
        instance()->reload();
    }
    return instance().get();
}

void GateManager::destroyInstance() { instance().reset(); }

void GateManager::reload() {
    // Destroys all gates, so pointers from getGate() and the other searches must not be kept
    // across a reload. The new gates take their present state as known, so reloading announces
    // nothing.
    mGates.clear();
    tables().gateInfo.reloadDatabaseRows();
    const Gate* previous = nullptr;
    // Computed once for all gates, whereas addGate() computes it for its single gate.
    const std::map<int, int> ducks = GameSettings::getDucksPossibleByGate();
    for (DataTableRow* row : tables().gateInfo.getRowsBy("ID"))
        previous = _add(*row, previous, ducks);
}

Gate* GateManager::addGate(DataTableRow& row, const Gate* previousGate) {
    return _add(row, previousGate, GameSettings::getDucksPossibleByGate());
}

Gate* GateManager::_add(DataTableRow& row, const Gate* previousGate, const std::map<int, int>& ducksByGate) {
    Gate gate(row, previousGate ? previousGate->getGateId() : -1, ducksByGate);
    // A gate with the same id is replaced. The returned pointer leads to the stored gate, not to
    // the local one.
    return &mGates.insert_or_assign(gate.getGateId(), gate).first->second;
}

template <class Test> Gate* GateManager::_find(Test test) {
    for (auto& [id, gate] : mGates)
        if (test(gate))
            return &gate;
    return nullptr;
}

Gate* GateManager::getGate(int id) {
    return _find([&](const Gate& gate) { return gate.getGateId() == id; });
}

Gate* GateManager::findGateByLocation(const std::string& location) {
    // Mini gates are skipped, because they don't close off a location.
    return _find([&](const Gate& gate) { return !gate.isMiniGate() && gate.getLocation() == location; });
}

bool GateManager::isLocationOpen(const std::string& location) {
    const Gate* gate = findGateByLocation(location);
    // A location without a gate of its own is open.
    return !gate || gate->isOpen();
}

Gate* GateManager::findGateByLevel(const LevelPlacementRecord& level) {
    return _find([&](const Gate& gate) { return gate.isAtLevel(level); });
}

Gate* GateManager::getFirstClosedGate() {
    return _find([](const Gate& gate) { return !gate.isOpen(); });
}

std::vector<Gate*> GateManager::getMiniGates(const std::string& location) {
    std::vector<Gate*> gates;
    // An empty location selects the mini gates of all locations.
    for (auto& [id, gate] : mGates)
        if (gate.isMiniGate() && (location.empty() || gate.getLocation() == location))
            gates.push_back(&gate);
    return gates;
}

void GateManager::_reportOpened() {
    std::vector<int> opened;
    for (auto& [id, gate] : mGates)
        if (!mSuspended && !gate.mKnownOpen && gate.isOpen()) {
            // Remembering the state makes this a single announcement: at a price of 35, the change
            // from 34 to 35 ducks reports the gate, and the 36th duck doesn't.
            gate.mKnownOpen = true;
            // Saves the opening, so the gate no longer depends on the number of ducks.
            mark(id, "HasPaidToUnlock");
            opened.push_back(id);
        }
    for (int id : opened)   // receivers may reload the gates
        Tessaro::BroadcastManager::getInstancePtr()->messageTx(Tessaro::kGateMessages, Messages::kGateOpened,
                                                               {{"gateID", id}});
}

bool GateManager::messageRx(Tessaro::Message& message) {
    switch (message.id) {
    case Tessaro::kDropPlayerRows:
        // Without the player's rows, isOpen() can't give a meaningful answer, so nothing is
        // reported until they are back.
        mSuspended = true;
        break;
    case Tessaro::kProgressReloaded:
        mSuspended = false;
        // Takes over the state of the reloaded rows silently: gates that they open are not
        // announced as new.
        for (auto& [id, gate] : mGates)
            gate.mKnownOpen = gate.isOpen();
        break;
    case Messages::kDucksChanged:
        _reportOpened();
        break;
    }
    return false;
}

}
