#include "host/Movies.h"

#include <cstdio>
#include <dlfcn.h>

namespace Host {

// The libraries that decode films are many, and slow to load: they come with the first film, not with the
// game.
std::unique_ptr<Movie> openMovie(const std::string& bytes) {
    using Open = Movie* (*)(const std::string& bytes);
    static const auto open = [] {
        void* const module = dlopen("films.so", RTLD_NOW | RTLD_LOCAL);
        if (!module)
            std::fprintf(stderr, "No films: %s\n", dlerror());
        return module ? reinterpret_cast<Open>(dlsym(module, "openMovieFile")) : nullptr;
    }();
    return std::unique_ptr<Movie>(open ? open(bytes) : nullptr);
}

}
