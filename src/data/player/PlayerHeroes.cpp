#include "data/player/PlayerHeroes.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/items/ItemDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/Ask.h"
#include "data/requests/HeroRequests.h"
#include "data/requests/PlayerRequests.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"

#include <algorithm>
#include <tuple>

namespace ZVK {

using namespace Shared;
using Hero::EquipSlotType;
using Hero::HeroFrontDetail;

// ---- What is built from the record

std::vector<std::shared_ptr<HeroRosterData>>& PlayerHeroes::HeroRosters() { return _player->Player().Heroes.Heroes; }

std::shared_ptr<HeroFrontDetail> PlayerHeroes::Build(const std::shared_ptr<HeroRosterData>& hero) {
    auto detail = _builder->Build(hero);
    auto mudra = detail ? _bag->GetMudra(hero->RosterId) : nullptr;
    if (mudra) _equiper->EquipMudra(*detail, Item::ToMudraBattleStats(*mudra));
    return detail;
}

void PlayerHeroes::BuildAll() {
    HeroRosterDictionary.clear();
    HeroFrontDetails.clear();
    for (const auto& hero : HeroRosters()) {
        HeroRosterDictionary[hero->RosterId] = hero;
        if (auto detail = Build(hero)) HeroFrontDetails[hero->RosterId] = detail;
    }
}

void PlayerHeroes::LoadLocked(Callback<> done) {
    _requests->GetLockedHero({_player->PlayerId()}, On([this, done](std::shared_ptr<GetLockedHeroResponse> reply) {
        if (reply->IsSuccess) LockedHeroes = reply->RosterIds;
        done();
    }));
}

void PlayerHeroes::MoveTo(PlayerDataModel& fresh) {
    TemporarySkinRosterIdDictionary.clear();  // they wear what the server knows of
    std::vector<std::shared_ptr<HeroRosterData>> news = std::move(fresh.Heroes.Heroes);
    auto& kept = fresh.Heroes.Heroes = std::move(HeroRosters());
    std::erase_if(kept, [&](const auto& hero) {
        auto found = std::ranges::find(news, hero->RosterId, &HeroRosterData::RosterId);
        if (found == news.end()) {
            HeroRosterDictionary.Remove(hero->RosterId);
            HeroFrontDetails.Remove(hero->RosterId);
            return true;
        }
        *hero = **found;
        if (auto detail = Build(hero)) HeroFrontDetails[hero->RosterId] = detail;
        news.erase(found);
        return false;
    });
    for (const auto& hero : news) {
        kept.push_back(hero);
        HeroRosterDictionary[hero->RosterId] = hero;
        if (auto detail = Build(hero)) HeroFrontDetails[hero->RosterId] = detail;
    }
}

void PlayerHeroes::UpdateHeroDetail(std::shared_ptr<HeroRosterData> hero) {
    std::erase_if(HeroRosters(), [&](const auto& other) { return other->RosterId == hero->RosterId; });
    HeroRosters().push_back(hero);
    HeroRosterDictionary[hero->RosterId] = hero;
    auto detail = Build(hero);
    if (!detail) return;
    HeroFrontDetails[hero->RosterId] = detail;
    _analytics->TrackHeroModify_Gacha(NameForAnalytics(detail->FrontData));
}

void PlayerHeroes::RemoveHeroDetail(const std::string& rosterId) {
    auto& heroes = HeroRosters();
    auto found = std::ranges::find(heroes, rosterId, &HeroRosterData::RosterId);
    if (found != heroes.end()) {
        if (IsNewZivi((*found)->HeroId)) _collectedZivi.push_back((*found)->HeroId);  // the list may be older
        heroes.erase(found);
    }
    HeroFrontDetails.Remove(rosterId);
    HeroRosterDictionary.Remove(rosterId);
}

std::string PlayerHeroes::NameForAnalytics(const Hero::HeroFrontData& hero) {
    return hero.HeroData.Name + std::to_string(hero.HeroData.Star);
}

// ---- Heroes ever collected

bool PlayerHeroes::IsNewZivi(std::string_view heroId) const { return !std::ranges::count(_collectedZivi, heroId); }

void PlayerHeroes::GetCollectedZivi() {
    GetHeroCollectedId(On([this](std::shared_ptr<GetHeroCollectedIdResponse> reply) {
        if (!reply->IsSuccess) return;
        _collectedZivi = reply->Heroes;
        _signalManager->Fire(PlayerAquiredNewZiviSignal());
    }));
}

void PlayerHeroes::GetHeroCollected(Answer<GetHeroCollectedResponse> done) {
    _requests->GetHeroCollectedAmount({_player->PlayerId()}, std::move(done));
}

void PlayerHeroes::GetHeroCollectedId(Answer<GetHeroCollectedIdResponse> done) {
    _requests->GetHeroCollectedId({_player->PlayerId()}, std::move(done));
}

// ---- Raising

// Nothing but level and rank: the hero may have put on something else since the server wrote the reply, or be trying on
// a skin.
void PlayerHeroes::TakeRaisedHero(const std::shared_ptr<HeroRosterData>& hero) {
    if (!hero) return;
    if (auto* held = HeroRosterDictionary.Find(hero->RosterId)) {
        (*held)->Level = hero->Level;
        (*held)->Rank = hero->Rank;
    }
    if (auto* detail = HeroFrontDetails.Find(hero->RosterId)) {
        (*detail)->SetLevel(hero->Level);
        (*detail)->SetRank(hero->Rank);
    }
}

void PlayerHeroes::LevelUpHero(const std::string& rosterId, Answer<HeroLevelUpResponse> done, int times) {
    Ask(
        this, _requests->LevelUpHero, {.RosterId = rosterId, .PlayerId = _player->PlayerId(), .Times = times},
        [this](const auto& reply) {
            TakeRaisedHero(reply.HeroRoster);
            _player->SetCurrency(reply.PlayerCurrency);
        },
        std::move(done));
}

void PlayerHeroes::RankUpHero(const std::string& rosterId, Answer<HeroRankUpResponse> done) {
    Ask(
        this, _requests->RankUpHero, {.RosterId = rosterId, .PlayerId = _player->PlayerId()},
        [this](const auto& reply) {
            TakeRaisedHero(reply.HeroRoster);
            _player->SetCurrency(reply.PlayerCurrency);
        },
        std::move(done));
}

void PlayerHeroes::LockHero(const std::string& rosterId, Answer<LockHeroResponse> done) {
    Ask(
        this, _requests->LockZivi, {_player->PlayerId(), rosterId},
        [this, rosterId](const auto&) { LockedHeroes.push_back(rosterId); }, std::move(done));
}

void PlayerHeroes::UnlockHero(const std::string& rosterId, Answer<UnlockHeroResponse> done) {
    Ask(
        this, _requests->UnlockZivi, {_player->PlayerId(), rosterId},
        [this, rosterId](const auto&) { std::erase(LockedHeroes, rosterId); }, std::move(done));
}

bool PlayerHeroes::IsHeroLocked(std::string_view rosterId) const {
    return std::ranges::count(LockedHeroes, rosterId) > 0;
}

void PlayerHeroes::BuyZiviCapacity(int price, Answer<IncreaseHeroCapacityResponse> done) {
    Ask(
        this, _requests->IncreaseHeroCapacity, {_player->PlayerId()},
        [this, price](const auto& reply) {
            _player->AddReward(std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, -price));
            int before = std::exchange(_player->Player().Heroes.Capacity, reply.Capacity);
            // On another device it has grown, too, and so has the price.
            if (reply.Capacity != before + 5) _player->ReloadPlayerData(true);
        },
        std::move(done));
}

// ---- Equipment

void PlayerHeroes::AdjustItemAfterEquip(const Ids& removed, const Ids& equipped) {
    for (const std::string& id : removed) _player->AddItems(id, 1);
    for (const std::string& id : equipped)
        if (!id.empty()) _player->RemoveItems(id, 1);
}

// What to do once the server agrees: `change` dresses the hero, and lists what came off.
template <class F>
auto PlayerHeroes::Dress(const std::string& rosterId, const Ids& equipped, F change) {
    return [=, this](const auto&) {
        auto* detail = HeroFrontDetails.Find(rosterId);
        if (!detail) return;
        Ids removed;
        change(**detail, removed);
        AdjustItemAfterEquip(removed, equipped);
    };
}

void PlayerHeroes::EquipHero(
    const std::string& rosterId, EquipSlotType slot, const std::string& itemId, Answer<SetHeroEquipmentResponse> done) {
    auto change = [=, this](auto& hero, Ids& removed) { _equiper->EquipOne(hero, slot, itemId, removed); };
    Ask(this, _requests->SetHeroEquipment, {_player->PlayerId(), rosterId, itemId}, Dress(rosterId, {itemId}, change),
        std::move(done));
}

void PlayerHeroes::UnequipHero(const std::string& rosterId, EquipSlotType slot, const std::string& itemId,
    Answer<UnequipHeroEquipmentResponse> done) {
    auto change = [=, this](auto& hero, Ids& removed) { _equiper->UnequipOne(hero, slot, itemId, removed); };
    Ask(this, _requests->UnequipHeroEquipment, {_player->PlayerId(), rosterId, slot}, Dress(rosterId, {}, change),
        std::move(done));
}

void PlayerHeroes::AutoEquip(const std::string& rosterId, const Ids& itemIds, Answer<BulkEquipResponse> done) {
    auto change = [=, this](auto& hero, Ids& removed) { _equiper->EquipMany(hero, itemIds, removed); };
    Ask(this, _requests->BulkEquip, {_player->PlayerId(), rosterId, itemIds}, Dress(rosterId, itemIds, change),
        std::move(done));
}

void PlayerHeroes::UnequipAll(const std::string& rosterId, const Ids& itemIds, Answer<BulkUnequipResponse> done) {
    using enum EquipSlotType;
    auto change = [=, this](auto& hero, Ids& removed) { _equiper->UnequipMany(hero, itemIds, removed); };
    Ask(this, _requests->UnequipAll, {_player->PlayerId(), rosterId, {Weapon, Body, Leg, Head}},
        Dress(rosterId, {}, change), std::move(done));
}

void PlayerHeroes::RestoreZiviEquippablesToInventory(const Ids& rosterIds) {
    for (const std::string& rosterId : rosterIds) {
        if (auto* detail = HeroFrontDetails.Find(rosterId))
            for (const auto& [slot, itemId] : (*detail)->Equipments())
                if (!itemId.empty()) _player->AddItems(itemId, 1);
        auto* hero = HeroRosterDictionary.Find(rosterId);
        if (hero && !(*hero)->Skin.empty()) _player->AddItems((*hero)->Skin, 1);
    }
}

bool PlayerHeroes::HasClassBonus(const HeroFrontDetail& hero, const ItemEquipment& item) {
    return item.ClassBonus.Class == hero.HeroClassType();
}

int PlayerHeroes::CountSetPieces(const HeroFrontDetail& hero, const ItemEquipment& item) const {
    return static_cast<int>(std::ranges::count_if(hero.Equipments(), [&](const auto& worn) {
        const ItemEquipment* other = _items->GetItemEquipment(worn.second);
        return other && other->Set == item.Set;
    }));
}

// ---- Skins

void PlayerHeroes::WearSkin(HeroRosterData& hero, const std::string& skinItemId) {
    hero.Skin = skinItemId;
    auto* detail = HeroFrontDetails.Find(hero.RosterId);
    if (!detail) return;
    const Hero::HeroFrontData& data = (*detail)->FrontData;
    if (skinItemId.empty())
        (*detail)->SetAssetId(data.DefaultSkinAssetId, "");
    else if (const ItemSkin* skin = _items->GetItemSkinData(skinItemId))
        (*detail)->SetAssetId(Item::GetVisualAssetId(*skin, data), Item::GetIllustAssetId(*skin));
}

void PlayerHeroes::EquipHeroSkin(
    const std::string& rosterId, const std::string& skinItemId, Answer<BaseZvkResponse> done) {
    auto* hero = HeroRosterDictionary.Find(rosterId);
    if (!hero) return;
    Ask(
        this, _requests->EquipHeroSkin, {_player->PlayerId(), rosterId, skinItemId},
        [this, hero = *hero, skinItemId](const auto& reply) {
            if (!RewardsOf(reply).empty()) _player->AddRewards(RewardsOf(reply));
            TemporarySkinRosterIdDictionary.Remove(hero->RosterId);
            WearSkin(*hero, skinItemId);
        },
        std::move(done));
}

void PlayerHeroes::UnequipHeroSkin(const std::string& rosterId, Answer<BaseZvkResponse> done) {
    auto* hero = HeroRosterDictionary.Find(rosterId);
    if (!hero) return;
    Ask(
        this, _requests->UnequipHeroSkin, {_player->PlayerId(), rosterId},
        [this, hero = *hero](const auto& reply) {
            if (!RewardsOf(reply).empty()) _player->AddRewards(RewardsOf(reply));
            WearSkin(*hero, "");
        },
        std::move(done));
}

void PlayerHeroes::EquipTemporarySkin(const std::string& rosterId, const std::string& skinItemId, Callback<> done) {
    if (auto* hero = HeroRosterDictionary.Find(rosterId)) {
        if (!TemporarySkinRosterIdDictionary.Contains(rosterId))
            TemporarySkinRosterIdDictionary[rosterId] = (*hero)->Skin;
        WearSkin(**hero, skinItemId);
        if (TemporarySkinRosterIdDictionary[rosterId] == skinItemId) TemporarySkinRosterIdDictionary.Remove(rosterId);
    }
    done();
}

void PlayerHeroes::UnequipTemporarySkin(const std::string& rosterId, Callback<> done) {
    std::string before = TemporarySkinRosterIdDictionary.ValueOr(rosterId, "");
    TemporarySkinRosterIdDictionary.Remove(rosterId);
    if (auto* hero = HeroRosterDictionary.Find(rosterId)) WearSkin(**hero, before);
    done();
}

PlayerHeroes::Ids PlayerHeroes::GetEquippedSkins() const {
    Ids skins;
    for (const auto& hero : _player->Player().Heroes.Heroes)
        if (!hero->Skin.empty() && !std::ranges::count(skins, hero->Skin)) skins.push_back(hero->Skin);
    return skins;
}

// ---- The altar

void PlayerHeroes::SacrificeZivi(const Ids& rosterIds, Answer<SacrificeResponse> done) {
    Ask(
        this, _altarRequests->Sacrifice, {_player->PlayerId(), rosterIds},
        [this, rosterIds](const auto& reply) {
            if (reply.Rewards) _player->UpdatePlayerRewardData(reply.Rewards->Rewards);
            RestoreZiviEquippablesToInventory(rosterIds);
            for (const std::string& id : rosterIds) {
                auto* detail = HeroFrontDetails.Find(id);
                if (detail) _analytics->TrackHeroModify_Retire(NameForAnalytics((*detail)->FrontData));
                RemoveHeroDetail(id);
            }
        },
        std::move(done));
}

void PlayerHeroes::FuseZivi(const std::string& heroId, const Ids& ingredients, Answer<FusionResponse> done) {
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
        if (fused) _memory->Replace(ingredients, fused->RosterId);
        // The mudra of the first ingredient goes on to the new hero.
        auto mudra = ingredients.empty() ? nullptr : _bag->GetMudra(ingredients.front());
        if (mudra && fused) {
            mudra->HeroRosterId = fused->RosterId;
            _bag->SetMudraToDetail(mudra, fused->RosterId);
        }
        if (!reply.Get<PaymentAttachment>() || !reply.Get<RewardsAttachment>()) _player->ReloadPlayerData();
    };
    Ask(this, _altarRequests->Fusion, {_player->PlayerId(), heroId, ingredients}, apply, std::move(done), "Fuse");
}

void PlayerHeroes::SortZivi() {
    std::ranges::stable_sort(HeroRosters(), std::greater(), [this](const auto& hero) {
        auto* detail = HeroFrontDetails.Find(hero->RosterId);
        return std::tuple(detail ? (*detail)->Rarity() : 0, hero->Level, hero->HeroId);
    });
}

}  // namespace ZVK
