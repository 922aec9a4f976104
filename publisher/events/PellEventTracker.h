#pragma once

#include "publisher/base/PellValue.h"

#include <string>

// Collects the fields of one event until it is sent. For the main thread.
class PellEventTracker {
public:
    explicit PellEventTracker(std::string name) : mName(std::move(name)) {}

    // `op` is add, max, min or replace; all but the last need a number.
    void update(const std::string& field, const PellValue& value, const std::string& op);
    void setIfEmpty(const std::string& field, const PellValue& value) { mFields.try_emplace(field, value); }
    PellFields pop();   // returns the fields and clears them

    const std::string& getName() const { return mName; }

private:
    std::string mName;
    PellFields mFields;
};
