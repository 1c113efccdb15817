#include "hub/MainMenuController.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/RequestSignals.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Lifecycle.h"
#include "engine/SceneObject.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/GameState.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/UiLayerSaverService.h"
#include "foundation/UiSignals.h"
#include "hub/FeatureMenus.h"
#include "hub/FooterMenuUiHandler.h"
#include "hub/HeaderMenuUiHandler.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuUiHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "records/Attachments.h"

namespace ZVK {

DEFINE_COMPONENT(MainMenuController, FIELDS(), EVENTS())

// ---- Start

void MainMenuController::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &MainMenuController::WarnOfMaintenance);
    _signalManager->Subscribe<CloseAppSignal>(this, &MainMenuController::AskToCloseApp);
    _signalManager->Subscribe<InteractiveTutorialStartSignal>(this, [this] {
        // These lessons lead through the daily bonus themselves.
        CampaignPlace place = _playerProgress->Place();
        if (place >= CampaignPlaces::LateLessons && place != CampaignPlaces::LateLessonsGap) _dailyBonus->Hide();
    });
    _signalManager->Subscribe<ChronicleOpenSignal>(
        this, [this](const ChronicleOpenSignal& signal) { QuickChangeToCompendium(signal.ZiviID); });
    // The chronicles come after the menu.
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, &MainMenuController::RequestHeroBadge);
    _device->SetAwake(false);
    if (_playerProgress->Place() == CampaignPlaces::ChapterOneStart) _signalManager->Fire(CheckSummonListSignal());
}

void MainMenuController::Start() {
    if (_audioManager) _audioManager->PlaySfx("SFX_AppReady");
    if (!IsBeginning()) ReturnToLastScreen();
    RequestBadges();
    // Whoever lacks something here is told what waits in the quests. At the campaign the side bar asks for them.
    if (CurrentTab() != MainTabScreen::Campaign) _features->GetNotification(HubFeature::Quest, {});
    // After `TutorialMenuController`, which opens what the player has reached by then.
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, &MainMenuController::RequestBadges);
    _signalManager->Subscribe<InteractiveTutorialFinishSignal>(this, &MainMenuController::RequestBadges);
    ScheduleLoginReminders();
}

void MainMenuController::ReturnToLastScreen() {
    const HubPlace* place = HubPlace::Of(std::exchange(_landing->QuickMenu, QuickMenu::NONE));
    if (!place || !_features->Find(place->Feature)) return ShowMainMenu(CurrentTab());
    switch (place->Feature) {
        case HubFeature::Gacha:
        case HubFeature::Store: return ShowSubMenu(place->SubMenu, true);
        case HubFeature::FightClub:
            SetHeaderAndFooterActiveState(false);  // until it is known whether it opens
            PlayBgm();
            return ShowSubMenu(place->SubMenu, true, {}, On([this] { ShowMainMenu(CurrentTab()); }));
        case HubFeature::Compendium: return QuickChangeToCompendium(std::exchange(_landing->LastChronicleZiviId, {}));
        default: break;
    }
    // The others open over the tab.
    ShowMainMenu(CurrentTab());
    if (place->Feature == HubFeature::EventSelection && _landing->IsWaitGlobalFadeInQuickMenu)
        OpenEventSelectionSoon();
    else
        _features->Open(place->Feature, place->Feature == HubFeature::Episode ? "campaign" : "");
}

// Unless the player is quicker, and opens something else.
void MainMenuController::OpenEventSelectionSoon() {
    _signalManager->Fire(SetGlobalFadeInCallbackSignal(On([this] {
        if (!_hasMovedOn && _uiLayers->GetCurrentUiLayer() == UiLayer::Main) OpenEventSelection();
    }),
        0.5f));
}

void MainMenuController::RequestHeroBadge() {
    _features->GetNotification(
        HubFeature::ZiviList, On([this](int count) { _footer->SetNotification(MainTabScreen::ZiviList, count > 0); }));
}

void MainMenuController::RequestBadges() {
    RequestHeroBadge();
    _base->GetNotification(On([this](bool isActive) { _footer->SetNotification(MainTabScreen::Base, isActive); }));
    _city->GetNotification(On([this](bool isActive) {
        bool isOpen = !_tutorialManager->IsFeatureLocked(TutorialMenuLock::ERRAND);
        _footer->SetNotification(MainTabScreen::City, isActive && isOpen);
    }));
}

void MainMenuController::ScheduleLoginReminders() {
    std::vector<std::string> heroIds;
    for (const auto& [id, hero] : _playerHeroes->HeroFrontDetails) heroIds.push_back(hero->HeroId());
    if (heroIds.empty()) return;
    auto seconds = [](int days) { return static_cast<int>(TimeSpan::FromDays(days).TotalSeconds()); };
    _signalManager->Fire(ScheduleNotificationsSignal("login_reminder_3_days", seconds(3), heroIds));
    _signalManager->Fire(ScheduleNotificationsSignal("login_reminder_7_days", seconds(7), heroIds));
}

// ---- Tabs

MainTabScreen MainMenuController::CurrentTab() const { return _landing->FooterIdx; }

BaseUiHandler* MainMenuController::ScreenOf(MainTabScreen tab) const {
    auto screenOf = [this](HubFeature name) -> BaseUiHandler* {
        IHubFeature* feature = _features->Find(name);
        return feature ? feature->Screen() : nullptr;
    };
    switch (tab) {
        case MainTabScreen::Campaign: return _mainMenu.get();
        case MainTabScreen::ZiviList: return screenOf(HubFeature::ZiviList);
        case MainTabScreen::Base: return _base.get();
        case MainTabScreen::City: return _city.get();
        case MainTabScreen::Friend: return screenOf(HubFeature::Friend);
    }
    return nullptr;
}

void MainMenuController::ShowScreenOf(MainTabScreen tab) {
    if (tab == MainTabScreen::Campaign) _mainMenu->ShowParent();
    ScreenOf(tab)->Show();
}

void MainMenuController::ShowMainMenu(
    MainTabScreen tab, const Callback<>& onFadeIn, const Callback<>& defaultOnFadeIn) {
    if (!ScreenOf(tab)) tab = MainTabScreen::Campaign;
    StopRoutine(_hiding);
    MainTabScreen previous = CurrentTab();
    _landing->FooterIdx = tab;
    if (tab != MainTabScreen::Campaign) _mainMenu->HideParent();
    onFadeIn();
    if (defaultOnFadeIn)
        defaultOnFadeIn();
    else
        ShowScreenOf(tab);
    _footer->OnNewMenuShown();

    bool isCampaign = tab == MainTabScreen::Campaign;
    if (!isCampaign || !IsStoryPlaying()) {
        SetHeaderMenuActiveState({.Side = isCampaign, .DailyBonus = isCampaign, .Currencies = true, .Player = true});
        SetFooterMenuActiveState(true);
    }
    if (!IsStoryPlaying()) PlayBgm();
    RequestBadges();  // the player may have read what was new, looked at chronicles, or said farewell to heroes
    _signalManager->Fire(MainMenuUpdateSignal(tab, previous));
    StartRoutine(TellChange(tab, previous));
}

Routine MainMenuController::TellChange(MainTabScreen tab, MainTabScreen previous) {
    co_await Seconds(0.55f);
    _signalManager->Fire(ChangeMainMenuSignal(tab, previous));
}

void MainMenuController::ChangeMainMenuTo(MainTabScreen tab, bool useInterMenuFadeAnimation) {
    _hasMovedOn = true;
    if (_leavingTab && _leavingTab->Object().IsLeaving) {  // whoever taps on meanwhile means the last one
        _landing->FooterIdx = tab;
        return;
    }
    BaseUiHandler* old = ScreenOf(CurrentTab());
    if (!useInterMenuFadeAnimation || !old || !old->IsActiveAndEnabled()) return ShowMainMenu(tab);
    _landing->FooterIdx = tab;
    _leavingTab = old;
    old->FadeOut(On([this] { ShowMainMenu(CurrentTab()); }));
}

void MainMenuController::HideAllMainMenus() {
    _mainMenu->HideParent();
    for (auto tab : {MainTabScreen::ZiviList, MainTabScreen::Base, MainTabScreen::City, MainTabScreen::Friend})
        if (BaseUiHandler* screen = ScreenOf(tab)) screen->Hide();
}

// ---- Features

void MainMenuController::ShowSubMenu(
    SubMenu subMenu, bool hideHeaderFooterMainMenus, Ref<BaseUiHandler> leaving, Callback<> refused) {
    _hasMovedOn = true;
    const HubPlace* place = HubPlace::Of(subMenu);
    IHubFeature* feature = place ? _features->FindOrTell(place->Feature) : nullptr;
    if (!feature) return;
    if (place->Feature == HubFeature::FightClub && _tutorialManager->IsFeatureLocked(place->Lock))
        return ShowMainMenu(place->Tab);

    feature->Prepare(On([this, feature, place, hideHeaderFooterMainMenus, leaving, refused](bool canOpen) {
        if (!canOpen) return refused();
        if (leaving && !leaving->Object().IsActiveInHierarchy()) return;  // the player has gone back meanwhile
        Callback<> enter = On([this, place, hideHeaderFooterMainMenus] { Enter(*place, hideHeaderFooterMainMenus); });
        auto screen = dynamic_cast<LayeredUiHandler*>(leaving.get());
        if (screen && feature->Screen())
            screen->GiveWay(enter);
        else if (leaving && !screen)
            leaving->FadeOut(enter);
        else
            enter();
    }));
}

Routine MainMenuController::HideBehindStill(const HubPlace& place) {
    co_await HideBarsBehindScreen();
    HideAllMainMenus();
    if (place.Header) SetHeaderMenuActiveState(*place.Header);
}

void MainMenuController::Enter(const HubPlace& place, bool hideHeaderFooterMainMenus) {
    IHubFeature* feature = _features->Find(place.Feature);
    if (!feature) return;
    // A screen comes and goes before a still of what is there now: the campaign, or the bars alone, since the other
    // tabs have faded out and will fade in anew.
    bool isOverCampaign = CurrentTab() == MainTabScreen::Campaign && place.Tab == MainTabScreen::Campaign;
    const BaseUiHandler* tab = ScreenOf(CurrentTab());
    bool isOverBars =
        _footer->IsActiveAndEnabled() && CurrentTab() != MainTabScreen::Campaign && tab && !tab->IsActiveAndEnabled();
    bool hidesLate = hideHeaderFooterMainMenus && dynamic_cast<LayeredUiHandler*>(feature->Screen()) &&
                     (_mainMenu->IsActiveAndEnabled() ? isOverCampaign : isOverBars);
    if (hidesLate) {
        _hiding = StartRoutine(HideBehindStill(place));
    } else if (hideHeaderFooterMainMenus) {
        SetHeaderAndFooterActiveState(false);
        HideAllMainMenus();
    }
    LeadBackTo(place.Tab, *feature);
    if (place.Feature == HubFeature::Tower || place.Feature == HubFeature::DungeonTower) {
        _landing->QuickMenu = QuickMenu::EVENTSELECTION;
        _landing->IsWaitGlobalFadeInQuickMenu = true;
    }
    if (place.Feature == HubFeature::Compendium) ShowMainMenu(place.Tab);
    if (feature->Screen())
        feature->Open({});
    else
        _signalManager->Fire(GlobalFadeOutSignal(On([this, name = place.Feature] { _features->Open(name); })));
    if (place.Header && !hidesLate) SetHeaderMenuActiveState(*place.Header);
    _signalManager->Fire(OpenSubMenuSignal(place.SubMenu));
    PlayBgm();
}

void MainMenuController::LeadBackTo(MainTabScreen tab, IHubFeature& feature) {
    _landing->FooterIdx = tab;
    if (auto* screen = dynamic_cast<BaseScreenUiHandler*>(feature.Screen()))
        screen->SetWayBack(On([this, tab] { ShowMainMenu(tab); }));
}

void MainMenuController::ShowSummonSubMenu(const std::string& gachaId) {
    IHubFeature* summoning = _features->FindOrTell(HubFeature::Gacha);
    if (!summoning) return;
    SetHeaderAndFooterActiveState(false);
    HideAllMainMenus();
    LeadBackTo(MainTabScreen::Base, *summoning);
    SetHeaderMenuActiveState({});
    summoning->Open(gachaId);
}

void MainMenuController::QuickChangeToCompendium(const std::string& ziviId) {
    if (!_features->FindOrTell(HubFeature::Compendium)) return;
    HideAllMainMenus();
    ShowMainMenu(
        MainTabScreen::ZiviList, {}, On([this, ziviId] { _features->Find(HubFeature::Compendium)->Open(ziviId); }));
    HideHeaderContainers();
    SetFooterMenuActiveState(false);
}

void MainMenuController::OpenEventSelection() { _features->Open(HubFeature::EventSelection); }

// ---- Header and footer

void MainMenuController::SetHeaderMenuActiveState(const HeaderParts& parts) {
    _header->Object().SetActive(parts.IsShown);
    _header->DisplayCurrencyHud(parts.Currencies);
    _header->DisplayPlayerHud(parts.Player);
    _header->DisplaySideMenu(parts.Side);
    _header->DisplayEventButton(parts.Side);
    ResolveDailyBonusButtonActiveState(parts.DailyBonus);
}

void MainMenuController::SetFooterMenuActiveState(bool isActive) { _footer->Object().SetActive(isActive); }

void MainMenuController::SetHeaderAndFooterActiveState(bool isActive) {
    SetHeaderMenuActiveState({isActive, isActive, isActive, isActive, isActive});
    SetFooterMenuActiveState(isActive);
}

Routine MainMenuController::HideBarsBehindScreen() {
    co_await EndOfFrame();
    co_await NextFrame();
    SetHeaderAndFooterActiveState(false);
}

void MainMenuController::HideHeaderContainers() {
    _header->DisplayCurrencyHud(false);
    _header->DisplayPlayerHud(false);
    _header->DisplaySideMenu(false);
    _header->DisplayDailyBonusButton(false);
}

void MainMenuController::DisplayHeaderContainers() {
    _header->DisplayCurrencyHud(true);
    _header->DisplayPlayerHud(true);
    _header->DisplaySideMenu(true);
    ResolveDailyBonusButtonActiveState(true);
}

void MainMenuController::ResolveDailyBonusButtonActiveState(bool headerMenuActiveState) {
    CampaignPlace place = _playerProgress->Place();
    bool isAtLessons = place == CampaignPlaces::MenuLessons;
    bool isLessonDue = isAtLessons && _localSettings->InteractiveTutorialCompletedCount() == 3;
    bool isOpen = isAtLessons ? isLessonDue : place >= CampaignPlaces::FirstMenu;
    _header->DisplayDailyBonusButton(headerMenuActiveState && isOpen);
    if (headerMenuActiveState && isLessonDue) _dailyBonus->ForceOpen();
}

// ---- The rest

bool MainMenuController::IsBeginning() const { return _playerProgress->Place() == CampaignPlaces::Beginning; }

bool MainMenuController::IsStoryPlaying() const { return _campaignPlayer && _campaignPlayer->IsPlayingStory(); }

void MainMenuController::PlayBgm() {
    if (!_audioManager) return;
    std::string music = "BGM_GeneralMenu";
    if (CurrentTab() == MainTabScreen::Campaign) {
        music = _audioManager->GetSavedBgm();
        if (music.empty()) music = "BGM_Investigation_Intense";
    }
    _audioManager->PlayBgm(music, -1, 1, BGMAudioType::CALM);  // a battle may have left it louder
    _audioManager->FadeBgmVolume(music, 1, 1);                 // and a story softer
}

void MainMenuController::WarnOfMaintenance(const ResponseReceivedSignal& received) {
    auto maintenance = received.Response->Get<HttpRequest::MaintenanceNotifAttachment>();
    if (!maintenance) return;
    TimeSpan left = maintenance->MaintenanceTime - _clock->UtcNow();
    if (left <= TimeSpan() || left > TimeSpan::FromHours(2)) return;
    auto at = ToZVKLocalTime(maintenance->MaintenanceTime).ToCalendar();
    std::string text = Format("{:02}/{:02}/{:04} {:02}:{:02}", at.Day, at.Month, at.Year, at.Hour, at.Minute);
    _signalManager->Fire(UnderMaintenanceSignal(
        "popup.under_maintenance", MaintenancePopupType::PreMaintenance, {{"MaintenanceTime", text}}));
}

void MainMenuController::AskToCloseApp() {
    ShowChoicePopupSignal question("popup.close_app", {}, {_lifecycle.get(), &Lifecycle::Quit});
    question.IsDestructive = true;
    _signalManager->Fire(question);
}

bool MainMenuController::IsLocked(HubFeature feature) const {
    return _city->IsLocked(feature) || _base->IsLocked(feature);
}

bool MainMenuController::CheckErrandLock() const { return IsLocked(HubFeature::Errand); }
bool MainMenuController::CheckLabyrinthLock() const { return IsLocked(HubFeature::Labyrinth); }
bool MainMenuController::CheckGeneralStoreLock() const { return IsLocked(HubFeature::Store); }
bool MainMenuController::CheckArenaLock() const { return IsLocked(HubFeature::FightClub); }
bool MainMenuController::CheckSynthLock() const { return IsLocked(HubFeature::Ascension); }
bool MainMenuController::CheckBlacksmithLock() const { return IsLocked(HubFeature::Blacksmith); }

}  // namespace ZVK
