#include "heroes/ZiviEquipHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "heroes/ZiviDetailUiHandler.h"

#include <algorithm>

namespace ZVK {

using Hero::EquipSlotType;

DEFINE_COMPONENT(ZiviEquipHandler, FIELDS(), EVENTS())

namespace {

constexpr EquipSlotType slots[] = {EquipSlotType::Weapon, EquipSlotType::Body, EquipSlotType::Head, EquipSlotType::Leg};

}  // namespace

void ZiviEquipHandler::PlaySfx(const char* name) {
    if (_audioManager) _audioManager->PlaySfx(name);
}

// ---- What fits

void ZiviEquipHandler::CheckEquipableItems(Hero::HeroClassType heroClass) {
    if (_pool && _pool->contains(heroClass)) {
        _equipables = _pool->at(heroClass);
        return;
    }
    _equipables.clear();
    for (const auto& [itemId, count] : _player->InventoryItems()) {
        if (Item::IsShard(itemId) || count <= 0) continue;
        const Shared::ItemEquipment* item = _items->GetItemEquipment(itemId);
        if (!item) continue;
        auto wearer = item->ClassBonus.Class;
        if (wearer == Hero::HeroClassType::None || wearer == heroClass) _equipables[item->EquipSlot].push_back(itemId);
    }
    if (_pool) (*_pool)[heroClass] = _equipables;
}

std::string ZiviEquipHandler::GetBestEquipment(EquipSlotType slot) const {
    auto fitting = _equipables.find(slot);
    return fitting == _equipables.end() ? "" : std::ranges::max(fitting->second);
}

std::string ZiviEquipHandler::GetBetterEquipment(const Hero::HeroFrontDetail& hero, EquipSlotType slot) const {
    std::string best = GetBestEquipment(slot);
    const Shared::ItemEquipment* worn = _items->GetItemEquipment(hero.GetEquipment(slot));
    if (best.empty() || !worn || worn->Rating < _items->GetItemEquipment(best)->Rating) return best;
    return "";
}

// ---- The whole hero

void ZiviEquipHandler::AutoEquip(const std::string& rosterId) {
    auto hero = _playerHeroes->HeroFrontDetails.Find(rosterId);
    if (_isRequestingEquip || !hero) return;
    std::vector<std::string> better;
    for (EquipSlotType slot : slots) better.push_back(GetBetterEquipment(**hero, slot));
    if (std::ranges::any_of(better, [](const auto& id) { return !id.empty(); })) {
        _isRequestingEquip = true;
        _playerHeroes->AutoEquip(rosterId, better, On([this](auto reply) {
            _isRequestingEquip = false;
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
            _screen->PlayPowerUpAnimation();
        }));
    } else {
        _signalManager->Fire(ShowTimedPopupSignal("popup.nothing_better"));
    }
    PlaySfx("SFX_ItemEquip");
}

void ZiviEquipHandler::UnequipAll(const std::string& rosterId) {
    auto hero = _playerHeroes->HeroFrontDetails.Find(rosterId);
    if (_isRequestingEquip || !hero) return;
    std::vector<std::string> worn;
    for (EquipSlotType slot : slots) worn.push_back((*hero)->GetEquipment(slot));
    if (std::ranges::any_of(worn, [](const auto& id) { return !id.empty(); })) {
        _isRequestingEquip = true;
        _playerHeroes->UnequipAll(rosterId, worn, On([this](auto reply) {
            _isRequestingEquip = false;
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
            _screen->DisplayZiviDetail();
        }));
    } else {
        _signalManager->Fire(ShowTimedPopupSignal("popup.nothing_worn"));
    }
    PlaySfx("SFX_ItemUnequip");
}

// ---- Skins

void ZiviEquipHandler::EquipSkin(
    const std::string& rosterId, const std::string& skinItemId, Answer<BaseZvkResponse> done) {
    _playerHeroes->EquipHeroSkin(rosterId, skinItemId, On([this, done](auto reply) {
        if (reply->IsSuccess)
            PlaySfx("SFX_ItemEquip");
        else
            TellRefusal(*_signalManager, *reply, "popup.equip_skin_failed");
        done(reply);
    }));
}

void ZiviEquipHandler::UnequipSkin(const std::string& rosterId, Answer<BaseZvkResponse> done) {
    _playerHeroes->UnequipHeroSkin(rosterId, On([this, done](auto reply) {
        if (reply->IsSuccess) {
            PlaySfx("SFX_ItemUnequip");
            _screen->DisplayZiviDetail();
        } else {
            TellRefusal(*_signalManager, *reply, "popup.unequip_skin_failed");
        }
        done(reply);
    }));
}

void ZiviEquipHandler::EquipTemporarySkin(const std::string& rosterId, const std::string& skinItemId, Callback<> done) {
    _playerHeroes->EquipTemporarySkin(rosterId, skinItemId, {});
    PlaySfx("SFX_ItemEquip");
    done();
}

void ZiviEquipHandler::UnequipTemporarySkin(const std::string& rosterId, Callback<> done) {
    _playerHeroes->UnequipTemporarySkin(rosterId, {});
    PlaySfx("SFX_ItemUnequip");
    _screen->DisplayZiviDetail();
    done();
}

}  // namespace ZVK
