// The first evening of a new player, from the title to where nobody leads him any more.

#include "../../shell/Title.h"
#include "battle/FrontBattleInfo.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Clock.h"
#include "server/Tables.h"
#include "shell/Evening.h"
#include "simulation/BattleGenerator.h"
#include "simulation/BattleInput.h"

using namespace ZVK;

namespace {

struct EveningTest : Title {
    int Pictures = 0;

    EveningTest() {
        Game = nullptr;
        Game = std::make_unique<Server::GameServer>(Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server",
            .Bundles = std::getenv("PICTURES") ? SOURCE_DIR "/build/bundles" : Shelf});
    }
    PlayerDataManager& State() { return Client->Get<PlayerDataManager>(); }
    void Look() {
        if (const char* folder = std::getenv("PICTURES"))
            Player->SavePicture(std::string(folder) + "/" + std::to_string(Pictures++) + ".png");
    }
};

// Whatever has just been reached, the client is closed then, and goes on from there.
TEST_F(EveningTest, EachLessonCountsAtItsPlaceAndNothingIsLost) {
    Start(Data);
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(Tap("Title/Tap"));
    std::string evening, kept;
    auto note = [&] {
        std::string now = State().Player().Campaign.CurrentSegment + ":" +
                          std::to_string(Client->Get<PlayerProgress>().TutorialCompletedCount()) + " ";
        if (!evening.ends_with(now)) evening += now;
    };
    for (int i = 0; i < 900 && Client->Get<PlayerProgress>().TutorialCompletedCount() < 8; ++i) {
        auto letRepliesCome = [] { std::this_thread::sleep_for(std::chrono::milliseconds(3)); };
        // Now and then he takes his time. Always in haste, he leaves again and again before a lesson can point on.
        for (int pauses = i % 3 ? 1 : 4; pauses > 0; --pauses) {
            Player->Wait(0.7);
            letRepliesCome();
        }
        if (Player->Find("Loading/Wait")) {
            for (; Player->Find("Loading/Wait"); Client->Frame(0.001)) {
                letRepliesCome();
                note();
            }
            Player->Wait(1.6);  // a lesson looks that often for what it points at
        }
        note();
        Look();
        Newcomer(*Client).GoOn();
        if (evening != kept) {
            kept = evening;
            Start(Data);
            Player->Wait(0.1);
            ASSERT_TRUE(Tap("Title/Tap")) << evening;
        }
    }
    note();
    // The second victory and its lesson are told in one breath, whichever comes first.
    size_t from = evening.find("2:1 "), to = evening.find("3:2 ");
    if (from < to && to != evening.npos) evening.replace(from + 4, to - from - 4, "2:2 ");
    // The segment, and how many lessons are done.
    EXPECT_EQ(evening, "1:0 1:1 2:1 2:2 3:2 3:3 4:3 4:4 4:5 4:6 4:7 5:7 5:8 ");
}

// Nobody is sent back on his first evening for having looked on: without a skill tapped, whatever the seed.
TEST_F(EveningTest, TheFirstBattlesAreWonByThemselves) {
    using namespace Battle;
    Server::Tables tables(SOURCE_DIR "/assets/server");
    Start();
    EnterAsGuest();
    ASSERT_TRUE(WaitForSignal<InitialLoadDoneSignal>());
    auto& builder = Client->Get<Hero::FrontDetailBuilder>();
    BattleGenerator generator(Client->Get<const BattleSettings>());
    for (const char* segment : {"1", "2", "4"}) {
        SCOPED_TRACE(segment);
        std::vector<std::shared_ptr<Hero::HeroFrontDetail>> kept;
        FrontBattleInfo info(0);
        auto add = [&](const std::string& heroId, int level, int slot, HeroInfoModifier start,
                       HeroStatMultiplier factor) {
            kept.push_back(builder.Build(heroId, level));
            info.Add(kept.back().get(), slot, start, factor);
        };
        auto content = dynamic_cast<const Shared::BattleSegmentContent*>(tables.Segment("0", segment)->Content.get());
        for (int slot = 0; const auto& enemy : content->Enemies) {
            if (enemy->HeroId != "0")
                add(enemy->HeroId, enemy->Level, slot + 6, {}, {enemy->HealthModifier, enemy->AttackModifier});
            ++slot;
        }
        if (auto team = tables.Team("0", segment)) {
            for (size_t i = 0; i < team->Members.size(); ++i) {
                const auto& guest = *team->Members[i];
                add(guest.HeroId, guest.Level, team->FormationPreset[i].Index, {guest.HealthRatio, guest.EnergyRatio},
                    {guest.HealthModifier, guest.AttackModifier});
            }
        } else {
            for (int slot = 0; const auto& hero : tables.NewPlayer.Heroes.Heroes)
                add(hero->HeroId, hero->Level, slot++, {1, 0.5f}, {1, 1});
        }
        int lost = 0;
        for (int seed = 0; seed < 1000; ++seed) {
            info.BattleSeed = seed;
            BattleInputReplay nobody({});
            lost += generator.Generate(info, &nobody).Winner != -1;
        }
        EXPECT_EQ(lost, 0);
    }
}

}  // namespace
