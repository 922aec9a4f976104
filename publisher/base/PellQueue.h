#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

// Runs tasks one after the other, on a thread of its own.
class PellQueue {
public:
    explicit PellQueue(bool isOpen = true) : mIsOpen(isOpen), mThread([this] { _work(); }) {}
    ~PellQueue() { end(); }

    void open();   // until then, tasks wait
    void post(std::function<void()> task);
    void run(std::function<void()> task);   // at once if this is the queue's own thread
    bool isHere() const { return std::this_thread::get_id() == mId; }
    std::future<void> whenDone();   // ready when all tasks that were posted are done
    void end();                     // returns when all tasks are done; later ones are dropped

private:
    void _work();

    std::mutex mMutex;
    std::condition_variable mNews;
    std::deque<std::function<void()>> mTasks;
    bool mIsOpen;
    bool mIsEnding = false;
    std::atomic<std::thread::id> mId;
    std::thread mThread;   // last, because it uses all of the above
};
