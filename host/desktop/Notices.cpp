/*
 * On the desktop no notice is shown: each request is only added to the record, and permission
 * always counts as missing.
 */
#include "host/Notices.h"

#include "host/Record.h"

namespace Host::Notices {

void requestPermission() { Record::add("notices requestPermission"); }
bool hasPermission() { return false; }

void schedule(const std::string& identifier, const std::string& text, int secondsFromNow) {
    Record::add("notices schedule " + identifier + " " + std::to_string(secondsFromNow) + " " + text);
}

void clearAll() { Record::add("notices clearAll"); }
void setBadge(int number) { Record::add("notices setBadge " + std::to_string(number)); }

}
