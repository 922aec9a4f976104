#pragma once

#include "publisher/base/PellDates.h"
#include "publisher/events/PellEventFields.h"

#include <functional>
#include <optional>
#include <string>

// Sessions of the player. A session ends when the player has been away for more than five minutes, and is
// reported when the next one begins. If the game ended without a call of trackBackgroundVisit(), it counts as
// a crash. For the storage thread.
class PellSessions {
public:
    using AddEvent = std::function<void(const PellFields& fields, const std::string& collection)>;
    PellSessions(PellBase& base, PellEventFields& fields, AddEvent addAutoEvent)
        : mBase(base), mFields(fields), mAddAutoEvent(std::move(addAutoEvent)) {}

    void recordFirstRun();   // does nothing after the first run
    void trackForegroundVisit(PellUtils::Date now);
    void trackBackgroundVisit(PellUtils::Date now);
    void updateSessionLength(PellUtils::Date now);   // call it regularly, in case the game crashes

    static constexpr double kLengthInterval = 60;   // seconds

private:
    void _startSession(std::optional<PellUtils::Date> left);
    void _updateDaysPlayed();

    PellBase& mBase;
    PellEventFields& mFields;
    AddEvent mAddAutoEvent;
    // The stored length of the session includes the time up to this date. Empty in the background.
    std::optional<PellUtils::Date> mCounted;
    bool mHasVisited = false;
};
