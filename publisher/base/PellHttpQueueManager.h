#pragma once

#include "host/Web.h"
#include "publisher/base/PellApiEvents.h"
#include "publisher/base/PellQueue.h"
#include "publisher/base/PellSettings.h"

#include <functional>
#include <string>

// A server's answer.
struct PellHttpResult {
    enum Outcome { Accepted, Refused, InvalidSession };   // Refused: also if there was no answer
    Outcome outcome = Refused;
    int status = 0;   // 0: no answer
    PellValue json;   // null if the answer isn't JSON
    int login = 0;    // the login that was current when the request was submitted
};

// Sends requests one after the other, on a thread of its own. That thread calls each `answer` exactly once.
class PellHttpQueueManager {
public:
    PellHttpQueueManager(const PellSettings& settings, PellApiEvents& events)
        : mSettings(settings), mEvents(events) {}

    // A request with the library's time limit and password.
    Host::Web::Request makeRequest(const std::string& url) const;
    void submit(Host::Web::Request request, std::function<void(const PellHttpResult&)> answer);
    void startOpQueue() { mQueue.open(); }   // sends what was submitted before
    void end();                              // waits half a second for open requests, then cancels them

    // set it before the first request; any thread may call it
    std::function<int()> getLogin = [] { return 0; };

    // Set these before the queue starts. Its thread calls them.
    std::function<void(int login)> onInvalidSession = [](int) {};
    std::function<void(Host::Web::Request&)> beforeRequest = [](Host::Web::Request&) {};
    std::function<void(const Host::Web::Reply&)> afterReply = [](const Host::Web::Reply&) {};

private:
    PellHttpResult _send(Host::Web::Request request, int login);

    const PellSettings& mSettings;
    PellApiEvents& mEvents;
    Host::Web::Call mCall;
    bool mIsLastInError = false;
    PellQueue mQueue{false};
};
