#include "battle/view/DisplayResultHandlers.h"

#include "battle/IBattleManager.h"
#include "battle/view/BattleScreenSignals.h"
#include "battle/view/BattleUiHandler.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Animator.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "engine/Tweens.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/StringCollectionService.h"
#include "foundation/UiLayerSaverService.h"
#include "foundation/UiSignals.h"
#include "views/InventoryItemView.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(DisplayResultHandler, FIELDS(), EVENTS(FinishFadeIn, FinishFadeOut))

void DisplayResultHandler::ShowResult(std::string_view sound) {
    _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("battle_over"));
    _fadeInFinished = false;
    BaseUiHandler::Show();
    if (!Object().Get<Animator>()) _fadeInFinished = true;
    if (UiBackgroundHandler()) _signalManager->Fire(SetUiLayerSignal(UiBackgroundHandler()->UiLayer(), this));
    if (!_audioManager) return;
    _audioManager->StopBgm(1);  // the fanfare is music too
    _audioManager->PlaySfx(sound);
}

void DisplayResultHandler::FadeOut() {
    auto* animator = Object().Get<Animator>();
    if (!animator || !animator->IsActiveAndEnabled() || !animator->SetTrigger("Fade Out")) return FinishFadeOut();
    Object().IsLeaving = true;
}

void DisplayResultHandler::CloseBattle() {
    _time->Scale = 1;
    _battleManager->CloseBattle();
}

// ---- Victory

DEFINE_COMPONENT(
    DisplayVictoryHandler, FIELDS(_inventoryItemViewList, _acceptReward, _heroes, _note), EVENTS(ShowCells))

void DisplayVictoryHandler::OnCreate() { _acceptReward->Clicked.Add(On(&DisplayVictoryHandler::OnBackButtonPressed)); }

void DisplayVictoryHandler::OnBackButtonPressed() {
    if (_isRewardShown && _fadeInFinished && _battleUi->BeginLeaving()) FadeOut();
}

void DisplayVictoryHandler::Show(const BattleConfirmResult& confirmResult) {
    ShowResult("SFX_ResultVictory");
    _isRewardShown = false;
    _isPaperThere = !Object().Get<Animator>();
    _playerProgress->IsBattleWon = true;  // unless the server doesn't take it
    ShowHeroes();
    _battleManager->WinBattle(confirmResult, On(&DisplayVictoryHandler::ShowReward));
}

void DisplayVictoryHandler::ShowHeroes() {
    for (const auto& image : _heroes) image->Object().SetActive(false);
    auto ratingOf = [this](const std::string& rosterId) {
        auto hero = _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
        return hero ? hero->GetRating() : 0;
    };
    std::vector<std::string> party = _battleManager->PlayerPartyRosterIds();
    std::ranges::stable_sort(party, std::greater(), ratingOf);
    size_t next = 0;
    for (const std::string& rosterId : party) {
        auto roster = _playerHeroes->HeroRosterDictionary.ValueOr(rosterId, nullptr);
        if (!roster) continue;
        if (next == _heroes.size()) return;
        _heroSprites->LoadDetailSprites(roster.get(), On([image = _heroes[next++]](std::vector<Sprite> sprites) {
            if (sprites.empty() || !sprites.front()) return;
            image->Shown = sprites.front();
            image->Object().SetActive(true);
        }));
    }
}

void DisplayVictoryHandler::ShowReward(const std::vector<std::shared_ptr<Shared::RewardItem>>& rewards) {
    _isRewardShown = true;
    switch (_battleManager->CurrentBattleType()) {
        case BattleType::Campaign:
            TrackRewardAnalytic<BattleCampaignRewardAnalyticSignal>(*_signalManager, rewards);
            break;
        case BattleType::Tower: TrackRewardAnalytic<BattleTowerRewardAnalyticSignal>(*_signalManager, rewards); break;
        case BattleType::Dungeon:
            TrackRewardAnalytic<BattleDungeonRewardAnalyticSignal>(*_signalManager, rewards);
            _note->Get<LocalizationObject>()->SetStringID("LABEL_PLACE_NOT_COUNTED");
            break;
        case BattleType::Arena:  // which can't be fought again
            _note->Get<LocalizationObject>()->SetStringID("LABEL_DUEL_NOT_COUNTED");
            break;
        case BattleType::Labyrinth:  // which may have changed or closed meanwhile
            _note->Get<LocalizationObject>()->SetStringID("LABEL_PLACE_NOT_COUNTED");
            break;
        default: break;
    }
    bool isCounted = _playerProgress->IsBattleWon;
    bool isRepeated = isCounted && rewards.empty() && _battleManager->CurrentBattleType() == BattleType::Chronicle;
    if (isRepeated) _note->Get<LocalizationObject>()->SetStringID("LABEL_FOUGHT_AGAIN");
    _note->SetActive(!isCounted || isRepeated);
    _rewards = isCounted ? rewards : decltype(_rewards)();
    if (_isPaperThere) ShowCells();
}

// The reply and the paper come in either order.
void DisplayVictoryHandler::ShowCells() {
    _isPaperThere = true;
    _inventoryItemViewList.Show(_rewards.size(), [this](InventoryItemView& view, size_t place) {
        auto reward = _rewards[place];
        view.Init(reward.get(), On([this, reward] { _signalManager->Fire(DisplayTooltipPopup(reward)); }));
        if (reward && view.Amount->Object().IsActive()) CountUp(view, reward->Amount);
    });
}

void DisplayVictoryHandler::CountUp(InventoryItemView& view, int amount) {
    constexpr float Seconds = 0.5f;
    if (amount < 2) return;
    auto shown = std::make_shared<float>(1.f);
    _tweens
        ->Change(
            view, [shown] { return *shown; }, [shown, &view](float now) { view.SetAmount(std::round(*shown = now)); },
            static_cast<float>(amount), Seconds)
        .InRealTime();
}

void DisplayVictoryHandler::FinishFadeOut() {
    _signalManager->Fire(GlobalFadeOutSignal(On([this] { CloseBattle(); })));
}

// ---- Defeat

DEFINE_COMPONENT(DisplayDefeatHandler,
    FIELDS(_upgradeZivi, _summonZivi, _changeFormationButton, _back, _upgradeZiviLock, _summonZiviLock,
        _upgradeZiviText, _summonZiviText, _battleLostCauseText),
    EVENTS())

void DisplayDefeatHandler::OnCreate() {
    _upgradeZivi->Clicked.Add(On([this] {
        if (!CanPress()) return;
        _landing->LastChronicleZiviId.clear();
        if (CheckLock(_upgradeZiviLock, TutorialMenuLock::ZIVILIST))
            GoToMain(MainTabScreen::ZiviList, QuickMenu::ZIVILIST, "goto_upgrade_from_battle");
    }));
    _summonZivi->Clicked.Add(On([this] {
        if (!CanPress() || !CheckLock(_summonZiviLock, TutorialMenuLock::BASE)) return;
        _landing->LastChronicleZiviId.clear();
        GoToMain(MainTabScreen::Base, QuickMenu::GACHA, "goto_summon_from_battle");
    }));
    _changeFormationButton->Clicked.Add(On([this] {
        if (!CanPress()) return;
        _isRestarting = true;
        _signalManager->Fire(ButtonClickedSignal("change_formation_battle"));
        FadeOutCustom(On(&DisplayDefeatHandler::RestartBattle));
    }));
    _back->Clicked.Add(On(&DisplayDefeatHandler::OnBackButtonPressed));
}

void DisplayDefeatHandler::OnBackButtonPressed() {
    if (!CanPress() || !_back->IsInteractable()) return;
    _battleUi->SetToReturnToChronicle();
    _signalManager->Fire(BackFromBattleSignal());
    FadeOutCustom(On([this] { CloseBattle(); }));
}

bool DisplayDefeatHandler::CanPress() const { return _buttonInputIsAllowed && _fadeInFinished && !_battleUi->IsLeft(); }

bool DisplayDefeatHandler::CheckLock(const Ref<SceneObject>& lock, TutorialMenuLock feature) {
    if (lock->IsActive()) _signalManager->Fire(ShowLockedFeaturePopupSignal(feature));
    return !lock->IsActive();
}

void DisplayDefeatHandler::GoToMain(MainTabScreen tab, QuickMenu quickMenu, const char* button) {
    _battleManager->SetReturnScene("Main");
    _landing->FooterIdx = tab;
    _landing->QuickMenu = quickMenu;
    _signalManager->Fire(ButtonClickedSignal(button));
    FadeOutCustom(On([this] { CloseBattle(); }));
}

void DisplayDefeatHandler::Show() {
    _isRestarting = _buttonInputIsAllowed = false;
    ShowResult("SFX_ResultLose");
    bool isFirstLesson = _tutorialManager && _tutorialManager->IsCurrentlyOnChapter(CampaignPlaces::MenuLessons);
    BattleLostCause cause = _battleManager->LastBattleResult().BattleLostCause;
    _battleLostCauseText->Object().SetActive(cause != BattleLostCause::None);
    const char* advice = cause != BattleLostCause::ZiviDied                             ? "ROUND_UP"
                         : isFirstLesson                                                ? "FIRST_LESSON"
                         : _battleManager->CurrentBattleType() == BattleType::Labyrinth ? "LABYRINTH"
                                                                                        : "ZIVI_DIED";
    if (cause != BattleLostCause::None)
        _battleLostCauseText->SetValue(_stringCollectionService->GetStringGroup("raw.battle_lost_cause").Get(advice));
    _battleManager->LoseBattle(On([this] { _buttonInputIsAllowed = true; }));

    for (const auto& button : {_upgradeZivi, _summonZivi, _back}) button->SetInteractable(!isFirstLesson);
    if (!isFirstLesson && _battleManager->CurrentBattleType() != BattleType::Simulator)
        _signalManager->Fire(TriggerSpecialTutorialSignal());
}

void DisplayDefeatHandler::FadeOutCustom(Callback<> hideAction) {
    if (!_battleUi->BeginLeaving()) return;
    _buttonInputIsAllowed = false;
    _globalFadeOutHideAction = std::move(hideAction);
    FadeOut();
}

void DisplayDefeatHandler::FinishFadeOut() {
    if (_isRestarting) return _globalFadeOutHideAction.RunOnce();
    _signalManager->Fire(GlobalFadeOutSignal(std::exchange(_globalFadeOutHideAction, {})));
}

void DisplayDefeatHandler::RestartBattle() {
    _time->Scale = 1;
    _battleManager->RestartBattle();
}

void DisplayDefeatHandler::SetLocked(const Ref<SceneObject>& lock, const Ref<Text>& label, bool isLocked) {
    lock->SetActive(isLocked);
    label->Tint = Color(1, 1, 1, isLocked ? 100 / 255.f : 1);
}

}  // namespace ZVK::Battle
