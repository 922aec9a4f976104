#pragma once

#include <string>

// Hands a text or a mail to another program.
namespace Host::Sharing {

bool isAvailable();
void share(const std::string& text);
bool writeMail(const std::string& address, const std::string& subject, const std::string& body);

}
