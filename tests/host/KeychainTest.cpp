// Secrets outlast the game, whatever state the desktop's keychain is in.

#include "host/Keychain.h"
#include "host/Folders.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

#include <map>

namespace {

namespace Keychain = Host::Keychain;

// Together with sSecrets, this plays the keychain of the desktop. A test can change the state
// while the game goes on running.
SecretState sState;
std::map<std::string, std::string> sSecrets;

// Leaves the secret untouched unless the keychain is open. A name that was never stored then gives
// an empty text.
SecretState find(const std::string& name, std::string& secret) {
    if (sState == SecretState::Open)
        secret = sSecrets[name];
    return sState;
}
SecretState store(const std::string& name, const std::string& secret) {
    if (sState == SecretState::Open)
        sSecrets[name] = secret;
    return sState;
}

class KeychainTest : public testing::Test {
protected:
    // mFolders is initialised before this body runs, so it still gets the real folders, which the
    // destructor puts back.
    KeychainTest() { Host::folders() = Host::Folders::below(mFolder.path); }
    ~KeychainTest() override {
        Host::folders() = mFolders;
        Keychain::replaceDesktop(nullptr, nullptr);
        sSecrets.clear();
    }
    // Acts as a new start of the game: what the last run held only in memory is forgotten.
    static void start(SecretState state) {
        sState = state;
        Keychain::replaceDesktop(find, store);
    }

private:
    const Host::Folders mFolders = Host::folders();
    const TestFolder mFolder;
};

TEST_F(KeychainTest, AGameThatFindsItLockedChangesNothing) {
    start(SecretState::Open);
    Keychain::store("user", "Anna");
    start(SecretState::Locked);
    EXPECT_EQ(Keychain::find("user"), "");
    Keychain::store("user", "Guest");
    EXPECT_EQ(Keychain::find("user"), "Guest");
    // Set directly instead of through start(), so the same run goes on. It must keep to its own
    // values and not mix the guest's cookies with Anna's secrets.
    sState = SecretState::Open;   // the player unlocks the keychain for another program
    Keychain::store("cookies", "of the guest");
    EXPECT_EQ(Keychain::find("cookies"), "of the guest");
    start(SecretState::Open);
    EXPECT_EQ(Keychain::find("user"), "Anna");
    EXPECT_EQ(Keychain::find("cookies"), "");
}

TEST_F(KeychainTest, SecretsStayKnownWhenItIsLockedLater) {
    start(SecretState::Open);
    Keychain::store("user", "Anna");
    start(SecretState::Open);
    // This first read after the start fetches the secret, which then stays known although the
    // keychain gets locked.
    EXPECT_EQ(Keychain::find("user"), "Anna");
    sState = SecretState::Locked;
    EXPECT_EQ(Keychain::find("user"), "Anna");
}

TEST_F(KeychainTest, WithoutAKeychainAFileKeepsTheSecrets) {
    start(SecretState::Missing);
    Keychain::store("user", "Anna");
    start(SecretState::Missing);
    EXPECT_EQ(Keychain::find("user"), "Anna");
    // A keychain has appeared since the last run. The secret from the file must still be found,
    // but new values go to the keychain.
    start(SecretState::Open);
    EXPECT_EQ(Keychain::find("user"), "Anna");
    Keychain::store("user", "Bert");
    EXPECT_EQ(sSecrets["user"], "Bert");
    start(SecretState::Open);
    // The older value from the file must not win over the newer one in the keychain.
    EXPECT_EQ(Keychain::find("user"), "Bert");
}

}
