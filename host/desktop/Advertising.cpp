/*
 * Stands in for advertising where there is none: the object that openAdvertising() hands out only
 * records the choice about tracking.
 */
#include "host/Advertising.h"

#include "host/Record.h"

namespace Host {
namespace {

struct NoAdvertising : Advertising {
    void setTrackingAllowed(bool isAllowed) override {
        Record::add("advertising setTrackingAllowed " + std::to_string(int(isAllowed)));
    }
};

}

std::unique_ptr<Advertising> openAdvertising() { return std::make_unique<NoAdvertising>(); }

}
