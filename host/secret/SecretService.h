#pragma once

#include <string>

// The state of the desktop's own keychain. The functions below never ask the player to unlock it.
enum class SecretState { Missing, Locked, Open };

using FindSecret = SecretState (*)(const std::string& name,
                                   std::string& secret);   // `secret` isn't changed if there is none
using StoreSecret = SecretState (*)(const std::string& name, const std::string& secret);
