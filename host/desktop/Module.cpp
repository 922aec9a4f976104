/*
 * Loads a library on demand and looks up one function in it; the handle is never closed, so the
 * function stays callable.
 */
#include "host/desktop/Module.h"

#include <dlfcn.h>

#include <cstdio>

namespace Host {

void* findInModule(const std::string& module, const char* function) {
    void* const library = dlopen(module.c_str(), RTLD_NOW | RTLD_LOCAL);
    void* const found = library ? dlsym(library, function) : nullptr;
    if (!found)
        std::fprintf(stderr, "Can't load %s: %s\n", module.c_str(), dlerror());
    return found;
}

}
