#include "host/Device.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>
#include <thread>
#include <utility>
#include <vector>

// Pictures need many megabytes, and the first access to a page of memory takes longer than everything that is
// done with it later. So the heap keeps freed memory and uses large pages, which need fewer first accesses. A
// thread makes these accesses before the memory is needed.
namespace Host::Device {
namespace {

constexpr std::size_t kMegabyte = 1 << 20, kLargePage = 2 * kMegabyte, kSmallPage = 4096;
constexpr std::size_t kRoom = 512 * kMegabyte;      // reserved for the heap, which may grow further
constexpr std::size_t kAtStart = 128 * kMegabyte;   // the first map and level need at least this much
constexpr std::size_t kAhead = 16 * kMegabyte;
constexpr int kUsualMappings = 65536;

struct Range {
    std::uintptr_t from, to;

    std::size_t size() const { return to - from; }
    void advise(int advice) const { madvise(reinterpret_cast<void*>(from), size(), advice); }
};

Range largePagesIn(std::uintptr_t start, std::size_t size) {
    return {(start + kLargePage - 1) / kLargePage * kLargePage, (start + size) / kLargePage * kLargePage};
}

std::vector<Range> sGivenBack;
bool sIsKept = false;   // false: the heap may shrink, so its pages must not be touched

// Writes to a page without changing its contents, even while another thread uses it. MADV_POPULATE_WRITE
// would do the same, but while that runs, no other thread can get memory or load a library.
__attribute__((no_sanitize("address", "thread"))) void touch(std::uintptr_t page) {
    __atomic_fetch_or(reinterpret_cast<char*>(page), char(0), __ATOMIC_RELAXED);
}

void fetch(std::vector<Range> ranges) {
    const auto end = std::uintptr_t(sbrk(0));   // a sanitizer's heap is above this, and may shrink
    std::erase_if(ranges, [end](const Range& range) { return range.to > end; });
    std::thread([ranges = std::move(ranges)] {
        for (const Range& range : ranges)
            for (std::uintptr_t page = range.from; page < range.to; page += kSmallPage)
                touch(page);   // for a large page, the first touch is enough
    }).detach();
}

// The number of free bytes behind the last block of the heap.
std::size_t sizeOfEnd() { return mallinfo2().keepcost; }

}

void keepFreedMemory() {
    if (mallinfo2().arena == 0)
        return;   // a sanitizer replaces the heap, and would fill all of this memory
    mallopt(M_MMAP_THRESHOLD, 32 * kMegabyte);
    mallopt(M_TRIM_THRESHOLD, -1);   // the heap never shrinks
    mallopt(M_TOP_PAD, 64 * kMegabyte);
    mallopt(M_ARENA_MAX, 1);   // so that each thread reuses what others have freed
    mallopt(M_MMAP_MAX, 0);
    void* const room = std::malloc(kRoom);
    mallopt(M_MMAP_MAX, kUsualMappings);
    if (!room)
        return;
    const Range pages = largePagesIn(std::uintptr_t(room), kRoom);
    pages.advise(MADV_HUGEPAGE);
    std::free(room);
    sIsKept = true;
    fetch({{pages.from, pages.from + kAtStart}});
}

void expectPictures() {
    if (!sIsKept)
        return;
    std::vector<Range> ranges = std::exchange(sGivenBack, {});
    std::size_t size = 0;
    std::erase_if(ranges, [&size](Range range) { return (size += range.size()) > kAhead; });
    if (const std::size_t end = sizeOfEnd(); size < kAhead && end > kAhead)
        ranges.push_back(largePagesIn(std::uintptr_t(sbrk(0)) - end, kAhead - size));
    if (!ranges.empty())
        fetch(std::move(ranges));
}

// Allocates all long gaps between the blocks of the heap, returns their pages to the system, and frees them
// again.
void giveBackMemory(std::uint64_t plenty) {
    constexpr std::size_t kLongestGap = 8 * kLargePage;
    const std::size_t end = sizeOfEnd();
    if (residentMemoryBytes() <= plenty || end < 3 * kLongestGap)
        return;
    std::vector<void*> gaps;
    const auto take = [&gaps](std::size_t size) {
        gaps.push_back(std::malloc(size));
        return gaps.back();
    };
    mallopt(M_MMAP_MAX, 0);
    void* const behind = take(end - 2 * kLongestGap);   // the loop below stops at this block
    mallopt(M_MMAP_MAX, kUsualMappings);
    if (behind)
        largePagesIn(std::uintptr_t(behind), end - 2 * kLongestGap).advise(MADV_DONTNEED);
    sGivenBack.clear();
    for (std::size_t size = kLongestGap; size > kLargePage; size /= 2)
        for (void* gap = take(size); gap && gap < behind; gap = take(size)) {
            sGivenBack.push_back(largePagesIn(std::uintptr_t(gap), size));
            sGivenBack.back().advise(MADV_DONTNEED);
        }
    for (void* const gap : gaps)
        std::free(gap);
}

}
