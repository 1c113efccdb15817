#pragma once

#include "engine/DateTime.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class LongList;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class Countdown;
class EquipmentStorePopupUiHandler;
class GameClock;
class GeneralStorePurchases;
class ItemStorePopupUiHandler;
class LocalSettingsUtility;
class MainMenuController;
struct Landing;
class PlayerDataManager;
class PlayerOffers;
struct StoreRequestManager;

namespace HttpRequest {
struct GetStoreResponse;
}
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct PlayerStoreDataModel;
struct StoreItem;
}  // namespace Shared

// The general store: goods of the day for what the player has earned. They change when the game's day ends, and
// whenever he pays for it.
class GeneralStoreMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(GeneralStoreMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void Prepare(Callback<bool> answer) override;
    void GetNotification(Callback<int> answer) override { answer(GetNotification() ? 1 : 0); }
    bool GetNotification() const;  // whether the goods have changed since the player was here

    // Shows the goods of the day; fetches them first when they aren't there, or new ones are wanted.
    void DisplayStore(bool reset);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Leave();
    Routine RenewGoods();
    bool IsBuying() const;
    void Fetch();
    void OnStore(const HttpRequest::GetStoreResponse& reply);
    void OpenOffer(const std::shared_ptr<Shared::StoreItem>& offer);
    void CountToReset();

    void AskForCost();
    void AskToReset(int cost);
    void ResetStore(int cost, const Callback<>& done);

    Ref<LongList> _storeItems;
    Ref<Countdown> _storeResetTimer;
    Ref<Button> _storeResetButton, _backButton;

    bool _leadsBackToLabyrinth = false;
    std::string _leadsBackToHero;
    Inject<Landing> _landing;
    Inject<MainMenuController> _mainMenuController;
    Inject<ItemStorePopupUiHandler> _itemStorePopup;
    Inject<EquipmentStorePopupUiHandler> _equipmentStorePopup;
    Inject<HubFeatures> _features;
    Inject<GeneralStorePurchases> _purchases;
    Inject<StoreRequestManager> _requests;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<PlayerDataManager> _player;
    Inject<PlayerOffers> _playerOffers;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<AnalyticDataManager> _analytics;
    Inject<GameClock> _clock;

    std::shared_ptr<Shared::PlayerStoreDataModel> _storeData;  // null until it was fetched, or when that failed
    DateTime _writtenAt, _costToldAt;                          // by the server
    bool _isFetchDue = false;  // once more, since the goods have changed while they were on their way
};

}  // namespace ZVK
