#include "Fixture.h"
#include "records/Attachments.h"
#include "records/CampaignMessages.h"
#include "records/Records.h"
#include "server/FightClubRecords.h"
#include "server/Judge.h"
#include "server/PlayerStore.h"

#include <algorithm>

namespace {

// Of the two battles of each chronicle, the second is against nobody.
struct ChronicleTest : ServerTest {
    ChronicleTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.Heroes.Heroes[0]->HeroId = "012";
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Premium, 1000}};
              for (const auto& chronicle : tables.Chronicles) {
                  chronicle->Segments.at("1")->NextSegment = "3";
                  chronicle->Segments.at("4")->NextSegment = "2";
                  chronicle->Segments.at("2")->NextSegment = "";
                  dynamic_cast<Shared::ChronicleBattleContent&>(*chronicle->Segments.at("3")->Content).Enemies.clear();
              }
          }) {}

    std::string Id = NewPlayer();

    template <class Response>
    std::shared_ptr<Response> Get(const std::string& endpoint) {
        return ReadJson<Response>(
            Http.Get(httplib::append_query_params("/api/" + endpoint, {{"client-version", Version}}))->body);
    }
    std::string Highlighted() {
        auto ids = Get<GetHighlightedChroniclesResponse>("GetHighlightedChronicle")->Highlighted;
        return ids.empty() ? "" : ids.front();
    }
    int64_t Complete(const std::string& chronicle, const std::string& segment) {
        return Refused("CompleteChronicle", CompleteChronicleMessage{.PlayerId = Id,
                                                .ChronicleId = chronicle,
                                                .SegmentId = segment,
                                                .IsWin = true,
                                                .Formation = {Player(Id)->Heroes.Heroes[0]->RosterId},
                                                .SkillInputs = std::vector<std::vector<int32_t>>(1)});
    }
};

TEST_F(ChronicleTest, IsBoughtPlayedInOrderAndPaidOnce) {
    const std::string other = Highlighted() == "C050" ? "C038" : "C050";  // both cost 200
    EXPECT_EQ(Complete(other, "1"), 10404);
    EXPECT_TRUE(Ask<BaseResponse>("UnlockChronicle", UnlockChronicleMessage{Id, other}));
    EXPECT_EQ(Refused("UnlockChronicle", UnlockChronicleMessage{Id, other}), 10103);
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 800);
    EXPECT_EQ(Complete(other, "4"), 10404);
    for (const char* segment : {"1", "3", "4"}) {
        EXPECT_EQ(Complete(other, segment), 0) << segment;
        EXPECT_EQ(Complete(other, segment), 0) << segment;  // read again
    }
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 840);
    EXPECT_EQ(Complete(other, "2"), 10015);  // nobody wins it in a round
    EXPECT_EQ(Refused("ClaimChronicle", ClaimChronicleMessage{Id, other}), 10303);
}

// The price falls with what was read while it was free.
TEST_F(ChronicleTest, EachWeekAnotherOneIsHighlightedForFiveDays) {
    std::vector<std::string> seen;
    for (int day = 0; day < 28; ++day, Now = Now + TimeSpan::FromDays(1)) {
        std::string id = Highlighted();
        seen.push_back(id);
        auto all = Get<GetChronicleResponse>("GetChronicles");
        for (const auto& chronicle : all->Chronicles) {
            if (chronicle->ChronicleId != id) continue;
            auto& dates =
                dynamic_cast<Shared::ChronicleHighlightDateAvailability&>(*chronicle->Highlights.at(0).Availability);
            EXPECT_TRUE(dates.From <= Now && Now < dates.To);
        }
    }
    for (const char* id : {"C050", "C038", "C024", "C016"}) EXPECT_EQ(std::ranges::count(seen, id), 5) << id;

    while (Highlighted() != "C024") Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(Complete("C024", "1"), 0);
    Now = Now + TimeSpan::FromDays(7);
    EXPECT_EQ(Complete("C024", "3"), 10404);
    int32_t before = Held(Id, CurrencyType::Premium);
    EXPECT_TRUE(Ask<BaseResponse>("UnlockChronicle", UnlockChronicleMessage{Id, "C024"}));
    EXPECT_EQ(before - Held(Id, CurrencyType::Premium), 225);  // three of four parts of 300
}

TEST_F(ChronicleTest, WhatWasWonOnTheLastEveningCountsTheNextDay) {
    const std::string id = Highlighted();
    while (Highlighted() == id) Now = Now + TimeSpan::FromHours(12);
    EXPECT_EQ(Complete(id, "1"), 0);
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(Complete(id, "3"), 10404);
}

// A new player's heroes win them by themselves at the level that they have by then, and not much earlier: the cheap
// ones in the first chapter, the others in the second and the third.
TEST(ChronicleBattles, AreNeitherHopelessNorAWalk) {
    ZVK::AddRecords();
    Server::Tables tables(SOURCE_DIR "/assets/server");
    Server::PlayerStore store("");
    Server::Judge judge(tables, SOURCE_DIR "/assets/presets", store);
    auto victories = [&](int level, const Shared::ChronicleBattleContent& content) {
        int count = 0;
        for (int seed = 1; seed <= 10; ++seed) {
            ZVK::Battle::BattleInfo battle(seed);
            Server::ClubTeam party;
            for (const auto& hero : tables.NewPlayer.Heroes.Heroes) {
                hero->Level = level;
                party.Heroes.push_back(hero);
            }
            judge.AddTeam(battle, 0, party, true);
            judge.AddEnemies(battle, content.Enemies);
            count += Server::Judge::IsWonByItself(battle);
        }
        return count;
    };
    for (auto [id, level] : {std::pair("C050", 7), std::pair("C038", 7), std::pair("C024", 10), std::pair("C016", 13)})
        for (const auto& [number, segment] :
            (*std::ranges::find(tables.Chronicles, id, &Shared::ChronicleDataModel::ChronicleId))->Segments) {
            auto battle = std::dynamic_pointer_cast<Shared::ChronicleBattleContent>(segment->Content);
            if (!battle) continue;
            EXPECT_GE(victories(level, *battle), 6) << id << "-" << number;
            EXPECT_LE(victories(level * 2 / 3, *battle), 3) << id << "-" << number;
        }
}

}  // namespace
