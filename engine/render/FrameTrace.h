#pragma once

#include <cstddef>
#include <cstdint>

namespace Tessaro {

// Tells whether a frame would look like the last one, so that a screen at rest needn't be drawn again.
// Whatever reaches the graphics card adds what it is made of; while a frame is only compared, it adds that
// and stops.
//
//     FrameTrace::add(vertices, size);
//     if (FrameTrace::isOnlyCompared())
//         return;
//     glDrawArrays(...);
class FrameTrace {
public:
    static void begin(bool onlyCompare);
    static std::uint64_t end();   // two frames with the same answer look the same

    static bool isOnlyCompared();
    static void add(const void* bytes, std::size_t size);
    template <class T> static void add(const T& value) { add(&value, sizeof value); }
    static void textureChanged();   // in any thread

    // What is drawn while it lives was told before, in fewer words.
    class Told {
    public:
        Told();
        ~Told();
        Told(const Told&) = delete;
        Told& operator=(const Told&) = delete;

    private:
        const std::uint64_t mSum;
    };
};

}
