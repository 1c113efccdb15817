#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

#include <vector>

namespace Engine {
class Button;
class Lifecycle;
class ParticleSystem;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class CampaignPlayer;
class DisplayPlayerIncomeHandler;
class GameClock;
class HeaderMenuUiHandler;
class PlayerDataManager;
class PlayerProgress;
class SideUiHandler;
struct IAudioManager;

namespace Shared {
enum class CurrencyType;
struct RewardItem;
}  // namespace Shared

// Draws flying particles to a widget, such as coins into a purse.
class ParticleAttractor : public Component {
    COMPONENT(ParticleAttractor, Component)
public:
    void Attract(SceneObject& target, float seconds);
    void Clear() { _left = 0; }

protected:
    void LateUpdate() override;

private:
    Ref<ParticleSystem> _particles;
    Ref<SceneObject> _target;
    float _left = 0;  // seconds
    Inject<Time> _time;
};

// The chest in which the player's income comes together while he is away. Coins pile up on it; a tap shows what is in
// it, and from there it is emptied into his purse.
class TreasureChestHandler : public Component {
    COMPONENT(TreasureChestHandler, Component)
public:
    void EnableTreasureChestButton() { SetLocked(false); }
    void DisableTreasureChestButton() { SetLocked(true); }
    // Draws the piles anew. With `useServer` the server is asked first how much there is.
    void RefreshPassiveIncome(bool useServer);
    void Open();  // shows what is in it
    bool Holds(Shared::CurrencyType currency) const;
    void ClaimPassiveIncome();
    void CollectChest();  // all that is seen and heard of it

protected:
    void OnCreate() override;
    void OnEnable() override { RefreshPassiveIncome(false); }

private:
    void SetLocked(bool isLocked);
    void TrackEarnings(const std::vector<std::shared_ptr<Shared::RewardItem>>& rewards);
    int SecondsSinceClaim() const;
    void HideCoins();
    void DisplayCoins();
    Routine WaitCoinAttractor(bool wasFull);

    Ref<SceneObject> _treasure, _lockedTreasure;
    Ref<Button> _buttonOpenPopup;
    Ref<ParticleSystem> _particleTreasure, _particleMaxTreasure, _particleNormalCoin, _particleMaxCoin;
    Ref<ParticleAttractor> _particleAttractorNormal, _particleAttractorMax;
    std::vector<Ref<SceneObject>> _objectCoins;
    std::vector<int>
        _changeChestTimers;  // after how many seconds each pile is there; at the last one the chest is full

    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<CampaignPlayer> _campaign;
    Inject<DisplayPlayerIncomeHandler> _popup;
    Inject<HeaderMenuUiHandler> _header;
    Inject<SideUiHandler> _sideBar;
    Inject<AnalyticDataManager> _analytics;
    Inject<GameClock> _clock;
    Inject<Lifecycle> _lifecycle;
};

}  // namespace ZVK
