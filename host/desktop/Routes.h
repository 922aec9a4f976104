#pragma once

#include <istream>

namespace Host {

// Reads the kernel's tables of routes, as /proc/net/route and /proc/net/ipv6_route have them.
bool hasDefaultRoute(std::istream& ipv4, std::istream& ipv6);

}
