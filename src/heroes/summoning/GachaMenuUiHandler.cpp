#include "heroes/summoning/GachaMenuUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/WhileShown.h"
#include "heroes/summoning/BannerLists.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "heroes/summoning/GachaRatePopupUiHandler.h"
#include "heroes/summoning/GachaResultUiHandler.h"
#include "heroes/summoning/SummoningDataManager.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/ErrorCodes.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/NoticeTooltipUIHandler.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(GachaMenuUiHandler,
    FIELDS(_textPremium, _textSummonTicket, _textPlatinumTicket, _btnPremium, _btnSummonTicket, _btnPlatinumTicket,
        _spiritSummonCandle, _back, _spiritPointText, _spiritPointBar, _bigBannerHandler, _navigationButtonContainer,
        _noticeTooltip),
    EVENTS())

namespace {

constexpr char SeenBanners[] = "PROGRESSIVE_NOTIF_GACHA";
constexpr char LessonBanner[] = "GCHCHAPTER0";     // the only one during a lesson
constexpr char LessonNewBanner[] = "GCHTUTORIAL";  // the only one that can be new then

}  // namespace

void GachaMenuUiHandler::Initialize() { _features->Add(HubFeature::Gacha, this); }

// ---- Coming and going

void GachaMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _back->Clicked.Add(On([this] {
        OnBackButtonPressed();
        _signalManager->Fire(ButtonClickedSignal("gacha_banner_back_button"));
    }));
    _spiritSummonCandle->Clicked.Add(On([this] {
        if (auto banner = _bigBannerHandler->FindSpiritBanner()) _bigBannerHandler->Snap(*banner);
    }));
    auto explain = [this](const Ref<Button>& button, auto makeHolding) {
        button->Clicked.Add(On([=, this] { _signalManager->Fire(DisplayTooltipPopup(makeHolding())); }));
    };
    explain(_btnPremium, [this] {
        return std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, _player->GetCurrency(CurrencyType::Premium));
    });
    for (auto [button, ticket] : {std::pair{_btnSummonTicket, SummonTicket}, {_btnPlatinumTicket, PlatinumTicket}})
        explain(button, [this, ticket = ticket] {
            return std::make_shared<GameItemRewardItem>(ticket, _player->GetItemCount(ticket));
        });
    WhileShown<InteractiveTutorialFinishSignal>(*_signalManager, this, &GachaMenuUiHandler::LoadAvailableSummon);
    WhileShown<PlayerDataReloadedSignal>(*_signalManager, this, &GachaMenuUiHandler::RenewBanners);
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, &GachaMenuUiHandler::UpdateHoldings);
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, &GachaMenuUiHandler::UpdateHoldings);
}

void GachaMenuUiHandler::Show() {
    BaseScreenUiHandler::Show();
    _bigBannerHandler->SetDraggable(_playerProgress->IsFTUECompleted());
}

void GachaMenuUiHandler::DisplayGachaMenu(const std::string& gachaId) {
    _firstShown = gachaId;
    BaseScreenUiHandler::Show();
}

void GachaMenuUiHandler::OnEnable() {
    _btnPlatinumTicket->Object().SetActive(_items->GetItemData(PlatinumTicket) != nullptr);  // the server may have none
    _noticeTooltip->Hide();
    _isSummoning = false;
    _areBannersOld = true;
    UpdateHoldings();
    LoadAvailableSummon();
}

// The next visit asks the server again.
void GachaMenuUiHandler::OnDisable() {
    _summoningDataManager->Reset();
    BaseScreenUiHandler::OnDisable();
}

void GachaMenuUiHandler::OnBackButtonPressed() {
    if (!_isSummoning) CloseScreen();
}

// ---- Banners

void GachaMenuUiHandler::LoadAvailableSummon() {
    _summoningDataManager->GetSummons(
        _player->PlayerId(), On([this](bool areThere) { areThere ? UpdateBannerViews() : TellNoBanners(); }));
}

// Some come while the player looks on, but not between him and those who are just being summoned.
void GachaMenuUiHandler::Update() {
    if (!_opening || _clock->UtcNow() < *_opening || _isSummoning) return;
    _opening.reset();
    LoadAvailableSummon();
}

void GachaMenuUiHandler::RenewBanners() {
    StopRoutine(_renewal);  // several may end together
    _renewal = StartRoutine(LoadNewBanners());
}

Routine GachaMenuUiHandler::LoadNewBanners() {
    co_await Seconds(2);  // until the server's clock is there, too
    // Neither the old one's odds nor those who came lie over it.
    auto isInView = [this] {
        return !_isSummoning && !_gachaRatePopupUiHandler->IsActiveAndEnabled() &&
               !_gachaPopupUiHandler->IsActiveAndEnabled() && !_gachaResultUiHandler->IsActiveAndEnabled();
    };
    co_await Until(isInView);
    _summoningDataManager->Reset();
    LoadAvailableSummon();
}

void GachaMenuUiHandler::TellNoBanners() {
    if (!IsActiveAndEnabled()) return;
    _bigBannerHandler->Show({}, 0);
    _navigationButtonContainer->SetActive(false);
    if (_summoningDataManager->IsRefusalTold()) return;
    _signalManager->Fire(ShowChoicePopupSignal("popup.summon_list_failed", {},
        On(&GachaMenuUiHandler::LoadAvailableSummon), On(&GachaMenuUiHandler::OnBackButtonPressed)));
}

void GachaMenuUiHandler::UpdateBannerViews() {
    SummonBanners banners = *_summoningDataManager->Summons();
    _opening.reset();
    for (const auto& banner : banners)
        if (auto opening = GetOpening(*banner, _clock->UtcNow()); opening && (!_opening || *opening < *_opening))
            _opening = opening;
    // Later there is no such banner any more, and lessons are about other things.
    bool isLesson = _tutorialManager->IsTutorialInProgress() &&
                    std::ranges::any_of(banners, [](const auto& banner) { return banner->SummonId == LessonBanner; });
    std::erase_if(banners, [&](const auto& banner) {
        return isLesson ? banner->SummonId != LessonBanner : IsHidden(*banner, _clock->UtcNow());
    });
    if (banners.empty())
        _noticeTooltip->ShowTooltip("tooltip.gacha_empty", {}, 0);
    else
        _noticeTooltip->Hide();
    _navigationButtonContainer->SetActive(banners.size() > 1);

    std::vector<std::string> seen;
    for (const auto& banner : banners) seen.push_back(banner->SummonId);
    _localSettings->SaveList(SeenBanners, seen);
    // Whoever is about to tap keeps what he looks at. Once that has gone, he doesn't pay for another one.
    bool isWatching = !std::exchange(_areBannersOld, false);
    if (isWatching && _firstShown.empty()) _firstShown = _bigBannerHandler->ShownId();
    auto first = std::ranges::find(seen, std::exchange(_firstShown, {}));
    if (isWatching && first == seen.end()) _summonsFrom = _clock->Seconds() + 1;  // enough for a second tap
    _bigBannerHandler->Show(banners, first == seen.end() ? 0 : static_cast<size_t>(first - seen.begin()));
}

void GachaMenuUiHandler::GetNotification(Callback<int> answer) {
    Callback<bool> count = On([this, answer](bool areThere) {
        if (!areThere) return answer(0);
        bool isLesson = _tutorialManager->IsTutorialInProgress();
        auto seen = _localSettings->LoadList(SeenBanners);
        answer(static_cast<int>(std::ranges::count_if(*_summoningDataManager->Summons(), [&](const auto& banner) {
            bool isMeant = isLesson ? banner->SummonId == LessonNewBanner : !IsHidden(*banner, _clock->UtcNow());
            return isMeant && !std::ranges::count(seen, banner->SummonId);
        })));
    });
    _summoningDataManager->PeekSummons(_player->PlayerId(), count);
}

// ---- What the player has

void GachaMenuUiHandler::UpdateHoldings() {
    _textPremium->SetValue(PurseAmount::Write(_player->GetCurrency(CurrencyType::Premium)));
    _textSummonTicket->SetValue(std::to_string(_player->GetItemCount(SummonTicket)));
    _textPlatinumTicket->SetValue(std::to_string(_player->GetItemCount(PlatinumTicket)));
    float spirit = _player->Player().SpiritPoint;
    _spiritSummonCandle->SetInteractable(spirit >= FullSpirit);
    _spiritPointText->SetValue(Format("{}/{}", spirit, FullSpirit));
    _spiritPointBar->SetValue(std::min(1.f, spirit / FullSpirit));
    _bigBannerHandler->Invalidate();
}

// ---- Summoning

void GachaMenuUiHandler::RequestSummon(SummonDrawType drawType, std::shared_ptr<const SummonDataModel> summon) {
    if (_clock->Seconds() < _summonsFrom) return;
    Callback<> start = On([this, drawType, id = summon->SummonId] { StartSummon(drawType, id); });
    float spirit = _player->Player().SpiritPoint;
    bool usesSpirit = IsPaidWithSpirit(GetSummonCost(_player->Player(), SummonDrawType::Single, summon->Costs).Cost);
    if (usesSpirit || spirit < FullSpirit || !_bigBannerHandler->FindSpiritBanner()) return start();
    ShowChoicePopupSignal question("popup.summon_player_spirit_exceed", {{"SpiritPoint", Format("{}", spirit)}}, start);
    question.IsCostly = true;
    _signalManager->Fire(question);
}

void GachaMenuUiHandler::StartSummon(SummonDrawType drawType, const std::string& summonId) {
    if (std::exchange(_isSummoning, true)) return;
    int heroesBefore = static_cast<int>(_playerHeroes->HeroFrontDetails.size());
    _summoningDataManager->Summon(
        _player->PlayerId(), summonId, drawType, On([=, this](std::shared_ptr<SummonHeroResult> reply) {
            _isSummoning = false;
            if (reply->IsSuccess) return OnSummoned(*reply, drawType, summonId, heroesBefore);
            TellFailure();
            if (HasPopupOfItsOwn(*reply)) return;
            bool isOver = reply->ErrorCode == ErrorCodes::SummonOver;
            if (isOver) _summoningDataManager->Reset();
            _signalManager->Fire(ShowPopupSignal(isOver ? "popup.summon_over" : "popup.summon_failed", {},
                On(&GachaMenuUiHandler::LoadAvailableSummon)));
        }));
}

// A lesson doesn't wait for heroes who won't come.
void GachaMenuUiHandler::TellFailure() {
    _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("summon_failed"));
}

void GachaMenuUiHandler::OnSummoned(
    const SummonHeroResult& reply, SummonDrawType drawType, const std::string& summonId, int heroesBefore) {
    if (reply.Updates) _player->AddRewards(reply.Updates->Rewards);
    _gachaPopupUiHandler->DisplayGacha(GachaType::Summon, reply.HeroRoster, heroesBefore);
    _displayPlayerDataHandler->DisplayPlayerData();
    _gachaRatePopupUiHandler->ForgetRates();
    TrackSummon(reply, drawType, summonId);
    if (reply.ShouldRefresh) {
        _summoningDataManager->Reset();
        LoadAvailableSummon();
    }
    _signalManager->Fire(SingleGachaSuccessSignal(summonId));
    _signalManager->Fire(MultipleGachaSuccessSignal(summonId));
}

void GachaMenuUiHandler::TrackSummon(
    const SummonHeroResult& reply, SummonDrawType drawType, const std::string& summonId) {
    std::string paidWith;
    for (const auto& change : reply.Updates ? reply.Updates->Rewards : std::vector<std::shared_ptr<RewardItem>>()) {
        if (change->Amount >= 0) continue;
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(change.get())) paidWith = NameOf(currency->Type);
        if (auto item = dynamic_cast<const GameItemRewardItem*>(change.get())) paidWith = item->ItemId;
        if (!paidWith.empty()) break;
    }
    if (!paidWith.empty()) _analyticDataManager->TrackGachaPurchase(summonId, paidWith, static_cast<int>(drawType));
    for (const auto& drawn : reply.HeroRoster)
        if (auto hero = _heroDataLibrary->TryGetHeroFrontData(drawn->HeroId))
            _analyticDataManager->TrackHero_RarityPossession(hero->HeroData.Star);
}

// ---- Rates

void GachaMenuUiHandler::ShowRatePopup(std::shared_ptr<const SummonDataModel> summon) {
    if (_gachaRatePopupUiHandler->HasRatesOf(summon->SummonId)) return _gachaRatePopupUiHandler->Show();
    _summoningDataManager->GetRates(
        _player->PlayerId(), summon->SummonId, On([this, summon](std::shared_ptr<GetSummonRateResponse> reply) {
            bool isLeft = !IsActiveAndEnabled() || Object().IsLeaving;
            if (!isLeft) _gachaRatePopupUiHandler->Display(*summon, *reply);
        }));
}

}  // namespace ZVK
