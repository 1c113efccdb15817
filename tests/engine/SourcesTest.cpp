// Habits that the compiler doesn't check.

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

// g++ 12 miscompiles `co_await` in conditions, in `?:` and beside other expressions.
TEST(Sources, CoAwaitStandsAlone) {
    std::regex alone(R"(^\s*((const )?[\w:<>&* ]+ = )?co_await [^?]*;\s*(//.*)?$|^\s*//.*)");
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src")) {
        std::ifstream text(file.path());
        std::string line;
        for (int number = 1; std::getline(text, line); ++number) {
            bool isFine = line.find("co_await") == line.npos || std::regex_match(line, alone);
            EXPECT_TRUE(isFine) << file.path().string() << ":" << number << ": " << line;
        }
    }
}
