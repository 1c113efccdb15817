#pragma once

#include "data/requests/Endpoint.h"
#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "integrations/analytics/Economy.h"
#include "quests/errands/ErrandRules.h"
#include "records/QuestMessages.h"

namespace Engine {
class Button;
class Lifecycle;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class Countdown;
class DisplayPlayerCurrenciesHandler;
class DisplayPlayerDataHandler;
class ErrandCardHandler;
class ErrandDataManager;
class ErrandDetailPopupUiHandler;
class ErrandLevelPopupUiHandler;
class ErrandSpendingPopupUiHandler;
class GameClock;
class LocalizationObject;
class LocalSettingsUtility;
class MainMenuController;
class PlayerDataManager;
class PlayerTasks;

// The day's errands, on which heroes can be sent. The server fills the board anew every morning, and the player may
// have it changed in between.
class ErrandMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(ErrandMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override;
    void OnBackButtonPressed() override;

    // Answers whether the errand is settled: the heroes have set out, or it isn't on offer any more.
    void StartErrand(
        const Shared::ErrandDataModel& errand, const std::vector<std::string>& rosterIds, Callback<bool> done);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    bool IsAnybodyBack() const;
    bool CanBeClaimed(const Shared::ErrandDataModel& errand) const;  // what is too late can't
    void TakeThoseWhoAreBack();
    void SendBackThoseWhoArent();
    bool CanResetBoard() const;
    int ResetCost() const;

    void AskForBoard();
    void OnNewBoard();
    void OnNoBoard();
    Routine AskAgain();
    void CountToReset();

    void RefreshErrandList();
    void FillCard(ErrandCardHandler& card, const std::shared_ptr<Shared::ErrandDataModel>& errand, size_t place);
    void ScheduleNotification();

    void OnErrandComplete(const Shared::ErrandDataModel& errand);
    void OnErrandCardSpeedUpButton(ErrandCardHandler& card);
    void OnErrandCardClaimButton(const Shared::ErrandDataModel& errand);
    void ErrandClaimAll();
    Answer<HttpRequest::ClaimErrandResponse> AfterClaim(RewardItems rewards);
    void OnResetErrandButton();
    void ResetErrand(int cost);
    void RefreshAfterSpending();

    Ref<Countdown> _availability;
    Ref<LocalizationObject> _errandLevelText;
    Rows<ErrandCardHandler> _cards;  // in the board's order
    Ref<SceneObject> _freeSign, _noAnswerSign;
    Ref<Button> _errandRefreshButton, _errandLevelButton, _claimAllButton, _backButton, _informationButton;
    Ref<DisplayPlayerCurrenciesHandler> _purses;

    Inject<MainMenuController> _mainMenuController;
    Inject<HubFeatures> _features;
    Inject<DisplayPlayerDataHandler> _playerPanel;
    Inject<ErrandDetailPopupUiHandler> _errandDetailPopup;
    Inject<ErrandLevelPopupUiHandler> _errandLevelPopup;
    Inject<ErrandSpendingPopupUiHandler> _errandSpendingPopup;
    Inject<ErrandDataManager> _errands;
    Inject<PlayerDataManager> _player;
    Inject<PlayerTasks> _playerTasks;
    Inject<AnalyticDataManager> _analytics;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Lifecycle> _lifecycle;
    Inject<GameClock> _clock;

    bool _hasSentUpdateRequest = false;
    RoutineId _askingAgain;  // after a failure
};

}  // namespace ZVK
