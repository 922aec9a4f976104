#include "publisher/base/PellMainQueue.h"

#include "host/Clock.h"

#include <vector>

void PellMainQueue::run(std::function<void()> task) {
    if (isHere())
        task();
    else
        post(std::move(task));
}

void PellMainQueue::after(double seconds, std::function<void()> task) {
    _add(Host::Clock::seconds() + seconds, std::move(task));
}

PellMainQueue::Timer PellMainQueue::every(double seconds, std::function<void()> task, double first) {
    const auto held = std::make_shared<std::function<void()>>(std::move(task));
    _arm(first < 0 ? seconds : first, seconds, held);
    return held;
}

void PellMainQueue::_arm(double seconds, double interval, std::weak_ptr<std::function<void()>> task) {
    after(seconds, [this, interval, task] {
        const auto held = task.lock();
        if (!held)
            return;
        (*held)();
        _arm(interval, interval, task);
    });
}

void PellMainQueue::_add(double when, std::function<void()> task) {
    const std::lock_guard lock(mMutex);
    if (!mIsClosed)
        mTasks.emplace(when, std::move(task));
}

void PellMainQueue::update() {
    std::vector<std::function<void()>> due;
    {
        const std::lock_guard lock(mMutex);
        const auto end = mTasks.upper_bound(Host::Clock::seconds());
        for (auto task = mTasks.begin(); task != end; ++task)
            due.push_back(std::move(task->second));
        mTasks.erase(mTasks.begin(), end);
    }
    for (const std::function<void()>& task : due)
        if (!isClosed())   // one of them may have closed the queue
            task();
}

bool PellMainQueue::isClosed() {
    const std::lock_guard lock(mMutex);
    return mIsClosed;
}

void PellMainQueue::close() {
    std::multimap<double, std::function<void()>> dropped;
    const std::lock_guard lock(mMutex);
    mIsClosed = true;
    dropped.swap(mTasks);
}
