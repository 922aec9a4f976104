#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Tessaro {

// A zip file that stays open. If it can't be opened, it has no members.
class ZipArchive {
public:
    explicit ZipArchive(const std::string& path);

    bool hasFile(const std::string& name) const { return mMembers.count(name) != 0; }
    std::optional<std::string> readFile(const std::string& name);   // nothing if it is missing or damaged

private:
    struct Member {
        unsigned long positionInDirectory, number;
        std::size_t size;
    };
    struct Close {
        void operator()(void* archive) const;
    };
    std::unique_ptr<void, Close> mArchive;
    std::map<std::string, Member> mMembers;
};

}
