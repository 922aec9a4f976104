#pragma once

#include "publisher/base/PellValue.h"

#include <functional>
#include <string>
#include <vector>

// The publisher's services, as far as the game calls them. They run without an account and send nothing: what
// is reported stays in memory, where tests read it.
class PelloriaAPI {
public:
    using Fields = PellFields;   // {{"level", 3}, {"won", true}, {"name", "well"}}

    static void initialize();   // once; later calls are ignored
    // Asked before every event; what it answers is part of the event, unless the event names the field
    // itself.
    static void setCommonProperties(std::function<Fields()> callback);
    static void addEvent(const std::string& collection, const Fields& fields);   // dropped before initialize
    static std::string getFirstPlayTime();   // "2026-01-31T18:05:00.000Z"; empty before initialize

    struct Event {
        std::string collection;
        Fields fields;
    };
    static const std::vector<Event>& getEvents();   // the newest thousand at least
    static void clearEvents();
};
