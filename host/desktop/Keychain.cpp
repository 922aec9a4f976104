#include "host/Keychain.h"

#include "host/Folders.h"
#include "host/Preferences.h"
#include "host/desktop/Module.h"

#include <filesystem>
#include <system_error>

namespace Host::Keychain {
namespace {

// Beside the folders of the single games. What it holds is newer than what the keychain has.
std::string folder() { return folders().library + "/../pelloria"; }
std::string file() { return folder() + "/keychain"; }

// That of a test's player is only the file.
bool isOfUser() { return folders().library == Folders::ofUser().library; }

bool findInKeychain(const std::string& name, std::string& secret) {
    static const auto find = reinterpret_cast<bool (*)(const std::string&, std::string&)>(
        findInModule("keychain.so", "findSecret"));
    return find && find(name, secret);
}

bool storeInKeychain(const std::string& name, const std::string& secret) {
    static const auto store = reinterpret_cast<bool (*)(const std::string&, const std::string&)>(
        findInModule("keychain.so", "storeSecret"));
    return store && store(name, secret);
}

}

std::string find(const std::string& name) {
    const Preferences kept(file());
    std::string secret = kept.getString(name);
    if (!kept.contains(name) && isOfUser())
        findInKeychain(name, secret);
    return secret;
}

bool store(const std::string& name, const std::string& secret) {
    std::error_code error;
    std::filesystem::create_directories(folder(), error);
    Preferences kept(file());
    if (isOfUser() && storeInKeychain(name, secret))
        kept.remove(name);
    else
        kept.setString(name, secret);
    return kept.synchronize();
}

}
