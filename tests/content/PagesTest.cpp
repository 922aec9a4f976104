// The pages that open outside the game.

#include "engine/files/FileHelper.h"
#include "engine/files/TextManager.h"
#include "game/data/settings/Languages.h"

#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <memory>
#include <set>
#include <sstream>
#include <string>
#include <unistd.h>

namespace {

const std::string kPages = SOURCE_FOLDER "/content/Fluvo/Pages/";

// The shell runs the command, and its standard output is collected until fread returns 0. The exit
// status is dropped, so a command that fails gives a short or empty answer.
std::string answerOf(const std::string& command) {
    const std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen(command.c_str(), "r"), pclose);
    std::string answer;
    std::array<char, 4096> part;
    while (const std::size_t size = fread(part.data(), 1, part.size(), pipe.get()))
        answer.append(part.data(), size);
    return answer;
}

TEST(Pages, ExistInEveryLanguage) {
    for (const char* name : {"help", "terms", "privacy"})
        for (int language : Fluvo::GameSettings::getLanguages()) {
            const std::string code = Tessaro::TextManager::getLanguageCode(language);
            const auto page = Tessaro::FileHelper::readFile(kPages + name + "-" + code + ".html");
            ASSERT_TRUE(page) << name << " " << code;
            EXPECT_NE(page->find("lang=\"" + code + "\""), page->npos) << name << " " << code;
        }
}

// This test program links the same libraries as the game.
TEST(Pages, ShowTheLicenceOfEveryLibraryThatTheGameLinks) {
    const auto licenceOf = [](const std::string& package) {
        return Tessaro::FileHelper::readFile("/usr/share/doc/" + package + "/copyright").value_or(package);
    };
    std::set<std::string> shown;
    std::istringstream lines(*Tessaro::FileHelper::readFile(kPages + "licences.packages"));
    // Only the first word of a line counts; getline drops the rest. A last line that holds nothing
    // but a package needs its line break, as getline fails once the stream has ended.
    for (std::string package, use; lines >> package && std::getline(lines, use);)
        shown.insert(licenceOf(package));
    std::istringstream packages(answerOf(
        "set -f; dpkg -S $(objdump -p /proc/" + std::to_string(getpid()) +
        "/exe | awk '/NEEDED/ {print \"*/\" $2}') | grep -Ev '32/|^diversion' | cut -d: -f1 | sort -u"));
    int count = 0;
    for (std::string package; packages >> package; ++count)
        EXPECT_TRUE(shown.contains(licenceOf(package)))
            << "add the package of " << package << " to content/Fluvo/Pages/licences.packages";
    // If a tool of the pipeline fails, no package comes out and the loop above checks nothing, so
    // a minimum is required.
    EXPECT_GT(count, 5);
}

}
