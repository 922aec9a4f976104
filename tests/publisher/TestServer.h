#pragma once

#include "publisher/base/PellValue.h"

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A web server for tests, on this machine. It records all requests, and answers as the test wants.
class TestServer {
public:
    struct Request {
        std::string method, path, query, headers, body;
        PellValue json() const { return PellValue::parse(body).value_or(PellValue()); }
    };
    struct Reply {
        int status = 200;
        std::string body = "{}";
        std::string headers = {};   // "Set-Cookie: a=b\r\n"
        std::size_t more = 0;       // the number of spaces that follow the body
        bool isSilent = false;      // true: never answers
    };
    using Answer = std::function<Reply(const Request&)>;

    TestServer();
    ~TestServer();

    const std::string& getAddress() const { return mAddress; }   // "http://127.0.0.1:40123"
    void setAnswer(Answer answer);
    std::vector<Request> getRequests() const;
    std::vector<PellValue> getEvents() const;   // of all requests that were answered with 200
    int getMostAtOnce() const { return mMostAtOnce; }

private:
    void _accept();
    void _serve(int client);

    int mSocket;
    std::string mAddress;
    mutable std::mutex mMutex;
    Answer mAnswer = [](const Request&) { return Reply(); };
    std::vector<Request> mRequests;
    std::vector<PellValue> mEvents;
    std::vector<int> mClients;
    std::vector<std::thread> mThreads;
    std::atomic<int> mOpen = 0, mMostAtOnce = 0;
    std::thread mListener;
};
