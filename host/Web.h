#pragma once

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
};
struct Reply {
    int status = 0;   // as the server says; 0 when none answered
    std::string body;
};

void send(const Request& request, std::function<void(const Reply&)> answer);
void update();   // once a frame
void cancelAll();

}
