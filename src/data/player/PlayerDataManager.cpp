#include "data/player/PlayerDataManager.h"

#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerOffers.h"
#include "data/player/PlayerTasks.h"
#include "data/requests/PlayerRequests.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/Checklist.h"
#include "foundation/ClientIdentity.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/Scheduler.h"
#include "foundation/StartupSignals.h"
#include "records/ErrorCodes.h"
#include "records/UrlPresets.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// Without an id the device would forget who plays here, and a guest would lose everything.
static bool IsComplete(const std::shared_ptr<PlayerDataModel>& player) { return player && !player->PlayerId.empty(); }

// ---- Loading

void PlayerDataManager::Initialize() {
    _signalManager->CreateChecklist()
        .Add<LoginCheckedSignal>(Retroactive)
        .Add<RemoteConfigDataLoadedSignal>(Retroactive)
        .SetHandler(this, [this](const MultiSignal& signals) {
            const std::string& playerId = signals.Peek<LoginCheckedSignal>().PlayerId;
            if (playerId.empty())
                CreateNewPlayer();
            else
                GetPlayerData(playerId);
            if (!_localSettings->IsFtueZeroFinished())
                _signalManager->Fire(TrackAnalyticSignal(
                    "ftue_sub", {{"main_id", "ftue00_init"}, {"sub_id", "ftue00-03_InitPlayerData"}}, true));
        });
    _signalManager->CreateChecklist()
        .Add<PlayerDataLoadedSignal>(Retroactive)
        .Add<HeroDataLoadedSignal>(Retroactive)
        .Add<ItemDataLoadedSignal>(Retroactive)
        .Add<CampaignDataLoadedSignal>(Retroactive)
        .SetHandler(this, &PlayerDataManager::InitData);
    _signalManager->Subscribe<NewZiviAddedSignal>(this, [this] { _heroes->GetCollectedZivi(); });
}

void PlayerDataManager::CreateNewPlayer() {
    _requests->CreatePlayer({.Name = "Player Name"}, On([this](std::shared_ptr<CreatePlayerResponse> reply) {
        if (!reply->IsSuccess || !IsComplete(reply->Player)) return ShowNoPlayer("popup.playerdata_create_failed");
        SetPlayer(reply->Player, PlayerLoadType::CreateNew);
        _settings->SetText("PlayerId", PlayerId());
        _localSettings->MarkIDUsingNewTutorialData();
        _settings->SetInt("AUTO_OPEN_SPECIAL_OFFER", 0);
        if (_player->Campaign.CompletedCampaign.empty()) _localSettings->SaveTutorial(0);
    }));
}

void PlayerDataManager::GetPlayerData(const std::string& playerId) {
    _requests->GetPlayer({playerId}, On([this, playerId](std::shared_ptr<GetPlayerResponse> reply) {
        // Other refusals have screens of their own.
        if (reply->IsSuccess && IsComplete(reply->Player)) {
            // He began anew, and the answer was lost.
            bool isAnother = reply->Player->PlayerId != playerId;
            if (isAnother && reply->Player->Campaign.CompletedCampaign.empty()) _localSettings->SaveTutorial(0);
            SetPlayer(reply->Player, PlayerLoadType::ExistingNotBound);
            _localSettings->MarkIDUsingNewTutorialData();
        } else if (reply->IsSuccess || reply->ErrorCode == ErrorCodes::PlayerNotFound) {
            ShowNoPlayer("popup.playerdata_notfound");
        }
    }));
}

// There is no way on from here: whoever asks for help comes back to the question.
void PlayerDataManager::ShowNoPlayer(const char* popup) {
    ShowEitherPopupSignal question;
    question.StringGroupPath = popup;
    question.OkAction = On([this] { _lifecycle->Quit(); });
    question.NoAction = On([this, popup] {
        _device->OpenUrl(_links->GetUrl("Discord"));
        ShowNoPlayer(popup);
    });
    question.OnBack = On([this, popup] { ShowNoPlayer(popup); });
    question.YesText = "Accept";
    question.NoText = "Go To Discord";
    _signalManager->Fire(question);
}

void PlayerDataManager::SetPlayer(std::shared_ptr<PlayerDataModel> player, PlayerLoadType loadType) {
    if (_player && _player->PlayerId != player->PlayerId) {
        _tasks->Forget();
        _heroes->TemporarySkinRosterIdDictionary.clear();
        _offers->Forget();
        PlayerFightClub = nullptr;
        _signalManager->Fire(CancelScheduledNotificationsSignal());  // they tell of somebody else's heroes
    }
    _player = std::move(player);
    _identity->PlayerId = PlayerId();
    _signalManager->Fire(PlayerDataLoadedSignal(loadType, _player));
}

void PlayerDataManager::InitData() {
    _heroes->BuildAll();
    _memory->Load();
    // A new device goes on with the party that won on another.
    auto isHere = [this](const std::string& rosterId) { return _heroes->HeroRosterDictionary.Contains(rosterId); };
    if (std::ranges::none_of(_memory->GetLastWonCampaignParty(), isHere))
        _memory->SetLastWonCampaignParty(_player->Parties.PartyList.ValueOr(PartyType::Campaign, {}).RosterIds);
    _heroes->LoadLocked();
    _heroes->GetCollectedZivi();
    _bag->LoadPlayerMudras();
}

void PlayerDataManager::ReloadData() { InitData(); }

void PlayerDataManager::ReloadData(std::shared_ptr<PlayerDataModel> player) {
    SetPlayer(std::move(player), PlayerLoadType::ResetAccount);
    InitData();
}

void PlayerDataManager::ReloadData(const std::string& playerId, Callback<> done) {
    if (playerId.empty()) {
        InitData();
        return done();
    }
    _requests->GetPlayer({playerId}, On([this, done](std::shared_ptr<GetPlayerResponse> reply) {
        if (!reply->IsSuccess || !IsComplete(reply->Player)) return;
        ReloadData(reply->Player);
        done();
    }));
}

void PlayerDataManager::ReloadPlayerData(bool isInBackground) {
    if (isInBackground && _requests->GetPlayer.Quietly.IsOpen()) return;
    auto& request = isInBackground ? _requests->GetPlayer.Quietly : _requests->GetPlayer;
    request({PlayerId()}, On([this](std::shared_ptr<GetPlayerResponse> reply) {
        // One answer may be for several who asked.
        if (!reply->IsSuccess || !reply->Player || reply->Player == _player) return;
        if (reply->Player->PlayerId != PlayerId()) return;
        _heroes->MoveTo(*reply->Player);
        _player = reply->Player;
        _signalManager->Fire(PlayerDataReloadedSignal());
    }));
}

// ---- Rewards and balances

void PlayerDataManager::AddRewards(const Rewards& rewards) {
    for (const auto& reward : rewards) {
        auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get());
        if (currency && currency->Type == CurrencyType::PlayerXP)
            _player->Exp += currency->Amount;
        else if (reward)
            Apply(*reward);
    }
    _signalManager->Fire(PlayerRewardAddedSignal(rewards));
}

void PlayerDataManager::AddReward(std::shared_ptr<RewardItem> reward) { AddRewards({std::move(reward)}); }

void PlayerDataManager::UpdatePlayerRewardData(const Rewards& rewards) {
    for (const auto& reward : rewards)
        if (reward) Apply(*reward);
}

void PlayerDataManager::Apply(const RewardItem& reward) {
    if (auto currency = dynamic_cast<const CurrencyRewardItem*>(&reward)) {
        AddCurrencies(currency->Type, currency->Amount);
    } else if (auto item = dynamic_cast<const GameItemRewardItem*>(&reward)) {
        AddItems(item->ItemId, item->Amount);
    } else if (auto hero = dynamic_cast<const HeroRewardItem*>(&reward)) {
        if (hero->Hero) _heroes->UpdateHeroDetail(hero->Hero);
    } else if (dynamic_cast<const ArenaTokenRewardItem*>(&reward)) {
        AddItems("ART", reward.Amount);
    } else if (dynamic_cast<const SpiritPointRewardItem*>(&reward)) {
        _player->SpiritPoint = std::min(_player->SpiritPoint + static_cast<float>(reward.Amount), FullSpirit);
    }
}

void PlayerDataManager::SetCurrency(const std::optional<PlayerCurrency>& currency) {
    if (!currency) return;
    _player->Currency = *currency;
    _signalManager->Fire(PlayerCurrencySetSignal());
}

void PlayerDataManager::RemoveCurrencies(CurrencyType type, int amount) {
    if (int32_t* held = _player->Currency.Currencies.Find(type)) *held = std::max(0, *held - amount);
}

void PlayerDataManager::AddItems(const std::string& itemId, int amount) {
    auto& items = _player->Inventory.Items;
    if (int32_t* count = items.Find(itemId))
        *count += amount;
    else if (amount > 0)
        items[itemId] = amount;
}

void PlayerDataManager::RemoveItems(const std::string& itemId, int amount) {
    auto& items = _player->Inventory.Items;
    int32_t* count = items.Find(itemId);
    if (!count) return;
    if (amount < *count)
        *count -= amount;
    else
        items.Remove(itemId);
}

// ---- Correction

void PlayerDataCorrection::Initialize() {
    _signalManager->Subscribe<RequestFailedSignal>(this, [this](const RequestFailedSignal& failure) {
        // At the start a battle's late result is refused before anybody has been loaded.
        if (failure.ErrorCode != ErrorCodes::PlayerOutdated || !_player->IsPlayerDataAvailable()) return;
        // Screens ask anew after each load, and a server that refuses that as well would be asked for ever. So it is
        // done three times in a row, and then not before it has refused nothing for ten seconds.
        double now = _time->UnscaledNow, countedUntil = std::max(_countsUntil, now);
        _countsUntil = std::min(countedUntil, now + 20) + 10;
        if (countedUntil > now + 20) return;
        _scheduler->AddScheduledAction(0.1f, On([this] {
            _player->ReloadPlayerData();
            // These have records of their own, and may be as old.
            _heroes->LoadLocked();
            _bag->LoadPlayerMudras();
        }));
    });
}

}  // namespace ZVK
