#pragma once

#include <atomic>
#include <cstddef>
#include <functional>
#include <string>
#include <vector>

// Requests to the web. They run in the background, and update() delivers the answers.
namespace Host::Web {

struct Request {
    std::string url;                    // http or https
    std::string body;                   // unless empty, it is sent by POST
    std::vector<std::string> headers;   // "Content-Type: application/json"
    int patience = 30;                  // seconds
    std::size_t largest = 64 << 20;     // bytes that the answer may have
    bool staysOnHost = false;           // true: a redirect to another host or port isn't followed
};
struct Cookie {
    std::string url;    // of the server that set the cookie, perhaps after a redirect
    std::string text;   // "name=value; path=/"
};
struct Reply {
    int status = 0;   // such as 200 or 404; 0 if there was no answer
    std::string body;
    std::vector<Cookie> cookies;
};

void send(const Request& request, std::function<void(const Reply&)> answer);
void update();   // once a frame
void cancelAll();

// Sends requests on the calling thread and waits for the answers. If an answer is too large, only its status
// is returned.
class Call {
public:
    Call();
    ~Call();
    Reply send(const Request& request);
    void cancel();   // from any thread; ends the request at once, and all later ones

private:
    void* mMulti;
    std::atomic<bool> mIsCancelled = false;
};

}
