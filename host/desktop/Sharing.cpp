#include "host/Sharing.h"

#include "host/Links.h"
#include "host/Record.h"

namespace Host::Sharing {
namespace {

std::string percentEncoded(const std::string& text) {
    const char digits[] = "0123456789ABCDEF";
    std::string result;
    for (unsigned char c : text) {
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                             c == '-' || c == '.' || c == '_' || c == '~';
        if (isPlain)
            result += char(c);
        else
            result += {'%', digits[c >> 4], digits[c & 15]};
    }
    return result;
}

}

bool isAvailable() { return false; }
void share(const std::string& text) { Record::add("sharing share " + text); }

bool writeMail(const std::string& address, const std::string& subject, const std::string& body) {
    return Links::open("mailto:" + address + "?subject=" + percentEncoded(subject) +
                       "&body=" + percentEncoded(body));
}

}
