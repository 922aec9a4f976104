#include "host/Movies.h"

#include <cstdio>
#include <dlfcn.h>
#include <thread>

namespace Host {
namespace {

using Open = Movie* (*)(const std::string& bytes);

// The libraries that decode films are many: they come with the first film, not with the game.
Open findModule() {
    static const auto open = [] {
        void* const module = dlopen("films.so", RTLD_NOW | RTLD_LOCAL);
        if (!module)
            std::fprintf(stderr, "No films: %s\n", dlerror());
        return module ? reinterpret_cast<Open>(dlsym(module, "openMovieFile")) : nullptr;
    }();
    return open;
}

}

void expectMovie() { static const std::jthread sLoading(findModule); }

std::unique_ptr<Movie> openMovie(const std::string& bytes) {
    const Open open = findModule();
    return std::unique_ptr<Movie>(open ? open(bytes) : nullptr);
}

}
