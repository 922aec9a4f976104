// The pages that open outside the game.

#include "engine/files/FileHelper.h"
#include "engine/files/TextManager.h"
#include "game/data/Languages.h"

#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <memory>
#include <sstream>
#include <string>
#include <unistd.h>

namespace {

const std::string kPages = SOURCE_FOLDER "/content/Fluvo/Pages/";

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
    const std::string listed = "\n" + *Tessaro::FileHelper::readFile(kPages + "licences.packages");
    std::istringstream packages(
        answerOf("set -f; dpkg -S $(objdump -p /proc/" + std::to_string(getpid()) +
                 "/exe | awk '/NEEDED/ {print \"*/\" $2}') | grep -v 32/ | cut -d: -f1 | sort -u"));
    int count = 0;
    for (std::string package; packages >> package; ++count)
        EXPECT_NE(listed.find("\n" + package + " "), listed.npos)
            << "add " << package << " to content/Fluvo/Pages/licences.packages";
    EXPECT_GT(count, 5);
}

}
