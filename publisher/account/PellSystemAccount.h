#pragma once

#include <functional>
#include <string>

// The player's Facebook account, as some systems keep it. The library ships none; a game that can reach one
// hands it in before it starts the library. It is called on the main thread. Its answers may come on any
// thread, but not after its destructor.
class PellSystemAccount {
public:
    enum class Access { Granted, Disabled, NoAccount, Cancelled, Failed };
    enum class Renewal { Renewed, Rejected, Failed };

    virtual ~PellSystemAccount() = default;
    // For the application with this id, which wants the permission "email". There is a token if it is
    // granted.
    virtual void getToken(const std::string& appId,
                          std::function<void(Access access, const std::string& token)> answer) = 0;
    virtual void renewToken(std::function<void(Renewal renewal)> answer) = 0;   // Facebook has rejected it
};
