/*
 * Opens web pages, mail addresses and files through SDL. Both ways to open something write to the
 * record first, so that even refused requests appear there, and both end in show().
 */
#include "host/Links.h"

#include "host/Record.h"

#include <SDL2/SDL.h>

#include <filesystem>

namespace Host::Links {

bool canOpen(const std::string& url) {
    return url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:");
}

namespace {

// False until SDL's video part has been started, so a run without a window opens nothing.
bool show(const std::string& url) { return SDL_WasInit(SDL_INIT_VIDEO) && SDL_OpenURL(url.c_str()) == 0; }

}

bool open(const std::string& url) {
    Record::add("links open " + url);
    return canOpen(url) && show(url);
}

std::string encode(const std::string& text) {
    const char digits[] = "0123456789ABCDEF";
    std::string result;
    // Unsigned, because a negative byte would give a negative index into the digits. The two bytes
    // of "ä" in UTF-8 become "%C3%A4", while slashes stay, so that a path keeps its parts.
    for (unsigned char c : text) {
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                             c == '-' || c == '/' || c == '.' || c == '_' || c == '~';
        if (isPlain)
            result += char(c);
        else
            result += {'%', digits[c >> 4], digits[c & 15]};
    }
    return result;
}

bool openFile(const std::string& path) {
    Record::add("links openFile " + path);
    std::error_code unused;
    return std::filesystem::exists(path, unused) && show("file://" + encode(path));
}

}
