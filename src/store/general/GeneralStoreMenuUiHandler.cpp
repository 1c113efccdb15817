#include "store/general/GeneralStoreMenuUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/Landing.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "data/requests/StoreRequests.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "foundation/GameClock.h"
#include "foundation/GameDays.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/TellOpened.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "hub/MainMenuController.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "store/general/GeneralStoreItemView.h"
#include "store/general/GeneralStorePurchases.h"
#include "store/general/StorePopups.h"
#include "views/Countdown.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(
    GeneralStoreMenuUiHandler, FIELDS(_storeItems, _storeResetTimer, _storeResetButton, _backButton), EVENTS())

namespace {

constexpr std::string_view VisitKey = "PROGRESSIVE_NOTIF_GENERAL_STORE";

}  // namespace

void GeneralStoreMenuUiHandler::Initialize() { _features->Add(HubFeature::Store, this); }

void GeneralStoreMenuUiHandler::Prepare(Callback<bool> answer) {
    _analytics->TrackStoreVisit();
    answer(true);
}

void GeneralStoreMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&GeneralStoreMenuUiHandler::OnBackButtonPressed));
    _storeResetButton->Clicked.Add(On(&GeneralStoreMenuUiHandler::AskForCost));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] { _storeItems->Refill(); });
    _storeItems->SetFill(On([this](SceneObject& row, size_t place) {
        auto offer = _storeData->Items[place];
        auto view = row.Get<GeneralStoreItemView>();
        view->Display(*offer, _playerOffers->IsStorePurchased(offer->StoreItemId));
        view->BuyItem().Clicked.Set(On([this, offer] { OpenOffer(offer); }));
    }));
    WhileShown<PlayerDataReloadedSignal>(*_signalManager, this, [this] {
        CountToReset();
        StartRoutine(RenewGoods());
    });
}

void GeneralStoreMenuUiHandler::OnEnable() {
    _storeResetButton->SetInteractable(true);
    _leadsBackToLabyrinth = std::exchange(_landing->LeadsBackToLabyrinth, false);
    _leadsBackToHero = std::exchange(_landing->LeadsBackToHero, {});
    _storeItems->SetCount(0);
    _storeItems->ScrollTo(0);
    DisplayStore(false);
    CountToReset();
    StartRoutine(TellOpened(_signalManager.get(), "store_screen"));
}

void GeneralStoreMenuUiHandler::OnBackButtonPressed() {
    if (!_storeResetButton->IsInteractable()) return;  // an answer about new goods is on its way
    // The curtain falls over the goods. Whoever can't enter the labyrinth now comes to the city.
    if (std::exchange(_leadsBackToLabyrinth, false))
        _mainMenuController->ShowSubMenu(SubMenu::Labyrinth, false, this, On([this] {
            if (IsActiveAndEnabled()) Leave();
        }));
    else
        Leave();
    _signalManager->Fire(BackToCityMenuSignal());
}

void GeneralStoreMenuUiHandler::Leave() {
    GiveWay(On([this] {
        if (!_leadsBackToHero.empty())
            return _mainMenuController->ShowMainMenu(
                MainTabScreen::ZiviList, {}, On([this] { _features->Open(HubFeature::ZiviList, _leadsBackToHero); }));
        _mainMenuController->ShowMainMenu(MainTabScreen::City);
    }));
}

// ---- The day

bool GeneralStoreMenuUiHandler::GetNotification() const {
    return IsDailyReset(_localSettings->LoadDate(VisitKey).value_or(DateTime()), _clock->UtcNow());
}

void GeneralStoreMenuUiHandler::CountToReset() { _storeResetTimer->CountTo(EndOfGameDay(_clock->UtcNow())); }

// ---- The goods

// The server sells the old ones until it is asked for others. So who is deciding about one gets what he sees.
Routine GeneralStoreMenuUiHandler::RenewGoods() {
    co_await Until([this] { return !IsBuying(); });
    DisplayStore(true);
}

bool GeneralStoreMenuUiHandler::IsBuying() const {
    return _itemStorePopup->IsActiveAndEnabled() || _equipmentStorePopup->IsActiveAndEnabled() ||
           _requests->Buy.IsRequesting();
}

void GeneralStoreMenuUiHandler::DisplayStore(bool reset) {
    _localSettings->SaveDate(VisitKey, _clock->UtcNow());
    // Those of yesterday aren't sold any more.
    if (reset || !_storeData || IsDailyReset(_writtenAt, _clock->UtcNow()))
        Fetch();
    else
        _storeItems->SetCount(_storeData->Items.size());
}

void GeneralStoreMenuUiHandler::Fetch() {
    _isFetchDue = _requests->Get.IsRequesting();
    if (_isFetchDue) return;
    _requests->Get({_player->PlayerId()}, On([this](std::shared_ptr<GetStoreResponse> reply) { OnStore(*reply); }));
}

void GeneralStoreMenuUiHandler::OnStore(const GetStoreResponse& reply) {
    if (_isFetchDue) return Fetch();
    if (reply.IsSuccess && reply.Store) {
        bool areOthers = _storeData && _storeData->StoreId != reply.Store->StoreId;
        _storeData = reply.Store;
        _writtenAt = _clock->AnsweredAt();
        if (!IsActiveAndEnabled()) return;
        _storeItems->SetCount(_storeData->Items.size());
        if (areOthers) _storeItems->ScrollTo(0);
        return;
    }
    _writtenAt = {};  // the next opening tries again; until then there are the old goods
    if (_storeData && IsActiveAndEnabled()) _storeItems->SetCount(_storeData->Items.size());
    if (HasPopupOfItsOwn(reply)) return;
    Callback<> leave = On([this] {
        if (!_storeData && IsActiveAndEnabled()) OnBackButtonPressed();  // from empty shelves
    });
    _signalManager->Fire(ShowPopupSignal("popup.general_store_get_failed", {}, leave));
    // The lesson would praise empty shelves.
    if (!_storeData) _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("store_closed"));
}

void GeneralStoreMenuUiHandler::OpenOffer(const std::shared_ptr<StoreItem>& offer) {
    auto item = dynamic_cast<const GameItemStoreItem*>(offer.get());
    if (item && _itemDataLibrary->GetItemEquipment(item->ItemId))
        _equipmentStorePopup->Display(offer);
    else if (item || dynamic_cast<const CurrencyStoreItem*>(offer.get()))
        _itemStorePopup->Display(offer);
}

// ---- New goods

void GeneralStoreMenuUiHandler::AskForCost() {
    _storeResetButton->SetInteractable(false);
    _requests->ResetCost({_player->PlayerId()}, On([this](std::shared_ptr<ResetCostResponse> reply) {
        _storeResetButton->SetInteractable(true);
        _costToldAt = _clock->AnsweredAt();
        if (reply->IsSuccess) return AskToReset(reply->Amount);
        TellRefusal<ShowTimedPopupSignal>(*_signalManager, *reply, "popup.not_done");
    }));
}

void GeneralStoreMenuUiHandler::AskToReset(int cost) {
    _signalManager->Fire(ShowSpendingNoticePopupSignal("popup.refresh_general_store", true,
        On([this, cost](Callback<> done) { ResetStore(cost, done); }), {{"SpendAmount", std::to_string(cost)}}));
}

void GeneralStoreMenuUiHandler::ResetStore(int cost, const Callback<>& done) {
    if (!_storeResetButton->IsInteractable()) return done();
    if (IsDailyReset(_costToldAt, _clock->UtcNow())) {  // today it costs something else
        done();
        return AskForCost();
    }
    if (!_player->CheckResourceAvailability(CurrencyType::Premium, cost)) {
        _features->TellMissing({CurrencyType::Premium}, On([this] { _features->Open(HubFeature::PremiumShop); }));
        return done();
    }
    _storeResetButton->SetInteractable(false);
    _purchases->ResetStore(cost, _storeData ? _storeData->StoreId : "", On([this, done](bool isDone) {
        _storeResetButton->SetInteractable(true);
        if (isDone) DisplayStore(true);
        done();
    }));
}

}  // namespace ZVK
