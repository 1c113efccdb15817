#pragma once

#include "engine/Log.h"

#include <gtest/gtest.h>

// A test fails when the log gets an error that it didn't announce, and when an announced one doesn't come:
//
//     ExpectErrorLine("no sound");       // any part of the line
//     EXPECT_FALSE(sound.Load("noise"));
//
// It is enough that one file of a test program includes this.

namespace Engine {

class ErrorLines : public testing::EmptyTestEventListener {
public:
    static inline std::vector<std::string> Expected;

private:
    static void Hear(Log::Level level, std::string_view text) {
        if (level != Log::Level::Error) return;
        for (auto expected = Expected.begin(); expected != Expected.end(); ++expected) {
            if (text.find(*expected) == text.npos) continue;
            Expected.erase(expected);
            return;
        }
        ADD_FAILURE() << "The log got an error that wasn't announced: " << text;
    }
    void OnTestStart(const testing::TestInfo&) override { Log::Listen(Hear); }
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& text : std::exchange(Expected, {}))
            ADD_FAILURE() << "No error line came with: " << text;
    }
};

inline const bool areErrorLinesHeard = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new ErrorLines);
    return true;
}();

inline void ExpectErrorLine(std::string part) { ErrorLines::Expected.push_back(std::move(part)); }

}  // namespace Engine
