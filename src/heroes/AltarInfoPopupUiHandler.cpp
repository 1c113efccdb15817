#include "heroes/AltarInfoPopupUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/WhileShown.h"
#include "heroes/AltarDataManager.h"
#include "heroes/HeroFeatures.h"
#include "heroes/ZiviListUiHandler.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/ErrorCodes.h"
#include "simulation/Slots.h"
#include "views/InventoryItemView.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(
    AltarInfoPopupUiHandler, FIELDS(_count, _heroes, _scroll, _cards, _cells, _yes, _no, _closePopupFull), EVENTS())

namespace {

constexpr std::string_view AltarPointId = "ALP";

}  // namespace

// ---- From the base

void AltarInfoPopupUiHandler::Initialize() { _features->Add(HubFeature::Altar, this); }

BaseUiHandler* AltarInfoPopupUiHandler::Screen() { return _list.get(); }

void AltarInfoPopupUiHandler::Open(const std::string&) { _list->OpenAltar(); }

// ---- The popup

void AltarInfoPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _no->Clicked.Add(On([this] { Cancel(); }));
    _closePopupFull->Clicked.Add(On([this] { Cancel(); }));
    _yes->Clicked.Add(On(&AltarInfoPopupUiHandler::SellBulkZivi));
    // Who is gone can't be retired; the list behind it is right already.
    auto check = [this] {
        if (!std::ranges::all_of(_leaving, [this](const auto& id) { return _altarData->IsAtHome(id); })) FadeOut();
    };
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, check);
    WhileShown<HeroLendingUpdatedSignal>(*_signalManager, this, check);
    _rowRoom = _heroes->Size();
    _rowSize = _scroll->Size();
}

void AltarInfoPopupUiHandler::DisplayAltarResource() {
    _leaving = _list->ZiviSoldIds();
    Show();
    ShowHeroes();
    RewardItems gains = CalculateAltarResource().ToRewards();
    for (size_t i = 0; i < _cells.size(); ++i) {
        const auto& gain = gains[i];
        _cells[i]->Object().SetActive(i < 2 || gain->Amount > 0);
        _cells[i]->Init(gain.get(), On([this, gain] { _signalManager->Fire(DisplayTooltipPopup(gain)); }));
        _cells[i]->Amount->SetValue(std::to_string(gain->Amount));
    }
}

void AltarInfoPopupUiHandler::ShowHeroes() {
    constexpr size_t InRow = 5;
    bool isMudraLost = std::ranges::any_of(_leaving, [this](const auto& id) { return _altarData->HasGrownMudra(id); });
    bool isOfParty = std::ranges::any_of(_leaving, [this](const auto& id) { return _altarData->IsInParty(id); });
    _count->SetTagValue("[count]", std::to_string(_leaving.size()));
    _count->SetStringID(isMudraLost && isOfParty ? "LABEL_OF_PARTY_WITH_MUDRA"
                        : isMudraLost            ? "LABEL_WITH_MUDRA"
                        : isOfParty              ? "LABEL_OF_PARTY"
                                                 : "LABEL_DESCRIPTION");
    _cards.Clear();
    for (const std::string& rosterId : _leaving)
        if (auto hero = _playerHeroes->HeroRosterDictionary.Find(rosterId))
            _cards.Add([hero](ZiviListView& card) { card.Init(**hero); });
    // Part of a third one shows that there are more to scroll to.
    float rows = _leaving.size() > 2 * InRow ? 2.4f : _leaving.size() > InRow ? 2 : 1;
    _heroes->SetSize({_rowRoom.X, _rowRoom.Y * rows});
    _scroll->SetSize({_rowSize.X, _rowSize.Y * rows});
    _scroll->Get<ScrollView>()->SetVerticalPosition(1);
}

AltarInfoPopupUiHandler::Gains AltarInfoPopupUiHandler::CalculateAltarResource() const {
    Gains gains;
    for (const AltarGainData& gain : _altarData->AltarGainDataList())
        for (const std::string& rosterId : _leaving) {
            auto hero = _playerHeroes->HeroFrontDetails.Find(rosterId);
            if (!hero || (*hero)->Rarity() != gain.Rarity) continue;
            gains.Soul += gain.CurrencyGained.ValueOr(CurrencyType::Soul, 0);
            gains.Experience += gain.CurrencyGained.ValueOr(CurrencyType::XP, 0);
            gains.AltarPoints += gain.ItemGained.ValueOr(AltarPointId, 0);
        }
    return gains;
}

AltarInfoPopupUiHandler::Gains AltarInfoPopupUiHandler::Merge(const RewardItems& rewards) {
    Gains gains;
    for (const auto& reward : rewards) {
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get())) {
            if (currency->Type == CurrencyType::Soul) gains.Soul += reward->Amount;
            if (currency->Type == CurrencyType::XP) gains.Experience += reward->Amount;
        }
        auto item = dynamic_cast<const GameItemRewardItem*>(reward.get());
        if (item && item->ItemId == AltarPointId) gains.AltarPoints += reward->Amount;
    }
    return gains;
}

RewardItems AltarInfoPopupUiHandler::Gains::ToRewards() const {
    return {std::make_shared<CurrencyRewardItem>(CurrencyType::Soul, Soul),
        std::make_shared<CurrencyRewardItem>(CurrencyType::XP, Experience),
        std::make_shared<GameItemRewardItem>(std::string(AltarPointId), AltarPoints)};
}

void AltarInfoPopupUiHandler::SellBulkZivi() {
    if (_isSelling) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    size_t owned = _playerHeroes->HeroRosters().size();
    if (_leaving.size() == owned) return _signalManager->Fire(ShowPopupSignal("popup.retire_all_zivi"));
    size_t left = owned - _leaving.size();
    if (left >= Battle::SideSize) return LetGo();
    ShowChoicePopupSignal question("popup.retire_most_zivi", {{"Left", std::to_string(left)}}, On([this] {
        if (IsActiveAndEnabled() && !_isSelling) LetGo();
    }));
    question.IsDestructive = true;
    _signalManager->Fire(question);
}

void AltarInfoPopupUiHandler::LetGo() {
    _isSelling = true;
    Gains promised = CalculateAltarResource();
    _playerHeroes->SacrificeZivi(_leaving, On([this, promised](auto reply) {
        _isSelling = false;
        if (!reply->IsSuccess) {
            bool isLocked = reply->ErrorCode == ErrorCodes::HeroLocked;
            // Another device has locked him: let his card show it.
            if (isLocked) _playerHeroes->LoadLocked(On([this] { _list->RefreshZiviList(); }));
            return TellRefusal(*_signalManager, *reply, isLocked ? "popup.locked_zivi" : "popup.not_done");
        }
        RewardItems got;
        if (reply->Rewards) got = Merge(reply->Rewards->Rewards).ToRewards();
        if (!got.empty() && !_items->GetItemData(AltarPointId)) got.pop_back();  // the server may have none
        Callback<> tell = On([this, got] { _signalManager->Fire(DisplayRewardPopupSignal(got)); });
        IsActiveAndEnabled() ? FadeOut(tell) : tell();
        _list->RefreshZiviList();
        _analytics->TrackEconomyEarnedFrom_Altar(CurrencyType::XP, promised.Experience);
        _analytics->TrackEconomyEarnedFrom_Altar(CurrencyType::Soul, promised.Soul);
    }));
}

}  // namespace ZVK
