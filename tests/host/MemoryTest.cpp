#include "host/Device.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <malloc.h>
#include <thread>
#include <vector>

// Frees every other picture. Their memory must go back to the system, and the other pictures stay intact.
TEST(Memory, OnlyFreeMemoryIsReturned) {
    constexpr std::size_t kPicture = 9 << 20;
    Host::Device::keepFreedMemory();
    std::vector<std::vector<char>> pictures;
    for (char color = 1; color <= 8; ++color)
        pictures.emplace_back(kPicture, color);
    const std::uint64_t before = Host::Device::residentMemoryBytes();
    for (std::size_t i = 0; i < pictures.size(); i += 2)
        pictures[i] = std::vector<char>();

    const bool isSystemsHeap = mallinfo2().arena > kPicture;   // sanitizers have a heap of their own
    Host::Device::giveBackMemory(0);
    Host::Device::expectPictures();
    // expectPictures() gets memory on another thread, which may take a while on a busy machine. So this tries
    // again until that thread is done.
    bool isLess = !isSystemsHeap;
    for (int patience = 6000; patience > 0 && !isLess; --patience) {
        Host::Device::giveBackMemory(0);
        isLess = Host::Device::residentMemoryBytes() + 2 * kPicture < before;
        if (!isLess)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_TRUE(isLess);
    for (std::size_t i = 1; i < pictures.size(); i += 2)
        EXPECT_EQ(std::count(pictures[i].begin(), pictures[i].end(), char(i + 1)), long(kPicture));
}
