/*
 * Sharing only leaves a line in the record here, while mail is handed to Links as a mailto link.
 */
#include "host/Sharing.h"

#include "host/Links.h"
#include "host/Record.h"

namespace Host::Sharing {
bool isAvailable() { return false; }
void share(const std::string& text) { Record::add("sharing share " + text); }

bool writeMail(const std::string& address, const std::string& subject, const std::string& body) {
    // A bare & in the subject or body would start another field.
    return Links::open("mailto:" + address + "?subject=" + Links::encode(subject) +
                       "&body=" + Links::encode(body));
}

}
