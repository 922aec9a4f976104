#include "host/Movies.h"

#include "host/desktop/Libraries.h"

#include <cstdio>
#include <dlfcn.h>

namespace Host {
namespace {

using Open = Movie* (*)(const std::string& bytes);

constexpr const char* kModule = "films.so";

// Films need many libraries, so these are loaded with the first film, not with the game.
Open findModule() {
    static const auto open = [] {
        loadNeedsOf(kModule);
        void* const module = dlopen(kModule, RTLD_NOW | RTLD_LOCAL);
        if (!module)
            std::fprintf(stderr, "Films can't be played: %s\n", dlerror());
        return module ? reinterpret_cast<Open>(dlsym(module, "openMovieFile")) : nullptr;
    }();
    return open;
}

}

std::unique_ptr<Movie> openMovie(const std::string& bytes) {
    const Open open = findModule();
    return std::unique_ptr<Movie>(open ? open(bytes) : nullptr);
}

}
