#include "data/heroes/HeroFrontDetail.h"

#include <cmath>

namespace ZVK::Hero {

namespace {

void RoundToWhole(SecondaryStatus& stats) {
    for (float* value : {&stats.SkillDamage, &stats.Precision, &stats.Block, &stats.CriticalRate, &stats.CriticalDamage,
             &stats.ReduceDamage})
        *value = static_cast<float>(std::lround(*value));
}

}  // namespace

void HeroFrontDetail::SetAssetId(std::string visual, std::string illustration) {
    CurrentSkinVisualAssetId = std::move(visual);
    CurrentSkinIllustAssetId = std::move(illustration);
}

const std::string& HeroFrontDetail::GetAssetIdWithPriority(bool isIllustrationWanted) const {
    bool isIllustration = isIllustrationWanted && !CurrentSkinIllustAssetId.empty();
    return isIllustration ? CurrentSkinIllustAssetId : CurrentSkinVisualAssetId;
}

void HeroFrontDetail::SetAllEquipments(std::shared_ptr<EquipmentSlots> equipments) {
    _equipments = std::move(equipments);
    for (EquipSlotType slot : {EquipSlotType::Weapon, EquipSlotType::Body, EquipSlotType::Head, EquipSlotType::Leg})
        (*_equipments)[slot];
}

// A mudra's fractions always come last. Taken off by subtraction they would leave traces in the last digits, and the
// server's battle would be another than the client's.
template <class F>
void HeroFrontDetail::ChangeBelowMudra(F change) {
    Battle::BattleStat& stat = HeroDetail->BattleStat;
    stat.ClearMudraBonusStats();
    if (!_mudraStats.empty()) stat.SecondaryStat = _withoutMudra;
    change(stat);
    _withoutMudra = stat.SecondaryStat;
    for (const auto& [type, value] : _mudraStats) stat.ModifyMudraStat(type, value);
}

void HeroFrontDetail::SetEquipmentStats(const Engine::Dictionary<StatType, float>& stats) {
    ChangeBelowMudra([&](Battle::BattleStat& stat) {
        for (const auto& [type, value] : stats) stat.ModifyEquipmentStat(type, static_cast<int>(value));
    });
}

void HeroFrontDetail::SetBonusSetStats(BonusStats stats) {
    // Dropping a bonus leaves what it added to the secondary stats, so that is taken back first.
    ChangeBelowMudra([&](Battle::BattleStat& stat) {
        for (const auto& [type, value] : _setStats) stat.ModifySetStat(type, -value);
        stat.ClearSetBonusStats();
        for (const auto& [type, value] : stats) stat.ModifySetStat(type, value);
    });
    _setStats = std::move(stats);
}

void HeroFrontDetail::SetBonusClassStats(BonusStats stats) {
    ChangeBelowMudra([&](Battle::BattleStat& stat) {
        for (const auto& [type, value] : _classStats) stat.ModifyClassStat(type, -value);
        stat.ClearClassBonusStats();
        RoundToWhole(stat.SecondaryStat);  // as all below is: this bonus can have fractions, which leave traces too
        for (const auto& [type, value] : stats) stat.ModifyClassStat(type, value);
    });
    _classStats = std::move(stats);
}

void HeroFrontDetail::SetMudraStats(const BonusStats& stats) {
    ChangeBelowMudra([&](const Battle::BattleStat&) { _mudraStats = stats; });
}

int HeroFrontDetail::GetNextSkillIndexToUnlock() const {
    int count = static_cast<int>(SkillFrontDataList.size());
    for (int index : {2, 3})
        if (index < count && GetRankToUnlockSkillIndex(index) == Rank() + 1) return index;
    return -1;
}

int HeroFrontDetail::GetRankToUnlockSkillIndex(int index) { return index == 2 ? 2 : index == 3 ? 4 : 0; }

}  // namespace ZVK::Hero
