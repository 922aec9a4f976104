#include "host/Keychain.h"

#include "host/Folders.h"
#include "host/Preferences.h"
#include "host/desktop/Module.h"

#include <filesystem>
#include <map>
#include <system_error>

namespace Host::Keychain {
namespace {

// The folder of the file with secrets, which all the publisher's games share. If a secret is also in the
// desktop's keychain, the one in the file is newer.
std::string folder() { return folders().library + "/../pelloria"; }
std::string file() { return folder() + "/keychain"; }

// Tests have folders of their own, and must not use the player's keychain.
bool isOfUser() { return folders().library == Folders::ofUser().library; }

FindSecret sFind = nullptr;
StoreSecret sStore = nullptr;

SecretState findInDesktop(const std::string& name, std::string& secret) {
    static const auto find = reinterpret_cast<FindSecret>(findInModule("keychain.so", "findSecret"));
    return find ? find(name, secret) : SecretState::Missing;
}

SecretState storeInDesktop(const std::string& name, const std::string& secret) {
    static const auto store = reinterpret_cast<StoreSecret>(findInModule("keychain.so", "storeSecret"));
    return store ? store(name, secret) : SecretState::Missing;
}

// If the keychain is locked, the game doesn't know the player. What it then stores must not replace the
// secrets in the keychain, so nothing is written until the next start, even if the keychain is unlocked
// meanwhile.
bool sWasLocked = false;
std::map<std::string, std::string> sKnown;   // all secrets that this run has found or stored

}

std::string find(const std::string& name) {
    if (sWasLocked && sKnown.contains(name))
        return sKnown[name];
    const Preferences kept(file());
    if (kept.contains(name))
        return sKnown[name] = kept.getString(name);
    std::string secret;
    if (!sWasLocked && (sFind || isOfUser()))
        sWasLocked = (sFind ? sFind : findInDesktop)(name, secret) == SecretState::Locked;
    if (!sWasLocked)
        sKnown[name] = secret;
    return sKnown[name];
}

bool store(const std::string& name, const std::string& secret) {
    sKnown[name] = secret;
    SecretState state = sWasLocked ? SecretState::Locked : SecretState::Missing;
    if (!sWasLocked && (sStore || isOfUser()))
        state = (sStore ? sStore : storeInDesktop)(name, secret);
    sWasLocked = state == SecretState::Locked;
    if (sWasLocked)
        return true;
    std::error_code error;
    std::filesystem::create_directories(folder(), error);
    Preferences kept(file());
    if (state == SecretState::Open)
        kept.remove(name);
    else
        kept.setString(name, secret);
    return kept.synchronize();
}

void replaceDesktop(FindSecret find, StoreSecret store) {
    sFind = find;
    sStore = store;
    sWasLocked = false;
    sKnown.clear();
}

}
