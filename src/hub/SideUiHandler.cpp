#include "hub/SideUiHandler.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/events/EventDataManager.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "data/quests/QuestDataManager.h"
#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "foundation/ActivitySignals.h"
#include "foundation/AdvertisementSignals.h"
#include "foundation/GameState.h"
#include "foundation/GiftSignals.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationObject.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "hub/DealSignals.h"
#include "hub/HubFeatures.h"
#include "hub/HubSignals.h"
#include "hub/SocialMediaPopupUiHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "records/UrlPresets.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(SideUiHandler,
    FIELDS(_bag, _mail, _quest, _deals, _gift, _episode, _dailyLogin, _events, _social, _feedback, _news, _bagGlow,
        _dealsLabel, _episodeLabel, _episodeIcon, _chronicleHero, _right, _left),
    EVENTS())
DEFINE_COMPONENT(DropDownAnimHandler, FIELDS(), EVENTS(AnimEventDropDownAnimationDone))

constexpr double DealsPause = 20;  // seconds between two requests for them

void SideUiHandler::OnCreate() {
    _bag->Button().Clicked.Add(On(&SideUiHandler::OpenBag));
    _mail->Button().Clicked.Add(Opening(HubFeature::Mail, "open_mail_menu"));
    _quest->Button().Clicked.Add(On(&SideUiHandler::OpenQuests));
    _deals->Button().Clicked.Add(On([this] { _signalManager->Fire(DisplayDealsPopup()); }));
    _gift->Button().Clicked.Add(On([this] { _features->Open(HubFeature::Gift); }));
    _episode->Button().Clicked.Add(Opening(HubFeature::Episode, "open_episode_menu"));
    _dailyLogin->Button().Clicked.Add(On(&SideUiHandler::OpenDailyLogin));
    _social->Button().Clicked.Add(On([this] {
        _socialMedia->Show();
        _signalManager->Fire(ButtonClickedSignal("open_sns"));
    }));
    std::string community = _links->GetUrl("Discord");
    _feedback->Object().SetActive(!community.empty());
    _feedback->Button().Clicked.Add(On([this, community] { _device->OpenUrl(community); }));

    _news->Object().SetActive(!_links->GetUrl("News").empty());
    _news->Button().Clicked.Add(On(&SideUiHandler::OpenNews));

    for (DropDown* side : {&_right, &_left}) {
        side->Handle->Button().Clicked.Add(On([this, side] { ToggleDropdown(*side); }));
        side->Column->SetDropDownAnimationDoneCallback(On(&SideUiHandler::ValidateBadges));
    }
    auto noteTime = [this] { _asksForDealsAt = _clock->Seconds() + DealsPause; };
    if (_signalManager->IsInHistory<UpdatePremiumStoreDataSignal>()) noteTime();  // they needn't come with each visit
    _signalManager->Subscribe<UpdatePremiumStoreDataSignal>(this, noteTime);
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, &SideUiHandler::CheckAll);
    _signalManager->Subscribe<EventDataUpdatedSignal>(this, &SideUiHandler::CheckAll);
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, &SideUiHandler::CheckInventoryNotifs);
    _signalManager->Subscribe<ClaimDailyBonusActivitySignal>(this, &SideUiHandler::CheckDailyLogin);
    _signalManager->Subscribe<LateBindingSignal>(this, &SideUiHandler::CheckQuestNotifs);
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, &SideUiHandler::CheckEpisodeNotif);
    _signalManager->Subscribe<GiftDataUpdatedSignal>(this, &SideUiHandler::CheckGifts);
    _signalManager->Subscribe<CloseGiftPopupSignal>(this, [this] {
        CheckGifts();
        CheckDeals();
    });
}

Callback<> SideUiHandler::Opening(HubFeature feature, const char* activity) {
    return On([this, feature, activity] {
        _features->Open(feature);
        _signalManager->Fire(ButtonClickedSignal(activity));
    });
}

void SideUiHandler::OnEnable() { CheckAll(); }

// ---- Buttons

void SideUiHandler::OpenBag() {
    if (_bag->IsLocked()) return _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::BAG));
    _signalManager->Fire(ButtonClickedSignal("icon_bag"));
    if (!_features->FindOrTell(HubFeature::Inventory)) return;
    _features->Open(HubFeature::Inventory);
    _playerMemory->HasUncheckedInventoryNotification = false;
    _bagGlow->SetActive(false);
}

void SideUiHandler::OpenQuests() {
    if (_quest->IsLocked())
        _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::QUEST));
    else
        _features->Open(HubFeature::Quest);
    _signalManager->Fire(ButtonClickedSignal("open_quest_menu"));
}

void SideUiHandler::OpenDailyLogin() {
    _dailyBonus->ShowWithoutQueue();
    _landing->QuickMenu = QuickMenu::DAILYBONUS;
    _signalManager->Fire(ButtonClickedSignal("open_daily_login"));
}

void SideUiHandler::OpenNews() {
    _device->OpenUrl(_links->GetUrl("News"));
    _localSettings->MarkNewsAsReadToday();
    CheckNews();
}

void SideUiHandler::SetBagLocked(bool isLocked) {
    _bag->SetLocked(isLocked);
    ShowBagGlow();
}

// While a lesson leads there, and until the player has looked at what is new.
void SideUiHandler::ShowBagGlow() {
    bool isLesson = _playerProgress->Place() == CampaignPlaces::FirstMenu;
    bool isNew = _bag->Notification() > 0 && _playerMemory->HasUncheckedInventoryNotification;
    _bagGlow->SetActive(!_bag->IsLocked() && (isLesson || isNew));
}

void SideUiHandler::SetQuestLocked(bool isLocked) { _quest->SetLocked(isLocked); }

// ---- Badges

void SideUiHandler::CheckAll() {
    if (!Object().IsActiveInHierarchy()) return;  // it asks when it is shown again
    bool hasStory = _playerProgress->Place() >= CampaignPlaces::ChapterOne;
    _gift->Object().SetActive(hasStory);
    _episode->Object().SetActive(hasStory);
    CheckDeals();
    UpdateMailNotification();
    CheckEpisodeNotif();
    CheckInventoryNotifs();
    CheckQuestNotifs();
    CheckDailyLogin();
    CheckNews();
    CheckGifts();
    ValidateBadges();
}

void SideUiHandler::CheckGifts() {
    _features->GetNotification(HubFeature::Gift, On([this](int count) { _gift->SetNotification(count); }));
}

void SideUiHandler::CheckDeals() {
    ShowDeals();
    if (_clock->Seconds() < _asksForDealsAt) return;
    _asksForDealsAt = _clock->Seconds() + DealsPause;  // before it was shown it doesn't hear the signal
    _signalManager->Fire(UpdatePremiumStoreDataSignal());
}

void SideUiHandler::ShowDeals() {
    _deals->Object().SetActive(_playerProgress->IsInFreePlay());
    // Without a shop the button says so itself.
    bool isReady = !_features->Find(HubFeature::Deals) || (_purchasing && _purchasing->IsReadyToPurchase());
    bool hasFailed = !isReady && _purchasing && _purchasing->HasFailed();
    _deals->Button().SetInteractable(isReady || hasFailed);
    _dealsLabel->SetStringID(isReady ? "BUTTON_DEALS" : hasFailed ? "BUTTON_DEALS_FREE" : "BUTTON_DEALS_LOADING");
    _features->GetNotification(HubFeature::Deals, On([this](int count) { _deals->SetNotification(count); }));
}

void SideUiHandler::RemindOfFreeDeals(bool isOneWaiting) {
    constexpr char reminder[] = "free_diamond_unclaimed";
    if (!isOneWaiting) return _signalManager->Fire(CancelScheduledNotificationSignal(reminder));
    if (!Object().IsActiveInHierarchy()) return;
    _signalManager->Fire(RequestRewardedVideoAdsSignal());
    TimeSpan delay = TimeSpan::FromHours(12) - _clock->LocalNow().TimeOfDay();
    if (delay <= TimeSpan()) delay = delay + TimeSpan::FromDays(1);
    _signalManager->Fire(ScheduleNotificationsSignal(reminder, static_cast<int>(delay.TotalSeconds())));
}

void SideUiHandler::UpdateMailNotification() {
    _features->GetNotification(HubFeature::Mail, On([this](int count) {
        _mail->SetNotification(count);
        ValidateBadges();
    }));
}

void SideUiHandler::CheckInventoryNotifs() {
    _features->GetNotification(HubFeature::Inventory, On([this](int count) {
        _bag->SetNotification(count);
        ValidateBadges();
        if (count > 0) {
            if (count > _playerMemory->GetLastTrackedInventoryNotificationCount())
                _playerMemory->HasUncheckedInventoryNotification = true;
            _playerMemory->SetLastTrackedInventoryNotificationCount(count);
        }
        ShowBagGlow();
    }));
}

void SideUiHandler::CheckQuestNotifs() {
    _features->GetNotification(HubFeature::Quest, On([this](int count) { _quest->SetNotification(count); }));
    CheckEventNotifs();
}

void SideUiHandler::CheckEventNotifs() {
    _features->GetNotification(HubFeature::EventList, On([this](int count) {
        bool wasAny = _events->Notification() > 0;
        _events->SetNotification(count);
        // With its last reward an event may be over.
        if (wasAny && count == 0) _signalManager->Fire(UpdateEventDataSignal());
    }));
}

void SideUiHandler::CheckDailyLogin() { _dailyLogin->SetNotification(_dailyBonus->IsRewardWaiting() ? 1 : 0); }

void SideUiHandler::CheckNews() { _news->SetNotification(_localSettings->IsDisplayNews() ? 1 : 0); }

// While a chronicle is highlighted the button leads to it, and its badge is for those that the player hasn't seen, or
// whose prize waits.
void SideUiHandler::CheckEpisodeNotif() {
    const auto& highlighted = _chronicles->Highlighted();
    _episodeLabel->SetStringID(highlighted.empty() ? "BUTTON_EPISODE" : "BUTTON_CHRONICLE");
    if (!highlighted.empty()) return ShowHighlightedChronicle();
    _chronicleHero->ShowOrHide(nullptr);
    _episodeIcon->SetActive(true);
    _features->GetNotification(HubFeature::Episode, On([this](int count) { _episode->SetNotification(count); }));
}

void SideUiHandler::ShowHighlightedChronicle() {
    const auto& highlighted = _chronicles->Highlighted();
    _episode->SetNotification(static_cast<int>(std::ranges::count_if(highlighted, [this](const std::string& id) {
        auto chronicle = _chronicles->GetChronicleByChronicleId(id);
        return !chronicle || !_localSettings->IsChronicleRead(*chronicle) || _chronicles->IsPrizeWaiting(*chronicle);
    })));
    auto chronicle = _chronicles->GetChronicleByChronicleId(highlighted.back());
    if (!chronicle || chronicle->RelatedHeroes.empty()) return;
    if (auto hero = _heroes->TryGetHeroFrontData(chronicle->RelatedHeroes.front()))
        _heroSprites->LoadIconSprite(hero, On([this](Sprite icon) {
            if (_chronicles->Highlighted().empty()) return;  // not any more
            _episodeIcon->SetActive(!icon);
            _chronicleHero->ShowOrHide(std::move(icon));
        }));
}

// ---- Columns

void SideUiHandler::ToggleDropdown(DropDown& side) {
    if (_tutorial->IsTutorialInProgress()) return;
    side.Column->ToggleDropDown();
    bool isOpen = side.Column->IsOpen();
    if (_audioManager) _audioManager->PlaySfx(isOpen ? "SFX_SideOpen" : "SFX_SideClose");
    if (isOpen) ValidateBadges();
}

void SideUiHandler::ValidateBadges() {
    _right.Handle->SetNotification(_right.Column->IsOpen() ? 0 : _mail->Notification() + _bag->Notification());
}

void DropDownAnimHandler::OnCreate() { Object().Get<Animator>()->SetKeepsState(true); }

void DropDownAnimHandler::ToggleDropDown() {
    _isOpen = !_isOpen;
    auto animator = Object().Get<Animator>();
    animator->SetBool("IsDropDownActive", _isOpen);
    animator->SetTrigger("ToggleDropDown");
}

}  // namespace ZVK
