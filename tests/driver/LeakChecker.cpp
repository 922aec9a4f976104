#include <link.h>
#include <pthread.h>

#include <cstddef>
#include <vector>

// Settings for the leak checker, which runs when a program with sanitizers ends. The checker guesses where
// the C library stores the thread-local memory of libraries that were loaded late. One block in 256 misleads
// the guess, and the checker crashes. So it doesn't search this memory (use_tls=0). Blocks that only this
// memory refers to would then count as leaks, so those of the loader, the sound library, the film decoder's
// libraries and the graphics driver are ignored.

extern "C" const char* __lsan_default_options() { return "use_tls=0:print_suppressions=0"; }
extern "C" const char* __lsan_default_suppressions() {
    return "leak:ld-linux\nleak:_dlerror_run\nleak:libpulse\nleak:libglib\nleak:libgallium\n";
}

// The checker also searches the loader's lists of libraries and the main thread's data. Otherwise it would
// find leaks there that it must ignore, and ignoring even one takes half a second, because that needs the
// names of all functions.
extern "C" [[gnu::weak]] void __lsan_register_root_region(const void* start, std::size_t size);

namespace {

[[maybe_unused]] const bool sIsTold = [] {
    constexpr std::size_t kEnough = 1024;   // bytes; the checker skips what can't be read
    void* const* const thread = reinterpret_cast<void* const*>(pthread_self());
    std::vector<const void*> lists = {thread, thread[1]};
    for (const link_map* library = _r_debug.r_map; library; library = library->l_next)
        lists.push_back(library);   // the last entry links to libraries that are loaded later
    for (const void* list : lists)
        if (__lsan_register_root_region)
            __lsan_register_root_region(list, kEnough);
    return true;
}();

}
