#pragma once

#include <string>

// The state of the desktop's own keychain. The module never asks the player to unlock it.
enum class SecretState { Missing, Locked, Open };

using FindSecret = SecretState (*)(const std::string& name,
                                   std::string& secret);   // empty if there is none
using StoreSecret = SecretState (*)(const std::string& name, const std::string& secret);
