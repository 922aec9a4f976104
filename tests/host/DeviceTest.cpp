// What the game learns about the machine.

#include "host/Device.h"
#include "host/desktop/Routes.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>
#include <string>
#include <vector>

namespace {

TEST(Device, NamesTheLanguagesAsTheTextsDo) {
    // An unset variable reads as empty, since a std::string can't be made from a null pointer.
    const auto valueOf = [](const char* variable) {
        const char* value = std::getenv(variable);
        return std::string(value ? value : "");
    };
    const std::string locale = valueOf("LC_ALL"), preferred = valueOf("LANGUAGE");
    // The entries of LANGUAGE come first and the language of the locale last. Regions are dropped,
    // except that they choose between the two Chinese scripts. Empty entries are skipped, repeated
    // ones stay, and C means English. If the locale itself is C, LANGUAGE is ignored.
    const struct {
        const char *locale, *preferred;
        std::vector<std::string> languages;
    } cases[] = {{"de_DE.UTF-8", "", {"de"}},
                 {"C.UTF-8", "", {"en"}},
                 {"zh_CN.UTF-8", "", {"zh-Hans"}},
                 {"zh_SG", "", {"zh-Hans"}},
                 {"zh_TW.UTF-8", "", {"zh-Hant"}},
                 {"zh_HK.UTF-8", "", {"zh-Hant"}},
                 {"zh_MO", "", {"zh-Hant"}},
                 {"en_US.UTF-8", "nds:pt_BR:zh_TW", {"nds", "pt", "zh-Hant", "en"}},
                 {"C.UTF-8", "de", {"en"}},
                 {"de", "", {"de"}},
                 {"ast_ES.UTF-8", ":ast:es", {"ast", "es", "ast"}},
                 {"de_DE.UTF-8", "C", {"en", "de"}},
                 {".UTF-8", ":", {"en"}}};
    // The cases change the environment of the whole process, so both values were read before and
    // are put back afterwards.
    for (const auto& c : cases) {
        setenv("LC_ALL", c.locale, 1);
        setenv("LANGUAGE", c.preferred, 1);
        EXPECT_EQ(Host::Device::languages(), c.languages) << c.locale << " " << c.preferred;
    }
    setenv("LC_ALL", locale.c_str(), 1);
    setenv("LANGUAGE", preferred.c_str(), 1);
}

TEST(Device, IsOnlineWithADefaultRouteOfEitherKind) {
    const std::string head = "Iface\tDestination\tGateway \tFlags\n", zeros(32, '0');
    // The first line leads only to the own network. The second has a destination of zeros, which
    // makes it the default route.
    const std::string home = "eth0\t000200C0\t00000000\t0001\n", out = "eth0\t00000000\t010200C0\t0003\n";
    // Builds a line of the IPv6 table: target, length of its prefix in hexadecimal digits, source,
    // next hop, numbers and the interface.
    const auto route = [&](const std::string& target, const char* length, const char* interface) {
        return target + " " + length + " " + zeros + " 00 " + zeros +
               " 00000400 00000002 00000000 00000003     " + interface + "\n";
    };
    const std::string own = "fe80" + std::string(28, '0');
    // A default route needs a target of zeros with a prefix of length 00, so the one with 60
    // doesn't count. Nor does one through the loopback interface lo.
    const struct {
        std::string ipv4, ipv6;
        bool isOnline;
    } cases[] = {{head + home + out, "", true},
                 {head + home, route(own, "40", "eth0") + route(zeros, "00", "lo"), false},
                 {head, route(own, "40", "eth0") + route(zeros, "00", "wlan0"), true},
                 {head, route(zeros, "60", "eth0"), false},
                 {"", "", false}};
    for (const auto& c : cases) {
        std::istringstream ipv4(c.ipv4), ipv6(c.ipv6);
        EXPECT_EQ(Host::hasDefaultRoute(ipv4, ipv6), c.isOnline) << c.ipv4 << c.ipv6;
    }
}

}
