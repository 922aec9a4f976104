#pragma once

#include <istream>

namespace Host {

// Whether the machine can reach other networks. Expects the contents of /proc/net/route and
// /proc/net/ipv6_route.
bool hasDefaultRoute(std::istream& ipv4, std::istream& ipv6);

}
