#pragma once

#include "publisher/base/PellBase.h"

#include <functional>
#include <mutex>
#include <set>
#include <string>

// The fields that the library adds to every event by itself: who plays, on what, since when.
class PellEventFields {
public:
    enum Mode { All, Cloud, None };   // Cloud: the game has a server that knows its players

    explicit PellEventFields(PellBase& base);

    Mode getMode() const { return mMode; }
    bool isFiltered(const std::string& name) const { return mFiltered.contains(name); }

    void fixStaticFields();   // on the storage thread, once the player is known: they stay so for this run
    PellFields collect() const;                     // all that belong to an event of now
    PellValue get(const std::string& name) const;   // null for a name that nobody knows

    // What is known of the player's account. Whoever knows one says so before the first event.
    std::function<PellFields()> getUserFields = [] {
        return PellFields{{"pell_plus", false},
                          {"pell_user_id", 0},
                          {"pell_username", "Guest"},
                          {"privacy_policy_version", 0}};
    };
    // adid and network, while an attribution service runs and the publisher wants them.
    std::function<PellFields()> getAttributionFields = [] { return PellFields(); };
    bool isFromBackground = false;   // of the session; for the storage thread

private:
    PellBase& mBase;
    Mode mMode;
    std::set<std::string> mFiltered, mNames;
    mutable std::mutex mMutex;
    PellFields mStatic;
};
