#pragma once

#include "publisher/base/PellDates.h"
#include "publisher/events/PellEventFields.h"

#include <functional>
#include <optional>
#include <string>

// When the player comes and goes. A session ends once he has been away for more than five minutes, and is
// told when the next one begins; one without a farewell has crashed. For the storage thread.
class PellSessions {
public:
    using AddEvent = std::function<void(const PellFields& fields, const std::string& collection)>;
    PellSessions(PellBase& base, PellEventFields& fields, AddEvent addAutoEvent)
        : mBase(base), mFields(fields), mAddAutoEvent(std::move(addAutoEvent)) {}

    void recordFirstRun();   // does nothing on any later one
    void trackForegroundVisit(PellUtils::Date now);
    void trackBackgroundVisit(PellUtils::Date now);
    void updateSessionLength(PellUtils::Date now);   // now and then: a crash then loses little

    static constexpr double kLengthInterval = 60;   // seconds

private:
    void _startSession(std::optional<PellUtils::Date> left);
    void _updateDaysPlayed();

    PellBase& mBase;
    PellEventFields& mFields;
    AddEvent mAddAutoEvent;
    std::optional<PellUtils::Date> mCounted;   // up to here the visit is part of the session's length
    bool mHasVisited = false;
};
