/*
 * Loads what a library needs, deepest needs first, with a short pause after each one. The names
 * come from the ELF files themselves, because dlopen() on the topmost library would load the whole
 * tree in one go. Loading walks this tree by recursion between loadNeedsOf() and _load(), and
 * remembers the names it has seen. The library that the caller names is only read, not loaded.
 */
#include "host/desktop/Libraries.h"

#include <dlfcn.h>
#include <elf.h>
#include <link.h>

#include <chrono>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>
#include <vector>

namespace Host {
namespace {

using std::filesystem::path;

constexpr auto kPause = std::chrono::microseconds(100);   // lets other threads load their libraries

template <class T> std::vector<T> read(std::ifstream& file, std::size_t place, std::size_t count) {
    std::vector<T> values(count);
    file.seekg(std::streamoff(place));
    file.read(reinterpret_cast<char*>(values.data()), std::streamsize(count * sizeof(T)));
    return values;
}

// Reads the names of the libraries that a library needs from its file.
std::vector<std::string> needsOf(const path& library) {
    std::vector<std::string> names;
    std::ifstream file(library, std::ios::binary);
    const ElfW(Ehdr) header = read<ElfW(Ehdr)>(file, 0, 1).front();
    // A file that is missing or too short fails here and counts as one without needs.
    if (!file || std::memcmp(header.e_ident, ELFMAG, SELFMAG) != 0)
        return names;
    const auto sections = read<ElfW(Shdr)>(file, header.e_shoff, header.e_shnum);
    for (const ElfW(Shdr) & section : sections) {
        if (section.sh_type != SHT_DYNAMIC || section.sh_link >= sections.size())
            continue;
        // For a dynamic section, sh_link is the index of the section with its texts. The entries
        // hold only offsets into that one.
        const ElfW(Shdr)& texts = sections[section.sh_link];
        auto text = read<char>(file, texts.sh_offset, texts.sh_size);
        // Ends the last name even if the file doesn't, so that reading a name can't run past the
        // buffer.
        text.push_back(0);
        for (const ElfW(Dyn) & entry :
             read<ElfW(Dyn)>(file, section.sh_offset, section.sh_size / sizeof(ElfW(Dyn))))
            if (entry.d_tag == DT_NEEDED && entry.d_un.d_val < text.size())
                names.emplace_back(&text[entry.d_un.d_val]);
    }
    return names;
}

// The folders of all loaded libraries. The libraries that still have to be loaded are in the same folders.
std::set<path> findFolders() {
    std::set<path> folders;
    const auto add = [](dl_phdr_info* library, std::size_t, void* folders) {
        static_cast<std::set<path>*>(folders)->insert(path(library->dlpi_name).parent_path());
        // Any other value would end the iteration.
        return 0;
    };
    dl_iterate_phdr(add, &folders);
    return folders;
}

class Loading {
public:
    void loadNeedsOf(const path& library) {
        // The set comes first, so each name is handled once and libraries that need each other
        // don't recurse forever. RTLD_NOLOAD loads nothing, it only tells whether the library is
        // there already.
        for (const std::string& name : needsOf(library))
            if (mSeen.insert(name).second && !dlopen(name.c_str(), RTLD_LAZY | RTLD_NOLOAD))
                _load(name);
    }

private:
    void _load(const std::string& name) {
        for (const path& folder : mFolders)
            if (std::error_code error; std::filesystem::exists(folder / name, error)) {
                // This must precede the dlopen() below, which then finds the needs loaded and has
                // just one library left to load. If no folder has the file, dlopen() searches for
                // it and its needs by itself.
                loadNeedsOf(folder / name);
                break;
            }
        dlopen(name.c_str(), RTLD_LAZY | RTLD_LOCAL);   // never closed, so that it stays loaded
        std::this_thread::sleep_for(kPause);
    }

    // Collected once, before this object loads anything.
    const std::set<path> mFolders = findFolders();
    std::set<std::string> mSeen;
};

}

void loadNeedsOf(const std::string& library) {
    std::error_code error;
    Loading().loadNeedsOf(std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / library);
}

}
