#pragma once

#include "publisher/base/PellValue.h"

#include <string>

// Gathers the fields of one event over time, until it is due. For the main thread.
class PellEventTracker {
public:
    explicit PellEventTracker(std::string name) : mName(std::move(name)) {}

    // The operators are add, max, min and replace; all but the last want a number.
    void update(const std::string& field, const PellValue& value, const std::string& op);
    void setIfEmpty(const std::string& field, const PellValue& value) { mFields.try_emplace(field, value); }
    PellFields pop();   // the fields; afterwards there are none

    const std::string& getName() const { return mName; }

private:
    std::string mName;
    PellFields mFields;
};
