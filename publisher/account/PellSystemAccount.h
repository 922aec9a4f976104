#pragma once

#include <functional>
#include <string>

// The player's Facebook account, if the system has one. A game that can reach the account implements this
// interface, and passes it to PelloriaAPI::setSystemAccount(). The functions are called on the main thread.
// They may call `answer` on any thread, but not after the destructor.
class PellSystemAccount {
public:
    enum class Access { Granted, Disabled, NoAccount, Cancelled, Failed };
    enum class Renewal { Renewed, Rejected, Failed };

    virtual ~PellSystemAccount() = default;
    // Asks for the permission "email", for the application with this id. `token` is empty unless the
    // permission is granted.
    virtual void getToken(const std::string& appId,
                          std::function<void(Access access, const std::string& token)> answer) = 0;
    // called when Facebook has rejected the old token
    virtual void renewToken(std::function<void(Renewal renewal)> answer) = 0;
};
