/*
 * Searches the IPv4 table and then the IPv6 table, and stops at the first default route.
 */
#include "host/desktop/Routes.h"

#include <sstream>
#include <string>

namespace Host {

bool hasDefaultRoute(std::istream& ipv4, std::istream& ipv6) {
    const std::string everywhere(32, '0');
    for (std::string line; std::getline(ipv4, line);) {
        std::istringstream columns(line);
        std::string interface, target;
        // The target is the second column; the table's heading doesn't match the zeros.
        if (columns >> interface >> target && target == "00000000")
            return true;
    }
    for (std::string line; std::getline(ipv6, line);) {
        std::istringstream columns(line);
        std::string target, length, word, interface;
        columns >> target >> length;
        while (columns >> word)
            interface = word;                                              // the last column
        // The prefix length must be zero too, because a route to the single address :: has the
        // same target.
        if (target == everywhere && length == "00" && interface != "lo")   // lo's route leads nowhere
            return true;
    }
    return false;
}

}
