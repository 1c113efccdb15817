#include "battle/view/CharacterDisplayView.h"

#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleScreenSignals.h"
#include "bundles/AssetBundleLoader.h"
#include "data/heroes/HeroSpriteManager.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "records/HeroDefinitions.h"
#include "records/IconPresets.h"
#include "simulation/SkillDataLibrary.h"
#include "views/IconManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(CharacterDisplayView,
    FIELDS(_root, _activeSkillContainer, _animator, _moves, _picture, _factionImage, _activeSkillIcon, _rankBackground,
        _rankRim, _sigilImage, _factionGround, _healthSlider, _energySlider, _button, _rankBackgrounds, _rankRims),
    EVENTS())

void CharacterDisplayView::OnCreate() {
    _button->Clicked.Add(On(&CharacterDisplayView::OnTapped));
    _input->OnAutoUpdated.Add(On([this](bool) { OnAutoUpdated(); }));
}

// The first values come before the portrait can be seen, and an animator that is hidden forgets them.
void CharacterDisplayView::OnEnable() {
    SetSkillState(_skillState);
    if (_isDead) PlayAnimDead();
}

void CharacterDisplayView::OnDestroy() {
    for (; _loading > 0; --_loading) _signalManager->Fire(LoadAssetEndSignal());
}

void CharacterDisplayView::Show(const Shared::HeroRosterData* roster, const Hero::HeroFrontData& hero, int slot) {
    _slot = slot;
    _ziviID = hero.HeroData.HeroId;
    Object().SetActive(true);
    _root->SetActive(true);
    HeroLook look = &hero;
    if (roster) look = roster;
    ++_loading;
    _signalManager->Fire(LoadAssetStartSignal());
    auto loaded = [this](Sprite picture) {
        if (picture) _picture->Shown = std::move(picture);
        --_loading;
        _signalManager->Fire(LoadAssetEndSignal());
    };
    _heroSprites->LoadPotraitSprite(look, On(loaded), On([loaded](BundleError) mutable { loaded(nullptr); }));
    _factionImage->Shown = _icons->GetFactionIcon(hero.HeroData.Faction);
    if (_sigilImage) _sigilImage->Shown = _icons->GetSigilElementIcon(hero.HeroData.Faction);
    if (_factionGround)
        _factionGround->Shown = _icons->GetSigilElementIcon(hero.HeroData.Faction, DisplayType::BACKGROUND);
    const auto& skills = hero.HeroData.Skills;
    const Skill::SkillFrontData* skill = skills.empty() ? nullptr : _skills->TryGetSkillFrontData(skills.front());
    _activeSkillIcon->Shown = skill && !skill->SkillIcon.empty() ? _pictures->Get(skill->SkillIcon) : nullptr;
    InitRarityVisual(hero.HeroData.Star);
    _isEnergyFull = false;
    ShowEnergy();
}

// Without leaving a gap in their row.
void CharacterDisplayView::Hide() {
    _root->SetActive(false);
    Object().SetActive(false);
}

void CharacterDisplayView::OnTapped() {
    if (!_isEnergyFull) return;
    _input->SetCasting(_slot);
    if (std::exchange(_hasCharged, true)) return;
    SetSkillState(SkillState::Charging);
    _signalManager->Fire(ZiviReadyActiveSkillSignal(_ziviID));
}

void CharacterDisplayView::OnEnergyFilled() {
    _signalManager->Fire(ZiviEnergyFullSignal(_ziviID));
    if (_input->IsAutoMode()) _input->SetCasting(_slot);
    SetSkillState(_input->IsAutoMode() ? SkillState::Charging : SkillState::Ready);
}

void CharacterDisplayView::InitValue(float healthRatio, float energyRatio) {
    _healthSlider->SetValue(healthRatio);
    _energySlider->SetValue(energyRatio);
    _isEnergyFull = energyRatio >= 1 && healthRatio > 0;
    if (energyRatio >= 1) OnEnergyFilled();
}

void CharacterDisplayView::UpdateValue(float healthRatio, float energyRatio) {
    float health = _healthSlider->Value(), energy = _energySlider->Value();
    _healthSlider->SetValue(healthRatio);
    _energySlider->SetValue(energyRatio);
    if (healthRatio < health) PlayMove("Damage");
    _isEnergyFull = energyRatio >= 1 && healthRatio > 0;
    if (energy < 1 && energyRatio >= 1) {
        OnEnergyFilled();
    } else if (energy >= 1 && energyRatio < 1) {
        _input->ResetInput(_slot);
        _hasCharged = false;  // what was ordered is off, also when an enemy has taken the energy
        SetSkillState(SkillState::Inactive);
    }
}

void CharacterDisplayView::OnAutoUpdated() {
    if (!_isEnergyFull) return;
    if (_input->IsAutoMode()) _signalManager->Fire(ZiviEnergyFullSignal(_ziviID));
    SetSkillState(_input->IsSkillAvailable(_slot, 0) ? SkillState::Charging : SkillState::Ready);
    _input->SetCasting(_slot);
}

// ---- Looks

void CharacterDisplayView::ShowEnergy() {
    _activeSkillContainer->SetActive(_isEnergyFull);
    _animator->SetBool("EnergyFull", _isEnergyFull);
}

void CharacterDisplayView::PlayAnimation(const char* trigger) {
    ShowEnergy();
    _animator->SetTrigger(trigger);
}

void CharacterDisplayView::PlayMove(const char* trigger) {
    ShowEnergy();
    _moves->SetTrigger(trigger);
}

void CharacterDisplayView::SetSkillState(SkillState state) {
    _skillState = state;
    ShowEnergy();
    _animator->SetInt("Skill State", static_cast<int>(state));
}

void CharacterDisplayView::PlayAnimCastSkill() {
    PlayAnimation("Use Skill");
    _hasCharged = false;
    SetSkillState(SkillState::Inactive);
}

void CharacterDisplayView::PlayAnimDead() {
    PlayAnimation("Dead");
    _isDead = true;
}

void CharacterDisplayView::StandUp() {
    _isDead = false;
    _animator->Play("Rest");
}

void CharacterDisplayView::InitRarityVisual(int rarity) {
    // The steps at which the background and the rim change.
    int background = rarity < 4 ? -1 : rarity < 6 ? rarity - 4 : rarity < 10 ? 2 : 3;
    if (_rankBackgrounds.size() < 4) {
        Log::Error("Rank Background Array Count is Insufficient");
    } else {
        _rankBackground->Object().SetActive(background >= 0);
        if (background >= 0) _rankBackground->Shown = _rankBackgrounds[static_cast<size_t>(background)];
    }
    if (_rankRims.size() < 5) return Log::Error("Rank Rim Array Count is Insufficient");
    _rankRim->Object().SetActive(true);
    if (rarity > 0) _rankRim->Shown = _rankRims[static_cast<size_t>(background + 1)];
}

}  // namespace ZVK::Battle
