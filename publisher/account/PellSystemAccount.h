#pragma once

#include <functional>
#include <string>

// The player's Facebook account, if the system has one. This is an interface: a game that can reach the
// account implements it, and passes it to the library before it starts that. It is called on the main thread.
// Its answers may come on any thread, but not after its destructor.
class PellSystemAccount {
public:
    enum class Access { Granted, Disabled, NoAccount, Cancelled, Failed };
    enum class Renewal { Renewed, Rejected, Failed };

    virtual ~PellSystemAccount() = default;
    // Asks for the permission "email", for the application with this id. There is a token only if that is
    // granted.
    virtual void getToken(const std::string& appId,
                          std::function<void(Access access, const std::string& token)> answer) = 0;
    // Facebook has rejected the old one
    virtual void renewToken(std::function<void(Renewal renewal)> answer) = 0;
};
