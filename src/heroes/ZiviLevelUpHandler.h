#pragma once

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "foundation/AnalyticSignals.h"

namespace ZVK {

class IAudioManager;
class LevelUpDataManager;
class HubFeatures;
struct Landing;
class MainMenuController;
class TutorialManager;
class ZiviDetailCharHandler;
class ZiviDetailUiHandler;
class ZiviRankUpConfirmationUiHandler;

// A button that can also be held.
class HoldButton : public Button {
    COMPONENT(HoldButton, Button)
public:
    void OnPress(const PointerEvent& event) override;
    void OnRelease() override;
    void OnTap(const PointerEvent& event) override;
    bool IsForManyTaps() const override { return true; }
    // Whether another finger has opened something over it.
    bool IsCovered() const;
    void LetGo();  // though a finger still holds it: that presses nothing any more
    Event<> Pressed, Released;

private:
    Inject<Engine::Screen> _screen;
    Vector2 _pressedAt;
    bool _isLetGo = false;
};

// Raises the hero on the hero's screen: its level by tapping or holding one button, its rank after a question.
//
// Levels are there at once, and paid here; the server hears of them later, of all in one request: a second after the
// last one, when the game goes to the background, and before anything for which they must hold. Its reply replaces what
// was changed here. Levels that were added while a request was on its way are added to it again, and sent next. If the
// server refuses, all of them are taken back, and the player is told.
class ZiviLevelUpHandler : public Component {
    COMPONENT(ZiviLevelUpHandler, Component)
public:
    // Shows what raising the hero costs, and which button does it.
    void Show();
    // Sends what waits, then goes on, unless the server refuses. One at a time: what comes in between does nothing.
    void Settle(Callback<> goOn);
    void EndHold();
    // After the player's record was replaced: adds the levels again that the server hasn't confirmed.
    void KeepUnconfirmed();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void FixedUpdate() override;

private:
    using Currencies = std::vector<Shared::CurrencyType>;
    struct Cost {
        Ref<SceneObject> Row;
        Ref<Text> Amount;
        RECORD(Cost, Row, Amount)
    };
    // The hero on the screen.
    Hero::HeroFrontDetail& Hero() const;
    // Neither of them at the end of its way, and where the cost tables end.
    bool CanLevelUp() const;
    bool CanRankUp() const;

    // What the player lacks for it.
    Currencies Missing(std::initializer_list<std::pair<Shared::CurrencyType, float>> prices) const;
    Currencies MissingForLevel() const;
    Currencies MissingForRank() const;
    void TellMissing(const Currencies& missing);
    void GetMore(bool isExperienceOnly);

    void LevelUpSingle();
    bool CanHoldOn() const;
    void LevelUpRepeatable();
    void LevelUp(bool isHeld);

    // Levels of one hero that are sent together, and what they cost.
    struct Batch {
        std::string RosterId;
        int Count = 0, Gold = 0, Experience = 0;
    };
    void SendBatch();
    void SendAll();  // also what is added until the answer comes
    void TakeReply(const BaseResponse& reply);
    // On the client's copy; -1 takes it back.
    void Pay(const Batch& batch, int sign = 1);
    void Raise(const Batch& batch, int sign = 1);
    void TrackLevelUp(const Batch& batch);

    void RankUp();
    void ShowZiviRankUpConfirmation();
    void RankUpZivi(const Callback<>& close);
    void TrackRankUp();
    EventPayload Describe(const std::string& rosterId) const;

    Ref<HoldButton> _btnLevelUpHero;
    Ref<Button> _btnRankUpHero;
    Ref<SceneObject> _grown;  // in their place when there is nothing left to raise
    Cost _goldCost, _soulCost, _expCost;
    // Lessons during which holding works, up to the level that they ask for.
    std::vector<std::string> _tutorialLevelUpDialogueIds;

    Inject<ZiviDetailUiHandler> _screen;
    Inject<ZiviDetailCharHandler> _stage;
    Inject<ZiviRankUpConfirmationUiHandler> _rankUpConfirmation;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<LevelUpDataManager> _costs;
    Inject<HubFeatures> _features;
    Inject<MainMenuController> _controller;
    Inject<Landing> _landing;
    Inject<TutorialManager> _tutorialManager;
    Inject<AnalyticDataManager> _analytics;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<Lifecycle> _lifecycle;

    Batch _pending, _sent;     // those that the server hasn't heard of, and those on their way
    bool _isSettling = false;  // all of them are sent, also what is added until the answer comes
    Callback<> _afterSettling;
    bool _holdLevelUpBtn = false;
    float _holdTimer = 0, _speedLevelUp = 0, _buttonUpTimer = 0;  // in seconds
};

}  // namespace ZVK
