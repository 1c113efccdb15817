#include "heroes/ZiviLevelUpHandler.h"

#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialPresets.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Lifecycle.h"
#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/IAudioManager.h"
#include "foundation/LoadingSignals.h"
#include "foundation/PopupSignals.h"
#include "heroes/HeroSignals.h"
#include "heroes/LevelUpDataManager.h"
#include "heroes/ZiviDetailCharHandler.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviRankUpConfirmationUiHandler.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "integrations/analytics/AnalyticDataManager.h"

#include <algorithm>

namespace ZVK {

using Shared::CurrencyType;

DEFINE_COMPONENT(HoldButton, FIELDS(), EVENTS())

void HoldButton::OnPress(const PointerEvent& event) {
    Button::OnPress(event);
    _pressedAt = event.Place;
    _isLetGo = false;
    if (IsInteractable()) Pressed();
}
void HoldButton::OnRelease() {
    Button::OnRelease();
    Released();
}
void HoldButton::OnTap(const PointerEvent& event) {
    if (!_isLetGo) Button::OnTap(event);
}
bool HoldButton::IsCovered() const { return Pointer::FindTarget<IPressTarget>(_screen->HitAt(_pressedAt)) != this; }
void HoldButton::LetGo() {
    _isLetGo = true;
    OnRelease();
}

DEFINE_COMPONENT(ZiviLevelUpHandler,
    FIELDS(_btnLevelUpHero, _btnRankUpHero, _grown, _goldCost, _soulCost, _expCost, _tutorialLevelUpDialogueIds),
    EVENTS())

namespace {

// Half a step less, since sums of steps are rounded.
constexpr float After(float seconds) { return seconds - Time::FixedStep / 2; }
constexpr float HoldStart = After(0.2f), HoldStep = After(0.1f);  // until the first repeated level, and between them
constexpr float IdleTime = After(1);                              // after which levels are sent

}  // namespace

void ZiviLevelUpHandler::OnCreate() {
    _btnLevelUpHero->Clicked.Add(On(&ZiviLevelUpHandler::LevelUpSingle));
    _btnLevelUpHero->Pressed.Add(On([this] {
        _holdTimer = _buttonUpTimer = 0;
        _holdLevelUpBtn = true;
    }));
    _btnLevelUpHero->Released.Add(On(&ZiviLevelUpHandler::EndHold));
    _btnRankUpHero->Clicked.Add(On(&ZiviLevelUpHandler::RankUp));
    _lifecycle->Paused.Add(On([this](bool isPaused) {
        if (isPaused) SendAll();
    }));
}

void ZiviLevelUpHandler::OnEnable() { _btnRankUpHero->SetInteractable(true); }

void ZiviLevelUpHandler::OnDisable() {
    _holdLevelUpBtn = false;
    SendAll();  // however the screen was left
}

// ---- The hero on the screen

Hero::HeroFrontDetail& ZiviLevelUpHandler::Hero() const { return *_screen->Hero(); }

bool ZiviLevelUpHandler::CanLevelUp() const {
    const RankUpCostData* rank = _costs->FindRankUpCost(Hero().Rank());
    return rank && Hero().Level() < rank->LevelLimit && _costs->FindLevelUpCost(Hero().Level());
}

bool ZiviLevelUpHandler::CanRankUp() const {
    const RankUpCostData* rank = _costs->FindRankUpCost(Hero().Rank());
    return rank && Hero().Level() >= rank->LevelLimit && Hero().Rank() < Hero().Rarity();
}

void ZiviLevelUpHandler::Show() {
    const RankUpCostData* rank = CanRankUp() ? _costs->FindRankUpCost(Hero().Rank()) : nullptr;
    const LevelUpCostData* level = CanLevelUp() ? _costs->FindLevelUpCost(Hero().Level()) : nullptr;
    _btnLevelUpHero->Object().SetActive(level != nullptr);
    _btnRankUpHero->Object().SetActive(rank != nullptr);
    _grown->SetActive(!level && !rank);

    Currencies missing = rank ? MissingForRank() : level ? MissingForLevel() : Currencies();
    auto show = [&](Cost& cost, CurrencyType type, bool isShown, float price) {
        cost.Row->SetActive(isShown);
        std::string owned = ToCurrency(_player->GetCurrency(type));
        if (std::ranges::count(missing, type)) owned = "<color=#da5136>" + owned + "</color>";
        cost.Amount->SetValue(owned + "/" + ToCurrency(price));
    };
    show(_goldCost, CurrencyType::Gold, rank || level, rank ? rank->GoldCost : level ? level->GoldCost : 0);
    show(_soulCost, CurrencyType::Soul, rank, rank ? rank->SoulCost : 0);
    show(_expCost, CurrencyType::XP, level, level ? level->XpCost : 0);
}

// ---- What it takes

ZiviLevelUpHandler::Currencies ZiviLevelUpHandler::Missing(
    std::initializer_list<std::pair<CurrencyType, float>> prices) const {
    Currencies missing;
    for (auto [currency, price] : prices)
        if (price > static_cast<float>(_player->GetCurrency(currency))) missing.push_back(currency);
    return missing;
}

ZiviLevelUpHandler::Currencies ZiviLevelUpHandler::MissingForLevel() const {
    const LevelUpCostData* cost = _costs->FindLevelUpCost(Hero().Level());
    return cost ? Missing({{CurrencyType::Gold, cost->GoldCost}, {CurrencyType::XP, cost->XpCost}}) : Currencies();
}

ZiviLevelUpHandler::Currencies ZiviLevelUpHandler::MissingForRank() const {
    const RankUpCostData* cost = _costs->FindRankUpCost(Hero().Rank());
    return cost ? Missing({{CurrencyType::Gold, cost->GoldCost}, {CurrencyType::Soul, cost->SoulCost}}) : Currencies();
}

void ZiviLevelUpHandler::TellMissing(const Currencies& missing) {
    bool isExperienceOnly = missing == Currencies{CurrencyType::XP};
    _features->TellMissing(missing, On([this, isExperienceOnly] { GetMore(isExperienceOnly); }));
}

// Experience is sold in the general store, everything else for diamonds.
void ZiviLevelUpHandler::GetMore(bool isExperienceOnly) {
    if (!isExperienceOnly) return _features->Open(HubFeature::Deals);
    if (_tutorialManager->IsFeatureLocked(TutorialMenuLock::GENERALSTORE))
        return _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::GENERALSTORE, true));
    if (_features->FindOrTell(HubFeature::Store))
        _screen->Leave(On([this] {
            _landing->LeadsBackToHero = Hero().RosterId;
            _controller->ShowSubMenu(SubMenu::Store, true);
        }));
}

// ---- Levels

void ZiviLevelUpHandler::LevelUpSingle() {
    Currencies missing = MissingForLevel();
    _signalManager->Fire(ButtonClickedSignal("lvup_tapped"));
    if (!missing.empty()) {
        _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("level_up_unpaid"));  // the lesson lets him go
        return TellMissing(missing);
    }
    if (!CanLevelUp()) return;  // holding has just reached the limit
    LevelUp(false);
    _stage->PlayLevelUpVfx();
}

// During a lesson only if it is about this, up to the level that it asks for.
bool ZiviLevelUpHandler::CanHoldOn() const {
    if (!CanLevelUp()) return false;
    auto dialogue = _tutorialManager->CurrentDialogue;
    if (!_tutorialManager->IsTutorialInProgress() || !dialogue) return true;
    return std::ranges::count(_tutorialLevelUpDialogueIds, dialogue->ID) > 0 &&
           Hero().Level() < std::atoi(dialogue->Action.Label.c_str());
}

void ZiviLevelUpHandler::LevelUpRepeatable() {
    Currencies missing = MissingForLevel();
    if (!missing.empty()) {
        EndHold();
        return TellMissing(missing);
    }
    _stage->PlayLevelUpRepeatableVfx();
    LevelUp(true);
    _speedLevelUp = 0;
}

void ZiviLevelUpHandler::LevelUp(bool isHeld) {
    Hero::HeroFrontDetail& hero = Hero();
    const LevelUpCostData& cost = *_costs->FindLevelUpCost(hero.Level());
    int gold = static_cast<int>(cost.GoldCost), experience = static_cast<int>(cost.XpCost);
    _player->RemoveCurrencies(CurrencyType::Gold, gold);
    _player->RemoveCurrencies(CurrencyType::XP, experience);
    _pending = {hero.RosterId, _pending.Count + 1, _pending.Gold + gold, _pending.Experience + experience};
    hero.SetLevel(hero.Level() + 1);
    _screen->UpdateLevelUp();
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonLevelUp");
    _screen->PlayLevelUpAnimation(isHeld);
    _signalManager->Fire(ZiviLevelUpSignal(hero.HeroId(), hero.Level()));
}

void ZiviLevelUpHandler::EndHold() {
    _holdLevelUpBtn = false;
    _stage->StopLevelUpRepeatableVfx();
}

void ZiviLevelUpHandler::FixedUpdate() {
    if (_holdLevelUpBtn) {
        if (_btnLevelUpHero->IsCovered()) return _btnLevelUpHero->LetGo();
        _holdTimer += Time::FixedStep;
        if (_holdTimer < HoldStart) return;
        _speedLevelUp += Time::FixedStep;
        if (_speedLevelUp < HoldStep) return;
        if (CanHoldOn())
            LevelUpRepeatable();
        else
            EndHold();
    } else if (_pending.Count > 0) {
        _buttonUpTimer += Time::FixedStep;
        if (_buttonUpTimer >= IdleTime) SendBatch();
    }
}

// ---- The server

// The endpoint takes one request at a time, so the next waits for the reply.
void ZiviLevelUpHandler::SendBatch() {
    if (_pending.Count == 0 || _sent.Count > 0) return;
    _sent = std::exchange(_pending, {});
    _signalManager->Fire(StartLoadingSignal());
    _playerHeroes->LevelUpHero(_sent.RosterId, On([this](auto reply) {
        _signalManager->Fire(EndLoadingSignal());
        TakeReply(*reply);
    }),
        _sent.Count);
}

void ZiviLevelUpHandler::SendAll() {
    if (_pending.Count == 0 && _sent.Count == 0) return;
    _isSettling = true;
    SendBatch();
}

void ZiviLevelUpHandler::TakeReply(const BaseResponse& reply) {
    Batch done = std::exchange(_sent, {});
    if (!reply.IsSuccess) {
        for (const Batch& refused : {done, std::exchange(_pending, {})}) {
            Pay(refused, -1);
            Raise(refused, -1);
        }
        EndHold();
        _isSettling = false;
        _afterSettling = {};
        if (_screen->IsActiveAndEnabled()) _screen->UpdateLevelUp();
        return TellRefusal(*_signalManager, reply, "popup.not_done");
    }
    // The reply knows nothing of what was added meanwhile.
    Pay(_pending);
    if (_pending.RosterId == done.RosterId) Raise(_pending);
    TrackLevelUp(done);
    if (!_isSettling) return;
    if (_pending.Count > 0) return SendBatch();
    _isSettling = false;
    _afterSettling.RunOnce();
}

void ZiviLevelUpHandler::Pay(const Batch& batch, int sign) {
    _player->AddCurrencies(CurrencyType::Gold, -sign * batch.Gold);
    _player->AddCurrencies(CurrencyType::XP, -sign * batch.Experience);
}

void ZiviLevelUpHandler::Raise(const Batch& batch, int sign) {
    auto hero = _playerHeroes->HeroFrontDetails.Find(batch.RosterId);
    if (hero && batch.Count > 0) (*hero)->SetLevel((*hero)->Level() + sign * batch.Count);
}

void ZiviLevelUpHandler::KeepUnconfirmed() {
    const Batch& first = _sent.Count > 0 ? _sent : _pending;
    auto hero = _playerHeroes->HeroFrontDetails.Find(first.RosterId);
    auto owned = _playerHeroes->HeroRosterDictionary.Find(first.RosterId);
    // Only the hero shows those levels; a record of the server's has none of them.
    if (hero && owned && (*hero)->Level() != (*owned)->Level) return;
    for (const Batch& batch : {_sent, _pending}) {
        Pay(batch);
        Raise(batch);
    }
}

void ZiviLevelUpHandler::Settle(Callback<> goOn) {
    _btnLevelUpHero->LetGo();
    if (_isSettling) return;
    if (_pending.Count == 0 && _sent.Count == 0) return goOn();
    _afterSettling = std::move(goOn);
    SendAll();
}

EventPayload ZiviLevelUpHandler::Describe(const std::string& rosterId) const {
    auto hero = _playerHeroes->HeroRosterDictionary.Find(rosterId);
    const auto& campaign = _player->Player().Campaign;
    return {{"id", _player->PlayerId()}, {"episode_id", campaign.CurrentChapter},
        {"chapter_id", campaign.CurrentSegment}, {"rank", hero ? (*hero)->Rank : 0},
        {"level", hero ? (*hero)->Level : 0}, {"coins", _player->GetCurrency(CurrencyType::Gold)},
        {"soul", _player->GetCurrency(CurrencyType::Soul)}, {"xp_currency", _player->GetCurrency(CurrencyType::XP)}};
}

void ZiviLevelUpHandler::TrackLevelUp(const Batch& batch) {
    auto hero = _playerHeroes->HeroFrontDetails.Find(batch.RosterId);
    if (!hero) return;
    _signalManager->Fire(KelvZiviLevelUpSignal(Describe(batch.RosterId)));
    _analytics->TrackEconomySpentOn_LevelUp(CurrencyType::Gold, batch.Gold);
    _analytics->TrackEconomySpentOn_LevelUp(CurrencyType::XP, batch.Experience);
    _analytics->TrackHero_LevelUp(PlayerHeroes::NameForAnalytics((*hero)->FrontData), batch.Count);
}

// ---- Ranks

void ZiviLevelUpHandler::RankUp() { Settle(On(&ZiviLevelUpHandler::ShowZiviRankUpConfirmation)); }

void ZiviLevelUpHandler::ShowZiviRankUpConfirmation() {
    if (!CanRankUp()) return _screen->UpdateRankUp();  // it just has, and its clip hasn't told yet
    Currencies missing = MissingForRank();
    if (!missing.empty()) return TellMissing(missing);
    _rankUpConfirmation->ShowZiviRankUpConfirmation(Hero(), On(&ZiviLevelUpHandler::RankUpZivi));
}

void ZiviLevelUpHandler::RankUpZivi(const Callback<>& close) {
    TrackRankUp();
    _btnRankUpHero->SetInteractable(false);
    _playerHeroes->RankUpHero(Hero().RosterId, On([this, close](auto reply) {
        _btnRankUpHero->SetInteractable(true);
        close();
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.zividetail_rankup_failed");
        if (_audioManager) _audioManager->PlaySfx("SFX_ButtonRankUp");
        _screen->PlayRankUpAnimation(On([this](bool) { _screen->UpdateRankUp(); }));  // if the clip doesn't come so far
    }));
}

void ZiviLevelUpHandler::TrackRankUp() {
    const Hero::HeroFrontDetail& hero = Hero();
    const RankUpCostData& cost = *_costs->FindRankUpCost(hero.Rank());
    _signalManager->Fire(KelvZiviRankUpSignal(Describe(hero.RosterId)));
    _analytics->TrackEconomySpentOn_RankUp(CurrencyType::Gold, static_cast<int>(cost.GoldCost));
    _analytics->TrackEconomySpentOn_RankUp(CurrencyType::XP, static_cast<int>(cost.XpCost));
    _analytics->TrackEconomySpentOn_RankUp(CurrencyType::Soul, static_cast<int>(cost.SoulCost));
    _analytics->TrackHero_RankUp(PlayerHeroes::NameForAnalytics(hero.FrontData));
}

}  // namespace ZVK
