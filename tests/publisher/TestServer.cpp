/*
 * Listens on the local machine and gives each connection a thread of its own, which reads one
 * request, records it, asks the test's function for a reply and sends that. A mutex guards the
 * requests, the events and the answer, which the tests and these threads share. The lists of
 * connections and threads have no lock: the listener fills them, and the destructor reads them
 * only after the listener has ended.
 */
#include "tests/publisher/TestServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>

TestServer::TestServer() : mSocket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(mSocket, reinterpret_cast<sockaddr*>(&address), sizeof address);
    listen(mSocket, 16);
    // No port was given to bind, so the system has chosen a free one, and only getsockname tells
    // which. Servers can therefore run side by side.
    socklen_t size = sizeof address;
    getsockname(mSocket, reinterpret_cast<sockaddr*>(&address), &size);
    mAddress = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    mListener = std::thread([this] { _accept(); });
}

TestServer::~TestServer() {
    // The order matters. This ends the waiting accept, so that the listener can be joined and the
    // lists stay as they are. Then the connections are shut down to wake threads that still read.
    // They are closed last, because a closed number could be given to another file while a thread
    // still uses it.
    shutdown(mSocket, SHUT_RDWR);
    mListener.join();
    for (const int client : mClients)
        shutdown(client, SHUT_RDWR);
    for (std::thread& thread : mThreads)
        thread.join();
    for (const int client : mClients)
        close(client);
    close(mSocket);
}

void TestServer::setAnswer(Answer answer) {
    const std::lock_guard lock(mMutex);
    mAnswer = std::move(answer);
}

std::vector<TestServer::Request> TestServer::getRequests() const {
    const std::lock_guard lock(mMutex);
    return mRequests;
}

std::vector<PellValue> TestServer::getEvents() const {
    const std::lock_guard lock(mMutex);
    return mEvents;
}

void TestServer::_accept() {
    for (int client; (client = accept4(mSocket, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
        mClients.push_back(client);
        mThreads.emplace_back([this, client] { _serve(client); });
    }
}

void TestServer::_serve(int client) {
    std::string bytes;
    std::size_t end = std::string::npos, length = 0;
    while (end == std::string::npos || bytes.size() < end + length) {
        char chunk[65536];
        const ssize_t count = read(client, chunk, sizeof chunk);
        if (count <= 0)
            return;
        bytes.append(chunk, std::size_t(count));
        end = bytes.find("\r\n\r\n");
        if (end == std::string::npos)
            continue;
        end += 4;
        const std::size_t header = bytes.find("Content-Length: ");
        // If the header is missing, find returns the largest number, which is not below the end,
        // and the length is 0. 16 is the length of "Content-Length: ".
        length = header < end ? std::strtoul(bytes.c_str() + header + 16, nullptr, 10) : 0;
        // Such a client holds its body back until it is told to go on.
        if (bytes.find("Expect: 100-continue") < end && bytes.size() == end)
            (void)!write(client, "HTTP/1.1 100 Continue\r\n\r\n", 25);
    }
    mMostAtOnce = std::max(++mOpen, mMostAtOnce.load());
    const std::size_t space = bytes.find(' ');
    const std::string target = bytes.substr(space + 1, bytes.find(' ', space + 1) - space - 1);
    // "/a?b=1" gives the path "/a" and the query "b=1"; without a question mark the whole target
    // is the path.
    const std::size_t question = std::min(target.find('?'), target.size());
    const Request request{bytes.substr(0, space), target.substr(0, question),
                          question < target.size() ? target.substr(question + 1) : "", bytes.substr(0, end),
                          bytes.substr(end)};
    Answer answer;
    {
        const std::lock_guard lock(mMutex);
        mRequests.push_back(request);
        // The function is copied and then called without the lock, so it may take its time or ask
        // this server for its requests.
        answer = mAnswer;
    }
    const Reply reply = answer(request);
    if (reply.isSilent)
        return;
    if (reply.status == 200) {
        const PellValue json = request.json();
        const std::lock_guard lock(mMutex);
        for (const PellValue& event : json["events"].getList())
            mEvents.push_back(event);
    }
    --mOpen;
    std::string text =
        "HTTP/1.1 " + std::to_string(reply.status) +
        " Said\r\nConnection: close\r\nContent-Length: " + std::to_string(reply.body.size() + reply.more) +
        "\r\n" + reply.headers + "\r\n" + reply.body;
    for (std::size_t sent = 0; sent < reply.more + reply.body.size() || sent == 0;
         sent += text.size(), text.assign(1 << 20, ' '))
        if (send(client, text.data(), text.size(), MSG_NOSIGNAL) < 0)
            break;
    shutdown(client, SHUT_WR);
}
