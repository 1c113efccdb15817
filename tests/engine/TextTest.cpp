#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Clock.h"
#include "engine/Format.h"
#include "engine/SdlGraphics.h"

#include <cstdlib>

using namespace Engine;

namespace {

TEST(Format, FillsEveryKindOfValue) {
    std::string name = "Kira";
    for (const auto& [made, expected] : std::vector<std::pair<std::string, std::string>>{
             {Format("{0} of {1}, {0}", 3, 10u), "3 of 10, 3"},
             {Format("{} {} {}", name, "says", '!'), "Kira says !"},
             {Format("{} {} {:.1f}", 0.1f, 0.1, 2.25), "0.1 0.1 2.2"},
             {Format("{:02}:{:02X} {}", 7, uint8_t{171}, true), "07:AB true"},
             {Format("{} {}", UINT64_MAX, INT64_MIN), "18446744073709551615 -9223372036854775808"},
             {Format("{0} {1}", 1), "{0} {1}"},
             {Format("{0", 1), "{0"},
         })
        EXPECT_EQ(made, expected);
}

TEST(Clock, LocalTimeFollowsTheRulesOfItsZoneAtThatMoment) {
    std::optional<std::string> zone;
    if (const char* now = getenv("TZ")) zone = now;
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    Clock clock;
    EXPECT_EQ(clock.ToLocal(*DateTime::Parse("2024-01-31T23:30:00Z")).ToText(), "2024-02-01T00:30:00Z");
    EXPECT_EQ(clock.ToLocal(*DateTime::Parse("2024-07-31T23:30:00Z")).ToText(), "2024-08-01T01:30:00Z");
    zone ? setenv("TZ", zone->c_str(), 1) : unsetenv("TZ");
}

TEST(Clock, MovesWithTheFramesWhereNobodyPlays) {
    Application client({.Device = std::make_shared<SdlGraphics>(72, 128)});
    Clock& clock = client.Get<Clock>();
    DateTime start = clock.UtcNow();
    client.Run(2);
    EXPECT_NEAR((clock.UtcNow() - start).TotalSeconds(), 2, 0.001);
}

}  // namespace
