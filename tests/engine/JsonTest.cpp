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
struct Shape {
    virtual void Draw() const = 0;
    RECORD_FAMILY(Shape)
};
struct Square final : Shape {
    float Side = 1;
    void Draw() const override {}
    RECORD_OF(Square, Shape, Side)
};
struct Player {
    std::string Name = "?";
    int32_t Level = 7;
    float Luck = 0;
    std::optional<int32_t> Cap;
    std::optional<HeroReward> Best;
    DateTime Seen;
    TimeSpan Played;
    Dictionary<Currency, int32_t> Purse;
    Dictionary<int32_t, Stranger> Friends;
    std::vector<std::shared_ptr<Reward>> Rewards;
    std::shared_ptr<const Shape> Badge;
    AnyValue Extra;
    RECORD(Player, Name, Level, Luck, Cap, Best, Seen, Played, Purse, Friends, Rewards, Badge, Extra)
};

constexpr const RecordInfo& (*records[])() = {&Reward::Record, &HeroReward::Record, &Stranger::Record, &Square::Record};

struct JsonTest : testing::Test {
    static void SetUpTestSuite() { AddRecords({"Sample.Shared", "sample", records}); }
    std::vector<std::string> Warnings;
    JsonReading How{.Warn = [this](std::string_view text) { Warnings.emplace_back(text); }};
};

TEST_F(JsonTest, ReadsAReplyAndWritesItBack) {
    std::string text =
        R"({"Name":"Ki\"r\u00e4na","Level":12,"Luck":0.1,"Cap":null,"Best":{"Amount":2,"HeroId":"7"},)"
        R"("Seen":"2024-05-01T13:45:10.1234567Z","Played":"-1.02:03:04","Purse":{"Soul":5,"Gold":1},)"
        R"("Friends":{"-3":{"Amount":4}},)"
        R"("Rewards":[{"$type":"Sample.Shared.HeroReward, sample","Amount":1,"HeroId":"050"},{"Amount":3}],)"
        R"("Badge":{"$type":"Sample.Shared.Square, sample","Side":2.5},)"
        R"("Extra":{"a":[1,{"b":"c"},null],"d":true}})";
    auto player = ReadJson<Player>(text, How);
    ASSERT_TRUE(player);
    EXPECT_EQ(Warnings, std::vector<std::string>());
    EXPECT_EQ(player->Name, "Ki\"r\u00e4na");
    EXPECT_EQ(player->Played.TotalHours(), -26.051111111111112);
    EXPECT_EQ(static_cast<HeroReward&>(*player->Rewards.at(0)).HeroId, "050");
    std::string expected = text;
    expected.replace(expected.find("\\u00e4"), 6, "\u00e4");
    EXPECT_EQ(WriteJson(*player), expected);
}

// What is left of each text shows what was read: a member that can't be keeps its value, an element is left out.
TEST_F(JsonTest, SkipsWhatItCantReadAndGoesOn) {
    struct Case {
        std::string Text, Left;
        std::vector<std::string> Warnings;
    };
    for (const Case& c :
        std::vector<Case>{
            {R"({"level":"9","Unknown":{"x":[1]},"$type":"no"})", R"("Level":9)", {}},
            {R"({"Level":1e1,"Name":5})", R"("Name":"5","Level":10)", {}},
            {R"({"Level":[1,2],"Name":{"a":1}})", R"("Name":"?","Level":7)",
                {"Level can't be a list", "Name can't be an object"}},
            {R"({"Level":99999999999,"Luck":1e999})", R"("Level":7,"Luck":0)",
                {"Level can't be 99999999999", "Luck can't be 1e999"}},
            {R"({"Name":null,"Rewards":null})", R"("Name":"")", {}},
            {R"({"Cap":"much","Best":[]})", R"("Cap":null,"Best":null)", {"Cap can't be much", "Best can't be a list"}},
            {R"({"Purse":{"$type":"Map`2[[A, b],[C, d]], core","Gold":1,"Silver":2,"Soul":{},"1":3}})",
                R"("Purse":{"Gold":1,"Soul":3})", {"a key can't be Silver", "Purse can't be an object"}},
            {R"({"Rewards":[null,{"$type":"Sample.Shared.Stranger, sample","Amount":1},5,{"$type":"no"},{"$type":{}},{"Amount":2}]})",
                R"("Rewards":[{"Amount":0},{"Amount":2}])",
                {"Rewards can't be Sample.Shared.Stranger, sample", "Rewards can't be 5", "Rewards can't be no",
                    "Rewards can't be an object"}},
            {R"({"Badge":{},"Level":1})", R"("Badge":null)", {"Badge can't be an object without its $type"}},
        }) {
        Warnings.clear();
        auto player = ReadJson<Player>(c.Text, How);
        ASSERT_TRUE(player) << c.Text;
        EXPECT_EQ(Warnings, c.Warnings) << c.Text;
        EXPECT_NE(WriteJson(*player).find(c.Left), std::string::npos) << c.Text << " gives " << WriteJson(*player);
    }
}

TEST_F(JsonTest, TellsNothingFromNonsense) {
    for (std::string text : {"null", " null\n", "[]", "5", "\"error\""}) {
        std::string problem;
        EXPECT_FALSE(ReadJson<Player>(text, How, &problem)) << text;
        EXPECT_EQ(problem, "") << text;
    }
    for (std::string text : {std::string(), std::string("{"), std::string("[1,]"), std::string("{} x"),
             std::string("{\"a\":1 /**/}"), std::string(100000, '[')}) {
        std::string problem;
        EXPECT_FALSE(ReadJson<Player>(text, How, &problem)) << text.substr(0, 20);
        EXPECT_NE(problem, "") << text.substr(0, 20);
    }
    Warnings.clear();
    EXPECT_FALSE(ReadJson<Player>("{", How));
    EXPECT_EQ(Warnings, std::vector<std::string>{"line 1: incomplete JSON"});
}

TEST_F(JsonTest, ReadsContentFilesWithCommentsAndTellsTheLine) {
    How.IsContent = true;
    auto player = ReadJson<Player>(R"({
        // A comment
        "Badge": { "$type": "Square", "Side": 3 },
        "Level": "high",  /* another */
    } // the last
    )",
        How);
    ASSERT_TRUE(player);
    EXPECT_EQ(WriteJson(player->Badge), R"({"$type":"Sample.Shared.Square, sample","Side":3})");
    EXPECT_EQ(Warnings, std::vector<std::string>{"line 4: Level can't be high"});

    std::string problem;
    EXPECT_FALSE(JsonValue::Parse("{\n\"a\": 1,\n\"b\" 2}", &problem));
    EXPECT_EQ(problem.substr(0, 7), "line 3:");
}

TEST_F(JsonTest, ReplacesWhatIsNotUtf8) {
    for (auto [bytes, text] : std::vector<std::pair<std::string, std::string>>{
             {"gr\u00fc\u00df \u4f60 \U0001f600", "gr\u00fc\u00df \u4f60 \U0001f600"},
             {"long enough \xff and \xc3", "long enough \uFFFD and \uFFFD"},
             {"\xc0\xaf", "\uFFFD\uFFFD"},
             {"\xed\xa0\x80", "\uFFFD\uFFFD\uFFFD"},
         }) {
        auto names = ReadJson<std::vector<std::string>>("[\"" + bytes + "\"]", How);
        ASSERT_TRUE(names) << bytes;
        EXPECT_EQ(names->at(0), text);
    }
}

}  // namespace Sample
