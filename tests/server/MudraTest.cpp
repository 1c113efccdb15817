#include "Fixture.h"
#include "records/ItemMessages.h"

namespace {

using namespace Shared;

struct MudraTest : ServerTest {
    MudraTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.Heroes.Heroes[0]->Level = 100;
              tables.NewPlayer.Campaign.ChapterId = 11;
              for (auto type : {CurrencyType::Gold, CurrencyType::Seal, CurrencyType::Soul, CurrencyType::Premium})
                  tables.NewPlayer.Currency.Currencies[type] = 10'000'000;
              auto key = std::make_shared<ItemUnlockHighMudra>();
              key->ItemId = "KEY";
              key->Unlocks = {"9001"};
              tables.Items.push_back(key);
              tables.NewPlayer.Inventory.Items = {{"KEY", 1}};
              Health = tables.Mudras[0]->Slots[0].Slot;
          }) {}

    static inline std::shared_ptr<MudraStatusSlot> Health;  // as the game's table has it

    std::string Id = NewPlayer();
    std::string Hero = Player(Id)->Heroes.Heroes[0]->RosterId, Beginner = Player(Id)->Heroes.Heroes[1]->RosterId;

    template <class State>
    static std::shared_ptr<State> Find(const PlayerMudraModel& mudra) {
        for (auto& state : mudra.States)
            if (auto found = std::dynamic_pointer_cast<State>(state)) return found;
        return nullptr;
    }
    static std::vector<MudraStatus> Bonuses(const PlayerMudraModel& mudra) {
        std::vector<MudraStatus> bonuses;
        for (auto& slot : Find<PlayerMudraStatusSlotState>(mudra)->Slots) bonuses.push_back(slot->Status);
        return bonuses;
    }
};

TEST_F(MudraTest, GrowsStepByStepUpToItsLastReroll) {
    EXPECT_EQ(Refused("UnlockMudra", UnlockMudraMessage{Id, Beginner}), 10705);
    auto unlocked = Ask<UnlockMudraResponse>("UnlockMudra", UnlockMudraMessage{Id, Hero});
    ASSERT_TRUE(unlocked);
    EXPECT_EQ(Bonuses(*unlocked->PlayerMudra), std::vector{MudraStatus::HP});
    EXPECT_EQ(Refused("IncreaseMudraRank", RankupMudraMessage{Id, Hero}), 10103);

    // Bonuses are rolled anew, unless they are paid for.
    Dice = 0.9;
    auto kept = Ask<LevelupMudraResponse>("IncreaseMudraLevel", LevelupMudraMessage{Id, Hero, true});
    ASSERT_TRUE(kept && kept->Get<PaymentAttachment>());
    EXPECT_EQ(kept->Get<PaymentAttachment>()->Payment.Rewards.size(), 3u);  // gold, seals and diamonds
    EXPECT_EQ(Bonuses(*kept->PlayerMudra), std::vector{MudraStatus::HP});
    auto rolled = Ask<LevelupMudraResponse>("IncreaseMudraLevel", LevelupMudraMessage{Id, Hero, false});
    EXPECT_EQ(Bonuses(*rolled->PlayerMudra), std::vector{MudraStatus::ATK});

    auto isTold = [](const auto& reply) { return reply && reply->PlayerMudra; };
    auto climb = [&] {
        while (isTold(Ask<LevelupMudraResponse>("IncreaseMudraLevel", LevelupMudraMessage{Id, Hero, true})) ||
               isTold(Ask<RankupMudraResponse>("IncreaseMudraRank", RankupMudraMessage{Id, Hero}))) {}
        auto all = Ask<GetPlayerMudrasResponse>("GetPlayerMudras", GetPlayerMudrasMessage{Id});
        return all->Mudras.at(0);
    };
    auto low = climb();
    EXPECT_EQ(Find<PlayerMudraLevelState>(*low)->Current, 20);
    EXPECT_EQ(Bonuses(*low).size(), 2u);
    EXPECT_EQ(Refused("RerollMudra", RerollMudraMessage{Id, Hero}), 10103);
    EXPECT_EQ(Refused("ClaimMilestone", ClaimMilestoneMessage{Id, "mudra-rank-5"}), 10904);

    EXPECT_TRUE(isTold(Ask<UnlockHighMudraResponse>("IncreaseMudraPower", UnlockHighMudraMessage{Id, Hero})));
    EXPECT_EQ(Held(Id, "KEY"), 0);
    auto high = climb();
    EXPECT_EQ(Find<PlayerMudraLevelState>(*high)->Current, 30);
    EXPECT_EQ(Bonuses(*high).size(), 3u);
    EXPECT_EQ(Achieved(Id, "NIGHTSCHOOL", "MUDRA"), 29);
    for (const char* milestone : {"mudra-level-30", "mudra-rank-5", "mudra-ranks-5"})
        EXPECT_EQ(Refused("ClaimMilestone", ClaimMilestoneMessage{Id, milestone}), 0) << milestone;
    EXPECT_EQ(Refused("ClaimMilestone", ClaimMilestoneMessage{Id, "mudra-ranks-15"}), 10904);
    Dice = 0;
    auto last = Ask<RerollMudraResponse>("RerollMudra", RerollMudraMessage{Id, Hero});
    ASSERT_TRUE(last);
    EXPECT_EQ(Bonuses(*last->PlayerMudra)[0], MudraStatus::HP);

    Health->BonusPerLevel = 1;  // another version of the game
    auto all = Ask<GetPlayerMudrasResponse>("GetPlayerMudras", GetPlayerMudrasMessage{Id});
    EXPECT_EQ(Find<PlayerMudraStatusSlotState>(*all->Mudras.at(0))->Slots[0]->BonusPerLevel, 1);
}

}  // namespace
