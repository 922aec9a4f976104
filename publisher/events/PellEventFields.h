#pragma once

#include "publisher/base/PellBase.h"

#include <functional>
#include <mutex>
#include <set>
#include <string>

// The fields that the library adds to every event: about the player, the device and the session.
class PellEventFields {
public:
    enum Mode { All, Cloud, None };   // Cloud: the game has a server that knows its players

    explicit PellEventFields(PellBase& base);

    Mode getMode() const { return mMode; }
    bool isFiltered(const std::string& name) const { return mFiltered.contains(name); }

    // Stores the fields that stay the same until the game ends. Call it on the storage thread, once the
    // player is known.
    void fixStaticFields();
    PellFields collect() const;                     // all fields of an event that happens now
    PellValue get(const std::string& name) const;   // null for an unknown name

    // Fields about the player's account. This default is for guests; PellAccount replaces it before the
    // first event.
    std::function<PellFields()> getUserFields = [] {
        return PellFields{{"pell_plus", false},
                          {"pell_user_id", 0},
                          {"pell_username", "Guest"},
                          {"privacy_policy_version", 0}};
    };
    // The fields "adid" and "network", if an attribution service runs and the publisher wants them.
    std::function<PellFields()> getAttributionFields = [] { return PellFields(); };
    // Whether the session began when the game came back from the background. For the storage thread.
    bool isFromBackground = false;

private:
    PellBase& mBase;
    Mode mMode;
    std::set<std::string> mFiltered, mNames;
    mutable std::mutex mMutex;
    PellFields mStatic;
};
