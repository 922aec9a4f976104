/*
 * Decides where the program reads its data and keeps its files. ofUser() follows the XDG variables
 * and falls back to folders in the user's home, while below() puts everything but the bundle under
 * one root. Neither creates anything: that is left to make().
 */
#include "host/Folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <system_error>

namespace Host {
namespace {

std::string home() {
    if (const char* path = std::getenv("HOME"); path && *path)
        return path;
    // Without HOME, the user database knows the folder; /tmp is the last resort.
    const passwd* user = getpwuid(getuid());
    return user && user->pw_dir ? user->pw_dir : "/tmp";
}

// The rules of XDG say that a relative path in one of these variables is ignored.
std::string userFolder(const char* variable, const char* inHome) {
    const char* path = std::getenv(variable);
    return (path && *path == '/' ? std::string(path) : home() + "/" + inHome) + "/" + Folders::game;
}

// The programs are in build/<flavour>/, and what they read is in build/bundle/.
std::string bundleFolder() {
    std::error_code error;
    // Found through the running program, so the working directory doesn't matter. From
    // build/release/game, two steps up lead to build, and so to build/bundle.
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
    return (program.parent_path().parent_path() / "bundle").string();
}

}

Folders Folders::ofUser() {
    const std::string data = userFolder("XDG_DATA_HOME", ".local/share");
    return {bundleFolder(), data, data + "/Documents", userFolder("XDG_CACHE_HOME", ".cache"),
            userFolder("XDG_CONFIG_HOME", ".config")};
}

Folders Folders::below(const std::string& root) {
    return {bundleFolder(), root + "/library", root + "/documents", root + "/caches", root + "/settings"};
}

bool Folders::make() const {
    // The bundle is left out, because it is only read. Folders that exist already are no error.
    for (const std::string& folder : {library, documents, caches, settings}) {
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        if (error) {
            std::fprintf(stderr, "Can't create the folder %s: %s\n", folder.c_str(), error.message().c_str());
            return false;
        }
    }
    return true;
}

std::string fullPath(const std::string& written) {
    // The slash stays: "~/a" becomes the home folder and "/a". Relative paths and "~name/a" give
    // an empty text.
    if (written.starts_with("~/"))
        return home() + written.substr(1);
    return written.starts_with('/') ? written : "";
}

Folders& folders() {
    // Set up at the first call. Callers get a reference, so what they assign holds for the whole
    // program.
    static Folders sFolders = Folders::ofUser();
    return sFolders;
}

}
