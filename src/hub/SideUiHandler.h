#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubButton.h"

namespace Engine {
class Animator;
class Clock;
class Device;
class Image;
}  // namespace Engine

namespace ZVK {

class ChronicleDataManager;
class DailyBonusUiHandler;
class DropDownAnimHandler;
class HeroSpriteManager;
class HubFeatures;
struct Landing;
class LocalSettingsUtility;
class LocalizationObject;
class PlayerMemory;
class PlayerProgress;
class SocialMediaPopupUiHandler;
enum class HubFeature;
struct ExternalUrlPreset;
struct IHeroFrontLibrary;
struct IPurchasing;
struct ITutorialState;

// The two columns of buttons beside the campaign: what waits for the player every day. Each column folds in; the right
// one's handle then tells how much waits in the mail and the bag.
class SideUiHandler : public BaseUiHandler {
    COMPONENT(SideUiHandler, BaseUiHandler)
public:
    // For screens in which something was read, used or claimed.
    void UpdateMailNotification();
    void CheckInventoryNotifs();
    void CheckQuestNotifs();  // also those of events
    void CheckEpisodeNotif();
    void CheckDeals();  // loads them anew when they are old
    // When the shop's deals have come anew. While a free one waits, an advert that may double it is loaded, and the
    // player hears of it at noon.
    void RemindOfFreeDeals(bool isOneWaiting);
    void CheckGifts();

    // What is new in the game, on a page outside. Its badge comes again with the next day.
    void OpenNews();

    void SetBagLocked(bool isLocked);
    void SetQuestLocked(bool isLocked);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct DropDown {
        Ref<HubButton> Handle;
        Ref<DropDownAnimHandler> Column;
        RECORD(DropDown, Handle, Column)
    };
    void CheckAll();
    void CheckEventNotifs();
    void ShowDeals();
    void ShowHighlightedChronicle();
    void ShowBagGlow();
    void CheckDailyLogin();
    void CheckNews();
    void ToggleDropdown(DropDown& side);
    void ValidateBadges();

    void OpenBag();
    void OpenQuests();
    void OpenDailyLogin();
    // Opens a feature and tells of the tap.
    Callback<> Opening(HubFeature feature, const char* activity);

    Ref<HubButton> _bag, _mail, _quest, _deals, _gift, _episode, _dailyLogin, _events, _social, _feedback, _news;
    Ref<SceneObject> _bagGlow;
    Ref<SceneObject> _episodeIcon;  // as long as no hero is shown
    Ref<LocalizationObject> _dealsLabel, _episodeLabel;
    Ref<Image> _chronicleHero;  // of the chronicle that is highlighted
    DropDown _right, _left;

    Inject<HubFeatures> _features;
    Inject<Landing> _landing;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerMemory> _playerMemory;
    Inject<DailyBonusUiHandler> _dailyBonus;
    Inject<SocialMediaPopupUiHandler> _socialMedia;
    Inject<ChronicleDataManager> _chronicles;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<SignalManager> _signalManager;
    Inject<ITutorialState> _tutorial;
    Inject<IPurchasing, Maybe> _purchasing;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<const ExternalUrlPreset> _links;
    Inject<Device> _device;
    Inject<Clock> _clock;
    double _asksForDealsAt = 0;  // again, by the clock's seconds
};

// Folds a column of the side bar in and out.
class DropDownAnimHandler : public Component {
    COMPONENT(DropDownAnimHandler, Component)
public:
    void ToggleDropDown();
    bool IsOpen() const { return _isOpen; }
    void SetDropDownAnimationDoneCallback(Callback<> done) { _done = std::move(done); }
    void AnimEventDropDownAnimationDone() { _done(); }  // called by clips

protected:
    void OnCreate() override;

private:
    bool _isOpen = true;
    Callback<> _done;
};

}  // namespace ZVK
