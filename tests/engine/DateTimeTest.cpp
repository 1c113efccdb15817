#include "engine/DateTime.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(DateTime, ReadsEveryFormAndWritesOne) {
    for (auto [text, written] : std::vector<std::pair<std::string, std::string>>{
             {"2024-05-01T13:45:10.1234567Z", "2024-05-01T13:45:10.1234567Z"},
             {"2024-05-01T13:45:10+07:00", "2024-05-01T06:45:10Z"},
             {"2024-02-29T00:00:00", "2024-02-29T00:00:00Z"},
             {"9999-12-31T23:59:59.9999999Z", "9999-12-31T23:59:59.9999999Z"},
             {"0001-01-01T00:00:00+07:00", "0001-01-01T00:00:00Z"},
             {"2023-02-29T00:00:00Z", "none"},
             {"2024-05-01T25:00:00Z", "none"},
             {"tomorrow", "none"},
         }) {
        auto date = DateTime::Parse(text);
        EXPECT_EQ(date ? date->ToText() : "none", written) << text;
    }
}

TEST(TimeSpan, ReadsEveryFormAndWritesOne) {
    for (auto [text, written] : std::vector<std::pair<std::string, std::string>>{
             {"01:02:03", "01:02:03"},
             {"1:02", "01:02:00"},
             {"3", "3.00:00:00"},
             {"0.05:00:00.5", "05:00:00.5000000"},
             {"10675199.02:48:05.4775807", "10675199.02:48:05.4775807"},
             {"-10675199.02:48:05.4775808", "-10675199.02:48:05.4775808"},
             {"10675199.02:48:05.4775808", "none"},
             {"99999999", "none"},
             {"24:00:00", "none"},
             {"5.", "none"},
             {"", "none"},
         }) {
        auto span = TimeSpan::Parse(text);
        EXPECT_EQ(span ? span->ToText() : "none", written) << text;
    }
}
