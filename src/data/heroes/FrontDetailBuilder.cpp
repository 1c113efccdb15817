#include "data/heroes/FrontDetailBuilder.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "engine/Log.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "simulation/SkillDataLibrary.h"

#include <algorithm>

namespace ZVK::Hero {

namespace {

void Unequip(HeroFrontDetail& hero, EquipSlotType slot, const std::string& itemId, std::vector<std::string>& removed) {
    if (!itemId.empty()) removed.push_back(itemId);
    hero.SetEquipment(slot, {});
}

void Equip(HeroFrontDetail& hero, EquipSlotType slot, const std::string& itemId, std::vector<std::string>& removed) {
    Unequip(hero, slot, std::string(hero.GetEquipment(slot)), removed);
    hero.SetEquipment(slot, itemId);
}

}  // namespace

void FrontDetailEquiper::InitEquipments(
    HeroFrontDetail& hero, std::shared_ptr<HeroFrontDetail::EquipmentSlots> equipments) {
    hero.SetAllEquipments(std::move(equipments));
    CheckBonus(hero);
}

void FrontDetailEquiper::EquipOne(
    HeroFrontDetail& hero, EquipSlotType slot, const std::string& itemId, std::vector<std::string>& removed) {
    Equip(hero, slot, itemId, removed);
    CheckBonus(hero);
}

void FrontDetailEquiper::UnequipOne(
    HeroFrontDetail& hero, EquipSlotType slot, const std::string& itemId, std::vector<std::string>& removed) {
    Unequip(hero, slot, itemId, removed);
    CheckBonus(hero);
}

void FrontDetailEquiper::EquipMany(
    HeroFrontDetail& hero, const std::vector<std::string>& itemIds, std::vector<std::string>& removed) {
    for (size_t i = 0; i < itemIds.size(); ++i)
        if (!itemIds[i].empty()) Equip(hero, static_cast<EquipSlotType>(i), itemIds[i], removed);
    CheckBonus(hero);
}

void FrontDetailEquiper::UnequipMany(
    HeroFrontDetail& hero, const std::vector<std::string>& itemIds, std::vector<std::string>& removed) {
    for (const std::string& itemId : itemIds)
        if (const Shared::ItemEquipment* item = _items->GetItemEquipment(itemId))
            Unequip(hero, item->EquipSlot, itemId, removed);
    CheckBonus(hero);
}

void FrontDetailEquiper::CheckBonus(HeroFrontDetail& hero) {
    CheckEquipmentStats(hero);
    CheckHeroSetBonus(hero);
    CheckHeroClassBonus(hero);
}

void FrontDetailEquiper::CheckEquipmentStats(HeroFrontDetail& hero) {
    HeroFrontDetail::EquipmentStats stats;
    for (const auto& [slot, itemId] : hero.Equipments()) {
        if (!itemId.empty() && !_items->GetItemEquipment(itemId))
            Log::Error("Hero {} wears {}, which isn't equipment", hero.HeroId(), itemId);
        for (const auto& [type, value] : _items->GetItemStats(itemId)) stats[type] += static_cast<int>(value);
    }
    hero.SetEquipmentStats(std::move(stats));
}

void FrontDetailEquiper::CheckHeroSetBonus(HeroFrontDetail& hero) {
    Dictionary<const Shared::EquipmentSetDataModel*, int> pieces;
    for (const auto& [slot, itemId] : hero.Equipments()) {
        const Shared::ItemEquipment* item = _items->GetItemEquipment(itemId);
        if (!item || item->Set < 1) continue;
        if (auto set = _items->GetEquipmentSetData(std::to_string(item->Set))) ++pieces[set];
    }
    HeroFrontDetail::BonusStats stats;
    int most = 0;
    for (const auto& [set, count] : pieces) {
        const Shared::StatusModifier* bonuses[] = {&set->Bonus2, &set->Bonus3, &set->Bonus4};
        for (int i = 0; i + 2 <= count; ++i) stats[bonuses[i]->Status] += static_cast<float>(bonuses[i]->Value);
        most = std::max(most, count);
    }
    if (most > 1 && _analytics) _analytics->TrackHeroModify_EquipSetBonus(most - 1);
    hero.SetBonusSetStats(std::move(stats));
}

void FrontDetailEquiper::CheckHeroClassBonus(HeroFrontDetail& hero) {
    using enum EquipSlotType;
    HeroFrontDetail::BonusStats stats;
    // In one order for client and server, as the sum of fractions depends on it.
    for (EquipSlotType slot : {Weapon, Body, Head, Leg}) {
        const Shared::ItemEquipment* item = _items->GetItemEquipment(hero.GetEquipment(slot));
        if (!item || item->ClassBonus.Class == HeroClassType::None) continue;
        const Shared::ClassBonus& bonus = item->ClassBonus;
        const SecondaryStatus& secondary = bonus.SecondaryStatus;
        stats[StatusModifierType::AtkPercent] += bonus.AttackRate;
        stats[StatusModifierType::HpPercent] += bonus.HealthRate;
        stats[StatusModifierType::DefPercent] += bonus.DefenseRate;
        stats[StatusModifierType::SpeedPercent] += bonus.SpeedRate;
        stats[StatusModifierType::Astral] += bonus.Astral;
        stats[StatusModifierType::SkillDamage] += secondary.SkillDamage;
        stats[StatusModifierType::Precision] += secondary.Precision;
        stats[StatusModifierType::Block] += secondary.Block;
        stats[StatusModifierType::CriticalRate] += secondary.CriticalRate;
        stats[StatusModifierType::CriticalDamage] += secondary.CriticalDamage;
        stats[StatusModifierType::ReduceDamage] += secondary.ReduceDamage;
    }
    hero.SetBonusClassStats(std::move(stats));
}

std::shared_ptr<HeroFrontDetail> FrontDetailBuilder::Build(std::string_view heroId, int level, int rank) {
    const HeroFrontData* data = _heroes->TryGetHeroFrontData(heroId);
    if (!data) {
        Log::Warning("[FrontDetailBuilder] Build - Unable to find Hero Data({})", heroId);
        return nullptr;
    }
    auto hero =
        std::make_shared<HeroFrontDetail>(*data, Battle::HeroDetailStat::Build(*data, level, rank, *_skills, *_buffs));
    hero->SetAllEquipments(std::make_shared<HeroFrontDetail::EquipmentSlots>());
    for (const std::string& id : data->HeroData.Skills)
        if (const Skill::SkillFrontData* skill = _skills->TryGetSkillFrontData(id))
            hero->SkillFrontDataList.push_back(skill);
    return hero;
}

std::shared_ptr<HeroFrontDetail> FrontDetailBuilder::Build(const std::shared_ptr<Shared::HeroRosterData>& owned) {
    auto hero = Build(owned->HeroId, owned->Level, owned->Rank);
    if (!hero) return nullptr;
    hero->RosterId = owned->RosterId;
    if (!owned->Skin.empty()) SetSkin(*hero, owned->Skin);
    _equiper->InitEquipments(*hero, {owned, &owned->Equipments});
    return hero;
}

void FrontDetailBuilder::SetSkin(HeroFrontDetail& hero, const std::string& itemId) {
    const Shared::ItemSkin* skin = _items->GetItemSkinData(itemId);
    if (skin) hero.SetAssetId(Item::GetVisualAssetId(*skin, hero.FrontData), Item::GetIllustAssetId(*skin));
}

}  // namespace ZVK::Hero
