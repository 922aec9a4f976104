#pragma once

#include <string>

// The desktop's own keychain, as the module reaches it. It is never asked to unlock.
enum class SecretState { Missing, Locked, Open };

using FindSecret = SecretState (*)(const std::string& name,
                                   std::string& secret);   // empty when there is none
using StoreSecret = SecretState (*)(const std::string& name, const std::string& secret);
