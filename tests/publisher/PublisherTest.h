#pragma once

#include "host/Clock.h"
#include "host/Folders.h"
#include "publisher/PelloriaAPI.h"
#include "tests/TestFolder.h"
#include "tests/publisher/TestServer.h"

#include <gtest/gtest.h>

#include <sys/resource.h>

#include <algorithm>
#include <chrono>
#include <ctime>

// A game that uses the library, with a device and a server of its own.
class PublisherTest : public testing::Test {
protected:
    void SetUp() override {
        Host::folders() = Host::Folders::below(mFolder.path);
        ASSERT_TRUE(Host::folders().make());
        Host::Clock::stop(1'800'000'000);
    }
    void TearDown() override {
        PelloriaAPI::shutdown();
        Host::folders() = mFolders;
        Host::Clock::resume();
    }

    PelloriaAPI::Fields settings(const PelloriaAPI::Fields& more = {}) const {
        PelloriaAPI::Fields all = more;
        all.merge(PelloriaAPI::Fields{{"debug", false},
                                      {"pell_analytics_id", "well"},
                                      {"pell_analytics_key", "secret"},
                                      {"analytics_domain", mServer.getAddress()}});
        return all;
    }

    // Runs frames until the condition is true; false if that takes too long.
    template <class Condition> bool waitUntil(Condition isSo) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isSo()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            frame();
            Host::Clock::advance(mFrameTime);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    bool waitForEvents(std::size_t count) {
        return waitUntil([&] { return mServer.getEvents().size() >= count; });
    }

    void frame() {
        measure([] { PelloriaAPI::update(); });
    }
    template <class Work> void measure(Work work) {
        const auto usage = [] {   // of this thread alone: the machine may be busy
            timespec time{};
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
            rusage used{};
            getrusage(RUSAGE_THREAD, &used);
            return std::pair(double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6, used.ru_nvcsw);
        };
        const auto start = usage();
        work();
        const auto end = usage();
        mWork.push_back(end.first - start.first);
        mWaits += int(end.second - start.second);
    }
    // The library must need less than a millisecond in each frame, twice that on a busy machine, and never
    // wait. The system adds some of its own work to the time of a thread, so a few of a hundred measurements
    // may be wrong.
    void expectSwiftFrames() {
        const std::size_t wrong = 2 + mWork.size() / 50;
        std::sort(mWork.rbegin(), mWork.rend());
        EXPECT_LT(mWork.at(wrong), 2) << "ms";
        EXPECT_LE(mWaits, int(wrong));
    }

    // The types of all events that the server got, such as "installs session_starts digs".
    std::string names() const {
        std::string result;
        for (const PellValue& event : mServer.getEvents())
            result += (result.empty() ? "" : " ") + event["event_type"].getText();
        return result;
    }

    TestFolder mFolder;
    TestServer mServer;
    double mFrameTime = 0.5;     // seconds of the game's clock for each frame
    std::vector<double> mWork;   // of the library in each frame, in milliseconds
    int mWaits = 0;

private:
    const Host::Folders mFolders = Host::folders();
};
