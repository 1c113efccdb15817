#include "battle/view/SkillTriggerHandler.h"

#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleIncidentsManager.h"
#include "battle/view/BattlePlayer.h"
#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/SkillEffects.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "simulation/ActionReceivers.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(SkillTriggerHandler, FIELDS(), EVENTS())

namespace {

constexpr float SecondsPerBuff = 0.75f;  // at every speed

// The receivers of all incidents of the kind with which the action begins.
std::vector<int> GetTargets(const BattleActionLog& action) {
    std::vector<int> targets;
    for (const BattleIncident& incident : action.Incidents)
        if (incident.Type == (*action.Incidents.begin()).Type)
            targets.insert(targets.end(), incident.Receivers.begin(), incident.Receivers.end());
    return targets;
}

}  // namespace

void SkillTriggerHandler::Run(Routine routine) {
    std::erase_if(_running, [this](RoutineId id) { return !_runner->IsRunning(id); });
    if (RoutineId id = _runner->Start(_avatars.get(), std::move(routine))) _running.push_back(id);
}

void SkillTriggerHandler::OnDestroy() {
    for (RoutineId id : _running) _runner->Stop(id);
}

void SkillTriggerHandler::AddBuffInflictedOnHit(const std::vector<BuffEffectType>& buffs) {
    for (BuffEffectType buff : buffs)
        if (std::find(_buffInflictedOnhit.begin(), _buffInflictedOnhit.end(), buff) == _buffInflictedOnhit.end())
            _buffInflictedOnhit.push_back(buff);
}

// ---- The main animation

void SkillTriggerHandler::Test_StartSkillAnimation(
    const BattleActionLog& actionLog, Command command, Callback<> onSkillAnimationDone) {
    const SkillFrontData* skill = _skills->TryGetSkillFrontData(actionLog.ActionId);
    if (!skill) {
        Log::Error("SkillData Null, Ending Current Turn");
        return command->ExecuteOnDone();
    }
    _buffInflictedOnhit.clear();
    auto* avatar = Object().Get<BattleAvatar>();
    Callback<> done = On([avatar, onSkillAnimationDone = std::move(onSkillAnimationDone)] {
        avatar->SkillCastEnd();
        onSkillAnimationDone();
    });
    if (!avatar->Handler()) return done();
    if (skill->SkillVFXData.IsUsingNewVFXSystem)
        return avatar->Handler()->Test_PlaySkillAnimation(actionLog, std::move(command), *skill, std::move(done));
    PlaySteps(std::make_shared<std::vector<Step>>(GetOldAnimSteps(actionLog, command, *skill)), 0, std::move(done));
}

void SkillTriggerHandler::PlaySteps(std::shared_ptr<std::vector<Step>> steps, size_t next, Callback<> done) {
    if (next == steps->size()) return done();
    (*steps)[next](On([this, steps, next, done] { PlaySteps(steps, next + 1, done); }));
}

std::vector<SkillTriggerHandler::Step> SkillTriggerHandler::GetOldAnimSteps(
    const BattleActionLog& actionLog, const Command& command, const SkillFrontData& skill) {
    auto* avatar = Object().Get<BattleAvatar>();
    int caster = actionLog.ActorIdx;
    Step playSpecific = [avatar, command, &skill](Callback<> done) {
        avatar->Handler()->PlaySpesificSkillAnimation(command, nullptr, skill, std::move(done));
    };
    Step showTarget = [this, command, &skill, caster, targets = GetTargets(actionLog)](Callback<> done) {
        _skillEffects->DisplaySkillVFXTarget(
            command, skill, caster, targets, skill.SkillVFXTarget, skill.VFXTargetAvatarDependent, std::move(done));
    };
    std::vector<Step> steps;
    if (!skill.HasSpesificAnimation) {
        if (!skill.SkillVFXCaster.empty())
            steps.push_back([this, avatar, command, &skill](Callback<> done) {
                _skillEffects->DisplaySkillVFXCaster(command, *avatar, skill.SkillVFXCaster, std::move(done));
            });
        else if (!skill.SkillVFX.empty())
            steps.push_back([this, caster, command, &skill](Callback<> done) {
                _skillEffects->DisplaySkillVFX2(command, caster, skill.SkillVFX, std::move(done));
            });
        if (!skill.SkillVFXTarget.empty()) steps.push_back(showTarget);
    } else if (!skill.SkillVFXCaster.empty() || skill.NeedToMoveOnSpesific) {
        steps.push_back(playSpecific);
    } else {
        auto ranged = std::make_shared<RangedSkillAnimationCommand>();
        ranged->ActorFXSpawnPos = command->ActorFXSpawnPos;
        ranged->OnHit = command->OnHit;
        ranged->OnDone = command->OnDone;
        for (int receiver : GetDamageReceivers(actionLog))
            ranged->TargetFXSpawnPos.push_back(_positionMarker->GetCharacterParent(receiver)->WorldPosition() +
                                               _battlePlayer->GetHitVFXSpawnPosOffset(receiver));
        steps.push_back([avatar, command, ranged, &skill](Callback<> done) {
            avatar->Handler()->PlaySpesificSkillAnimation(command, ranged, skill, std::move(done));
        });
    }
    return steps;
}

// ---- What the hits did not show

void SkillTriggerHandler::Test_CheckActionIncidents(
    const BattleActionLog& actionLog, Command command, Callback<> onDone) {
    auto check = std::make_shared<Check>(Check{&actionLog, std::move(command), {}});
    check->Shown.CurrentSkill = _skills->TryGetSkillFrontData(actionLog.ActionId);
    Run(CheckActionIncidents(check, std::move(onDone)));
}

void SkillTriggerHandler::ShowLink(Check& check, const ShownLink& shown, Buffs& buffs) {
    BattleAvatar* receiver = (*_avatars)[shown.Receiver()];
    switch (shown.Link.Type) {
        case BattleIncidentType::RemoveBuff: return _incidents->OnRemoveBuffIncident(check.Shown, shown);
        case BattleIncidentType::AddEnergy: _incidents->AddEnergyIncident(check.Shown, shown); return;
        case BattleIncidentType::ReduceEnergy: return _incidents->ReduceEnergyIncident(check.Shown, shown);
        case BattleIncidentType::PutBuff: {
            if (!receiver || receiver->IsDeath) return;
            const BuffFrontData* buff = _incidents->PutBuffIncidentOnSkill(check.Shown, shown);
            if (!buff) return;
            auto found = std::find_if(buffs.begin(), buffs.end(), [&](auto& entry) { return entry.first == buff; });
            if (found == buffs.end()) found = buffs.insert(found, {buff, {}});
            if (std::find(found->second.begin(), found->second.end(), shown.Receiver()) == found->second.end())
                found->second.push_back(shown.Receiver());
            return;
        }
        default: return;
    }
}

Routine SkillTriggerHandler::ShowBuffs(Buffs buffs) {
    for (const auto& [buff, receivers] : buffs) {
        for (int receiver : receivers) _incidents->AnnounceBuff(*buff, receiver);
        Tween rest = _tweens->Sequence(*this).Steady().Wait(SecondsPerBuff);
        co_await Until([rest] { return !rest.IsRunning(); });
    }
}

Routine SkillTriggerHandler::CheckActionIncidents(std::shared_ptr<Check> check, Callback<> onDone) {
    for (const BattleIncident& incident : check->Action->Incidents) {
        Buffs buffs;
        std::vector<Id> passives;
        int previousReceiver = -1;
        for (int at = 0; at < incident.Receivers.size(); ++at) {
            check->Shown.BuffsToIgnore.clear();
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
                ShownLink shown{incident, *link, at};
                if (link->Type == BattleIncidentType::TriggerPassive) {
                    passives.push_back(link->Source);
                    _incidents->TriggerPassiveIncident(check->Shown, shown, nullptr, previousReceiver);
                } else {
                    ShowLink(*check, shown, buffs);
                }
            }
            previousReceiver = incident.Receivers[at];
        }
        _battlePlayer->DisplayPassiveNotification(check->Shown, passives, incident.OwnerIdx);
        co_await ShowBuffs(buffs);
    }
    for (const BattleIncident& incident : check->Action->Incidents)
        if (!incident.Reactions.empty()) {
            co_await CheckIncidentReaction(check, &incident);
        }
    onDone();
}

Routine SkillTriggerHandler::CheckIncidentReaction(std::shared_ptr<Check> check, const BattleIncident* source) {
    _timer->Reset();
    _battlePlayer->ResetBattleAvatarBuffInflictedOnHit();
    auto reaction = std::make_shared<Check>(*check);  // what it shows counts for itself only
    reaction->Shown.IntentionHasDone = false;
    int previousReceiver = -1;
    for (const BattleIncident& incident : source->Reactions) {
        Buffs buffs;
        std::vector<Id> passives;
        Ref<IAnimating> focused;
        for (int at = 0; at < incident.Receivers.size(); ++at) {
            reaction->Shown.BuffsToIgnore.clear();
            int receiver = incident.Receivers[at];
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
                ShownLink shown{incident, *link, at};
                HitStyle hit{.OnHit = true};
                if (link->Type == BattleIncidentType::Damage) {
                    _incidents->DamageIncident(reaction->Shown, shown, hit);
                } else if (link->Type == BattleIncidentType::Kill) {
                    _incidents->KillIncident(reaction->Shown, shown);
                } else if (link->Type == BattleIncidentType::Heal) {
                    _incidents->HealIncident(reaction->Shown, shown, hit);
                } else if (link->Type == BattleIncidentType::TriggerPassive) {
                    passives.push_back(link->Source);
                    if (Ref<IAnimating> effect =
                            _incidents->TriggerPassiveIncident(reaction->Shown, shown, source, previousReceiver))
                        focused = effect;
                } else {
                    ShowLink(*reaction, shown, buffs);
                }
                _battlePlayer->SpawnChainableVFX(reaction->Shown, shown);
                BattleAvatar* avatar = (*_avatars)[receiver];
                if (avatar && avatar->IsDeath && receiver == check->Action->ActorIdx) {
                    avatar->SkillCastEnd();
                    check->Done->ExecuteOnDone();
                    co_return;
                }
            }
            previousReceiver = receiver;
        }
        _battlePlayer->DisplayPassiveNotification(reaction->Shown, passives, incident.OwnerIdx);
        co_await ShowBuffs(buffs);
        while (focused && !focused->DoneAnimating()) {
            co_await NextFrame();
        }
        if (!incident.Reactions.empty()) StartCheckOfNested(*reaction, incident);
    }
}

// Nobody waits for what reactions set off in turn, and the next turn counts on from these values. So they all apply
// before the first one is shown.
void SkillTriggerHandler::StartCheckOfNested(const Check& check, const BattleIncident& source) {
    auto nested = std::make_shared<Check>(check);
    if (!std::exchange(nested->Shown.IsAhead, true)) ApplyValues(source.Reactions);
    Run(CheckIncidentReaction(std::move(nested), &source));
}

void SkillTriggerHandler::ApplyValues(const Incidents& incidents) {
    for (const BattleIncident& incident : incidents) {
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
            for (int at = 0; at < incident.Receivers.size(); ++at) _incidents->ApplyValue({incident, *link, at});
        ApplyValues(incident.Reactions);
    }
}

}  // namespace ZVK::Battle
