#include "engine/Json.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace Sample {

enum class Currency { Gold, Soul };
ENUM_NAMES(Currency, Gold, Soul)

struct Reward {
    int32_t Amount = 0;
    RECORD_FAMILY(Reward, Amount)
};
struct HeroReward : Reward {
    std::string HeroId;
    RECORD_OF(HeroReward, Reward, HeroId)
};
struct Stranger {
    int Amount = 0;
    RECORD(Stranger, Amount)
};
struct Player {
    std::string Name = "?";
    int32_t Level = 7;
    float Luck = 0;
    std::optional<int32_t> Cap;
    DateTime Seen;
    TimeSpan Played;
    Dictionary<Currency, int32_t> Purse;
    std::vector<std::shared_ptr<Reward>> Rewards;
    AnyValue Extra;
    RECORD(Player, Name, Level, Luck, Cap, Seen, Played, Purse, Rewards, Extra)
};

constexpr const RecordInfo& (*records[])() = {&Reward::Record, &HeroReward::Record, &Stranger::Record};

struct JsonTest : testing::Test {
    static void SetUpTestSuite() { AddRecords({"Sample.Shared", "sample", records}); }
    std::vector<std::string> Warnings;
    JsonReading How{.Warn = [this](std::string_view text) { Warnings.emplace_back(text); }};
};

TEST_F(JsonTest, ReadsAReplyAndWritesItBack) {
    std::string text =
        R"({"Name":"Ki\"r\u00e4na","Level":12,"Luck":0.1,"Cap":null,"Seen":"2024-05-01T13:45:10.1234567Z",)"
        R"("Played":"-1.02:03:04","Purse":{"Soul":5,"Gold":1},)"
        R"("Rewards":[{"$type":"Sample.Shared.HeroReward, sample","Amount":1,"HeroId":"050"},{"Amount":3}],)"
        R"("Extra":{"a":[1,{"b":"c"},null],"d":true}})";
    auto player = ReadJson<Player>(text, How);
    ASSERT_TRUE(player);
    EXPECT_TRUE(Warnings.empty());
    EXPECT_EQ(player->Name, "Ki\"r\u00e4na");
    EXPECT_EQ(player->Played.TotalHours(), -26.051111111111112);
    EXPECT_EQ(static_cast<HeroReward&>(*player->Rewards.at(0)).HeroId, "050");
    std::string expected = text;
    expected.replace(expected.find("\\u00e4"), 6, "\u00e4");
    EXPECT_EQ(WriteJson(*player), expected);
}

TEST_F(JsonTest, SkipsWhatItCantReadAndGoesOn) {
    struct Case {
        std::string Text;
        size_t Warnings;
        int32_t Level;
        size_t Rewards;
    };
    for (
        const Case& c : std::vector<Case>{
            {R"({"level":"9","Unknown":{"x":[1]},"Level2":1})", 0, 9, 0},
            {R"({"Level":[1,2],"Name":{"a":1}})", 2, 7, 0},
            {R"({"Level":99999999999})", 1, 7, 0},
            {R"({"Level":1e1})", 0, 10, 0},
            {R"({"Rewards":[null,{"$type":"Sample.Shared.Stranger, sample","Amount":1},5,{"$type":"no"},{"Amount":2}]})",
             3, 7, 1},
            {R"({"Purse":{"Gold":1,"Silver":2,"1":3}})", 1, 7, 0},
        }) {
        Warnings.clear();
        auto player = ReadJson<Player>(c.Text, How);
        ASSERT_TRUE(player) << c.Text;
        EXPECT_EQ(Warnings.size(), c.Warnings) << c.Text;
        EXPECT_EQ(player->Level, c.Level) << c.Text;
        EXPECT_EQ(player->Rewards.size(), c.Rewards) << c.Text;
    }
}

TEST_F(JsonTest, RefusesWhatIsNotJson) {
    for (std::string text :
         {std::string(), std::string("{"), std::string("[1,]"), std::string("{} x"), std::string(100000, '[')})
        EXPECT_FALSE(ReadJson<Player>(text, How)) << text.substr(0, 20);
    std::string problem;
    EXPECT_FALSE(JsonValue::Parse("{\n\"a\": 1,\n\"b\" 2}", &problem));
    EXPECT_EQ(problem.substr(0, 7), "line 3:");
}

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

}  // namespace Sample
