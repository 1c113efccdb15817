#include "heroes/ZiviLevelUpHandler.h"

#include "analytics/AnalyticDataManager.h"
#include "data/records/TutorialPresets.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/IAudioManager.h"
#include "foundation/LoadingSignals.h"
#include "foundation/PopupSignals.h"
#include "heroes/HeroSignals.h"
#include "heroes/HeroStage.h"
#include "heroes/LevelUpDataManager.h"
#include "heroes/StatPopups.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "shell/hub/HubFeatures.h"
#include "shell/hub/MainMenuController.h"
#include "story/tutorial/TutorialManager.h"

#include <algorithm>

namespace ZVK {

using Shared::CurrencyType;

DEFINE_COMPONENT(HoldButton, FIELDS(), EVENTS())

void HoldButton::OnPress(const PointerEvent& event) {
    Button::OnPress(event);
    if (IsInteractable()) Pressed();
}
void HoldButton::OnRelease() {
    Button::OnRelease();
    Released();
}

DEFINE_COMPONENT(ZiviLevelUpHandler,
                 FIELDS(_btnLevelUpHero, _btnRankUpHero, _goldCost, _soulCost, _expCost, _tutorialLevelUpDialogueIds),
                 EVENTS())

namespace {

// Half a step less, since sums of steps are rounded.
constexpr float After(float seconds) { return seconds - Time::FixedStep / 2; }
constexpr float HoldStart = After(0.2f), HoldStep = After(0.1f);  // until the first repeated level, and between them
constexpr float IdleTime = After(1);                              // after which levels are sent

}  // namespace

void ZiviLevelUpHandler::OnCreate() {
    _btnLevelUpHero->Clicked.Add({this, &ZiviLevelUpHandler::LevelUpSingle});
    _btnLevelUpHero->Pressed.Add({this, [this] {
                                      _holdTimer = _buttonUpTimer = 0;
                                      _holdLevelUpBtn = true;
                                  }});
    _btnLevelUpHero->Released.Add({this, &ZiviLevelUpHandler::EndHold});
    _btnRankUpHero->Clicked.Add({this, &ZiviLevelUpHandler::RankUp});
    _lifecycle->Paused.Add({this, [this](bool isPaused) {
                                if (isPaused) SendBatch();
                            }});
}

void ZiviLevelUpHandler::OnEnable() { _btnRankUpHero->SetInteractable(true); }

void ZiviLevelUpHandler::OnDisable() {
    _holdLevelUpBtn = false;
    SendBatch();  // however the screen was left
}

// ---- The hero on the screen

Hero::HeroFrontDetail& ZiviLevelUpHandler::Hero() const { return *_screen->Hero(); }

bool ZiviLevelUpHandler::IsAtHighestRank() const { return Hero().Rank() >= Hero().Rarity(); }

bool ZiviLevelUpHandler::IsAtLevelLimit() const { return Hero().Level() >= _costs->LevelLimit(Hero().Rank()); }

void ZiviLevelUpHandler::Show() {
    bool isDone = IsAtHighestRank() && IsAtLevelLimit(), isRankDue = !IsAtHighestRank() && IsAtLevelLimit();
    _btnLevelUpHero->Object().SetActive(!IsAtLevelLimit());
    _btnRankUpHero->Object().SetActive(isRankDue);

    Currencies missing = isRankDue ? MissingForRank() : isDone ? Currencies() : MissingForLevel();
    auto show = [&](Cost& cost, CurrencyType type, bool isShown, float price) {
        cost.Row->SetActive(isShown);
        std::string owned = ToCurrency(_player->GetCurrency(type));
        if (std::ranges::count(missing, type)) owned = "<color=#da5136>" + owned + "</color>";
        cost.Amount->SetValue(owned + "/" + ToCurrency(price));
    };
    const RankUpCostData& rank = _costs->RankUpCost()[static_cast<size_t>(Hero().Rank())];
    const LevelUpCostData& level = _costs->LevelUpCost()[static_cast<size_t>(Hero().Level())];
    show(_goldCost, CurrencyType::Gold, !isDone, isRankDue ? rank.GoldCost : level.GoldCost);
    show(_soulCost, CurrencyType::Soul, isRankDue, rank.SoulCost);
    show(_expCost, CurrencyType::XP, !isDone && !isRankDue, level.XpCost);
}

// ---- What it takes

ZiviLevelUpHandler::Currencies ZiviLevelUpHandler::MissingForLevel() const {
    const LevelUpCostData& cost = _costs->LevelUpCost()[static_cast<size_t>(Hero().Level())];
    Currencies missing;
    if (cost.GoldCost > static_cast<float>(_player->GetCurrency(CurrencyType::Gold))) missing.push_back(CurrencyType::Gold);
    if (cost.XpCost > static_cast<float>(_player->GetCurrency(CurrencyType::XP))) missing.push_back(CurrencyType::XP);
    return missing;
}

ZiviLevelUpHandler::Currencies ZiviLevelUpHandler::MissingForRank() const {
    const RankUpCostData& cost = _costs->RankUpCost()[static_cast<size_t>(Hero().Rank())];
    Currencies missing;
    if (cost.GoldCost > static_cast<float>(_player->GetCurrency(CurrencyType::Gold))) missing.push_back(CurrencyType::Gold);
    if (cost.SoulCost > static_cast<float>(_player->GetCurrency(CurrencyType::Soul))) missing.push_back(CurrencyType::Soul);
    return missing;
}

void ZiviLevelUpHandler::TellMissing(const Currencies& missing) {
    bool isExperienceOnly = missing == Currencies{CurrencyType::XP};
    _signalManager->Fire(ShowInsufficientResourcePopupSignal(
        missing, {this, [this, isExperienceOnly] { GetMore(isExperienceOnly); }}));
}

// Experience is sold in the general store, everything else for diamonds.
void ZiviLevelUpHandler::GetMore(bool isExperienceOnly) {
    if (!isExperienceOnly) return _features->Open(HubFeature::Deals);
    if (_tutorialManager->IsFeatureLocked(TutorialMenuLock::GENERALSTORE))
        return _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::GENERALSTORE, true));
    if (_features->FindOrTell(HubFeature::Store))
        _screen->Leave({this, [this] { _controller->ShowSubMenu(SubMenu::Store, true); }});
}

// ---- Levels

void ZiviLevelUpHandler::LevelUpSingle() {
    Currencies missing = MissingForLevel();
    _signalManager->Fire(ButtonClickedSignal("lvup_tapped"));
    if (!missing.empty()) return TellMissing(missing);
    if (IsAtLevelLimit()) return;  // holding has just reached it
    LevelUp();
    _stage->PlayLevelUpVfx();
}

// During a lesson only if it is about this, up to the level that it asks for.
bool ZiviLevelUpHandler::CanHoldOn() const {
    if (IsAtLevelLimit()) return false;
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
    LevelUp();
    _speedLevelUp = 0;
}

void ZiviLevelUpHandler::LevelUp() {
    Hero::HeroFrontDetail& hero = Hero();
    const LevelUpCostData& cost = _costs->LevelUpCost()[static_cast<size_t>(hero.Level())];
    int gold = static_cast<int>(cost.GoldCost), experience = static_cast<int>(cost.XpCost);
    _player->RemoveCurrencies(CurrencyType::Gold, gold);
    _player->RemoveCurrencies(CurrencyType::XP, experience);
    _pending = {hero.RosterId, _pending.Count + 1, _pending.Gold + gold, _pending.Experience + experience};
    hero.SetLevel(hero.Level() + 1);
    _screen->UpdateLevelUp();
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonLevelUp");
    _screen->PlayLevelUpAnimation();
    _signalManager->Fire(ZiviLevelUpSignal(hero.HeroId(), hero.Level()));
}

void ZiviLevelUpHandler::EndHold() {
    _holdLevelUpBtn = false;
    _stage->StopLevelUpRepeatableVfx();
}

void ZiviLevelUpHandler::FixedUpdate() {
    if (_holdLevelUpBtn) {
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
    _buttonUpTimer = 0;
    _signalManager->Fire(StartLoadingSignal());
    _player->LevelUpHero(_sent.RosterId, {this, [this](auto reply) {
                                              _signalManager->Fire(EndLoadingSignal());
                                              TakeReply(reply->IsSuccess);
                                          }},
                         _sent.Count);
}

void ZiviLevelUpHandler::TakeReply(bool isSuccess) {
    Batch done = std::exchange(_sent, {});
    if (!isSuccess) return _afterSettling = {}, void();
    // The reply knows nothing of what was added meanwhile.
    _player->RemoveCurrencies(CurrencyType::Gold, _pending.Gold);
    _player->RemoveCurrencies(CurrencyType::XP, _pending.Experience);
    if (_pending.RosterId == done.RosterId) {
        auto hero = _player->HeroFrontDetails.Find(done.RosterId);
        if (hero) (*hero)->SetLevel((*hero)->Level() + _pending.Count);
    }
    TrackLevelUp(done);
    if (!_afterSettling) return;
    if (_pending.Count > 0)
        SendBatch();
    else
        _afterSettling.RunOnce();
}

void ZiviLevelUpHandler::Settle(Callback<> goOn) {
    EndHold();
    if (_afterSettling) return;
    if (_pending.Count == 0 && _sent.Count == 0) return goOn();
    _afterSettling = std::move(goOn);
    SendBatch();
}

EventPayload ZiviLevelUpHandler::Describe(const std::string& rosterId) const {
    auto hero = _player->HeroRosterDictionary.Find(rosterId);
    const auto& campaign = _player->Player().Campaign;
    return {{"id", _player->PlayerId()},
            {"episode_id", campaign.CurrentChapter},
            {"chapter_id", campaign.CurrentSegment},
            {"rank", hero ? (*hero)->Rank : 0},
            {"level", hero ? (*hero)->Level : 0},
            {"coins", _player->GetCurrency(CurrencyType::Gold)},
            {"soul", _player->GetCurrency(CurrencyType::Soul)},
            {"xp_currency", _player->GetCurrency(CurrencyType::XP)}};
}

void ZiviLevelUpHandler::TrackLevelUp(const Batch& batch) {
    auto hero = _player->HeroFrontDetails.Find(batch.RosterId);
    if (!hero) return;
    _signalManager->Fire(KelvZiviLevelUpSignal(Describe(batch.RosterId)));
    _analytics->TrackEconomySpentOn_LevelUp(CurrencyType::Gold, batch.Gold);
    _analytics->TrackEconomySpentOn_LevelUp(CurrencyType::XP, batch.Experience);
    _analytics->TrackHero_LevelUp(PlayerDataManager::NameForAnalytics((*hero)->FrontData), batch.Count);
}

// ---- Ranks

void ZiviLevelUpHandler::RankUp() {
    Settle({this, &ZiviLevelUpHandler::ShowZiviRankUpConfirmation});
}

void ZiviLevelUpHandler::ShowZiviRankUpConfirmation() {
    Currencies missing = MissingForRank();
    if (!missing.empty()) return TellMissing(missing);
    _rankUpConfirmation->ShowZiviRankUpConfirmation(Hero(), {this, &ZiviLevelUpHandler::RankUpZivi});
}

void ZiviLevelUpHandler::RankUpZivi(const Callback<>& close) {
    TrackRankUp();
    _btnRankUpHero->SetInteractable(false);
    _player->RankUpHero(Hero().RosterId, {this, [this, close](auto reply) {
                                              _btnRankUpHero->SetInteractable(true);
                                              close();
                                              if (!reply->IsSuccess)
                                                  return _signalManager->Fire(
                                                      ShowPopupSignal("popup.zividetail_rankup_failed"));
                                              if (_audioManager) _audioManager->PlaySfx("SFX_ButtonRankUp");
                                              _screen->PlayRankUpAnimation({});
                                          }});
}

void ZiviLevelUpHandler::TrackRankUp() {
    const Hero::HeroFrontDetail& hero = Hero();
    const RankUpCostData& cost = _costs->RankUpCost()[static_cast<size_t>(hero.Rank())];
    _signalManager->Fire(KelvZiviRankUpSignal(Describe(hero.RosterId)));
    _analytics->TrackEconomySpentOn_RankUp(CurrencyType::Gold, static_cast<int>(cost.GoldCost));
    _analytics->TrackEconomySpentOn_RankUp(CurrencyType::XP, static_cast<int>(cost.XpCost));
    _analytics->TrackEconomySpentOn_RankUp(CurrencyType::Soul, static_cast<int>(cost.SoulCost));
    _analytics->TrackHero_RankUp(PlayerDataManager::NameForAnalytics(hero.FrontData));
}

}  // namespace ZVK
