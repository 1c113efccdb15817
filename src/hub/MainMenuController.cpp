#include "hub/MainMenuController.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/RequestSignals.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Input.h"
#include "engine/SceneObject.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameState.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/UiSignals.h"
#include "hub/FeatureMenus.h"
#include "hub/FooterMenuUiHandler.h"
#include "hub/HeaderMenuUiHandler.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuUiHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(MainMenuController, FIELDS(), EVENTS())

// ---- Start

void MainMenuController::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &MainMenuController::WarnOfMaintenance);
    _signalManager->Subscribe<CloseAppSignal>(this, &MainMenuController::AskToCloseApp);
    _signalManager->Subscribe<InteractiveTutorialStartSignal>(this, [this] {
        // These lessons lead through the daily bonus themselves.
        int chapter = _player->CurrentCampaignChapterInt(), segment = _player->CurrentCampaignSegmentInt();
        if (chapter > 0 || (chapter == 0 && segment >= 7 && segment != 8)) _dailyBonus->Hide();
    });
    _signalManager->Subscribe<ChronicleOpenSignal>(this,
        [this](const ChronicleOpenSignal& signal) { QuickChangeToCompendium(signal.ZiviID); });
    // The chronicles come after the menu.
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, &MainMenuController::RequestHeroBadge);
    _device->SetAwake(false);
    if (_player->CurrentCampaignChapterInt() == 1 && _player->CurrentCampaignSegmentInt() == 1)
        _signalManager->Fire(CheckSummonListSignal());
}

void MainMenuController::Start() {
    if (_audioManager) _audioManager->PlaySfx("SFX_AppReady");
    if (!IsBeginning()) ReturnToLastScreen();
    RequestBadges();
    ScheduleLoginReminders();
}

void MainMenuController::ReturnToLastScreen() {
    QuickMenu landing = std::exchange(_player->QuickMenu, QuickMenu::NONE);
    if (landing == QuickMenu::GACHA && _features->Find(HubFeature::Gacha)) return ShowSubMenu(SubMenu::Gacha, true);
    if (landing == QuickMenu::GENERALSTORE && _features->Find(HubFeature::Store))
        return ShowSubMenu(SubMenu::Store, true);
    if (landing == QuickMenu::CHRONICLE && _features->Find(HubFeature::Compendium))
        return QuickChangeToCompendium(std::exchange(_player->LastChronicleZiviId, {}));

    // The others open over the tab, which stays when they can't.
    ShowMainMenu(CurrentTab());
    if (landing == QuickMenu::EPISODE && _features->Find(HubFeature::Episode))
        _features->Open(HubFeature::Episode, "campaign");
    if (landing == QuickMenu::FIGHTCLUB && _features->Find(HubFeature::FightClub))
        ShowSubMenu(SubMenu::FightClub, true);
    if (landing == QuickMenu::EVENTSELECTION && _features->Find(HubFeature::EventSelection)) {
        if (_player->IsWaitGlobalFadeInQuickMenu)
            _signalManager->Fire(SetGlobalFadeInCallbackSignal({this, &MainMenuController::OpenEventSelection}, 0.5f));
        else
            OpenEventSelection();
    }
}

void MainMenuController::RequestHeroBadge() {
    _features->GetNotification(HubFeature::ZiviList,
        {this, [this](int count) { _footer->SetNotification(MainTabScreen::ZiviList, count > 0); }});
}

void MainMenuController::RequestBadges() {
    RequestHeroBadge();
    _base->GetNotification({this, [this](bool isActive) { _footer->SetNotification(MainTabScreen::Base, isActive); }});
    _city->GetNotification({this, [this](bool isActive) {
        bool isOpen = !_tutorialManager->IsFeatureLocked(TutorialMenuLock::ERRAND);
        _footer->SetNotification(MainTabScreen::City, isActive && isOpen);
    }});
}

void MainMenuController::ScheduleLoginReminders() {
    std::vector<std::string> heroIds;
    for (const auto& [id, hero] : _player->HeroFrontDetails) heroIds.push_back(hero->HeroId());
    if (heroIds.empty()) return;
    auto seconds = [](int days) { return static_cast<int>(TimeSpan::FromDays(days).TotalSeconds()); };
    _signalManager->Fire(ScheduleNotificationsSignal("login_reminder_3_days", seconds(3), heroIds));
    _signalManager->Fire(ScheduleNotificationsSignal("login_reminder_7_days", seconds(7), heroIds));
}

// ---- Tabs

MainTabScreen MainMenuController::CurrentTab() const { return static_cast<MainTabScreen>(_player->FooterIdx); }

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

void MainMenuController::ShowMainMenu(MainTabScreen tab, const Callback<>& onFadeIn,
    const Callback<>& defaultOnFadeIn) {
    if (!ScreenOf(tab)) tab = MainTabScreen::Campaign;
    MainTabScreen previous = CurrentTab();
    _player->FooterIdx = static_cast<int>(tab);
    onFadeIn();
    if (defaultOnFadeIn)
        defaultOnFadeIn();
    else
        ShowScreenOf(tab);
    _footer->OnNewMenuShown();

    bool isCampaign = tab == MainTabScreen::Campaign;
    if (!isCampaign || !IsStoryPlaying()) {
        SetHeaderMenuActiveState(true, isCampaign, isCampaign, true, true);
        SetFooterMenuActiveState(true);
    }
    if (!IsStoryPlaying()) PlayBgm();
    _signalManager->Fire(MainMenuUpdateSignal(tab, previous));
    StartRoutine(TellChange(tab, previous));
}

Routine MainMenuController::TellChange(MainTabScreen tab, MainTabScreen previous) {
    co_await Seconds(0.55f);
    // The campaign's landscape stays until the new tab covers it.
    if (CurrentTab() != MainTabScreen::Campaign) _mainMenu->HideParent();
    _signalManager->Fire(ChangeMainMenuSignal(tab, previous));
}

void MainMenuController::ChangeMainMenuTo(MainTabScreen tab, bool useInterMenuFadeAnimation) {
    BaseUiHandler* old = ScreenOf(CurrentTab());
    if (!useInterMenuFadeAnimation || !old || !old->IsActiveAndEnabled()) return ShowMainMenu(tab);
    _player->FooterIdx = static_cast<int>(tab);
    old->FadeOut({this, [this, tab] { ShowMainMenu(tab); }});
}

void MainMenuController::HideAllMainMenus() {
    _mainMenu->HideParent();
    for (auto tab : {MainTabScreen::ZiviList, MainTabScreen::Base, MainTabScreen::City, MainTabScreen::Friend})
        if (BaseUiHandler* screen = ScreenOf(tab)) screen->Hide();
}

void MainMenuController::QuickChangeTo(MainTabScreen tab) {
    _mainMenu->HideParent();
    ShowMainMenu(tab);
}

// ---- Features

struct MainMenuController::Entrance {
    SubMenu Menu;
    HubFeature Feature;
    MainTabScreen Tab;  // to which it belongs
    // What of the header stays over it; a screen that says nothing leaves it as it is.
    struct Bar {
        bool IsShown, HasCurrencies;
    };
    std::optional<Bar> Header;
    bool ReturnsToEvents = false;
};

void MainMenuController::ShowSubMenu(SubMenu subMenu, bool hideHeaderFooterMainMenus, Ref<BaseUiHandler> leaving) {
    using enum MainTabScreen;
    static constexpr Entrance entrances[] = {
        {SubMenu::Gacha, HubFeature::Gacha, Base, {{true, false}}},
        {SubMenu::Ascension, HubFeature::Ascension, Base},
        {SubMenu::Blacksmith, HubFeature::Blacksmith, Base, {{true, true}}},
        {SubMenu::Errand, HubFeature::Errand, Base},
        {SubMenu::Labyrinth, HubFeature::Labyrinth, City},
        {SubMenu::Tower, HubFeature::Tower, City, {}, true},
        {SubMenu::DungeonTower, HubFeature::DungeonTower, City, {}, true},
        {SubMenu::Store, HubFeature::Store, City, {{true, true}}},
        {SubMenu::Compendium, HubFeature::Compendium, ZiviList},
        {SubMenu::FightClub, HubFeature::FightClub, City},
        {SubMenu::Setting, HubFeature::Setting, Campaign, {{false, false}}},
        {SubMenu::LendZivi, HubFeature::LendZivi, Base},
    };
    auto entrance = std::ranges::find(entrances, subMenu, &Entrance::Menu);
    IHubFeature* feature = entrance == std::end(entrances) ? nullptr : _features->FindOrTell(entrance->Feature);
    if (!feature) return;
    if (subMenu == SubMenu::FightClub && _tutorialManager->IsFeatureLocked(TutorialMenuLock::ARENA))
        return ShowMainMenu(City);

    feature->Prepare({this, [this, entrance, hideHeaderFooterMainMenus, leaving](bool canOpen) {
        if (!canOpen) return;
        Callback<> enter{
            this, [this, entrance, hideHeaderFooterMainMenus] { Enter(*entrance, hideHeaderFooterMainMenus); }};
        if (leaving)
            leaving->FadeOut(enter);
        else
            enter();
    }});
}

void MainMenuController::Enter(const Entrance& entrance, bool hideHeaderFooterMainMenus) {
    IHubFeature* feature = _features->Find(entrance.Feature);
    if (!feature) return;
    if (hideHeaderFooterMainMenus) {
        SetHeaderAndFooterActiveState(false);
        HideAllMainMenus();
    }
    _player->FooterIdx = static_cast<int>(entrance.Tab);
    if (entrance.ReturnsToEvents) {
        _player->QuickMenu = QuickMenu::EVENTSELECTION;
        _player->IsWaitGlobalFadeInQuickMenu = true;
    }
    if (entrance.Menu == SubMenu::Compendium) ShowMainMenu(entrance.Tab);
    if (feature->Screen())
        feature->Open({});
    else
        _signalManager->Fire(GlobalFadeOutSignal({this, [this, name = entrance.Feature] { _features->Open(name); }}));
    if (entrance.Header)
        SetHeaderMenuActiveState(entrance.Header->IsShown, false, false, entrance.Header->HasCurrencies, false);
    _signalManager->Fire(OpenSubMenuSignal(entrance.Menu));
    PlayBgm();
}

void MainMenuController::ShowSummonSubMenu(const std::string& gachaId) {
    IHubFeature* summoning = _features->FindOrTell(HubFeature::Gacha);
    if (!summoning) return;
    SetHeaderAndFooterActiveState(false);
    HideAllMainMenus();
    _player->FooterIdx = static_cast<int>(MainTabScreen::Base);
    SetHeaderMenuActiveState(true, false, false, false, false);
    summoning->Open(gachaId);
}

void MainMenuController::QuickChangeToCompendium(const std::string& ziviId) {
    if (!_features->FindOrTell(HubFeature::Compendium)) return;
    HideAllMainMenus();
    ShowMainMenu(MainTabScreen::ZiviList, {},
        {this, [this, ziviId] { _features->Find(HubFeature::Compendium)->Open(ziviId); }});
    HideHeaderContainers();
    SetFooterMenuActiveState(false);
}

void MainMenuController::OpenEventSelection() { _features->Open(HubFeature::EventSelection); }

// ---- Header and footer

void MainMenuController::SetHeaderMenuActiveState(bool header, bool side, bool dailyBonus, bool currencyHud,
    bool playerHud) {
    _header->Object().SetActive(header);
    _header->DisplayCurrencyHud(currencyHud);
    _header->DisplayPlayerHud(playerHud);
    _header->DisplaySideMenu(side);
    _header->DisplayEventButton(side);
    ResolveDailyBonusButtonActiveState(dailyBonus);
}

void MainMenuController::SetFooterMenuActiveState(bool isActive) { _footer->Object().SetActive(isActive); }

void MainMenuController::SetHeaderAndFooterActiveState(bool isActive) {
    SetHeaderMenuActiveState(isActive, isActive, isActive, isActive, isActive);
    SetFooterMenuActiveState(isActive);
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
    int chapter = _player->CurrentCampaignChapterInt(), segment = _player->CurrentCampaignSegmentInt();
    bool isLessonDue = chapter == 0 && segment == 4 && _localSettings->InteractiveTutorialCompletedCount() == 3;
    bool isOpen = chapter >= 1 || (chapter == 0 && segment >= 3 && segment != 4) || isLessonDue;
    _header->DisplayDailyBonusButton(headerMenuActiveState && isOpen);
    if (headerMenuActiveState && isLessonDue) _dailyBonus->ForceOpen();
}

// ---- The rest

bool MainMenuController::IsBeginning() const {
    return _player->CurrentCampaignChapterInt() == 0 && _player->CurrentCampaignSegmentInt() == 1;
}

bool MainMenuController::IsStoryPlaying() const { return _campaignPlayer && _campaignPlayer->IsPlayingStory(); }

void MainMenuController::PlayBgm() {
    if (!_audioManager) return;
    std::string music = "BGM_GeneralMenu";
    if (CurrentTab() == MainTabScreen::Campaign) {
        music = _audioManager->GetSavedBgm();
        if (music.empty()) music = "BGM_Investigation_Intense";
    }
    _audioManager->PlayBgm(music, -1, 1);
}

void MainMenuController::WarnOfMaintenance(const ResponseReceivedSignal& received) {
    auto maintenance = received.Response->Get<HttpRequest::MaintenanceNotifAttachment>();
    if (!maintenance) return;
    TimeSpan left = maintenance->MaintenanceTime - _clock->UtcNow();
    if (left <= TimeSpan() || left > TimeSpan::FromHours(2)) return;
    auto at = ToZVKLocalTime(maintenance->MaintenanceTime).ToCalendar();
    std::string text = Format("{:02}/{:02}/{:04} {:02}:{:02}", at.Day, at.Month, at.Year, at.Hour, at.Minute);
    _signalManager->Fire(UnderMaintenanceSignal("popup.under_maintenance", MaintenancePopupType::PreMaintenance,
        {{"MaintenanceTime", text}}));
}

void MainMenuController::AskToCloseApp() {
    ShowChoicePopupSignal question("popup.close_app", {}, {this, [this] { _lifecycle->Quit(); }});
    question.IsDestructive = true;
    _signalManager->Fire(question);
}

bool MainMenuController::CheckErrandLock() const { return _city->IsLocked(SubMenu::Errand); }
bool MainMenuController::CheckLabyrinthLock() const { return _city->IsLocked(SubMenu::Labyrinth); }
bool MainMenuController::CheckGeneralStoreLock() const { return _city->IsLocked(SubMenu::Store); }
bool MainMenuController::CheckArenaLock() const { return _city->IsLocked(SubMenu::FightClub); }
bool MainMenuController::CheckSynthLock() const { return _base->IsLocked(SubMenu::Ascension); }
bool MainMenuController::CheckBlacksmithLock() const { return _base->IsLocked(SubMenu::Blacksmith); }

}  // namespace ZVK
