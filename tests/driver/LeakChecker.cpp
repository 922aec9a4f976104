#include <link.h>
#include <pthread.h>

#include <cstddef>
#include <vector>

// Settings for the leak checker, which runs when a program with sanitizers ends. It guesses how the C library
// stores the thread-local memory of libraries that were loaded late. One block in 256 misleads it, and it
// crashes. So it must not look there (use_tls=0), and must ignore what only the loader, the system's sound
// server and the libraries of the film decoder keep there.

extern "C" const char* __lsan_default_options() { return "use_tls=0:print_suppressions=0"; }
extern "C" const char* __lsan_default_suppressions() {
    return "leak:ld-linux\nleak:_dlerror_run\nleak:libpulse\nleak:libglib\n";
}

// The checker also needs the loader's lists of what belongs to the program and to its main thread. Without
// them, it would have leaks to ignore, and even one takes half a second, because it first looks up the names
// of all functions.
extern "C" [[gnu::weak]] void __lsan_register_root_region(const void* start, std::size_t size);

namespace {

[[maybe_unused]] const bool sIsTold = [] {
    constexpr std::size_t kEnough = 1024;   // bytes; the checker skips what can't be read
    void* const* const thread = reinterpret_cast<void* const*>(pthread_self());
    std::vector<const void*> lists = {thread, thread[1]};
    for (const link_map* library = _r_debug.r_map; library; library = library->l_next)
        lists.push_back(library);   // the last one leads to those that are loaded later
    for (const void* list : lists)
        if (__lsan_register_root_region)
            __lsan_register_root_region(list, kEnough);
    return true;
}();

}
