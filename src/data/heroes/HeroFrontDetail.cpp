#include "data/heroes/HeroFrontDetail.h"

namespace ZVK::Hero {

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

// All of them anew, and always in this order: what is taken off by subtraction leaves traces in the last digits, and
// the server's battle would be another than the client's.
void HeroFrontDetail::AddBonuses() {
    Battle::BattleStat& stat = HeroDetail->BattleStat;
    stat.EquipmentBonus = {};
    stat.ClearSetBonusStats();
    stat.ClearClassBonusStats();
    stat.ClearMudraBonusStats();
    stat.SecondaryStat = _ownSecondary;
    for (const auto& [type, value] : _equipmentStats) stat.ModifyEquipmentStat(type, value);
    for (const auto& [type, value] : _setStats) stat.ModifySetStat(type, value);
    for (const auto& [type, value] : _classStats) stat.ModifyClassStat(type, value);
    for (const auto& [type, value] : _mudraStats) stat.ModifyMudraStat(type, value);
}

void HeroFrontDetail::SetEquipmentStats(EquipmentStats stats) {
    _equipmentStats = std::move(stats);
    AddBonuses();
}

void HeroFrontDetail::SetBonusSetStats(BonusStats stats) {
    _setStats = std::move(stats);
    AddBonuses();
}

void HeroFrontDetail::SetBonusClassStats(BonusStats stats) {
    _classStats = std::move(stats);
    AddBonuses();
}

void HeroFrontDetail::SetMudraStats(BonusStats stats) {
    _mudraStats = std::move(stats);
    AddBonuses();
}

int HeroFrontDetail::GetNextSkillIndexToUnlock() const {
    int count = static_cast<int>(SkillFrontDataList.size());
    for (int index : {2, 3})
        if (index < count && GetRankToUnlockSkillIndex(index) == Rank() + 1) return index;
    return -1;
}

int HeroFrontDetail::GetRankToUnlockSkillIndex(int index) { return index == 2 ? 2 : index == 3 ? 4 : 0; }

}  // namespace ZVK::Hero
