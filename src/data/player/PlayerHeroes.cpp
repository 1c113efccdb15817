#include "data/heroes/FrontDetailBuilder.h"
#include "data/items/ItemExtensions.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/HeroRequests.h"
#include "data/requests/PlayerRequests.h"
#include "integrations/analytics/AnalyticDataManager.h"

#include <algorithm>
#include <tuple>

namespace ZVK {

using namespace Shared;
using Hero::EquipSlotType;
using Hero::HeroFrontDetail;

// ---- Raising

void PlayerDataManager::TakeRaisedHero(const std::shared_ptr<HeroRosterData>& hero) {
    if (!hero) return;
    auto* held = HeroRosterDictionary.Find(hero->RosterId);
    if (held) **held = *hero;
    if (auto* detail = HeroFrontDetails.Find(hero->RosterId)) {
        (*detail)->SetLevel(hero->Level);
        (*detail)->SetRank(hero->Rank);
        (*detail)->HeroDetail->SetUnlockedSkillDataList();
        if (held) (*detail)->SetAllEquipments({*held, &(*held)->Equipments});  // the server leaves empty slots out
    }
}

void PlayerDataManager::LevelUpHero(const std::string& rosterId, Answer<HeroLevelUpResponse> done, int times) {
    _playerRequests->LevelUpHero({.RosterId = rosterId, .PlayerId = PlayerId(), .Times = times},
        After<HeroLevelUpResponse>([this](const auto& reply) {
        TakeRaisedHero(reply.HeroRoster);
        SetCurrency(reply.PlayerCurrency);
    }, std::move(done)));
}

void PlayerDataManager::RankUpHero(const std::string& rosterId, Answer<HeroRankUpResponse> done) {
    _playerRequests->RankUpHero({.RosterId = rosterId, .PlayerId = PlayerId()},
        After<HeroRankUpResponse>([this](const auto& reply) {
        TakeRaisedHero(reply.HeroRoster);
        SetCurrency(reply.PlayerCurrency);
    }, std::move(done)));
}

void PlayerDataManager::LockHero(const std::string& rosterId, Answer<LockHeroResponse> done) {
    _playerRequests->LockZivi({PlayerId(), rosterId},
        After<LockHeroResponse>([this, rosterId](const auto&) { LockedHeroes.push_back(rosterId); }, std::move(done)));
}

void PlayerDataManager::UnlockHero(const std::string& rosterId, Answer<UnlockHeroResponse> done) {
    _playerRequests->UnlockZivi({PlayerId(), rosterId}, After<UnlockHeroResponse>([this, rosterId](const auto&) {
        std::erase(LockedHeroes, rosterId);
    }, std::move(done)));
}

bool PlayerDataManager::IsHeroLocked(std::string_view rosterId) const {
    return std::ranges::count(LockedHeroes, rosterId) > 0;
}

void PlayerDataManager::BuyZiviCapacity(int price, Answer<IncreaseHeroCapacityResponse> done) {
    _playerRequests->IncreaseHeroCapacity({PlayerId()}, After<IncreaseHeroCapacityResponse>([this, price](const auto&) {
        AddCurrencies(CurrencyType::Premium, -price);
        _player->Heroes.Capacity += 5;
    }, std::move(done)));
}

// ---- Equipment

void PlayerDataManager::AdjustItemAfterEquip(const Ids& removed, const Ids& equipped) {
    for (const std::string& id : removed) AddItems(id, 1);
    for (const std::string& id : equipped)
        if (!id.empty()) RemoveItems(id, 1);
}

void PlayerDataManager::EquipHero(const std::string& rosterId, EquipSlotType slot, const std::string& itemId,
    Answer<SetHeroEquipmentResponse> done) {
    _playerRequests->SetHeroEquipment({PlayerId(), rosterId, itemId},
        After<SetHeroEquipmentResponse>([this, rosterId, slot, itemId](const auto&) {
        auto* detail = HeroFrontDetails.Find(rosterId);
        if (!detail) return;
        Ids removed;
        _equiper->EquipOne(**detail, slot, itemId, removed);
        AdjustItemAfterEquip(removed, {itemId});
    }, std::move(done)));
}

void PlayerDataManager::UnequipHero(const std::string& rosterId, EquipSlotType slot, const std::string& itemId,
    Answer<UnequipHeroEquipmentResponse> done) {
    _playerRequests->UnequipHeroEquipment({PlayerId(), rosterId, slot},
        After<UnequipHeroEquipmentResponse>([this, rosterId, slot, itemId](const auto&) {
        auto* detail = HeroFrontDetails.Find(rosterId);
        if (!detail) return;
        Ids removed;
        _equiper->UnequipOne(**detail, slot, itemId, removed);
        AdjustItemAfterEquip(removed, {});
    }, std::move(done)));
}

void PlayerDataManager::AutoEquip(const std::string& rosterId, const Ids& itemIds, Answer<BulkEquipResponse> done) {
    _playerRequests->BulkEquip({PlayerId(), rosterId, itemIds},
        After<BulkEquipResponse>([this, rosterId, itemIds](const auto&) {
        auto* detail = HeroFrontDetails.Find(rosterId);
        if (!detail) return;
        Ids removed;
        _equiper->EquipMany(**detail, itemIds, removed);
        AdjustItemAfterEquip(removed, itemIds);
    }, std::move(done)));
}

void PlayerDataManager::UnequipAll(const std::string& rosterId, const Ids& itemIds, Answer<BulkUnequipResponse> done) {
    using enum EquipSlotType;
    _playerRequests->UnequipAll({PlayerId(), rosterId, {Weapon, Body, Leg, Head}},
        After<BulkUnequipResponse>([this, rosterId, itemIds](const auto&) {
        auto* detail = HeroFrontDetails.Find(rosterId);
        if (!detail) return;
        Ids removed;
        _equiper->UnequipMany(**detail, itemIds, removed);
        AdjustItemAfterEquip(removed, {});
    }, std::move(done)));
}

void PlayerDataManager::RestoreZiviEquippablesToInventory(const Ids& rosterIds) {
    for (const std::string& rosterId : rosterIds) {
        if (auto* detail = HeroFrontDetails.Find(rosterId))
            for (const auto& [slot, itemId] : (*detail)->Equipments())
                if (!itemId.empty()) AddItems(itemId, 1);
        auto* hero = HeroRosterDictionary.Find(rosterId);
        if (hero && !(*hero)->Skin.empty()) AddItems((*hero)->Skin, 1);
    }
}

bool PlayerDataManager::HasClassBonus(const HeroFrontDetail& hero, const ItemEquipment& item) {
    return item.ClassBonus.Class == hero.HeroClassType();
}

int PlayerDataManager::CountSetPieces(const HeroFrontDetail& hero, const ItemEquipment& item) const {
    return static_cast<int>(std::ranges::count_if(hero.Equipments(), [&](const auto& worn) {
        const ItemEquipment* other = _items->GetItemEquipment(worn.second);
        return other && other->Set == item.Set;
    }));
}

// ---- Skins

void PlayerDataManager::WearSkin(HeroRosterData& hero, const std::string& skinItemId) {
    hero.Skin = skinItemId;
    auto* detail = HeroFrontDetails.Find(hero.RosterId);
    if (!detail) return;
    const Hero::HeroFrontData& data = (*detail)->FrontData;
    if (skinItemId.empty())
        (*detail)->SetAssetId(data.DefaultSkinAssetId, "");
    else if (const ItemSkin* skin = _items->GetItemSkinData(skinItemId))
        (*detail)->SetAssetId(Item::GetVisualAssetId(*skin, data), Item::GetIllustAssetId(*skin));
}

void PlayerDataManager::EquipHeroSkin(const std::string& rosterId, const std::string& skinItemId,
    Answer<BaseZvkResponse> done) {
    auto* hero = HeroRosterDictionary.Find(rosterId);
    if (!hero) return;
    _playerRequests->EquipHeroSkin({PlayerId(), rosterId, skinItemId},
        After<BaseZvkResponse>([this, hero = *hero, skinItemId](const auto& reply) {
        if (!RewardsOf(reply).empty()) AddRewards(RewardsOf(reply));
        TemporarySkinRosterIdDictionary.Remove(hero->RosterId);
        WearSkin(*hero, skinItemId);
    }, std::move(done)));
}

void PlayerDataManager::UnequipHeroSkin(const std::string& rosterId, Answer<BaseZvkResponse> done) {
    auto* hero = HeroRosterDictionary.Find(rosterId);
    if (!hero) return;
    _playerRequests->UnequipHeroSkin({PlayerId(), rosterId},
        After<BaseZvkResponse>([this, hero = *hero](const auto& reply) {
        if (!RewardsOf(reply).empty()) AddRewards(RewardsOf(reply));
        WearSkin(*hero, "");
    }, std::move(done)));
}

void PlayerDataManager::EquipTemporarySkin(const std::string& rosterId, const std::string& skinItemId,
    Callback<> done) {
    if (auto* hero = HeroRosterDictionary.Find(rosterId)) {
        if (!TemporarySkinRosterIdDictionary.Contains(rosterId))
            TemporarySkinRosterIdDictionary[rosterId] = (*hero)->Skin;
        WearSkin(**hero, skinItemId);
    }
    done();
}

void PlayerDataManager::UnequipTemporarySkin(const std::string& rosterId, Callback<> done) {
    std::string before = TemporarySkinRosterIdDictionary.ValueOr(rosterId, "");
    TemporarySkinRosterIdDictionary.Remove(rosterId);
    if (auto* hero = HeroRosterDictionary.Find(rosterId)) WearSkin(**hero, before);
    done();
}

PlayerDataManager::Ids PlayerDataManager::GetEquippedSkins() const {
    Ids skins;
    for (const auto& hero : _player->Heroes.Heroes)
        if (!hero->Skin.empty() && !std::ranges::count(skins, hero->Skin)) skins.push_back(hero->Skin);
    return skins;
}

// ---- The altar

void PlayerDataManager::SacrificeZivi(const Ids& rosterIds, Answer<SacrificeResponse> done) {
    _altarRequests->Sacrifice({PlayerId(), rosterIds}, After<SacrificeResponse>([this, rosterIds](const auto& reply) {
        if (reply.Rewards) UpdatePlayerRewardData(reply.Rewards->Rewards);
        RestoreZiviEquippablesToInventory(rosterIds);
        for (const std::string& id : rosterIds) {
            auto* detail = HeroFrontDetails.Find(id);
            if (detail) _analytics->TrackHeroModify_Retire(NameForAnalytics((*detail)->FrontData));
            RemoveHeroDetail(id);
        }
    }, std::move(done)));
}

void PlayerDataManager::FuseZivi(const std::string& heroId, const Ids& ingredients, Answer<FusionResponse> done) {
    auto apply = [this, heroId, ingredients](const FusionResponse& reply) {
        RestoreZiviEquippablesToInventory(ingredients);
        for (const auto& payment : PaymentOf(reply))
            if (auto gone = dynamic_cast<const HeroRemoveRewardItem*>(payment.get())) RemoveHeroDetail(gone->RosterId);
        std::shared_ptr<HeroRosterData> fused;
        for (const auto& reward : RewardsOf(reply))
            if (auto won = dynamic_cast<const HeroRewardItem*>(reward.get()); won && won->Hero) {
                UpdateHeroDetail(won->Hero);
                if (!fused && won->Hero->HeroId == heroId) fused = won->Hero;
            }
        // The mudra of the first ingredient goes on to the new hero.
        auto mudra = ingredients.empty() ? nullptr : GetMudra(ingredients.front());
        if (mudra && fused) {
            mudra->HeroRosterId = fused->RosterId;
            SetMudraToDetail(mudra, fused->RosterId);
        }
        if (!reply.template Get<PaymentAttachment>() || !reply.template Get<RewardsAttachment>()) ReloadPlayerData();
    };
    _altarRequests->Fusion({PlayerId(), heroId, ingredients}, After<FusionResponse>(apply, std::move(done), "Fuse"));
}

void PlayerDataManager::SortZivi() {
    std::ranges::stable_sort(HeroRosters(), std::greater(), [this](const auto& hero) {
        auto* detail = HeroFrontDetails.Find(hero->RosterId);
        return std::tuple(detail ? (*detail)->Rarity() : 0, hero->Level, hero->HeroId);
    });
}

}  // namespace ZVK
