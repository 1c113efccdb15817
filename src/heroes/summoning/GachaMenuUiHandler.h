#pragma once

#include "data/requests/HeroRequests.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class BigBannerHandler;
class DisplayPlayerDataHandler;
class GachaPopupUiHandler;
class GachaRatePopupUiHandler;
class GachaResultUiHandler;
class GameClock;
class LocalSettingsUtility;
class NoticeTooltipUIHandler;
class PlayerDataManager;
class PlayerHeroes;
class PlayerProgress;
class SummoningDataManager;
struct IHeroFrontLibrary;
struct ITutorialState;

namespace Item {
class ItemDataLibrary;
}

inline constexpr char SummonTicket[] = "TCK001", PlatinumTicket[] = "TCK003";

// Where heroes are summoned: the server's banners, what the player has to pay with, and the spirit points that draws
// leave behind. During a lesson only the banner for beginners is there.
class GachaMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(GachaMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void Open(const std::string& id) override { id.empty() ? Show() : DisplayGachaMenu(id); }
    void GetNotification(Callback<int> answer) override;  // of the banners that weren't there the last time

    void Show() override;
    void DisplayGachaMenu(const std::string& gachaId);  // begins with this banner
    void OnBackButtonPressed() override;

    // Asks first when the player could draw with spirit points instead.
    void RequestSummon(Shared::SummonDrawType drawType, std::shared_ptr<const Shared::SummonDataModel> summon);
    void TellFailure();   // nobody was summoned after all
    void RenewBanners();  // soon, since others may be there
    void ShowRatePopup(std::shared_ptr<const Shared::SummonDataModel> summon);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void LoadAvailableSummon();
    Routine LoadNewBanners();
    void TellNoBanners();
    void UpdateBannerViews();
    void UpdateHoldings();
    void StartSummon(Shared::SummonDrawType drawType, const std::string& summonId);
    void OnSummoned(
        const SummonHeroResult& reply, Shared::SummonDrawType drawType, const std::string& summonId, int heroesBefore);
    void TrackSummon(const SummonHeroResult& reply, Shared::SummonDrawType drawType, const std::string& summonId);

    Ref<Text> _textPremium, _textSummonTicket, _textPlatinumTicket;
    Ref<Button> _btnPremium, _btnSummonTicket, _btnPlatinumTicket;
    Ref<Button> _spiritSummonCandle, _back;
    Ref<Text> _spiritPointText;
    Ref<ProgressBar> _spiritPointBar;
    Ref<BigBannerHandler> _bigBannerHandler;
    Ref<SceneObject> _navigationButtonContainer;  // there is more than one banner
    Ref<NoticeTooltipUIHandler> _noticeTooltip;

    Inject<GachaPopupUiHandler> _gachaPopupUiHandler;
    Inject<GachaRatePopupUiHandler> _gachaRatePopupUiHandler;
    Inject<GachaResultUiHandler> _gachaResultUiHandler;
    Inject<DisplayPlayerDataHandler> _displayPlayerDataHandler;
    Inject<HubFeatures> _features;
    Inject<SummoningDataManager> _summoningDataManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<Item::ItemDataLibrary> _items;
    Inject<AnalyticDataManager> _analyticDataManager;
    Inject<ITutorialState> _tutorialManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;

    RoutineId _renewal;
    std::optional<DateTime> _opening;  // of the next banner that comes today
    std::string _firstShown;           // the banner to begin with, once they are there
    bool _areBannersOld = true;        // those of the visit before
    double _summonsFrom = 0;           // by the clock's seconds: a tap before was meant for a banner that has gone
    bool _isSummoning = false;
};

}  // namespace ZVK
