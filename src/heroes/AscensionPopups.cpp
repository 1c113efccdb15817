#include "heroes/AscensionPopups.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/ShareSignals.h"
#include "foundation/TellOpened.h"
#include "heroes/AltarDataManager.h"
#include "heroes/AscensionMenuUiHandler.h"
#include "heroes/AscensionSignals.h"
#include "records/ErrorCodes.h"
#include "records/IconPresets.h"
#include "simulation/StatGrowth.h"
#include "views/IconManager.h"

#include <algorithm>
#include <array>

namespace ZVK {

// ---- The comparison

DEFINE_COMPONENT(AscensionStatsView, FIELDS(_headings, _fuseMainMaterialStats, _fuseGoalStats), EVENTS())

void AscensionStatsView::Show(const Hero::HeroFrontDetail& main, const Hero::HeroFrontDetail& goal) {
    auto statsOf = [](const Hero::HeroFrontDetail& hero) {
        const auto& stats = hero.PrimaryStat();
        return std::array{hero.GetRating(), hero.Level(), stats.Health, stats.Attack, stats.Defense, stats.Speed};
    };
    _headings[0]->SetTagValue("[level]", std::to_string(main.Level()));
    _headings[1]->SetTagValue("[level]", std::to_string(goal.Level()));
    auto now = statsOf(main), then = statsOf(goal);
    for (size_t i = 0; i < std::min({_fuseMainMaterialStats.size(), _fuseGoalStats.size(), now.size()}); ++i) {
        _fuseMainMaterialStats[i]->SetValue(std::to_string(now[i]));
        _fuseGoalStats[i]->SetValue(std::to_string(then[i]));
        // Who was a fighter and becomes a healer strikes less hard.
        _fuseGoalStats[i]->SetStyle(then[i] > now[i]   ? "paper rise"
                                    : then[i] < now[i] ? "paper accent"
                                                       : "paper value");
    }
}

// ---- The question

DEFINE_COMPONENT(AscensionConfirmationUiHandler,
    FIELDS(_goalZiviPreview, _mainZiviMaterialPreview, _otherMaterialsPreview, _stats, _question, _lostLevel, _noButton,
        _yesButton, _closePopupFull),
    EVENTS())

void AscensionConfirmationUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _yesButton->Clicked.Add(On(&AscensionConfirmationUiHandler::Fuse));
    _noButton->Clicked.Add(On(&AscensionConfirmationUiHandler::OnBackButtonPressed));
    _closePopupFull->Clicked.Add(On(&AscensionConfirmationUiHandler::OnBackButtonPressed));
}

void AscensionConfirmationUiHandler::ShowConfirmationPopup() {
    auto main = _altar->GetCurrentMainMaterial();
    if (!main) return;
    Show();
    StartRoutine(TellOpened(_signalManager.get(), "zivi_synth_confirmation_popup"));
    _allowButtonInput = true;
    _closePopupFull->SetInteractable(!_tutorialManager->IsTutorialInProgress());

    auto grown = [this](const std::string& heroId) {
        auto hero = _builder->Build(heroId, 1);
        return _builder->Build(heroId, Battle::MaxLevel(hero->Rarity()));
    };
    _main = grown(main->HeroId);
    _goal = grown(_altar->CurrentFusionGoal()->HeroId);
    _stats->Show(*_main, *_goal);
    _mainZiviMaterialPreview->Init(*main);
    _goalZiviPreview->Init(_goal->FrontData, main->Level);  // the level goes on

    std::vector<std::shared_ptr<Shared::HeroRosterData>> others;
    for (const FusionMaterialSet& set : _altar->FusionMaterialSetList())
        others.insert(others.end(), set.HeroMaterialList.begin(), set.HeroMaterialList.end());
    others.erase(others.begin());
    for (size_t i = 0; i < _otherMaterialsPreview.size(); ++i) {
        _otherMaterialsPreview[i]->Object().SetActive(i < others.size());
        if (i < others.size()) _otherMaterialsPreview[i]->Init(*others[i]);
    }
    // Only the first one's level goes on.
    int highest = 1;
    for (const auto& hero : others) highest = std::max(highest, hero->Level);
    _lostLevel->Object().SetActive(highest > 1);
    _lostLevel->SetTagValue("[level]", std::to_string(highest));
    bool isMudraLost =
        std::ranges::any_of(others, [this](const auto& hero) { return _altar->HasGrownMudra(hero->RosterId); });
    // The new hero takes the place of one of them.
    bool isPartySmaller = _altar->IsInParty(main->RosterId) + std::ranges::count_if(others, [this](const auto& hero) {
        return _altar->IsInParty(hero->RosterId);
    }) > 1;
    _question->SetStringID(isMudraLost && isPartySmaller ? "CONFIRM_OF_PARTY_WITH_MUDRA"
                           : isMudraLost                 ? "CONFIRM_WITH_MUDRA"
                           : isPartySmaller              ? "CONFIRM_OF_PARTY"
                                                         : "CONFIRM_TEXT");
}

void AscensionConfirmationUiHandler::OnBackButtonPressed() {
    if (!std::exchange(_allowButtonInput, false)) return;
    Cancel();
    _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("ascension_refused"));  // the lesson lets him go
}

void AscensionConfirmationUiHandler::Withdraw() {
    _allowButtonInput = false;
    if (IsActiveAndEnabled() && !Object().IsLeaving) FadeOut();
}

void AscensionConfirmationUiHandler::Fuse() {
    if (!std::exchange(_allowButtonInput, false)) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    _altar->FuseZivi(On([this](auto reply) {
        if (!reply->IsSuccess) {
            _allowButtonInput = true;
            bool isLocked = reply->ErrorCode == ErrorCodes::HeroLocked;
            if (isLocked) _playerHeroes->LoadLocked();  // another device has locked him
            return TellRefusal(*_signalManager, *reply, isLocked ? "popup.locked_zivi" : "popup.synth_failed");
        }
        _signalManager->Fire(ZiviSynthSuccessSignal(_goal->HeroId()));
        FadeOut();
        _result->SetFuseResultData(*_main, *_goal);
        _screen->StartFuseAnimation();
        _signalManager->Fire(FuseZiviSuccessSignal());
        _signalManager->Fire(ZiviSynthTrackSIgnal(Format("{0}(*{1})", _goal->HeroName(), _goal->Rarity())));
    }));
}

void AscensionConfirmationUiHandler::ShowFuseResults() { _result->ShowFuseResults(); }

// ---- The result

DEFINE_COMPONENT(AscensionResultUiHandler,
    FIELDS(_goalZiviNameText, _goalZiviFactionImage, _goalZiviClassImage, _heroImage, _rarityStarImages, _fuseInfo,
        _resultPopupButton),
    EVENTS())

void AscensionResultUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _resultPopupButton->Clicked.Add(On(&AscensionResultUiHandler::OnBackButtonPressed));
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this](const StartScreenshotSignal& share) {
        if (share.ButtonID != "ZIVI_SYNTH_SHARE" || !_goal || !IsActiveAndEnabled()) return;
        const auto& hero = _goal->HeroData;
        _signalManager->Fire(ShareZiviSignal(hero.Name, hero.Star, "default", "Zivi_Synth"));
        Log::Info("Share Analytics : Share_Zivi ( {} , {} , default , Zivi_Synth)", hero.Name, hero.Star);
    });
}

void AscensionResultUiHandler::SetFuseResultData(const Hero::HeroFrontDetail& main, const Hero::HeroFrontDetail& goal) {
    _goal = &goal.FrontData;
    _fuseInfo->Show(main, goal);
    _goalZiviNameText->SetValue(Hero::DisplayName(goal.FrontData));
    _goalZiviFactionImage->Shown = _iconManager->GetFactionIcon(goal.Faction());
    _goalZiviClassImage->Shown = _iconManager->GetClassIcon(goal.HeroClassType());
    int count = goal.Rarity() % 6 ? goal.Rarity() % 6 : 1;
    Sprite star = _iconManager->GetZiviRarityIcon(DisplayType::STAR, goal.Rarity());
    for (size_t i = 0; i < _rarityStarImages.size(); ++i) {
        _rarityStarImages[i]->Shown = star;
        _rarityStarImages[i]->Object().SetActive(static_cast<int>(i) < count);
    }

    if (!_rest) _rest = _heroImage->Object().Position();
    const HeroSkinPreset* skin = _skins->GetHeroSkinData(goal.FrontData.DefaultSkinAssetId);
    AppearanceInfo look = skin ? skin->Appearance : AppearanceInfo();
    _heroImage->Object().SetPosition(
        *_rest + Vector3(look.SynthResultPositionOffset.X, -look.SynthResultPositionOffset.Y));
    _heroImage->Object().SetScale(look.SynthResultScale);
    _heroImage->SetEnabled(false);
    _heroSprites->LoadDetailSprites(&goal.FrontData, On([this, shown = _goal](const std::vector<Sprite>& sprites) {
        if (sprites.empty() || shown != _goal) return;
        _heroImage->Shown = sprites.front();
        _heroImage->SetEnabled(true);
    }));
}

void AscensionResultUiHandler::ShowFuseResults() {
    _isAllowingInput = true;
    Show();
}

void AscensionResultUiHandler::OnBackButtonPressed() {
    if (!std::exchange(_isAllowingInput, false)) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    FadeOut();
    _screen->OnFuseZiviComplete();
}

}  // namespace ZVK
