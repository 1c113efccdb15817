#pragma once

#include "records/Heroes.h"
#include "simulation/HeroDetail.h"

namespace ZVK::Skill {
struct SkillFrontData;
}

namespace ZVK::Hero {

// A hero at one level and rank, with its skills, its skin, what it wears, and the stats that all this gives. Screens
// show it, and battles take copies of its `HeroDetail`. The player's state keeps one for each hero owned; others are
// built when needed.
class HeroFrontDetail {
public:
    using BonusStats = Engine::Dictionary<StatusModifierType, float>;
    using EquipmentStats = Engine::Dictionary<StatType, int>;
    using EquipmentSlots = Engine::Dictionary<EquipSlotType, std::string>;

    HeroFrontDetail(const HeroFrontData& hero, std::shared_ptr<Battle::HeroDetailStat> detail)
        : FrontData(hero),
          HeroDetail(std::move(detail)),
          CurrentSkinVisualAssetId(hero.DefaultSkinAssetId),
          _ownSecondary(HeroDetail->BattleStat.SecondaryStat) {}

    const std::string& HeroId() const { return FrontData.HeroData.HeroId; }
    const std::string& HeroName() const { return FrontData.HeroData.Name; }
    int Rarity() const { return FrontData.HeroData.Star; }
    FactionType Faction() const { return FrontData.HeroData.Faction; }
    Hero::HeroClassType HeroClassType() const { return FrontData.HeroData.Class; }
    int Level() const { return HeroDetail->BattleStat.Level; }
    int Rank() const { return HeroDetail->BattleStat.Rank; }
    const PrimaryStatus& PrimaryStat() const { return HeroDetail->BattleStat.PrimaryStat; }
    const SecondaryStatus& SecondaryStat() const { return HeroDetail->BattleStat.SecondaryStat; }
    int GetRating() const { return Battle::GetRating(PrimaryStat(), Level()); }

    void SetLevel(int level) { HeroDetail->BattleStat.SetLevel(level); }
    void SetRank(int rank) {
        HeroDetail->BattleStat.SetRank(rank);
        HeroDetail->SetUnlockedSkillDataList();
    }
    void SetAssetId(std::string visual, std::string illustration);
    // That of the skin in use; its illustration only where that is wanted and there is one.
    const std::string& GetAssetIdWithPriority(bool isIllustrationWanted) const;

    // Item ids by slot; all four slots are there. The hero of a roster entry shares them with it.
    const EquipmentSlots& Equipments() const { return *_equipments; }
    const std::string& GetEquipment(EquipSlotType slot) const { return _equipments->at(slot); }
    void SetEquipment(EquipSlotType slot, std::string itemId) { (*_equipments)[slot] = std::move(itemId); }
    void SetAllEquipments(std::shared_ptr<EquipmentSlots> equipments);

    // Each replaces what the hero has of its kind: from all the pieces it wears, their sets, their class, and its
    // mudra.
    void SetEquipmentStats(EquipmentStats stats);
    void SetBonusSetStats(BonusStats stats);
    void SetBonusClassStats(BonusStats stats);
    void SetMudraStats(BonusStats stats);

    // The skill that the next rank unlocks, or -1.
    int GetNextSkillIndexToUnlock() const;
    static int GetRankToUnlockSkillIndex(int index);

    const HeroFrontData& FrontData;
    const std::shared_ptr<Battle::HeroDetailStat> HeroDetail;
    std::vector<const Skill::SkillFrontData*> SkillFrontDataList;
    std::string RosterId;  // empty unless the player owns the hero
    std::string CurrentSkinVisualAssetId, CurrentSkinIllustAssetId;

private:
    void AddBonuses();

    std::shared_ptr<EquipmentSlots> _equipments;
    EquipmentStats _equipmentStats;
    BonusStats _setStats, _classStats, _mudraStats;
    SecondaryStatus _ownSecondary;  // without any of these
};

}  // namespace ZVK::Hero
