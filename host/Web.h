#pragma once

#include <atomic>
#include <cstddef>
#include <functional>
#include <string>
#include <vector>

// Requests to the web. They run beside the game, and answers come in from update().
namespace Host::Web {

struct Request {
    std::string url;                    // http or https
    std::string body;                   // sent by POST when there is one
    std::vector<std::string> headers;   // "Content-Type: application/json"
    int patience = 30;                  // seconds
    std::size_t largest = 64 << 20;     // bytes of an answer
    bool staysOnHost = false;           // true: a redirect to another host or port isn't followed
};
struct Cookie {
    std::string url;    // of the server that sets it: a redirect may have led to another one
    std::string text;   // "name=value; path=/"
};
struct Reply {
    int status = 0;   // as the server says; 0 when none answered
    std::string body;
    std::vector<Cookie> cookies;
};

void send(const Request& request, std::function<void(const Reply&)> answer);
void update();   // once a frame
void cancelAll();

// For a thread that may wait. Of an answer that is too large only the status comes.
class Call {
public:
    Call();
    ~Call();
    Reply send(const Request& request);
    void cancel();   // by any thread: the request ends at once, and so does every later one

private:
    void* mMulti;
    std::atomic<bool> mIsCancelled = false;
};

}
