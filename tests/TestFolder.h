#pragma once

#include "engine/files/FileHelper.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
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
    ~TestFolder() { std::filesystem::remove_all(path); }

    std::string write(const std::string& name, const std::string& bytes) const {
        EXPECT_TRUE(Tessaro::FileHelper::writeFile(path + "/" + name, bytes));
        return path + "/" + name;
    }

    const std::string path;
};
