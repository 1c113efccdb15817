#include "data/player/PlayerLevelUpManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/RequestSignals.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "records/Attachments.h"

namespace ZVK {

namespace {

constexpr const char *LevelKey = "levelup_new", *RewardsKey = "levelup_rewards", *NextKey = "levelup_next_rewards",
                     *PlayerKey = "levelup_player";

}  // namespace

void PlayerLevelUpManager::Initialize() {
    Load();
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &PlayerLevelUpManager::Take);
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] {
        // Somebody else's, or told on another device, where he has risen further.
        if (_settings->GetText(PlayerKey) != _player->PlayerId() || _newLevel < _player->Player().Level) Clear();
        _owed.clear();
        _exp.reset();
    });
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] {
        _owed.clear();
        _exp.reset();
    });
    _signalManager->Subscribe<PlayerCurrencySetSignal>(this, [this] {
        std::erase_if(_owed, [](const auto& reward) {
            auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(reward.get());
            return currency && currency->Type != Shared::CurrencyType::PlayerXP;
        });
    });
}

void PlayerLevelUpManager::Take(const ResponseReceivedSignal& received) {
    auto reply = received.Is<BaseZvkResponse>();
    if (!reply) return;
    if (auto experience = reply->Get<PlayerExpUpdateAttachment>()) {
        _exp = experience->Exp;
        _progress->ExpPercent = experience->ExpPercentage;
        _signalManager->Fire(PlayerExpUpdateSignal(experience->ExpPercentage));
    }
    if (auto levels = reply->Get<LevelUpAttachment>()) {
        _newLevel = levels->CurrentPlayerLevel;
        _next = levels->NextRewards;
        for (const auto& [level, reward] : levels->LevelUpRewards)
            if (!_rewards.Contains(level)) {
                _rewards[level] = reward;
                _owed.insert(_owed.end(), reward.Rewards.begin(), reward.Rewards.end());
            }
        // Nothing celebrates it before the first evening's end, but it counts, as it does after a restart.
        if (_player->IsPlayerDataAvailable() && !_progress->IsFTUECompleted()) _player->Player().Level = _newLevel;
        Refresh();
        Save();
    }
}

int64_t PlayerLevelUpManager::Experience() const { return _exp.value_or(_player->Player().Exp); }

void PlayerLevelUpManager::Refresh() {
    if (_newLevel >= 0) _signalManager->Fire(Pending());
}

PlayerLevelUpSignal PlayerLevelUpManager::Pending() const {
    PlayerLevelUpSignal signal;
    signal.Level = _newLevel;
    signal.LevelUpRewards = _rewards;
    signal.Next = _next;
    return signal;
}

void PlayerLevelUpManager::GiveRewards() {
    int32_t& level = _player->Player().Level;
    level = std::max(level, _newLevel);
    if (!_owed.empty()) _player->AddRewards(_owed);
    Clear();
}

void PlayerLevelUpManager::Clear() {
    _rewards.clear();
    _owed.clear();
    for (const char* key : {LevelKey, RewardsKey, NextKey, PlayerKey}) _settings->Delete(key);
}

void PlayerLevelUpManager::Load() {
    int level = _settings->GetInt(LevelKey, -1);
    if (level < 0) return;
    _newLevel = level;
    if (auto next = ReadJson<Shared::RewardDataModel>(_settings->GetText(NextKey))) _next = *next;
    if (auto rewards = ReadJson<Dictionary<int32_t, Shared::RewardDataModel>>(_settings->GetText(RewardsKey)))
        _rewards = *rewards;
}

void PlayerLevelUpManager::Save() {
    _settings->SetText(RewardsKey, WriteJson(_rewards));
    _settings->SetText(NextKey, _next ? WriteJson(*_next) : "");
    _settings->SetInt(LevelKey, _newLevel);
    // A late result is told, and may bring a level, before its player is loaded.
    _settings->SetText(
        PlayerKey, _player->IsPlayerDataAvailable() ? _player->PlayerId() : _settings->GetText("PlayerId"));
}

}  // namespace ZVK
