#include "host/Links.h"

#include "host/Record.h"

#include <SDL2/SDL.h>

namespace Host::Links {

bool canOpen(const std::string& url) { return url.starts_with("https://") || url.starts_with("mailto:"); }

bool open(const std::string& url) {
    Record::add("links open " + url);
    return canOpen(url) && SDL_WasInit(SDL_INIT_VIDEO) && SDL_OpenURL(url.c_str()) == 0;
}

}
