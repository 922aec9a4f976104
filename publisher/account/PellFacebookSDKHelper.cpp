/*
 * Asks the system for the player's token and tests it with one web request before handing it over.
 * If the reply shows the token to be bad, the account is told to renew it and the token is fetched
 * a second time. One shared request object travels through these callbacks and carries the
 * handler, the token and the mark that the test is still to be made. Each path that finishes calls
 * the handler once.
 */
#include "publisher/account/PellFacebookSDKHelper.h"

#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

#include <utility>

using Access = PellSystemAccount::Access;
using Renewal = PellSystemAccount::Renewal;

void PellFacebookSDKHelper::getToken(Handler handler) {
    if (!isSupported())
        return handler("", "no_system_account");
    _requestToken(std::make_shared<PellGetTokenRequest>(PellGetTokenRequest{std::move(handler)}));
}

void PellFacebookSDKHelper::_requestToken(const Request& request) {
    mAccount->getToken(
        mBase.settings["fb_app_id"].getText(), [this, request](Access access, const std::string& token) {
            // Goes back to the main thread, whichever thread the account answers on.
            mBase.main.post([this, request, access, token] { _handleAccess(request, access, token); });
        });
}

void PellFacebookSDKHelper::_handleAccess(const Request& request, Access access, const std::string& token) {
    // Kept for the later steps, which are given only the request.
    request->accessToken = access == Access::Granted ? token : "";
    switch (access) {
    case Access::Granted:
        // The mark is cleared as it is read, so a token fetched after a renewal goes straight to
        // the handler. Otherwise a token that keeps being refused would go round and round.
        if (!token.empty() && std::exchange(request->doVerify, false))
            return _verifyToken(request);
        return request->complete(token, "success");
    case Access::Disabled:
        return request->complete("", "access_disabled");
    case Access::NoAccount:
        return request->complete("", "no_system_account");
    case Access::Cancelled:
        return request->complete("", "login_cancelled");
    case Access::Failed:
        PellLog::warning("PellFacebookSDKHelper: the system's account can't be reached");
        return request->complete("", "unknown");
    }
}

void PellFacebookSDKHelper::_verifyToken(const Request& request) {
    PellLog::debug("PellFacebookSDKHelper: verify token is valid");
    const std::string host = mBase.settings["fb_graph_domain"].getText("graph.facebook.com");
    const std::string url = PellSettings::addressOf(host) +
                            "/v2.4/me?access_token=" + PellUtils::encodeURIComponent(request->accessToken);
    constexpr int kPatience = 12;   // seconds
    Host::Web::send({.url = url, .patience = kPatience}, [this, request](const Host::Web::Reply& reply) {
        constexpr int kBadRequest = 400;
        // Only this status leads to a renewal. Any other, such as 500, or 0 for a failed
        // connection, leaves the token in use.
        if (reply.status == kBadRequest)
            return _renewToken(request);
        if (reply.status == 0)
            PellLog::warning("PellFacebookSDKHelper: connection error validating token, we'll just "
                             "assume it's good");
        else
            PellLog::debug("PellFacebookSDKHelper: token verified: %@", reply.status);
        request->complete(request->accessToken, "success");
    });
}

void PellFacebookSDKHelper::_renewToken(const Request& request) {
    mAccount->renewToken([this, request](Renewal renewal) {
        mBase.main.post([this, request, renewal] {
            if (renewal == Renewal::Renewed)
                return _requestToken(request);
            const bool isRejected = renewal == Renewal::Rejected;
            if (isRejected)
                PellLog::debug("PellFacebookSDKHelper: renew request rejected");
            else
                PellLog::warning("PellFacebookSDKHelper: error renewing token, we'll assume it's good");
            // The old token is passed on in both cases, so only the result tells the caller about
            // a rejection.
            request->complete(request->accessToken, isRejected ? "access_disabled" : "success");
        });
    });
}
