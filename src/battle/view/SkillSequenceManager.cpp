#include "battle/view/SkillSequenceManager.h"

#include "battle/IBattleManager.h"
#include "battle/view/ActorLight.h"
#include "battle/view/BattleBarManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/BattleViewTimescaleManager.h"
#include "battle/view/SkillDisplayManager.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "foundation/RecordTexts.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(SkillSequenceManager, FIELDS(), EVENTS())

void SkillSequenceManager::Init(const PositionMarker::BattleAvatars& avatars) {
    if (!_settings) return Log::Error("SequenceSettingPreset Null");
    _battleAvatars = avatars;
}

void SkillSequenceManager::StartSkillSequence(const BattleActionLog& actionLog, Command command) {
    const SkillFrontData* skill = _settings ? _skills->TryGetSkillFrontData(actionLog.ActionId) : nullptr;
    if (!skill) return command->ExecuteOnDone();
    if (_current != SkillSequence::None) return _next.push_back({&actionLog, std::move(command)});

    _actionLog = &actionLog;
    _skill = skill;
    _command = std::move(command);
    _caster = _battleAvatars[static_cast<size_t>(actionLog.ActorIdx)];
    PlaySequence(SkillSequence::Intro);
}

void SkillSequenceManager::PlaySequence(SkillSequence next) {
    _current = next;
    switch (next) {
        case SkillSequence::None: break;
        case SkillSequence::Intro: StartRoutine(PlayIntro()); break;
        case SkillSequence::MainSkillAnimation:
            if (!_caster) return PlayNextSequence();
            _caster->Test_PlaySkill(*_actionLog, _command, On(&SkillSequenceManager::PlayNextSequence));
            break;
        case SkillSequence::Outro: StartRoutine(PlayOutro()); break;
        default: EndSkillSequence();
    }
}

void SkillSequenceManager::EndSkillSequence() {
    _skillDisplay->HideActiveSkillNotification(_actionLog->ActorIdx);
    _camera->SetCameraAutoRotateActiveState(true);
    if (_areAlliesHidden) MoveAllies(OnAllySkillTransitionType::In, false);  // the next skill has waits of its own
    _bars->ShowBuffs();
    if (_light) _light->Follow(-1);
    _current = SkillSequence::None;
    Command command = std::exchange(_command, nullptr);
    command->ExecuteOnDone();
    if (_current != SkillSequence::None || _next.empty()) return;
    Waiting next = _next.front();
    _next.pop_front();
    StartSkillSequence(*next.ActionLog, next.Done);
}

bool SkillSequenceManager::SkipsZoom() const {
    return _battleManager->SecondaryBattleSetting().FastBattleSequenceSetting ||
           _timescale->CurrentBattleSpeed() == BattleSpeed::Quadruple;
}

Routine SkillSequenceManager::PlayIntro() {
    if (!_caster) {
        PlayNextSequence();
        co_return;
    }
    const Skill::SkillSequenceData sequence = _skill->SkillSequenceData.value_or(Skill::SkillSequenceData());
    bool skipsZoom = SkipsZoom();
    _waits = 0;
    _caster->CastSkill();
    if (_light) _light->Follow(_caster->Idx);
    if (_battleUi) _battleUi->CharacterDisplayCastSkill(_caster->Idx);
    if (skipsZoom) _skillDisplay->DisplayActiveSkillNotification(GetName(*_skill), _caster->Idx);
    if (sequence.IntroHideAllies) {
        _bars->HideBars();
        MoveAllies(OnAllySkillTransitionType::Out);
        co_await WaitForAll();
    }
    if (sequence.IntroCastPosition != Skill::SkillCastPosition::InPlace) {
        co_await MoveToCastPosition();
    }
    if (!skipsZoom) {
        co_await ShowCasting();
        co_await Seconds(_settings->PostZoomToSkillStartDelay);
    }
    if (sequence.IntroShowAllies) {
        MoveAllies(OnAllySkillTransitionType::In);
        co_await WaitForAll();
    }
    PlayNextSequence();
}

// Without losing a frame when nobody is awaited.
Routine SkillSequenceManager::WaitForAll() {
    if (_waits > 0) {
        co_await Until([this] { return _waits <= 0; });
    }
}

Routine SkillSequenceManager::MoveToCastPosition() {
    if (!_caster) co_return;
    Vector3 offset = _skill->SkillSequenceData->IntroCastPositionOffset;
    if (!IsPlayerSide(_caster->Idx)) offset.X = -offset.X;
    Vector3 place = _positionMarker->GetCastPosition(_skill->SkillSequenceData->IntroCastPosition, _caster->Idx);
    ++_waits;
    _caster->Test_MoveToPosition(true, place + offset, On([this] { --_waits; }));
    co_await WaitForAll();
}

Routine SkillSequenceManager::ShowCasting() {
    if (!_caster) co_return;
    _caster->Test_CastSkillStartAnimation();
    _skillDisplay->ShowZoomInSkillName(*_skill);
    ++_waits;
    _camera->SkillZoomSequenceToPosition(_caster->Object().WorldPosition(), _caster->Size, On([this] { --_waits; }));
    co_await WaitForAll();
    _skillDisplay->EndZoomInSkillName();
}

Routine SkillSequenceManager::PlayOutro() {
    _waits = 0;
    const Skill::SkillSequenceData sequence = _skill->SkillSequenceData.value_or(Skill::SkillSequenceData());
    bool hasMoved =
        sequence.EndSkillSequenceAtCastPosition || sequence.IntroCastPosition != Skill::SkillCastPosition::InPlace;
    if (hasMoved && _caster) {
        ++_waits;
        _caster->Test_MoveToPositionDefault(On([this] { --_waits; }));
        co_await WaitForAll();
    }
    if (sequence.OutroShowAllies) {
        MoveAllies(OnAllySkillTransitionType::In);
        co_await WaitForAll();
    }
    if (_caster) {
        ++_waits;
        _caster->Test_CheckActionIncident(*_actionLog, _command, On([this] { --_waits; }));
        co_await WaitForAll();
    }
    PlayNextSequence();
}

// The caster's side leaves the stage to it, or comes back. Each figure that is awaited is one more wait.
void SkillSequenceManager::MoveAllies(OnAllySkillTransitionType transition, bool isAwaited) {
    _areAlliesHidden = transition == OnAllySkillTransitionType::Out;
    int caster = _actionLog->ActorIdx;
    for (int slot : SlotsOf(caster)) {
        const auto& ally = _battleAvatars[static_cast<size_t>(slot)];
        if (slot == caster || !ally || ally->IsDeath) continue;
        if (_settings->OnAllySkillAnimationType == OnAllySkillAnimationType::None) {
            SetBattleAvatarActiveState(slot, transition);
            continue;
        }
        _waits += isAwaited;
        ally->PlayOnAllySkillTransitionAnimation(_settings->OnAllySkillAnimationType, transition,
            On([this, isAwaited] { _waits -= isAwaited; }), On([this, slot, transition, isAwaited] {
                SetBattleAvatarActiveState(slot, transition);
                _waits -= isAwaited;
            }));
    }
}

void SkillSequenceManager::SetBattleAvatarActiveState(int slot, OnAllySkillTransitionType transition) {
    _positionMarker->SetBattleAvatarActiveState(slot, transition != OnAllySkillTransitionType::Out);
}

}  // namespace ZVK::Battle
