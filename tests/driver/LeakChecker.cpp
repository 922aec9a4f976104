#include <link.h>
#include <pthread.h>

#include <cstddef>
#include <initializer_list>

// What the leak checker asks when a program with sanitizers ends. It finds the thread-local blocks of modules
// that were loaded late by a guess at how the C library lays them out; one block in 256 misleads it, and it
// crashes. So it passes them over, and with them what only the loader, the system's sound server and the
// libraries of the film decoder hold there.

extern "C" const char* __lsan_default_options() { return "use_tls=0:print_suppressions=0"; }
extern "C" const char* __lsan_default_suppressions() {
    return "leak:lx-linux\nleak:_dlx\nleak:libpulse\nleak:libglib\n";
}

// But it is told where the loader writes down what belongs to the program and to its main thread: passing
// over a single leak takes half a second, for it looks up the names of all functions first.
extern "C" [[gnu::weak]] void __lsan_register_root_region(const void* start, std::size_t size);

namespace {

[[maybe_unused]] const bool sIsTold = [] {
    constexpr std::size_t kEnough = 1024;   // bytes; it leaves out what can't be read
    void* const* const thread = reinterpret_cast<void* const*>(pthread_self());
    for (const void* list : {static_cast<const void*>(thread), static_cast<const void*>(thread[1]),
                             static_cast<const void*>(_r_debug.r_map)})
        if (__lsan_register_root_region)
            __lsan_register_root_region(list, kEnough);
    return true;
}();

}
