#include "modes/league/FightClubSubMenus.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "modes/league/FightClubController.h"
#include "modes/league/FightClubSpecialRuleUiHandler.h"
#include "views/Countdown.h"
#include "views/IconManager.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- Every page

DEFINE_COMPONENT(FightClubSubMenuUiHandler, FIELDS(), EVENTS())

void FightClubSubMenuUiHandler::OnCreate() {
    _signalManager->Fire(ListenOnLanguageChangedSignal(On([this](Language) { Invalidate(); })));
}

void FightClubSubMenuUiHandler::Update() {
    if (std::exchange(_invalid, false)) UpdateUI();
}

// ---- Where the player stands

DEFINE_COMPONENT(FightClubStatsSubMenuUiHandler,
    FIELDS(_tierNameText, _ladderPointText, _totalWinsText, _nextTierText, _nextTierContainer, _badge, _specialRule,
        _frameRewards),
    EVENTS())

void FightClubStatsSubMenuUiHandler::OnCreate() {
    FightClubSubMenuUiHandler::OnCreate();
    _frameRewards.Init();
}

void FightClubStatsSubMenuUiHandler::UpdateUI() {
    ShowTier();
    int points = _data->PlayerFightClub ? _data->PlayerFightClub->LadderPoint : 0;
    _ladderPointText->SetValue(std::to_string(points));
    _totalWinsText->SetValue(std::to_string(_data->WinCount));
    auto season = _controller->ActiveSeasonData;
    auto arena = season ? _data->GetArena(season->ArenaId) : nullptr;
    auto rule = arena ? arena->Restriction : nullptr;
    _specialRule->SetRestriction(rule);
    auto several = dynamic_cast<const MultipleArenaRestriction*>(rule.get());
    _specialRule->Object().SetActive(rule && (!several || !several->Restrictions.empty()));
    _frameRewards.ShowTiers(*_data);
    _frameRewards.UpdateGetItem(_data->GetCurrentFrameRewards());
}

namespace {

bool IsColor(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    return (text.size() == 6 || text.size() == 8) &&
           text.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

}  // namespace

void FightClubStatsSubMenuUiHandler::ShowTier() {
    const auto& tier = _data->PlayerTier;
    auto next = tier ? _data->GetTier(tier->Tier + 1) : nullptr;
    auto badge = tier ? GetInfo<TierBadgeInfo>(tier->Info) : nullptr;
    _tierNameText->SetValue(GetTierName(tier.get()));
    if (badge && IsColor(badge->TextColor)) _tierNameText->Tint = Color::FromHex(badge->TextColor);
    bool hasBadge = badge && !badge->BadgeName.empty();
    _badge->Object().SetActive(hasBadge && _badge->Shown);  // until its picture has come
    if (hasBadge)
        _iconManager->LoadArenaBadgeIcon(badge->BadgeName, On([this](Sprite picture) {
            _badge->Object().SetActive(picture != nullptr);
            _badge->Shown = std::move(picture);
        }));

    const auto& record = _data->PlayerFightClub;
    _nextTierContainer->SetActive(next != nullptr);
    _nextTierText->SetTagValue("[tier]", GetTierName(next.get()));
    _nextTierText->SetTagValue("[point]", std::to_string(next && record ? next->Point - record->LadderPoint : 0));
}

void FightClubStatsSubMenuUiHandler::FrameRewardItem::Init() const { View->SetFrame(FrameId); }

void FightClubStatsSubMenuUiHandler::FrameRewardItem::SetGet(bool isObtained) const { Got->SetActive(isObtained); }

void FightClubStatsSubMenuUiHandler::FrameRewards::Init() const {
    for (const FrameRewardItem& frame : _items) frame.Init();
}

void FightClubStatsSubMenuUiHandler::FrameRewards::ShowTiers(const FightClubDataManager& data) const {
    for (const FrameRewardItem& frame : _items) {
        if (!frame.Tier) continue;
        auto first =
            std::ranges::find(data.Tiers, frame.FrameId, [&](const auto& tier) { return data.FrameOf(*tier); });
        frame.Tier->SetValue(first == data.Tiers.end() ? "" : GetTierName(first->get()));
    }
}

void FightClubStatsSubMenuUiHandler::FrameRewards::UpdateGetItem(const std::string& currentFrameId) const {
    bool isObtained = std::ranges::count(_items, currentFrameId, &FrameRewardItem::FrameId) > 0;
    for (const FrameRewardItem& frame : _items) {
        frame.SetGet(isObtained);
        if (frame.FrameId == currentFrameId) isObtained = false;
    }
}

// ---- What tiers bring

namespace {

// The gems among the rewards of a kind. Null when there are none.
template <class Rewards>
std::shared_ptr<RewardItem> GemsOf(const FightClubTierDataModel* tier) {
    if (auto rewards = tier ? GetInfo<Rewards>(tier->Rewards) : nullptr)
        for (const auto& reward : rewards->Items)
            if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get()))
                if (currency->Type == CurrencyType::Premium) return reward;
    return nullptr;
}

std::string AmountOf(const std::shared_ptr<RewardItem>& reward) { return reward ? std::to_string(reward->Amount) : ""; }

}  // namespace

DEFINE_COMPONENT(
    FightClubRewardItemUiHandler, FIELDS(_tierNameText, _dailyRewardText, _seasonRewardText, _playerTierFlag), EVENTS())

void FightClubRewardItemUiHandler::UpdateUI(bool playerRank, const FightClubTierDataModel& tier) {
    _tierNameText->SetTagValue("[tier]", GetTierName(&tier));
    _playerTierFlag->SetActive(playerRank);
    _dailyRewardText->SetTagValue("[value]", AmountOf(GemsOf<TierDailyRewards>(&tier)));
    _seasonRewardText->SetTagValue("[value]", AmountOf(GemsOf<TierSeasonRewards>(&tier)));
}

DEFINE_COMPONENT(FightClubRewardSubMenuUiHandler,
    FIELDS(_playerTierText, _seasonEndText, _emptyPlaceholder, _dailyRoot, _seasonRoot, _dailyView, _seasonView, _rows,
        _scroll),
    EVENTS())

void FightClubRewardSubMenuUiHandler::UpdateUI() {
    const FightClubTierDataModel* tier = _data->PlayerTier.get();
    _playerTierText->SetTagValue("[tier]", GetTierName(tier));
    auto show = [](SceneObject& root, InventoryItemView& view, const std::shared_ptr<RewardItem>& reward) {
        root.SetActive(reward != nullptr);
        if (reward) view.Init(reward.get());
    };
    show(*_dailyRoot, *_dailyView, GemsOf<TierDailyRewards>(tier));
    show(*_seasonRoot, *_seasonView, GemsOf<TierSeasonRewards>(tier));
    _emptyPlaceholder->SetActive(!tier || tier->Rewards.empty());
    if (const auto& season = _controller->ActiveSeasonData) _seasonEndText->CountTo(season->End);
    const auto& tiers = _data->Tiers;
    _rows.Show(tiers.size(), [&](FightClubRewardItemUiHandler& row, size_t i) {
        const FightClubTierDataModel& shown = *tiers[tiers.size() - 1 - i];
        row.UpdateUI(tier && tier->Tier == shown.Tier, shown);
        row.Object().SetActive(!shown.Rewards.empty());
    });
    // The player's own is in sight.
    auto own = std::ranges::find(tiers, _data->PlayerTier);
    if (own != tiers.end() && tiers.size() > 1)
        _scroll->SetVerticalPosition(static_cast<float>(own - tiers.begin()) / static_cast<float>(tiers.size() - 1));
}

// ---- The player's fights

DEFINE_COMPONENT(FightClubRecordSubMenuUiHandler, FIELDS(_empty, _rows), EVENTS())

void FightClubRecordSubMenuUiHandler::OnEnable() {
    FightClubSubMenuUiHandler::OnEnable();
    if (!_controller->ActiveSeasonData) return;
    _data->LoadHistory(
        _controller->ActiveSeasonData->SeasonId, On([this](const PlayerBattleHistoryDataLoadedEvent& loaded) {
            if (!loaded.IsSuccess()) return _controller->TellRefusal(*loaded.Answer, "popup.fightclub_page_failed");
            _isLoaded = true;
            SetHistories(loaded.List);
            Invalidate();
        }));
}

void FightClubRecordSubMenuUiHandler::SetHistories(Fights histories) {
    if (_histories != histories) Invalidate();
    _histories = std::move(histories);
}

void FightClubRecordSubMenuUiHandler::UpdateUI() {
    _empty->SetActive(_isLoaded && _histories.empty());
    _rows.Show(_histories.size(),
        [this](FightClubChallengeListItemUiHandler& row, size_t i) { row.SetHistory(*_histories[i]); });
}

// ---- The season's heroes

DEFINE_COMPONENT(FightClubHighlightHeroUiHandler, FIELDS(_cells, _emptyPlaceholder, _helpButton), EVENTS())

void FightClubHighlightHeroUiHandler::OnCreate() {
    _helpButton->Clicked.Add(On(&FightClubHighlightHeroUiHandler::OpenHelp));
}

void FightClubHighlightHeroUiHandler::OpenHelp() {
    _signalManager->Fire(ShowInformationSignal(InformationType::Fight_Club_Highlight));
}

void FightClubHighlightHeroUiHandler::OnEnable() {
    if (_data->HighlightHeroes) return UpdateUI(*_data->HighlightHeroes);
    UpdateUI({});
    _emptyPlaceholder->SetActive(false);  // until it is known
    if (auto season = _data->Current())
        _data->LoadHighlight(season->SeasonId, On(&FightClubHighlightHeroUiHandler::DataLoaded));
}

void FightClubHighlightHeroUiHandler::DataLoaded(const FightClubHighlightLoadedEvent& loaded) {
    if (!loaded.IsSuccess()) return _controller->TellRefusal(*loaded.Answer, "popup.fightclub_page_failed");
    UpdateUI(loaded.Heroes);
}

void FightClubHighlightHeroUiHandler::UpdateUI(const std::vector<std::string>& heroIds) {
    _emptyPlaceholder->SetActive(heroIds.empty());
    _cells.Show(heroIds.size(), [&](ZiviListView& cell, size_t i) {
        const Hero::HeroFrontData* hero = _heroes->TryGetHeroFrontData(heroIds[i]);
        cell.Object().SetActive(hero != nullptr);
        if (!hero) return;
        cell.Init(*hero, 0);
        cell.LevelRoot->SetActive(false);
    });
}

}  // namespace ZVK
