/*
 * Decodes pictures on one to three background threads that share one queue, guarded by one mutex.
 * Constructing a PictureDecoding wraps decoding and conversion in a task and appends it to the
 * queue; begin() then releases the queued tasks to the threads. The result travels through the
 * task's future: take() waits for it, or withdraws an unstarted task and runs it on the calling
 * thread. The bytes of started but untaken pictures limit how far the threads work ahead.
 */
#include "engine/render/PictureDecoding.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace Tessaro {

namespace {
// In bytes. Decoding ahead pauses when this much is decoded but not taken.
constexpr std::size_t kMostWaiting = 8 << 20;
}

class PictureDecoding::Threads {
public:
    static Threads& getInstance() {
        static Threads sThreads;
        return sThreads;
    }

    ~Threads() {
        {
            const std::lock_guard lock(mMutex);
            mHasEnded = true;
        }
        mChanged.notify_all();
        for (std::thread& thread : mThreads)
            thread.join();
    }

    void add(std::shared_ptr<Task> task, std::size_t size) {
        const std::lock_guard lock(mMutex);
        mTasks.push_back({std::move(task), size});
    }

    void begin() {
        std::unique_lock lock(mMutex);
        // Releases the whole queue. With 2 of 5 tasks allowed, mAllowed becomes 5 and the threads
        // wake; if all were allowed already, no thread is woken.
        const bool hasMore = std::exchange(mAllowed, mTasks.size()) < mTasks.size();
        lock.unlock();
        if (hasMore)
            mChanged.notify_all();
    }

    void setAhead(bool isAhead) {
        {
            const std::lock_guard lock(mMutex);
            mIsAhead = isAhead;
        }
        mChanged.notify_all();
    }

    // Removes a task that no thread has started. False if a thread has started it; its bytes then no longer
    // count towards kMostWaiting.
    bool takeBack(const std::shared_ptr<Task>& task, std::size_t size) {
        std::unique_lock lock(mMutex);
        const auto waiting = std::ranges::find(mTasks, task, &Waiting::task);
        if (waiting != mTasks.end()) {
            // mAllowed counts tasks from the front, so it shrinks only if the removed task was
            // among them: with 3 allowed, removing index 1 leaves 2, but removing index 4 leaves
            // 3.
            if (std::size_t(waiting - mTasks.begin()) < mAllowed)
                --mAllowed;
            mTasks.erase(waiting);
            return true;
        }
        const bool wasFull = _isFull();
        mDecoded -= size;
        lock.unlock();
        if (wasFull)
            mChanged.notify_all();
        return false;
    }

private:
    struct Waiting {
        std::shared_ptr<Task> task;
        std::size_t size;
    };

    Threads() {
        // hardware_concurrency() may return 0 if the number is unknown; that gives one thread, and
        // 8 cores give three.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u) - 1;
        for (unsigned i = 0; i < count; ++i)
            mThreads.emplace_back([this] { _work(); });
    }

    bool _isFull() const { return mDecoded >= kMostWaiting; }

    void _work() {
        std::unique_lock lock(mMutex);
        for (;;) {
            // mAllowed never exceeds the length of mTasks, so a task is at the front when this
            // wait ends without mHasEnded.
            mChanged.wait(lock, [this] { return mHasEnded || (mIsAhead && mAllowed > 0 && !_isFull()); });
            if (mHasEnded)
                return;
            const std::shared_ptr<Task> task = std::move(mTasks.front().task);
            mDecoded += mTasks.front().size;
            mTasks.pop_front();
            --mAllowed;
            // Decoding runs without the lock, so that others can queue or withdraw tasks
            // meanwhile. The local pointer keeps the task alive even if its PictureDecoding is
            // destroyed.
            lock.unlock();
            (*task)();
            lock.lock();
        }
    }

    std::mutex mMutex;
    std::condition_variable mChanged;
    std::deque<Waiting> mTasks;
    std::size_t mAllowed = 0;   // the number of tasks at the front of mTasks that may be started
    std::size_t mDecoded = 0;   // bytes, including pictures that are being decoded
    bool mIsAhead = true;
    bool mHasEnded = false;
    std::vector<std::thread> mThreads;   // the last member: the threads use all others
};

PictureDecoding::PictureDecoding(std::string name, std::string bytes, const TextureSettings& settings,
                                 std::size_t size)
    : mTask(std::make_shared<Task>([name = std::move(name), bytes = std::move(bytes), settings] {
          Image image = decodeImage(name, bytes);
          return image ? toTexturePixels(std::move(image), settings) : TexturePixels();
      })),
      mSize(size), mPixels(mTask->get_future()) {
    Threads::getInstance().add(mTask, size);
}

PictureDecoding::~PictureDecoding() {
    if (mTask)
        _takeBack();
}

bool PictureDecoding::_takeBack() { return Threads::getInstance().takeBack(mTask, mSize); }

void PictureDecoding::setAhead(bool isAhead) { Threads::getInstance().setAhead(isAhead); }

void PictureDecoding::begin() { Threads::getInstance().begin(); }

bool PictureDecoding::isDone(double patience) const {
    return mPixels.wait_for(std::chrono::duration<double>(patience)) == std::future_status::ready;
}

TexturePixels PictureDecoding::take() {
    if (_takeBack())
        (*mTask)();
    // Otherwise the destructor would call takeBack() again and subtract the size twice.
    mTask.reset();
    return mPixels.get();
}

}
