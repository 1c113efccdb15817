#pragma once

#include "engine/DateTime.h"
#include "store/offers/OfferSignals.h"

#include <optional>

namespace Engine {
class Scenes;
class Settings;
}  // namespace Engine

namespace ZVK {

class GameClock;
class LocalSettingsUtility;
class PlayerDataManager;
class PlayerOffers;
class PlayerProgress;
class PremiumStoreManager;
class RemoteConfigDataHandler;
class TutorialManager;
struct ICampaignState;
struct IUiLayerSaverService;
struct ResponseReceivedSignal;

// An offer that the player can buy now, until its end.
struct RunningOffer {
    OfferPtr Offer;
    std::shared_ptr<const Shared::SpecialOfferOffered> Offered;
    DateTime End;
};

// Takes the special offers that come with the server's replies, and decides when one of them opens by itself: on the
// main menu, when nothing else is there, and not too often. One that has to wait is kept for the next good moment.
class SpecialOfferManager : public Service, public IInitializable {
public:
    void Initialize() override;

    // In the order in which they were offered.
    std::vector<RunningOffer> Running() const;
    std::optional<RunningOffer> FindRunning(std::string_view offerId) const;

    bool IsSafeToShowOffer() const;
    void DisplayPendingPopup();

    bool IsHeldBack = false;  // none opens by itself, for those who go straight to some screen

private:
    bool IsSold(const Shared::SpecialOfferDataModel& offer) const;  // by the platform
    using OfferedList = std::vector<std::shared_ptr<Shared::SpecialOfferOffered>>;

    void OnResponseReceivedSignal(const ResponseReceivedSignal& received);
    OfferedList TrimOffersIfAnyVariant(const OfferedList& all) const;
    bool IsChosenVariant(const std::string& offerId) const;
    void DisplayPopup();
    void OpenPopUp(const OfferPtr& offer);
    void OnSpecialOfferPopUpSeenSignal(const SpecialOfferPopUpSeenSignal& seen);

    bool IsOnLocalCooldown() const;
    bool IsPopUpOnCooldown() const;
    bool IsSeen(const RunningOffer& running);
    bool IsSpecialOfferSeenToday(const std::string& offerId);  // and marks it as seen
    std::string GetSaveId(const Shared::SpecialOfferOffered& offered) const;

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerOffers> _playerOffers;
    Inject<PremiumStoreManager> _premiumStoreManager;
    Inject<RemoteConfigDataHandler> _remoteConfig;
    Inject<TutorialManager> _tutorialManager;
    Inject<ICampaignState, Maybe> _campaignPlayer;
    Inject<IUiLayerSaverService> _uiLayerService;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    Inject<Scenes> _scenes;
    Inject<GameClock> _clock;
    std::optional<DateTime> _lastTimePopUpOpened;
};

}  // namespace ZVK
