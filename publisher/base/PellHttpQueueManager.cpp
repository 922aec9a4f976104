#include "publisher/base/PellHttpQueueManager.h"

#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

namespace {

constexpr int kPatience = 12;   // seconds

}

Host::Web::Request PellHttpQueueManager::makeRequest(const std::string& url) const {
    constexpr std::size_t kLargest = 4 << 20;   // a manifest with all statistics has some 100 KB
    Host::Web::Request request{
        .url = url, .body = {}, .headers = {}, .patience = kPatience, .largest = kLargest};
    const std::string mainHost = PellSettings::addressOf(mSettings["main_mobile_host"].getText());
    const bool isMain = !mainHost.empty() && url.starts_with(mainHost + "/");
    if (!isMain) {
        std::string credential =
            PellUtils::base64Encode("mobileapi:" + mSettings["http_password"].getText("Tp4Gx8Lq2ZcV"));
        // base64Encode() breaks long lines, but a header must be one line
        std::erase_if(credential, [](char c) { return c == '\r' || c == '\n'; });
        request.headers.push_back("Authorization: Basic " + credential);
    }
    return request;
}

void PellHttpQueueManager::submit(Host::Web::Request request,
                                  std::function<void(const PellHttpResult&)> answer) {
    mQueue.post([this, request = std::move(request), answer = std::move(answer), login = getLogin()] {
        answer(_send(request, login));
    });
}

void PellHttpQueueManager::end() {
    constexpr std::chrono::milliseconds kFarewell(500);
    mQueue.whenDone().wait_for(kFarewell);
    mCall.cancel();
    mQueue.end();
}

PellHttpResult PellHttpQueueManager::_send(Host::Web::Request request, int login) {
    beforeRequest(request);
    PellLog::debug("Requesting url: %@", request.url.substr(0, request.url.find('?')));
    const Host::Web::Reply reply = mCall.send(request);
    afterReply(reply);
    PellHttpResult result;
    result.status = reply.status;
    result.login = login;
    constexpr int kFine = 200;
    if (reply.status != kFine) {
        PellLog::debug("Submission failed, status code: %@", reply.status);
        if (!mIsLastInError)
            mEvents.broadcast("PELL_API_EVENT_SERVICE_UNAVAILABLE");
        mIsLastInError = true;
        return result;
    }
    mIsLastInError = false;
    result.json = PellValue::parse(reply.body).value_or(PellValue());
    if (result.json["success"].getBool(true)) {
        result.outcome = PellHttpResult::Accepted;
    } else if (result.json["error"].getText() == "session") {
        result.outcome = PellHttpResult::InvalidSession;
        onInvalidSession(login);
    }
    return result;
}
