#pragma once

#include "engine/files/FileHelper.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <system_error>
#include <unistd.h>

// An empty folder that lasts as long as the test.
class TestFolder {
public:
    TestFolder()
        : path(testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name() + "-" +
               std::to_string(getpid())) {
        std::filesystem::remove_all(path);
        std::filesystem::create_directories(path);
    }
    // The engine of the web panel may still delete its own files there. remove_all() then fails and is called
    // again.
    ~TestFolder() {
        constexpr int kTries = 100;
        std::error_code error;
        for (int i = 0; i < kTries && std::filesystem::exists(path, error); ++i)
            std::filesystem::remove_all(path, error);
    }

    std::string write(const std::string& name, const std::string& bytes) const {
        EXPECT_TRUE(Tessaro::FileHelper::writeFile(path + "/" + name, bytes));
        return path + "/" + name;
    }

    const std::string path;
};
