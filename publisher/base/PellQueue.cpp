#include "publisher/base/PellQueue.h"

#include <memory>

void PellQueue::open() {
    const std::lock_guard lock(mMutex);
    mIsOpen = true;
    mNews.notify_one();
}

void PellQueue::post(std::function<void()> task) {
    const std::lock_guard lock(mMutex);
    if (mIsEnding && !isHere())
        return;
    mTasks.push_back(std::move(task));
    mNews.notify_one();
}

void PellQueue::run(std::function<void()> task) {
    if (isHere())
        task();
    else
        post(std::move(task));
}

std::future<void> PellQueue::whenDone() {
    auto mark = std::make_shared<std::promise<void>>();
    std::future<void> done = mark->get_future();
    post([mark = std::move(mark)] {
        mark->set_value();
    });   // after end() the task is dropped, which also makes `done` ready
    return done;
}

void PellQueue::end() {
    {
        const std::lock_guard lock(mMutex);
        mIsEnding = mIsOpen = true;
        mNews.notify_one();
    }
    if (mThread.joinable())
        mThread.join();
}

void PellQueue::_work() {
    mId = std::this_thread::get_id();
    std::unique_lock lock(mMutex);
    while (true) {
        mNews.wait(lock, [this] { return mIsOpen && (mIsEnding || !mTasks.empty()); });
        if (mTasks.empty())
            return;
        const std::function<void()> task = std::move(mTasks.front());
        mTasks.pop_front();
        lock.unlock();
        task();
        lock.lock();
    }
}
