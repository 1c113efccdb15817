// Habits that the compiler doesn't check.

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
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

// Screens name the colours of the theme. Only the gallery's page of drawings spells some out.
TEST(Sources, LayoutsAndClipsSpellOutNoColour) {
    for (auto folder : {SOURCE_DIR "/assets/layouts", SOURCE_DIR "/assets/clips"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".json" || file.path().filename() == "drawing.json") continue;
            std::ifstream text(file.path());
            std::string line;
            for (int number = 1; std::getline(text, line); ++number)
                EXPECT_EQ(line.find("\"#"), line.npos) << file.path().string() << ":" << number << ": " << line;
        }
    }
}

// Two classes of one name in one namespace are the same to the linker, which takes either and says nothing.
TEST(Sources, EveryClassHasItsNameForItself) {
    std::regex quiet(R"re(//.*|"(\\.|[^"\\])*"|'(\\.|[^'\\])+')re");
    std::regex signs(R"(\bnamespace ([\w:]*) ?\{|\b(?:struct|class|enum class) (\w+)(?: final)?(?: :[^;{()]*)? \{|)"
                     R"(\b(?:RECORD_KIND|RECORD_ROOT|RECORD_EMPTY|PLAYER_MESSAGE|ACTIVITY)\((\w+)|[{}])");
    std::map<std::string, std::string> places;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src")) {
        if (file.is_directory()) continue;
        std::ifstream text(file.path());
        std::string line, code;
        for (bool isMacro = false; std::getline(text, line); isMacro = isMacro && line.ends_with('\\')) {
            isMacro |= line.starts_with('#');
            if (!isMacro) code += std::regex_replace(line, quiet, "") + '\n';
        }
        std::vector<std::string> scopes{""};  // with a blank where other files can't reach in
        for (std::sregex_iterator at(code.begin(), code.end(), signs), end; at != end; ++at) {
            const std::smatch& sign = *at;
            std::string name = sign[2].str() + sign[3].str(), scope = scopes.back();
            if (!name.empty() && scope.find(' ') == scope.npos) {
                auto [known, isNew] = places.emplace(scope + name, file.path().string());
                EXPECT_TRUE(isNew) << known->first << " is in " << known->second << " and in " << file.path();
            }
            if (sign.str() == "}")
                scopes.pop_back();
            else if (!sign[3].matched)
                scopes.push_back(scope + (sign[1].length() ? sign[1].str() : name.empty() ? " " : name) + "::");
            ASSERT_FALSE(scopes.empty()) << file.path();
        }
        EXPECT_EQ(scopes.size(), 1u) << file.path();
    }
    EXPECT_GT(places.size(), 1000u);
}
