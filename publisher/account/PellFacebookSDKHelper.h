#pragma once

#include "publisher/account/PellSystemAccount.h"
#include "publisher/base/PellBase.h"

#include <functional>
#include <memory>
#include <string>

// Gets the token of the player's Facebook account, and checks it with Facebook. For the main thread.
class PellFacebookSDKHelper {
public:
    PellFacebookSDKHelper(PellBase& base, std::unique_ptr<PellSystemAccount> account)
        : mBase(base), mAccount(std::move(account)) {}

    bool isSupported() const { return mAccount != nullptr; }

    // The result is "success", "access_disabled", "no_system_account", "login_cancelled" or "unknown".
    using Handler = std::function<void(const std::string& token, const std::string& result)>;
    void getToken(Handler handler);

private:
    struct PellGetTokenRequest {
        Handler complete;
        std::string accessToken = {};
        bool doVerify = true;   // only once: a renewed token isn't checked again
    };
    using Request = std::shared_ptr<PellGetTokenRequest>;

    void _requestToken(const Request& request);
    void _handleAccess(const Request& request, PellSystemAccount::Access access, const std::string& token);
    void _verifyToken(const Request& request);
    void _renewToken(const Request& request);

    PellBase& mBase;
    const std::unique_ptr<PellSystemAccount> mAccount;
};
