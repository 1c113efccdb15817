#include "battle/view/SelectBoxHandler.h"

#include "battle/BattleRestrictionData.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleSelection.h"
#include "battle/view/EnemyDetailPopupInfoHandler.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/DoubleTap.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "foundation/GameState.h"
#include "foundation/IAudioManager.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"

namespace ZVK::Battle {

SelectBoxInfo SelectBoxInfo::Create(std::string rosterId, std::string heroId, int level,
    std::optional<float> healthRate, std::optional<float> energyRate) {
    SelectBoxInfo info;
    info.RosterId = std::move(rosterId);
    info.HeroId = std::move(heroId);
    info.Level = level;
    info.ShowBar = healthRate || energyRate;
    info.HealthRate = healthRate.value_or(1);
    info.EnergyRate = energyRate.value_or(1);
    return info;
}

// ---- The button

DEFINE_COMPONENT(SelectBoxButtonHandler, FIELDS(), EVENTS())

void SelectBoxButtonHandler::OnPress(const PointerEvent& event) {
    if (_hold == Hold::None) {
        _hold = Hold::Begun;
        _startHolding = _time->Now;
    }
    Button::OnPress(event);
}

// Whoever held it to the end has had an answer.
void SelectBoxButtonHandler::OnTap(const PointerEvent& event) {
    if (_hold == Hold::Complete) return;
    if (IsInteractable())
        Button::OnTap(event);
    else
        Refused();
}

void SelectBoxButtonHandler::OnRelease() {
    _hold = Hold::None;
    OnHolding(false);
    Button::OnRelease();
}

void SelectBoxButtonHandler::Update() {
    if (IsHoldLocked) return;
    double held = _time->Now - _startHolding;
    if (_hold == Hold::Begun && held > InitialHoldDelay) {
        _hold = Hold::Confirmed;
        OnHolding(true);
    } else if (_hold == Hold::Confirmed && held > InitialHoldDelay + HoldFinishDuration) {
        _hold = Hold::Complete;
        OnHoldComplete();
    }
}

// ---- The box

DEFINE_COMPONENT(SelectBoxHandler,
    FIELDS(_backgroundImage, _heroImage, _factionImage, _frameImage, _overlay, _selectedMark, _lockMark, _barContainer,
        _skinMark, _guestMark, _holdMark, _selectButton, _starImages, _levelText, _healthSlider, _energySlider,
        _sigilImage, _factionGround, _tutorialTarget),
    EVENTS())

void SelectBoxHandler::OnCreate() {
    _selectButton->Clicked.Add(On([this] {
        SelectHero();
        _selection->CheckBattle();
        if (_enemyPopup->IsShowing()) _enemyPopup->FadeOut();
    }));
    _selectButton->OnHolding.Add(On([this](bool isHeld) { _holdMark->SetActive(isHeld); }));
    _selectButton->OnHoldComplete.Add(On([this] {
        _holdMark->SetActive(false);
        if (_enemyPopup->IsShowing()) _enemyPopup->FadeOut();
        _info.HoldCompleteAction(_info.RosterId);
    }));
    _selectButton->Refused.Add(On([this] {
        if (!_restrictions->IsBanned(_info.RosterId)) _signalManager->Fire(ShowTimedPopupSignal("popup.party_full"));
    }));
    _signalManager->Subscribe<TemporaryLockFeatureSignal>(this, [this](const TemporaryLockFeatureSignal& signal) {
        if (!_tutorialTarget || signal.TempLock.ZiviId != _tutorialTarget->Id()) return;
        if (signal.TempLock.Lock == TemporaryLock::TapZivi) _isTapLocked = true;
        if (signal.TempLock.Lock == TemporaryLock::HoldZivi) _selectButton->IsHoldLocked = true;
    });
    _signalManager->Subscribe<InteractiveTutorialTaskFinishedSignal>(
        this, [this] { _isTapLocked = _selectButton->IsHoldLocked = false; });
}

void SelectBoxHandler::InitializeView(const SelectBox_Model& model, bool requireMajorChanges) {
    _info = model.Info;
    auto roster = _playerHeroes->HeroRosterDictionary.ValueOr(_info.RosterId, nullptr);
    const Hero::HeroFrontData* hero = _heroLibrary->TryGetHeroFrontData(_info.HeroId);
    _skinMark->SetActive(roster && !roster->Skin.empty());
    if (roster) _heroSprites->LoadIconSprite(roster.get(), _icons->Into(*_heroImage));
    _factionImage->Shown = _icons->GetFactionIcon(model.Faction);
    if (_sigilImage) _sigilImage->Shown = _icons->GetSigilElementIcon(model.Faction);
    if (_factionGround) _factionGround->Shown = _icons->GetSigilElementIcon(model.Faction, DisplayType::BACKGROUND);
    _levelText->SetTagValue("[level]", std::to_string(_info.Level));
    _barContainer->SetActive(_info.ShowBar);
    _healthSlider->SetValue(_info.HealthRate);
    _energySlider->SetValue(_info.EnergyRate);
    _guestMark->SetActive(!_info.Locked && _info.IsTemporary);
    _holdMark->SetActive(false);
    if (_tutorialTarget) _tutorialTarget->SetId("BATTLEZIVI" + _info.HeroId);
    if (hero) ShowRarity(hero->HeroData.Star);
    if (requireMajorChanges) RestorePlace();
    if (_restrictions->IsBanned(_info.RosterId)) EnableOverlay();  // also on pages made after the rule was shown
    ShowMarks();
}

void SelectBoxHandler::RestorePlace() {
    std::vector<std::string> party = _formation->PreviousParty();
    auto place = std::find(party.begin(), party.end(), _info.RosterId);
    if (place == party.end() || _restrictions->IsBanned(_info.RosterId)) return;
    auto slot = static_cast<int>(place - party.begin());
    _formation->SetHeroToParty(_info.HeroId, _info.RosterId, slot);
    // Nobody has tapped him, but no lesson need ask for him, or for somebody in his place.
    if (IsInFormation()) {
        _signalManager->Fire(ActivitySignal(ActionType::SelectZivi, _info.HeroId));
        _signalManager->Fire(FormationChangeActivitySignal("Place_" + std::to_string(slot)));
    }
    _selection->CheckBattle();
}

void SelectBoxHandler::ShowRarity(int rarity) {
    _icons->ShowStars(_starImages, rarity);
    _backgroundImage->Shown = _icons->GetZiviRarityIcon(DisplayType::BACKGROUND, rarity);
    _frameImage->Shown = _icons->GetZiviRarityIcon(DisplayType::FRAME, rarity);
}

bool SelectBoxHandler::IsInFormation() const { return _formation->IsInParty(_info.RosterId); }

void SelectBoxHandler::ShowMarks() {
    _lockMark->SetActive(_info.Locked && IsInFormation());
    _selectedMark->SetActive(!_info.Locked && IsInFormation());
}

void SelectBoxHandler::PutOn(int slot) {
    SelectHero(slot);
    _selection->CheckBattle();
}

void SelectBoxHandler::SelectHero(std::optional<int> slot) {
    if (_info.Locked || (_isTapLocked && _tutorial && _tutorial->IsTutorialInProgress())) return;
    if (_doubleTap->IsSecond(_selectedAt) && !slot) return;
    bool wasIn = IsInFormation();
    if (_audioManager) _audioManager->PlaySfx(wasIn ? "SFX_ZiviUnselect" : "SFX_ZiviSelect");
    if (wasIn) {
        _formation->DeletePlayerAvatar(_info.RosterId);
        _selection->DisableBoxOverlays();
        _signalManager->Fire(DeselectZiviFromFormationSignal(_info.HeroId));
    } else {
        if (slot)
            _formation->SetHeroToParty(_info.HeroId, _info.RosterId, *slot);
        else
            _formation->InsertHeroToParty(_info.HeroId, _info.RosterId);
        _selection->EnableBoxOverlays();
        if (IsInFormation()) _signalManager->Fire(SelectZiviToFormationSignal(_info.HeroId));
    }
    ShowMarks();
    _selection->DisplayRating();
}

void SelectBoxHandler::EnableOverlay() {
    _overlay->SetActive(true);
    _selectButton->SetInteractable(false);
}

void SelectBoxHandler::DisableOverlay() {
    _overlay->SetActive(false);
    _selectButton->SetInteractable(true);
}

DEFINE_COMPONENT(SelectBoxList, FIELDS(_scrollRect, _trayContainerParent, _viewTemplate), EVENTS())

void SelectBoxList::OnViewInstantiated(SelectBoxHandler& box) {
    if (IsOverlayActive) box.EnableOverlay();
}

}  // namespace ZVK::Battle
