#include "hub/daily/TreasureChestHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/Endpoint.h"
#include "engine/Lifecycle.h"
#include "engine/ParticleSystem.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "foundation/IAudioManager.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "hub/HeaderMenuUiHandler.h"
#include "hub/SideUiHandler.h"
#include "hub/daily/DisplayPlayerIncomeHandler.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "story/CampaignPlayer.h"

#include <algorithm>
#include <limits>

namespace ZVK {

// ---- Into the purse

DEFINE_COMPONENT(ParticleAttractor, FIELDS(_particles), EVENTS())

void ParticleAttractor::Attract(SceneObject& target, float seconds) {
    _target = &target;
    _left = seconds;
}

void ParticleAttractor::LateUpdate() {
    if (_left <= 0 || !_target) return;
    float step = std::min(_time->UnscaledDelta / _left, 1.f);
    _left -= _time->UnscaledDelta;
    Vector2 goal = _target->ScreenArea().Center();
    for (auto& particle : _particles->Live()) {
        particle.Position.X += (goal.X - particle.Position.X) * step;
        particle.Position.Y += (goal.Y - particle.Position.Y) * step;
    }
    if (_left <= 0) _particles->Clear();
}

// ---- The chest

DEFINE_COMPONENT(TreasureChestHandler,
    FIELDS(_treasure, _lockedTreasure, _buttonOpenPopup, _particleTreasure, _particleMaxTreasure, _particleNormalCoin,
        _particleMaxCoin, _particleAttractorNormal, _particleAttractorMax, _objectCoins, _changeChestTimers),
    EVENTS())

void TreasureChestHandler::OnCreate() {
    _popup->SetOnCollectAction(On(&TreasureChestHandler::ClaimPassiveIncome));
    _popup->SetOnCancel(On([this] { _buttonOpenPopup->SetInteractable(true); }));
    _signalManager->Subscribe<PlayerDataLoadedSignal>(
        this, [this] { _buttonOpenPopup->Clicked.Set(On(&TreasureChestHandler::Open)); }, Retroactive);
    _lifecycle->Paused.Add(On([this](bool isPaused) {
        if (!isPaused) RefreshPassiveIncome(true);
    }));
    HideCoins();
}

void TreasureChestHandler::SetLocked(bool isLocked) {
    _treasure->SetActive(!isLocked);
    _lockedTreasure->SetActive(isLocked);
}

void TreasureChestHandler::RefreshPassiveIncome(bool useServer) {
    if (!useServer) return DisplayCoins();
    _playerProgress->RequestPassiveIncome(On([this](auto reply) {
        if (reply->IsSuccess) DisplayCoins();
    }),
        Loading::Quiet);
}

void TreasureChestHandler::Open() {
    if (_lockedTreasure->IsActive())
        return _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::PASSIVELOOT));
    _buttonOpenPopup->SetInteractable(false);
    _playerProgress->RequestPassiveIncome(On([this](auto reply) {
        if (!reply->IsSuccess) {
            _buttonOpenPopup->SetInteractable(true);
            return TellRefusal(*_signalManager, *reply, "popup.not_done");
        }
        _popup->DisplayPlayerIncome();
        _popup->Show();
        _popup->DisplayRewardsPassiveIncome(reply->Incomes.Rewards);
    }));
}

void TreasureChestHandler::ClaimPassiveIncome() {
    _playerProgress->ClaimPassiveIncome(On([this](auto reply) {
        _buttonOpenPopup->SetInteractable(true);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.claim_passive_income_failed");
        _sideBar->CheckQuestNotifs();
        if (reply->Incomes()) TrackEarnings(reply->Incomes()->Rewards);
        HideCoins();
    }));
}

void TreasureChestHandler::TrackEarnings(const RewardItems& rewards) {
    TrackRewardAnalytic<PassiveIncomeClaimAnalyticSignal>(*_signalManager, rewards);
    // The signal is the very event that the call for currencies would send again.
    for (const auto& reward : rewards)
        if (auto item = dynamic_cast<const Shared::GameItemRewardItem*>(reward.get()); item && item->Amount > 0)
            _analytics->TrackItemEarnedFrom_PassiveIncome(item->ItemId, item->Amount);
}

// ---- Coins

void TreasureChestHandler::HideCoins() {
    for (const auto& pile : _objectCoins) pile->SetActive(false);
}

int TreasureChestHandler::SecondsSinceClaim() const {
    double since = (_clock->UtcNow() - _player->Player().PassiveIncome.LastClaim).TotalSeconds();
    return static_cast<int>(std::clamp<double>(since, 0, std::numeric_limits<int>::max()));
}

bool TreasureChestHandler::Holds(Shared::CurrencyType currency) const {
    if (_lockedTreasure->IsActive() || _changeChestTimers.empty() || SecondsSinceClaim() < _changeChestTimers.front())
        return false;
    const Shared::SegmentDataModel* segment = _campaign->GetCurrentSegment();
    return segment && IncomePerMinute(*segment, currency) > 0;
}

void TreasureChestHandler::DisplayCoins() {
    int seconds = SecondsSinceClaim();
    for (size_t i = 0; i < std::min(_objectCoins.size(), _changeChestTimers.size()); ++i)
        if (_changeChestTimers[i] <= seconds) _objectCoins[i]->SetActive(true);
}

void TreasureChestHandler::CollectChest() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ChestCollect");
    if (!_popup->IsZeroIncome()) {
        bool isFull = !_changeChestTimers.empty() && SecondsSinceClaim() >= _changeChestTimers.back();
        (isFull ? _particleMaxTreasure : _particleTreasure)->Play();
        StopAllRoutines();
        StartRoutine(WaitCoinAttractor(isFull));
    }
    RefreshPassiveIncome(true);
    _signalManager->Fire(ScheduleNotificationsSignal("claim_your_chest", _popup->SecondsUntilFull()));
}

// They burst out of the chest, hang in the air, and fly into the purse.
Routine TreasureChestHandler::WaitCoinAttractor(bool wasFull) {
    Ref<ParticleSystem> coins = wasFull ? _particleMaxCoin : _particleNormalCoin;
    Ref<ParticleAttractor> attractor = wasFull ? _particleAttractorMax : _particleAttractorNormal;
    attractor->Clear();
    coins->ChangesSpeed = true;
    coins->Gravity = 900;
    coins->Play();
    co_await RealSeconds(coins->Duration);
    coins->ChangesSpeed = false;
    coins->Gravity = 0;
    attractor->Attract(_header->GoldPurse(), coins->Duration);
    co_await RealSeconds(0.4f);
    _header->PlayIncreaseGoldAnimation();
    _header->PlayIncreasePremiumAnimation();
}

}  // namespace ZVK
