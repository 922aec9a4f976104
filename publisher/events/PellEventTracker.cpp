/*
 * Builds up one event's fields by replacing values, adding numbers or keeping the largest or
 * smallest, until pop() hands them over and leaves the tracker empty.
 */
#include "publisher/events/PellEventTracker.h"

#include "publisher/base/PellLog.h"

#include <utility>

void PellEventTracker::update(const std::string& field, const PellValue& value, const std::string& op) {
    if (op == "replace") {
        mFields[field] = value;
        return;
    }
    const bool isKnown = op == "add" || op == "max" || op == "min";
    if (!isKnown || !value.isNumber())
        return PellLog::warning("updatePanelClosesEvent: invalid operator (%@) or value (%@)", op, value);
    // A field that is missing or isn't a number counts as 0, so "add" with 5 gives 5 there.
    const PellValue current = mFields[field].isNumber() ? mFields[field] : PellValue(0);
    if (op == "add")
        mFields[field] = current.getNumber() + value.getNumber();
    else if (op == "max")
        mFields[field] = current.getNumber() < value.getNumber() ? value : current;
    else
        mFields[field] = current.getNumber() > value.getNumber() ? value : current;
}

PellFields PellEventTracker::pop() {
    PellLog::debug("EventTracker - reseting event: %@", mName);
    return std::exchange(mFields, {});
}
