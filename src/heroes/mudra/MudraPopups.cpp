#include "heroes/mudra/MudraPopups.h"

#include "data/mudras/Mudras.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordRules.h"
#include "heroes/mudra/MudraViews.h"
#include "views/InventoryItemView.h"

#include <cstdlib>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(MudraStepPopup, FIELDS(_okButton, _closePopupFull, _close), EVENTS())
DEFINE_COMPONENT(MudraUnlockPopupUiHandler, FIELDS(), EVENTS())

void MudraStepPopup::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _okButton->Clicked.Add(On([this] {
        if (!_onOk) return;
        if (!OkActivity().empty()) _signalManager->Fire(ButtonClickedSignal(std::string(OkActivity())));
        FadeOut();
        _onOk.RunOnce();
    }));
    _closePopupFull->Clicked.Add(On([this] { Cancel(); }));
    if (_close) _close->Clicked.Add(On([this] { Cancel(); }));
}

void MudraStepPopup::Ask(Callback<> onOk) {
    _onOk = std::move(onOk);
    Show();
}

// ---- A level

DEFINE_COMPONENT(MudraEvolvePopupUiHandler,
    FIELDS(_iconBefore, _iconAfter, _rankBefore, _rankAfter, _keepCostText, _stats, _costView, _keepStatsToggle),
    EVENTS())

void MudraEvolvePopupUiHandler::OnCreate() {
    MudraStepPopup::OnCreate();
    _keepStatsToggle->Changed.Add(On([this](bool) {
        if (_audioManager) _audioManager->PlaySfx("SFX_ZiviFactionFilter");
        Draw();
    }));
}

void MudraEvolvePopupUiHandler::Show(Mudra mudra, Callback<bool> onOk) {
    _mudra = std::move(mudra);
    Ask(On([this, onOk] { onOk(_keepStatsToggle->IsOn()); }));
    Draw();
}

void MudraEvolvePopupUiHandler::Draw() {
    int level = Item::GetLevel(*_mudra);
    _iconBefore->SetMudra(_mudra.get());
    _iconAfter->SetMudra(Item::LevelUpMudra(*_mudra).get());
    _rankBefore->SetTagValue("[level]", std::to_string(level));
    _rankAfter->SetTagValue("[level]", std::to_string(level + 1));
    _stats->Show(*_mudra, _keepStatsToggle->IsOn() ? MudraStatsView::Next::Kept : MudraStatsView::Next::Rolled);

    int diamonds = 0;
    if (auto cost = _mudraLibrary->GetKeepStatusCost(_mudra->MudraSettingId, level))
        for (const auto& item : cost->Rewards)
            if (auto currency = dynamic_cast<const CurrencyRewardItem*>(item.get());
                currency && currency->Type == CurrencyType::Premium)
                diamonds = std::abs(currency->Amount);
    _keepCostText->SetTagValue("[diamond]", std::to_string(diamonds));
    _costView->SetCost(_mudraLibrary->GetLevelupCost(_mudra->MudraSettingId, level));
}

// ---- A rank

DEFINE_COMPONENT(MudraRankupPopupUiHandler,
    FIELDS(_mudraBefore, _mudraAfter, _costView, _rankBeforeText, _rankAfterText, _maxLvlBeforeText, _maxLvlAfterText,
        _slotBeforeText, _slotAfterText),
    EVENTS())

void MudraRankupPopupUiHandler::ShowPopup(const Mudra& mudra, Callback<> onOk) {
    const MudraDataModel* kind = _mudraLibrary->GetMudra(mudra->MudraSettingId);
    if (!kind) return;
    Ask(std::move(onOk));
    int rank = GetRank(mudra.get());
    _mudraBefore->SetMudra(mudra.get());
    _mudraAfter->SetMudra(Item::RankUpMudra(*mudra).get());
    _rankBeforeText->SetTagValue("[rank]", std::to_string(rank));
    _rankAfterText->SetTagValue("[rank]", std::to_string(rank + 1));
    _maxLvlBeforeText->SetValue(std::to_string(Item::GetMaxLevelAtRank(*kind, rank)));
    _maxLvlAfterText->SetValue(std::to_string(Item::GetMaxLevelAtRank(*kind, rank + 1)));
    _slotBeforeText->SetValue(std::to_string(Item::GetSlotAtRank(*kind, rank)));
    _slotAfterText->SetValue(std::to_string(Item::GetSlotAtRank(*kind, rank + 1)));
    _costView->SetCost(_mudraLibrary->GetRankupCost(mudra->MudraSettingId, rank));
}

// ---- New bonuses

DEFINE_COMPONENT(MudraRerollPopupUiHandler, FIELDS(_costText, _stats), EVENTS())

void MudraRerollPopupUiHandler::ShowPopup(const Mudra& mudra, int cost, Callback<> onOk) {
    Ask(std::move(onOk));
    _costText->SetTagValue("[diamond]", ToCurrency(cost));
    _stats->Show(*mudra, MudraStatsView::Next::Rolled);
}

}  // namespace ZVK
