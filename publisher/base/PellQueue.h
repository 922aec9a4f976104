#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

// Work that is done piece by piece, in order, on a thread of its own.
class PellQueue {
public:
    explicit PellQueue(bool isOpen = true) : mIsOpen(isOpen), mThread([this] { _work(); }) {}
    ~PellQueue() { end(); }

    void open();   // until then work only gathers
    void post(std::function<void()> task);
    void run(std::function<void()> task);   // at once when called from the queue's own work
    bool isHere() const { return std::this_thread::get_id() == mId; }
    std::future<void> whenDone();   // ready once all is done that waits now
    void end();                     // returns when all work is done; what comes later is dropped

private:
    void _work();

    std::mutex mMutex;
    std::condition_variable mNews;
    std::deque<std::function<void()>> mTasks;
    bool mIsOpen;
    bool mIsEnding = false;
    std::atomic<std::thread::id> mId;
    std::thread mThread;   // last: it uses all of the above
};
