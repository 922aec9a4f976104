#pragma once

#include "host/Web.h"
#include "publisher/base/PellApiEvents.h"
#include "publisher/base/PellQueue.h"
#include "publisher/base/PellSettings.h"

#include <functional>
#include <string>

// A server's answer.
struct PellHttpResult {
    enum Outcome { Accepted, Refused, InvalidSession };   // refused: also when nobody answered
    Outcome outcome = Refused;
    int status = 0;   // 0 when nobody answered
    PellValue json;   // null when the answer wasn't JSON
    int login = 0;    // the login that was current when the request was submitted
};

// Sends one request after the other, on its own thread. Each answer comes exactly once, on that thread.
class PellHttpQueueManager {
public:
    PellHttpQueueManager(const PellSettings& settings, PellApiEvents& events)
        : mSettings(settings), mEvents(events) {}

    Host::Web::Request
    makeRequest(const std::string& url) const;   // with the library's patience and password
    void submit(Host::Web::Request request, std::function<void(const PellHttpResult&)> answer);
    // A server that isn't the publisher's: it gets neither password nor cookies, and only its status counts.
    void askOtherServer(const std::string& url, std::function<void(int status)> answer);
    void startOpQueue() { mQueue.open(); }   // what was submitted before goes first
    void end();                              // gives what waits half a second; then it fails, and is told so

    std::function<int()> getLogin = [] { return 0; };   // set before the first request; for any thread

    // Set before the queue starts, called on its thread.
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
