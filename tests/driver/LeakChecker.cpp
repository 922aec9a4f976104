#include <link.h>
#include <pthread.h>

#include <cstddef>
#include <vector>

// What the leak checker asks when a program with sanitizers ends. It finds the thread-local blocks of modules
// that were loaded late by a guess at how the C library lays them out; one block in 256 misleads it, and it
// crashes. So it passes them over, and with them what only the loader, the system's sound server and the
// libraries of the film decoder hold there.

extern "C" const char* __lsan_default_options() { return "use_tls=0:print_suppressions=0"; }
extern "C" const char* __lsan_default_suppressions() {
    return "leak:ld-linux\nleak:_dlerror_run\nleak:libpulse\nleak:libglib\n";
}

// But it is told where the loader writes down what belongs to the program and to its main thread: passing
// over a single leak takes half a second, for it looks up the names of all functions first.
extern "C" [[gnu::weak]] void __lsan_register_root_region(const void* start, std::size_t size);

namespace {

[[maybe_unused]] const bool sIsTold = [] {
    constexpr std::size_t kEnough = 1024;   // bytes; it leaves out what can't be read
    void* const* const thread = reinterpret_cast<void* const*>(pthread_self());
    std::vector<const void*> lists = {thread, thread[1]};
    for (const link_map* library = _r_debug.r_map; library; library = library->l_next)
        lists.push_back(library);   // the last one leads to all that come later
    for (const void* list : lists)
        if (__lsan_register_root_region)
            __lsan_register_root_region(list, kEnough);
    return true;
}();

}
