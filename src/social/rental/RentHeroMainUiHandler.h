#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class Time;
class Toggle;
}  // namespace Engine

namespace ZVK {

class Countdown;
class FriendDataManager;
class FriendListUiHandler;
class GameClock;
class HeroRentalDataManager;
class LendConfirmPopupHandler;
class LocalizationObject;
class PlayerHeroes;
class RentHeroSpriteWorldSpaceView;
class ScrollPage_ZiviListView;
struct FilterZiviListView;
struct IHeroFrontLibrary;

// Where friends lend each other heroes. On one page the player puts up three of his own for some hours, and is rewarded
// when they are home; on the other he sees whom he has borrowed, and which friends have heroes to lend. Those in
// question stand on the stage above.
class RentHeroMainUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(RentHeroMainUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    bool IsLent() const;
    bool AreHome() const;  // the lent heroes, with a reward
    void TakeHeroes();
    void OpenTab();
    void Refresh();
    void ShowLending();
    void ShowBorrowing();
    void ShowTimeLeft(DateTime until);
    void ShowHero(size_t place, std::string_view heroId, const std::string& name, const std::string& label);
    void ShowCards();
    void Pick(int place);
    void LendOrClaim();

    Ref<Toggle> _lendTabButton, _borrowTabButton;
    Ref<SceneObject> _lendingContainer, _borrowContainer, _timeLeft;
    Ref<Button> _backButton, _helpButton;
    std::vector<Ref<RentHeroSpriteWorldSpaceView>> _stage;
    Ref<Countdown> _timeText;
    Ref<ScrollPage_ZiviListView> _heroList;
    std::vector<Ref<Toggle>> _factionToggles;  // the first one is for all
    Ref<SceneObject> _nobody;                  // of that faction
    Ref<Button> _setHeroButton;
    Ref<LocalizationObject> _setHeroButtonLabel;
    Ref<FriendListUiHandler> _friendList;

    Inject<LendConfirmPopupHandler> _lendConfirmPopup;
    Inject<HubFeatures> _features;
    Inject<HeroRentalDataManager> _dataManager;
    Inject<FriendDataManager> _friends;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<GameClock> _clock;
    Inject<Time> _time;

    std::vector<std::shared_ptr<const FilterZiviListView>> _filters;
    size_t _filter = 0;
    std::vector<std::string> _selected;  // roster ids, in the order of picking
    double _borrowFreshUntil = 0;
};

}  // namespace ZVK
