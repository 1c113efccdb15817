#include "heroes/mudra/MudraDetailPopupUiHandler.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "heroes/LevelCapView.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/mudra/MudraSignals.h"
#include "heroes/mudra/MudraViews.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "views/InventoryItemView.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(MudraDetailPopupUiHandler,
    FIELDS(_ziviNameText, _itemView, _stats, _mudraLvlText, _levelCapObjects, _steps, _backButton, _veil), EVENTS())

void MudraDetailPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    for (const auto& button : {_backButton, _veil}) button->Clicked.Add(On([this] { BasePopupUiHandler::Cancel(); }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        if (!_playerHeroes->HeroFrontDetails.Contains(_rosterId)) FadeOut();
    });
    auto onClick = [this](ScreenType type, auto action) { _steps[static_cast<size_t>(type)]->Clicked.Add(On(action)); };
    onClick(ScreenType::Evolve, [this] { AskToEvolve(); });
    onClick(ScreenType::Rankup, [this] {
        _rankup->ShowPopup(_mudra, On(&MudraDetailPopupUiHandler::RankUp));
        _signalManager->Fire(ButtonClickedSignal("mudra_rankup_btn"));
    });
    onClick(ScreenType::Upgrade, [this] {
        Upgrade();
        _signalManager->Fire(ButtonClickedSignal("mudra_highmudra_btn"));
    });
    onClick(ScreenType::Reroll, [this] { AskToReroll(); });
}

MudraDetailPopupUiHandler::ScreenType MudraDetailPopupUiHandler::NextStep() const {
    if (Item::GetLevel(*_mudra) < Item::GetLevelMax(*_mudra)) return ScreenType::Evolve;
    if (GetRank(_mudra.get()) < Item::GetRankMax(*_mudra)) return ScreenType::Rankup;
    return GetPower(_mudra.get()) == PlayerMudraPower::Low ? ScreenType::Upgrade : ScreenType::Reroll;
}

void MudraDetailPopupUiHandler::ShowMudraDetail(const std::string& rosterId) {
    _mudra = _playerBag->GetMudra(rosterId);
    if (!_mudra || !_playerHeroes->HeroFrontDetails.Contains(rosterId)) return;
    _rosterId = rosterId;
    Show();
    _ziviNameText->SetValue(Hero::DisplayName(Hero().FrontData));
    _itemView->SetMudra(_mudra.get());
    _mudraLvlText->SetTagValue("[level]", std::to_string(Item::GetLevel(*_mudra)));
    int rank = GetRank(_mudra.get()), highest = Item::GetRankMax(*_mudra);
    for (int i = 0; i < static_cast<int>(_levelCapObjects.size()); ++i)
        _levelCapObjects[static_cast<size_t>(i)]->SetView(i < highest, i < rank, i < rank);
    _stats->Show(*_mudra);
    for (size_t i = 0; i < _steps.size(); ++i) {
        _steps[i]->Object().SetActive(i == static_cast<size_t>(NextStep()));
        _steps[i]->SetInteractable(true);
    }
}

bool MudraDetailPopupUiHandler::IsOnScreen(const std::string& rosterId) const {
    return _screen->IsActiveAndEnabled() && !_screen->Object().IsLeaving && _screen->Hero()->RosterId == rosterId;
}

void MudraDetailPopupUiHandler::ShowAgain(const std::string& rosterId) {
    if (IsOnScreen(rosterId)) ShowMudraDetail(rosterId);
}

void MudraDetailPopupUiHandler::Celebrate(const std::string& rosterId) {
    if (!IsOnScreen(rosterId)) return;
    _screen->DisplayZiviDetail();
    _hasMovedOn = false;
    _signalManager->SubscribeOnce<OpenUISignal>(this, [this] { _hasMovedOn = true; });
    _screen->PlayRankUpAnimation(On([this, rosterId](bool isSeen) {
        if (isSeen && !_hasMovedOn) ShowAgain(rosterId);
    }));
}

// ---- What a step needs

bool MudraDetailPopupUiHandler::ResourcesSufficientCheck(const RewardDataModel* cost) {
    std::vector<CurrencyType> missing;
    if (cost)
        for (const auto& item : cost->Rewards)
            if (auto currency = dynamic_cast<const CurrencyRewardItem*>(item.get());
                currency && !CouldAfford(_player->Player(), currency))
                missing.push_back(currency->Type);
    if (missing.empty()) return true;
    _features->TellMissing(missing, On([this] {
        FadeOut();  // or the back key would close it below the shop
        _features->Open(HubFeature::Deals);
    }));
    return false;
}

template <class Reply, class F>
Answer<Reply> MudraDetailPopupUiHandler::After(F tell) {
    for (const auto& step : _steps) step->SetInteractable(false);
    return On([this, tell, rosterId = _rosterId](std::shared_ptr<Reply> reply) {
        if (reply->IsSuccess && reply->PlayerMudra) {
            if (_playerHeroes->HeroFrontDetails.Contains(_rosterId)) tell(*reply->PlayerMudra);  // he may have gone
            Celebrate(rosterId);
        } else if (!HasPopupOfItsOwn(*reply)) {
            _signalManager->Fire(
                ShowPopupSignal("popup.mudra_failed", {}, On([this, rosterId] { ShowAgain(rosterId); })));
        }
        if (IsActiveAndEnabled()) FadeOut();
    });
}

// ---- The steps

void MudraDetailPopupUiHandler::AskToEvolve() {
    _evolve->Show(_mudra, On(&MudraDetailPopupUiHandler::Evolve));
    _signalManager->Fire(ButtonClickedSignal("mudra_evolve_btn"));
}

void MudraDetailPopupUiHandler::Evolve(bool keepStats) {
    int level = Item::GetLevel(*_mudra);
    const RewardDataModel* cost = _mudraLibrary->GetLevelupCost(_mudra->MudraSettingId, level);
    const RewardDataModel* keeping =
        keepStats ? _mudraLibrary->GetKeepStatusCost(_mudra->MudraSettingId, level) : nullptr;
    if (!ResourcesSufficientCheck(keeping) || !ResourcesSufficientCheck(cost)) return;
    auto tell = [this, keepStats, before = DescribeStats(*_mudra), cost, keeping](const PlayerMudraModel& mudra) {
        _signalManager->Fire(
            MudraEvolvedSignal(DescribeHero(Hero()), Item::GetLevel(mudra), keepStats, before, DescribeStats(mudra)));
        for (const RewardDataModel* paid : {cost, keeping})
            if (paid) TrackRewardAnalytic<MudraEvolveAnalyticSignal>(*_signalManager, paid->Rewards);
    };
    _playerBag->LevelupMudra(_rosterId, keepStats, After<LevelupMudraResponse>(tell));
}

void MudraDetailPopupUiHandler::RankUp() {
    const RewardDataModel* cost = _mudraLibrary->GetRankupCost(_mudra->MudraSettingId, GetRank(_mudra.get()));
    if (!ResourcesSufficientCheck(cost)) return;
    auto tell = [this, cost](const PlayerMudraModel& mudra) {
        _signalManager->Fire(MudraRankedUpSignal(DescribeHero(Hero()), GetRank(&mudra)));
        if (cost) TrackRewardAnalytic<MudraRankUpAnalyticSignal>(*_signalManager, cost->Rewards);
    };
    _playerBag->RankupMudra(_rosterId, After<RankupMudraResponse>(tell));
}

// The item for it is earned in the hero's chronicle.
void MudraDetailPopupUiHandler::Upgrade() {
    const std::string& heroId = Hero().HeroId();
    const ItemUnlockHighMudra* key = _items->GetHighMudraUnlockItem(heroId);
    auto chronicle = _chronicles->GetChronicle(heroId);
    bool hasKey = key && _player->HasItem(key->ItemId);
    // A chronicle gives one, whatever the number of heroes of that name.
    if (!key || !chronicle || (!hasKey && _chronicles->IsChronicleRewardsClaimed(chronicle->ChronicleId)))
        return _signalManager->Fire(ShowPopupSignal("popup.mudra_high_not_unlocked_yet"));
    if (!hasKey) {
        if (!_features->FindOrTell(HubFeature::Episode)) return;
        FadeOut();
        return _screen->Leave(On([this, heroId] {
            _controller->ChangeMainMenuTo(MainTabScreen::Campaign, true);
            _features->Find(HubFeature::Episode)->Open(heroId);
        }));
    }
    auto tell = [this](const PlayerMudraModel& mudra) {
        _signalManager->Fire(MudraHighUnlockedSignal(DescribeHero(Hero()), ToLower(NameOf(GetPower(&mudra)))));
    };
    _playerBag->UnlockHighMudra(_rosterId, After<UnlockHighMudraResponse>(tell));
}

void MudraDetailPopupUiHandler::AskToReroll() {
    const RewardDataModel* cost = _mudraLibrary->GetRerollCost(_mudra->MudraSettingId, Item::GetLevel(*_mudra));
    std::shared_ptr<CurrencyRewardItem> price;
    if (cost)
        for (const auto& item : cost->Rewards)
            if (!price) price = std::dynamic_pointer_cast<CurrencyRewardItem>(item);
    auto tell = [this, price, before = DescribeStats(*_mudra)](const PlayerMudraModel& mudra) {
        _signalManager->Fire(
            MudraRerolledSignal(DescribeHero(Hero()), Item::GetLevel(mudra), before, DescribeStats(mudra)));
        if (price) _signalManager->Fire(MudraRerollAnalyticSignal(price->Amount, std::string(NameOf(price->Type))));
    };
    _reroll->ShowPopup(_mudra, price ? std::abs(price->Amount) : 0, On([this, cost, tell] {
        if (!ResourcesSufficientCheck(cost)) return;
        _playerBag->RerollMudra(_rosterId, After<RerollMudraResponse>(tell));
    }));
}

}  // namespace ZVK
