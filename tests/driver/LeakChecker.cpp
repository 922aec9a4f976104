// What the leak checker asks when a program with sanitizers ends. It finds the thread-local blocks of modules
// that were loaded late by a guess at how the C library lays them out; one block in 256 misleads it, and it
// crashes. So it passes them over, and with them what only the loader, the system's sound server and the
// libraries of the film decoder hold there.

extern "C" const char* __lsan_default_options() { return "use_tls=0:print_suppressions=0"; }
extern "C" const char* __lsan_default_suppressions() {
    return "leak:ld-linux\nleak:_dlerror_run\nleak:libpulse\nleak:libglib\n";
}
