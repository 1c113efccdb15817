// What a test program writes lies in a folder of its own, and goes when it ends: others may run at the same time.

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

struct OwnFolder : testing::Environment {
    const std::string Folder = testing::TempDir() + "test-" + std::to_string(getpid()) + "/";

    void SetUp() override {
        std::filesystem::create_directories(Folder);
        setenv("TEST_TMPDIR", Folder.c_str(), 1);
    }
    void TearDown() override {
        std::error_code ignored;
        std::filesystem::remove_all(Folder, ignored);
    }
};

[[maybe_unused]] const auto* const ownFolder = testing::AddGlobalTestEnvironment(new OwnFolder);

}  // namespace
