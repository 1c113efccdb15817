#include "battle/view/TurnDisplayHandler.h"

#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewSettings.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Animator.h"
#include "engine/Layouts.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "records/HeroDefinitions.h"

namespace ZVK::Battle {

namespace {
constexpr size_t MaxQueue = 6;
constexpr float LeftMostPos = -285, IntervalPos = 120;
constexpr float SlideDuration = 0.1f;
}  // namespace

DEFINE_COMPONENT(TurnBoxHandler,
    FIELDS(_isActiveTurnBox, _ornament, _rimImage, _iconImage, _groundImage, _factionGrounds, _roundText,
        _activeByDefault, _activeIfRoundNumber, _animator),
    EVENTS())

void TurnBoxHandler::Trigger(const char* name) { Animator::Trigger(_animator, name); }

void TurnBoxHandler::Reset(bool isRound) {
    _avatarIndex = -1;
    for (const auto& part : _activeByDefault) part->SetActive(!isRound);
    for (const auto& part : _activeIfRoundNumber) part->SetActive(isRound);
    AnimSetTriggerDefault();
    _isCurrentlyVisible = true;
    Object().Opacity = 1;
}

void TurnBoxHandler::Setup(int avatarIndex, Sprite icon, Color rimColor, bool applyTeamColorToRim) {
    Reset(false);
    _avatarIndex = avatarIndex;
    if (applyTeamColorToRim) {
        if (_ornament) _ornament->Tint = rimColor;
        if (_rimImage) _rimImage->Tint = rimColor;
    }
    ShowFaction(avatarIndex);
    ShowIcon(std::move(icon));
    const auto& visuals = _battleManager->ZiviVisualInfo();
    _iconImage->Tint = visuals && visuals->IsShadow(avatarIndex) ? _settings->ShadowTint : Color();
    _iconImage->Object().SetScale({IsPlayerSide(avatarIndex) ? 1.f : -1.f, 1, 1});
}

void TurnBoxHandler::ShowIcon(Sprite icon) {
    _iconImage->SetEnabled(icon != nullptr);  // without a picture it would be a white box
    _iconImage->Shown = std::move(icon);
}

void TurnBoxHandler::ShowFaction(int slot) {
    const auto& battle = _battleManager->CurrentBattleInfo();
    const HeroDetailStat* participant = battle ? battle->GetParticipant(slot) : nullptr;
    const Hero::HeroFrontData* hero = participant ? _heroes->TryGetHeroFrontData(participant->HeroId) : nullptr;
    size_t faction = hero ? static_cast<size_t>(hero->HeroData.Faction) : 0;
    if (_groundImage && faction < _factionGrounds.size()) _groundImage->Shown = _factionGrounds[faction];
}

void TurnBoxHandler::Setup(int roundNumber) {
    Reset(true);
    if (_roundText) _roundText->SetValue(std::to_string(roundNumber));
}

void TurnBoxHandler::SetVisibility(bool isVisible) {
    if (std::exchange(_isCurrentlyVisible, isVisible) && isVisible) return;
    Object().Opacity = 0;
    if (isVisible) _tweens->Fade(Object(), 1, 0.15f);
}

void TurnBoxHandler::AnimSetTriggerDefault() {
    if (!_isActiveTurnBox) Trigger("Default");
}

void TurnBoxHandler::AnimSetTriggerActiveTurn(int index, bool turnIsSkill) {
    Trigger(!turnIsSkill ? "TurnActive" : IsPlayerSide(index) ? "TurnActiveSkillAlly" : "TurnActiveSkillEnemy");
}

void TurnBoxHandler::AnimSetTriggerEnergy(int index, bool energyFull) {
    if (!energyFull) return AnimSetTriggerDefault();
    Trigger(IsPlayerSide(index) ? "Skill" : "SkillEnemy");
}

// ---- The queue

DEFINE_COMPONENT(TurnDisplayHandler, FIELDS(_tray, _activeTurnBox, _template, _queueParent, _poolParent), EVENTS())

void TurnDisplayHandler::Init(const FrontBattleInfo& battleInfo, BattleViewHeroState& heroState) {
    _battleViewHeroState = &heroState;
    const auto& party = _battleManager->PlayerPartyRosterIds();
    for (int slot = 0; slot < SlotCount; ++slot) {
        const HeroDetailStat* participant = battleInfo.GetParticipant(slot);
        if (!participant) continue;
        HeroLook look = _heroDataLibrary->TryGetHeroFrontData(participant->HeroId);
        size_t place = static_cast<size_t>(slot);
        auto roster =
            place < party.size() ? _playerHeroes->HeroRosterDictionary.ValueOr(party[place], nullptr) : nullptr;
        if (roster) look = roster.get();
        _heroSpriteManager->LoadIconSprite(look, On([this, slot](Sprite icon) {
            _battleCharIconsDict[slot] = icon;
            // Boxes that came before it
            if (_activeTurnBox->AvatarIndex() == slot) _activeTurnBox->ShowIcon(icon);
            if (auto held = _boxDict.find(slot); held != _boxDict.end()) held->second->ShowIcon(icon);
        }));
    }
}

bool TurnDisplayHandler::IsSkillReady(int slot) const {
    const auto* hero = _battleViewHeroState->GetHeroState(slot);
    return hero && hero->IsSkillReady();
}

TurnBoxHandler& TurnDisplayHandler::TakeBox() {
    TurnBoxHandler* box;
    if (_pooledBoxes.empty()) {
        box = _layouts->Copy(*_template, *_queueParent);
    } else {
        box = _pooledBoxes.front().get();
        _pooledBoxes.erase(_pooledBoxes.begin());
        box->Object().SetParent(*_queueParent, false);
    }
    box->Object().SetActive(true);
    box->Object().SetPosition({LeftMostPos - IntervalPos, 0, 0});
    return *box;
}

void TurnDisplayHandler::SetupBox(TurnBoxHandler& box, int number, bool isRoundHandler) {
    if (isRoundHandler) return box.Setup(number);
    auto icon = _battleCharIconsDict.find(number);
    box.Setup(number, icon == _battleCharIconsDict.end() ? nullptr : icon->second,
        IsPlayerSide(number) ? _battleViewSettings->PlayerColor : _battleViewSettings->EnemyColor, true);
}

void TurnDisplayHandler::ShowNextTurn(int curActorIdx, std::span<const HeroSpeed> curSpeedList) {
    _tray->Show();
    if (curActorIdx >= 0) {
        _activeTurnBox->Object().SetActive(true);
        SetupBox(*_activeTurnBox, curActorIdx, false);
        _activeTurnBox->AnimSetTriggerActiveTurn(curActorIdx, IsSkillReady(curActorIdx));
    }
    size_t shown = 0;
    for (const HeroSpeed& speed : curSpeedList) {
        int slot = speed.Index;
        auto held = _boxDict.find(slot);
        const auto* hero = _battleViewHeroState->GetHeroState(slot);
        if (speed.CurrentSpeed <= 0 || !hero || !hero->IsAlive) {
            if (held == _boxDict.end()) continue;
            held->second->Object().SetActive(false);
            held->second->Object().SetParent(*_poolParent, false);
            _pooledBoxes.push_back(held->second);
            _boxDict.erase(held);
            continue;
        }
        if (held == _boxDict.end()) {
            TurnBoxHandler& box = TakeBox();
            SetupBox(box, slot, false);
            held = _boxDict.emplace(slot, &box).first;
        }
        TurnBoxHandler& box = *held->second;
        box.SetVisibility(shown < MaxQueue);
        box.AnimSetTriggerEnergy(slot, IsSkillReady(slot));  // it may have lost its energy
        _tweens->Move(box.Object(), {LeftMostPos + IntervalPos * static_cast<float>(shown++), 0, 0}, SlideDuration)
            .Snapping();
    }
}

void TurnDisplayHandler::EndRound() { _activeTurnBox->Object().SetActive(false); }

}  // namespace ZVK::Battle
