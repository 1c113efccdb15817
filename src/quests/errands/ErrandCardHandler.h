#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"
#include "quests/errands/ErrandRules.h"
#include "records/Player.h"

namespace Engine {
class Button;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class Countdown;
class GameClock;
class InventoryItemView;
class LocalizationObject;

// The first thing that an errand brings; a tap tells what it is.
void ShowReward(InventoryItemView& view, const Shared::ErrandDataModel& errand, SignalManager& signals);

// An errand on the board. While heroes are on it, the card counts the time down and tells when they are back.
class ErrandCardHandler : public Component {
    COMPONENT(ErrandCardHandler, Component)
public:
    using ErrandModel = std::shared_ptr<const Shared::ErrandDataModel>;
    using Record = std::shared_ptr<const Shared::ErrandPerformed>;  // null while nobody has started it
    void InitErrandCard(ErrandModel errand, Record record);

    const ErrandModel& Errand() const { return _errand; }
    bool IsCountingDownTimeLeft() const { return _record && !_record->Complete; }
    TimeSpan TimeLeft() const;
    int CurrentSpeedupCost() const { return IsCountingDownTimeLeft() ? SpeedupCost(TimeLeft()) : 0; }
    Event<> OnErrandComplete, OnErrandExpired;

    Ref<Button> GoButton, SpeedUpButton, ClaimButton;

protected:
    void Update() override;

private:
    void SetErrandCardStatus();

    Ref<Text> _errandNameText, _stars;
    Ref<InventoryItemView> _rewardItemIcon;
    std::vector<Ref<SceneObject>> _states;  // what is shown in each `ErrandState`
    Ref<LocalizationObject> _durationText;
    Ref<Countdown> _timeLeft, _expires;
    Ref<ProgressBar> _progressBar;

    Inject<GameClock> _clock;
    Inject<SignalManager> _signalManager;
    ErrandModel _errand;
    Record _record;
};

}  // namespace ZVK
