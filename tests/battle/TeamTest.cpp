#include "../data/World.h"
#include "battle/BattleFormationData.h"
#include "battle/BattleRestrictionData.h"
#include "battle/TeamPresets.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/StartupSignals.h"
#include "records/Dungeons.h"

using namespace ZVK;
using namespace ZVK::Battle;
using namespace ZVK::Shared;
using TeamPreset::TempHeroRosterBattle;

namespace {

// Rules that a test sets.
struct Rules : IBattleRestrictionSource, Service {
    std::vector<std::shared_ptr<const IFormationRestriction>> Restrictions;
    std::vector<std::shared_ptr<const IFormationRestriction>> GetRestrictions(BattleType type) const override {
        return type == BattleType::Dungeon ? Restrictions : decltype(Restrictions)();
    }
};

struct TeamTest : World {
    TeamTest() {
        Presets = [](Container& container) { container.Bind<Rules, IBattleRestrictionSource>(); };
        Start();
        Get<SignalManager>().Fire(GameValidationDoneSignal());
        EXPECT_TRUE(RunUntil([this] { return Get<Hero::HeroDataLibrary>().IsDataReady(); }));
    }
    PlayerDataManager& Player() { return Get<PlayerDataManager>(); }

    void Own(const std::string& rosterId, const std::string& heroId) {
        auto hero = std::make_shared<HeroRosterData>();
        hero->HeroId = heroId;
        hero->RosterId = rosterId;
        hero->Level = 20;
        Get<PlayerHeroes>().HeroRosterDictionary[rosterId] = hero;
        Get<PlayerHeroes>().HeroFrontDetails[rosterId] = Get<PlayerHeroes>().Build(hero);
    }
};

std::shared_ptr<TeamMemberItem> Member(std::string memberId, std::string heroId) {
    auto member = std::make_shared<TeamMemberItem>();
    member->MemberId = std::move(memberId);
    member->HeroId = std::move(heroId);
    member->Level = 45;
    member->HealthModifier = 2;
    member->AttackModifier = 3;
    member->HealthRatio = 0.5f;
    member->EnergyRatio = 0.3f;
    return member;
}

}  // namespace

TEST_F(TeamTest, GuestsComeAndGo) {
    Own("mine", "050");
    TeamPresetDataModel preset;
    preset.Members = {Member("a", "069"), Member("b", "999")};
    TeamPreset::AddTemporaryTeamRoster(Get<PlayerHeroes>(), &preset);
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosterDictionary.size(), 2u);
    EXPECT_EQ(Get<PlayerHeroes>().HeroFrontDetails.at("a")->Rank(), 2);
    auto& guest = dynamic_cast<TeamPreset::TempHeroRoster&>(*Get<PlayerHeroes>().HeroRosterDictionary.at("a"));
    EXPECT_EQ(guest.HealthModifier, 2);
    EXPECT_EQ(guest.AttackModifier, 3);
    EXPECT_EQ(guest.HealthRatio, 0.5f);
    EXPECT_EQ(guest.EnergyRatio, 0.3f);
    EXPECT_TRUE(TeamPreset::IsAllowed(guest, BattleType::Tower));
    EXPECT_FALSE(TeamPreset::IsAllowed(guest, BattleType::Simulator));
    TeamPreset::ExcludeBattleType(guest, TempHeroRosterBattle::FightClub);
    EXPECT_EQ(static_cast<int>(guest.BattleType), 31);
    EXPECT_FALSE(TeamPreset::IsAllowed(guest, BattleType::Arena));

    TeamPreset::RemoveTemporaryTeamRoster(Get<PlayerHeroes>());
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosterDictionary.size(), 1u);
    EXPECT_EQ(Get<PlayerHeroes>().HeroFrontDetails.size(), 1u);
}

TEST(TeamPresets, FormationsHaveSixSlots) {
    TeamPresetDataModel preset;
    preset.FormationPreset = {
        {.MemberId = "a", .Index = 2}, {.MemberId = "b", .Index = 2}, {.MemberId = "c", .Index = 7}};
    EXPECT_EQ(TeamPreset::AsRosterIds(preset.FormationPreset), (std::vector<std::string>{"", "", "b", "", "", ""}));
    std::vector<std::string> formation{"x", "y"};
    TeamPreset::OverrideFormation(formation, &preset);
    EXPECT_EQ(formation, (std::vector<std::string>{"x", "y", "b", "", "", ""}));
    EXPECT_FALSE(TeamPreset::GetSetting<UseStaticBattleSeed>(preset));
}

TEST_F(TeamTest, RulesBanHeroesFromTheParty) {
    Own("brann", "050");  // Fire, 3 stars
    Own("brann2", "050");
    Own("pyra", "046");    // Fire, 4 stars
    Own("lisbet", "038");  // Water, 3 stars
    auto& data = Get<BattleRestrictionData>();
    data.Init(BattleType::Dungeon);
    EXPECT_FALSE(data.IsActive);

    auto bundle = std::make_shared<MultipleRestriction>();
    auto faction = std::make_shared<FactionRestriction>();
    faction->Faction = Hero::FactionType::Fire;
    auto rarities = std::make_shared<RaritiesRestriction>();
    rarities->AllowedRarities = {3};
    bundle->Restrictions = {faction, rarities};
    Get<Rules>().Restrictions = {bundle, std::make_shared<NoDuplicatesRestriction>()};
    data.Init(BattleType::Dungeon);
    EXPECT_TRUE(data.IsActive);
    EXPECT_EQ(data.StaticBannedRosterIdList, (std::vector<std::string>{"pyra", "lisbet"}));
    data.OnPlayerZiviFormationChanged({"", "brann"});
    EXPECT_EQ(data.DynamicBannedRosterIdList, std::vector<std::string>{"brann2"});
    data.OnPlayerZiviFormationChanged({});
    EXPECT_FALSE(data.IsBanned("brann2"));
    data.OnPlayerZiviFormationChanged({"", "brann"});
    data.Init(BattleType::Tower);
    EXPECT_FALSE(data.IsActive || data.IsBanned("brann2"));
}

TEST_F(TeamTest, AFormationIsRated) {
    Own("brann", "050");
    BattleFormationData formation;
    formation.Reset();
    auto hero = Get<PlayerHeroes>().HeroFrontDetails.at("brann");
    formation.TempPlayerRosters = {{"brann", hero, {}}};
    formation.TempPlayerParty[3] = "brann";
    formation.TempPlayerParty[4] = "who?";
    formation.EnemyList = {hero->HeroDetail, nullptr};
    EXPECT_EQ(formation.GetTotalPlayerPartyRating(), hero->GetRating());
    EXPECT_EQ(formation.GetTotalPlayerPartyRating({"brann", "brann"}), 2 * hero->GetRating());
    EXPECT_EQ(formation.GetTotalEnemyPartyRating(), hero->GetRating());

    // As the battle reports it.
    formation.TempPlayerRosters[0].StatMultiplier = {2.f, 2.f};
    Hero::PrimaryStatus stronger = hero->PrimaryStat();
    stronger.Health *= 2;
    stronger.Attack *= 2;
    EXPECT_EQ(formation.GetTotalPlayerPartyRating(), GetRating(stronger, hero->Level()));
}
