#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

// Runs tasks on the thread that created the queue. That is the game's main thread, which calls update() once
// a frame. Times are those of the game's clock.
class PellMainQueue {
public:
    void post(std::function<void()> task) { _add(0, std::move(task)); }
    void run(std::function<void()> task);   // at once if this is the main thread
    void after(double seconds, std::function<void()> task);

    using Timer = std::shared_ptr<void>;   // repeats its task until the last copy is destroyed
    // `first` is the time until the task runs for the first time; below 0: `seconds`.
    [[nodiscard]] Timer every(double seconds, std::function<void()> task, double first = -1);

    // Runs `question` on the main thread, and waits for the answer for at most `patience` seconds. The
    // question may still run after that, so it must own what it uses.
    template <class Answer> std::optional<Answer> ask(double patience, std::function<Answer()> question) {
        if (isHere())
            return question();
        auto promise = std::make_shared<std::promise<Answer>>();
        std::future<Answer> answer = promise->get_future();
        post([promise = std::move(promise), question = std::move(question)] {
            promise->set_value(question());
        });
        using Clock = std::chrono::steady_clock;
        const auto end = Clock::now() + std::chrono::duration<double>(patience);
        while (answer.wait_for(std::chrono::milliseconds(10)) != std::future_status::ready)
            if (isClosed() || Clock::now() > end)   // a task of update() may close the queue
                return std::nullopt;
        try {
            return answer.get();
        } catch (const std::future_error&) {   // the queue was closed
            return std::nullopt;
        }
    }

    bool isHere() const { return std::this_thread::get_id() == mThread; }
    void update();   // once a frame
    bool isClosed();
    void close();   // drops all tasks, also later ones, and ends every ask()

private:
    void _add(double when, std::function<void()> task);
    void _arm(double seconds, double interval, std::weak_ptr<std::function<void()>> task);

    const std::thread::id mThread = std::this_thread::get_id();
    std::mutex mMutex;
    // The key is the time when the task is due. Tasks with the same time stay in their order.
    std::multimap<double, std::function<void()>> mTasks;
    bool mIsClosed = false;
};
