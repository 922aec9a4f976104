/*
 * Gives the device one notice for each number of days in kDays, all with the same text and timed
 * from the call, and takes back pending ones on clear().
 */
#include "platform/Reminders.h"

#include "engine/files/TextManager.h"
#include "host/Notices.h"

#include <string>

namespace Fluvo {

namespace {

constexpr int kDays[] = {1, 2, 3, 7, 14};   // after the player has left
constexpr int kSecondsOfDay = 24 * 60 * 60;

}

void Reminders::schedule() {
    for (int days : kDays)
        Host::Notices::schedule("reminder" + std::to_string(days),
                                Tessaro::TextManager::getString("REMINDER"), days * kSecondsOfDay);
}

void Reminders::clear() { Host::Notices::clearAll(); }

}
