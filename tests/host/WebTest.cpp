// Answers from the web arrive on the main thread. If a server is silent or absent, the status is 0.

#include "host/Web.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <optional>
#include <thread>

namespace {

// Answers one request on this machine and remembers it.
class OneRequestServer {
public:
    // The thread starts last, when the socket listens and the url is known, so a request can't
    // come too early.
    explicit OneRequestServer(const std::string& reply) : mSocket(socket(AF_INET, SOCK_STREAM, 0)) {
        // The port stays 0, which lets the system choose a free one. getsockname() then tells
        // which it was.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        bind(mSocket, reinterpret_cast<sockaddr*>(&address), sizeof address);
        listen(mSocket, 1);
        socklen_t size = sizeof address;
        getsockname(mSocket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/scores";
        // The reply is captured by value, as the parameter may be gone before the thread answers.
        mThread = std::thread([this, reply] {
            const int client = accept(mSocket, nullptr, nullptr);
            // Data may arrive in pieces, so this reads until the blank line and the body {} are
            // there. With another body it would go on until the client closes the connection.
            while (received.find("\r\n\r\n{}") == std::string::npos) {
                char bytes[1000];
                const ssize_t count = read(client, bytes, sizeof bytes);
                if (count <= 0)
                    break;
                received.append(bytes, std::size_t(count));
            }
            EXPECT_GT(write(client, reply.data(), reply.size()), 0);
            close(client);
        });
    }
    ~OneRequestServer() { close(mSocket); }
    // Must be called before the server is destroyed, since destroying a thread that wasn't joined
    // ends the program. Only afterwards may a test read what was received.
    void wait() { mThread.join(); }

    std::string url;
    std::string received;

private:
    int mSocket;
    std::thread mThread;
};

Host::Web::Reply ask(const Host::Web::Request& request) {
    std::optional<Host::Web::Reply> answer;
    // The callback writes to a local variable. That works because this function doesn't return
    // before the answer has come.
    Host::Web::send(request, [&](const Host::Web::Reply& reply) { answer = reply; });
    EXPECT_FALSE(answer) << "never inside the call";
    while (!answer) {
        // Answers are delivered from update(), so without these calls the loop would never end.
        Host::Web::update();
        usleep(1000);
    }
    return *answer;
}

TEST(Web, PostsARequestAndGetsTheAnswer) {
    OneRequestServer server("HTTP/1.1 201 Created\r\nContent-Length: 4\r\n\r\nduck");
    const Host::Web::Reply reply = ask({.url = server.url, .body = "{}", .headers = {"X-Game: Puddlefind"}});
    server.wait();
    EXPECT_EQ(reply.status, 201);
    EXPECT_EQ(reply.body, "duck");
    EXPECT_TRUE(server.received.starts_with("POST /scores ")) << server.received;
    EXPECT_NE(server.received.find("X-Game: Puddlefind"), std::string::npos) << server.received;
}

TEST(Web, HasNoStatusWithoutAServerAndReadsNoFiles) {
    // Nothing normally listens on port 1, so the connection is refused.
    EXPECT_EQ(ask({.url = "http://127.0.0.1:1/"}).status, 0);
    // The file exists on many Linux systems, so reading it would give a text that isn't empty.
    EXPECT_EQ(ask({.url = "file:///etc/hostname"}).body, "") << "only web addresses work";
}

}
