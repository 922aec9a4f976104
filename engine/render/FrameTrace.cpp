#include "engine/render/FrameTrace.h"

#include <atomic>
#include <cstring>

namespace Tessaro {

namespace {

// The loading thread may draw into textures meanwhile.
struct Trace {
    std::uint64_t sum = 0;
    bool onlyCompare = false;
};
thread_local Trace sTrace;
std::atomic<unsigned> sTextureChanges = 0;

void mix(std::uint64_t word) {
    sTrace.sum = (sTrace.sum ^ word) * 0x9e3779b97f4a7c15u;
    sTrace.sum ^= sTrace.sum >> 29;
}

}

void FrameTrace::begin(bool onlyCompare) { sTrace = {0, onlyCompare}; }

std::uint64_t FrameTrace::end() {
    add(sTextureChanges.load());
    sTrace.onlyCompare = false;
    return sTrace.sum;
}

bool FrameTrace::isOnlyCompared() { return sTrace.onlyCompare; }

void FrameTrace::add(const void* bytes, std::size_t size) {
    const char* from = static_cast<const char*>(bytes);
    std::uint64_t word;
    for (; size >= sizeof word; size -= sizeof word, from += sizeof word) {
        std::memcpy(&word, from, sizeof word);
        mix(word);
    }
    word = size;
    std::memcpy(&word, from, size);
    mix(word);
}

FrameTrace::Told::Told() : mSum(sTrace.sum) {}

FrameTrace::Told::~Told() { sTrace.sum = mSum; }

void FrameTrace::textureChanged() { ++sTextureChanges; }

}
