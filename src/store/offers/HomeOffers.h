#pragma once

#include "engine/DateTime.h"
#include "foundation/BaseUiHandler.h"
#include "store/offers/OfferSignals.h"

#include <optional>

namespace Engine {
class Button;
class Image;
class Settings;
}  // namespace Engine

namespace ZVK {

class Countdown;
class GameClock;
class IconManager;
class LimitedDealsMenuUIHandler;
class PlayerDataManager;
class PremiumStoreManager;
class SpecialOfferManager;

// A button on the main menu for special offers. It is there as long as there are some.
class HomeOfferButton : public BaseUiHandler, public IInitializable {
    COMPONENT(HomeOfferButton, BaseUiHandler)
public:
    void Initialize() override;

protected:
    void OnCreate() override;
    virtual void Calculate() = 0;  // whether it is there, and what it shows
    virtual void Open() = 0;
    void ShowIcon(const Shared::SpecialOfferDataModel& offer);

    Inject<SignalManager> _signalManager;
    Inject<SpecialOfferManager> _offers;
    Inject<PremiumStoreManager> _premiumStoreManager;

private:
    Ref<Button> _button;
    Ref<Image> _icon;
    Inject<IconManager> _iconManager;
};

// Leads to all offers, and counts down to the next that ends. It has a badge until the player has looked at them today.
class LimitedDealsButtonUIHandler : public HomeOfferButton {
    COMPONENT(LimitedDealsButtonUIHandler, HomeOfferButton)
protected:
    void OnEnable() override { SetNotification(); }
    void Calculate() override;
    void Open() override;

private:
    void ScheduleNotification(std::optional<DateTime> deadline);  // without one, none is left
    void SetNotification();
    std::string IsSeenFlag(const std::string& offerId) const;  // the key under which it stands

    Ref<Countdown> _label;
    Ref<SceneObject> _notification;

    Inject<LimitedDealsMenuUIHandler> _limitedDealsMenuUIHandler;
    Inject<PlayerDataManager> _player;
    Inject<Settings> _settings;
    Inject<GameClock> _clock;
    std::optional<std::string> _shownId;  // of the offering that ends first; empty when there is none
};

// Opens the offer that greets new players again.
class SpecialOfferButtonUIHandler : public HomeOfferButton {
    COMPONENT(SpecialOfferButtonUIHandler, HomeOfferButton)
protected:
    void Calculate() override;
    void Open() override;

private:
    OfferPtr _storeItem;
};

}  // namespace ZVK
