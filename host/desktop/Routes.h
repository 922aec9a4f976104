#pragma once

#include <istream>

namespace Host {

// Expects the kernel's tables of routes, /proc/net/route and /proc/net/ipv6_route.
bool hasDefaultRoute(std::istream& ipv4, std::istream& ipv6);

}
