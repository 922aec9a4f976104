#include "engine/render/PictureDecoding.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Tessaro {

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

    void add(std::shared_ptr<Task> task) {
        {
            const std::lock_guard lock(mMutex);
            mTasks.push_back(std::move(task));
        }
        mChanged.notify_one();
    }

    bool takeBack(const std::shared_ptr<Task>& task) {   // false: somebody has begun
        const std::lock_guard lock(mMutex);
        return std::erase(mTasks, task) > 0;
    }

private:
    Threads() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u) - 1;
        for (unsigned i = 0; i < count; ++i)
            mThreads.emplace_back([this] { _work(); });
    }

    void _work() {
        std::unique_lock lock(mMutex);
        for (;;) {
            mChanged.wait(lock, [this] { return mHasEnded || !mTasks.empty(); });
            if (mHasEnded)
                return;
            const std::shared_ptr<Task> task = std::move(mTasks.front());
            mTasks.pop_front();
            lock.unlock();
            (*task)();
            lock.lock();
        }
    }

    std::mutex mMutex;
    std::condition_variable mChanged;
    std::deque<std::shared_ptr<Task>> mTasks;
    bool mHasEnded = false;
    std::vector<std::thread> mThreads;   // the last: they use all of the above
};

PictureDecoding::PictureDecoding(std::string name, std::string bytes, const TextureSettings& settings)
    : mTask(std::make_shared<Task>([name = std::move(name), bytes = std::move(bytes), settings] {
          Image image = decodeImage(name, bytes);
          return image ? toTexturePixels(std::move(image), settings) : TexturePixels();
      })),
      mPixels(mTask->get_future()) {
    Threads::getInstance().add(mTask);
}

bool PictureDecoding::isDone(double patience) const {
    return mPixels.wait_for(std::chrono::duration<double>(patience)) == std::future_status::ready;
}

TexturePixels PictureDecoding::take() {
    if (Threads::getInstance().takeBack(mTask))
        (*mTask)();
    return mPixels.get();
}

}
