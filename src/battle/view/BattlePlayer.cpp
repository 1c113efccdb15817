#include "battle/view/BattlePlayer.h"

#include "battle/FrontBattleInfo.h"
#include "battle/view/AnimationCommand.h"
#include "battle/view/BattleIncidentsManager.h"
#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/BattleScreenSignals.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewTypes.h"
#include "foundation/GameState.h"
#include "simulation/BattleCalculator.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

// An attack or a skill that is being shown. Its hits and its end come from the figure and from effects, which may
// outlast it.
struct BattlePlayer::Action {
    const BattleActionLog& Log;
    Callback<> OnDone;
    HitHandler OnHit = nullptr;
    Playback Shown = {};
    Slots Dead = {};  // who lay there before the first hit, then before each further one
    bool HasHit = false, IsDone = false;
};

void BattlePlayer::Setup(const FrontBattleInfo& battleInfo) {
    for (int slot = 0; slot < SlotCount; ++slot) {
        const HeroDetailStat* participant = battleInfo.GetParticipant(slot);
        _battleParticipantsHeroData[static_cast<size_t>(slot)] =
            participant ? _heroDataLibrary->TryGetHeroFrontData(participant->HeroId) : nullptr;
    }
    _stage->Setup(battleInfo, *_battleViewHeroState);
    _battleViewHeroState->Init(battleInfo);
}

bool BattlePlayer::IsReady() const { return _stage->IsReady(); }

// ---- Lists of incidents

Routine BattlePlayer::PlayList(const Incidents* incidents) {
    std::vector<ShownLink> damage;
    PrePlayIncidents(*incidents, damage);
    co_await PlayIncidents(incidents, nullptr);
}

// Bars and figures are ahead of the numbers: all values count at once. Who falls gets the numbers of all `damage` now,
// since the dead are passed over later.
void BattlePlayer::PrePlayIncidents(const Incidents& incidents, std::vector<ShownLink>& damage) {
    for (const BattleIncident& incident : incidents) {
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
            for (int at = 0; at < incident.Receivers.size(); ++at) {
                ShownLink shown{incident, *link, at};
                bool wasDead = IsDead(shown.Receiver()), isDamage = link->Type == BattleIncidentType::Damage;
                if (wasDead && isDamage) continue;
                _battleIncidentsManager->ApplyValue(shown);
                if (isDamage) damage.push_back(shown);
                if (wasDead || !IsDead(shown.Receiver())) continue;
                Playback playback{.IntentionHasDone = true};
                for (const ShownLink& taken : damage)
                    if (taken.Receiver() == shown.Receiver())
                        _battleIncidentsManager->DamageIncident(playback, taken, {});
            }
        PrePlayIncidents(incident.Reactions, damage);
    }
}

Routine BattlePlayer::PlayIncidents(const Incidents* incidents, const BattleIncident* reactionSource) {
    _timer->Reset();
    Playback playback{.IntentionHasDone = true};
    for (const BattleIncident& incident : *incidents) {
        Ref<IAnimating> synergy;
        std::vector<Id> passives;
        for (int at = 0; at < incident.Receivers.size(); ++at) {
            playback.BuffsToIgnore.clear();
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
                ShownLink shown{incident, *link, at};
                while (_stage->IsAnnouncingSkill()) {
                    co_await NextFrame();
                }
                Ref<IAnimating> label = ShowLink(playback, shown, {}, reactionSource, -1);
                if (link->Type == BattleIncidentType::TriggerPassive) {
                    passives.push_back(link->Source);
                    if (label) synergy = label;
                    continue;
                }
                while (label && !label->DoneAnimating()) {
                    co_await NextFrame();
                }
            }
        }
        while (synergy && !synergy->DoneAnimating()) {
            co_await NextFrame();
        }
        DisplayPassiveNotification(playback, passives, incident.OwnerIdx);
    }
    for (const BattleIncident& incident : *incidents)
        if (!incident.Reactions.empty()) _routines->Start(this, PlayIncidents(&incident.Reactions, &incident));
}

// ---- Turns

Routine BattlePlayer::PlayTurn(const BattleTurn* turn, Callback<> onActionDone) {
    co_await PlayList(&turn->PreTurns);
    ResetBattleAvatarBuffInflictedOnHit();
    PlayAction(turn->Action, onActionDone);
    co_await PlayList(&turn->PostTurns);
}

void BattlePlayer::Stop() {
    _routines->StopAll(this);
    if (auto action = _action.lock()) action->IsDone = true;
}

void BattlePlayer::PlayAction(const BattleActionLog& actionLog, Callback<> onDone) {
    _timer->Reset();
    auto action = std::make_shared<Action>(Action{actionLog, std::move(onDone)});
    _action = action;
    CountDead(*action);
    switch (actionLog.ActionType) {
        case BattleActionType::Attack: return PlayAttack(action);
        case BattleActionType::Skill: return PlaySkill(action);
        case BattleActionType::None: CheckAvatarState(actionLog.ActorIdx); return EndAction(*action);
    }
}

void BattlePlayer::PlayAttack(const std::shared_ptr<Action>& action) {
    IBattleAvatar* attacker = _stage->GetBattleAvatar(action->Log.ActorIdx);
    if (!attacker || action->Log.Incidents.empty()) return EndAction(*action);
    action->OnHit = &BattlePlayer::OnAttackHit;
    attacker->DoAttack(MakeCommand(action));
}

void BattlePlayer::PlaySkill(const std::shared_ptr<Action>& action) {
    action->OnHit = &BattlePlayer::OnSkillHit;
    action->Shown.CurrentSkill = _skillLibrary->TryGetSkillFrontData(action->Log.ActionId);
    _signalManager->Fire(ZiviCastActiveSkillSignal(std::string(action->Log.ActionId.Text())));
    _stage->StartSkillSequence(action->Log, MakeCommand(action));
}

// Says why the hero does nothing.
void BattlePlayer::CheckAvatarState(int actorIdx) {
    IBattleAvatar* actor = _stage->GetBattleAvatar(actorIdx);
    if (!actor) return;
    for (BuffEffectType buff : actor->GetCrowdControlBuffApplied())
        _numberManager->ShowBattleNumber(
            {.BuffEffectType = buff, .Status = DamageStatus::Active}, _stage->GetBattleAvatarPosition(actorIdx));
}

std::shared_ptr<const IAnimationCommand> BattlePlayer::MakeCommand(const std::shared_ptr<Action>& action) {
    const BattleActionLog& log = action->Log;
    int target = log.ActorIdx;  // of a skill that reaches nobody
    if (!log.Incidents.empty() && !(*log.Incidents.begin()).Receivers.empty())
        target = (*log.Incidents.begin()).Receivers[0];
    SceneObject* actorPlace = _stage->GetCharacterParent(log.ActorIdx);
    SceneObject* targetPlace = _stage->GetCharacterParent(target);
    auto positionOf = [](SceneObject* place) { return place ? place->WorldPosition() : Vector3(); };
    // Figures and effects that go with the scene tell their end, too. By then nobody listens any more.
    const Owner* listener = actorPlace ? static_cast<const Owner*>(actorPlace) : this;
    Callback<float, bool> onHit{listener, [this, action](float valuePercent, bool isFinalHit) {
                                    HitStyle style{
                                        .OnHit = true, .ValuePercent = valuePercent, .IsFinalHit = isFinalHit};
                                    if (!action->IsDone) (this->*action->OnHit)(*action, style);
                                }};
    return std::make_shared<const AnimationCommand>(
        positionOf(actorPlace) + GetProjectileVFXSpawnPosOffset(log.ActorIdx),
        positionOf(targetPlace) + GetHitVFXSpawnPosOffset(target), targetPlace, log.AttackType, std::move(onHit),
        Callback<>{listener, [this, action] { EndAction(*action); }});
}

void BattlePlayer::EndAction(Action& action) {
    if (action.IsDone) return;
    action.IsDone = true;
    if (action.OnHit && !action.HasHit) (this->*action.OnHit)(action, {.OnHit = true, .IsFinalHit = true});
    _battleViewHeroState->UpdateHeroStatesPoint();
    IBattleAvatar* actor = _stage->GetBattleAvatar(action.Log.ActorIdx);
    if (actor && action.Log.ActionType == BattleActionType::Attack) actor->DoAttackEnd();
    action.OnDone.RunOnce();
}

// ---- Hits

// The first hit applies the values and shows all that comes with them; further ones repeat the numbers.
void BattlePlayer::OnAttackHit(Action& action, const HitStyle&) {
    _stage->ShakeCamera();
    const BattleActionLog& log = action.Log;
    HitStyle style{.OnHit = true, .Attacker = log.ActorIdx};
    for (int slot = 0; slot < SlotCount; ++slot)
        if (GetDamageEffectiveness(log.ActorIdx, slot)) style.EffectiveOn.Add(slot);
    if (std::exchange(action.HasHit, true)) {
        CountDead(action);
        return ShowNumbers(action, style);
    }
    for (const BattleIncident& incident : log.Incidents) ShowIncident(action.Shown, incident, style, nullptr, -1);
    action.Shown.IntentionHasDone = true;
    for (const BattleIncident& incident : log.Incidents) PlayAttackIncidentReaction(action, incident, action.Shown);
}

// What a skill does besides is shown after its animation, by its caster.
void BattlePlayer::OnSkillHit(Action& action, const HitStyle& style) {
    if (std::exchange(action.HasHit, true)) CountDead(action);
    ShowNumbers(action, style);
    action.Shown.IntentionHasDone = true;
}

void BattlePlayer::CountDead(Action& action) const {
    action.Dead = {};
    for (int slot = 0; slot < SlotCount; ++slot)
        if (IsDead(slot)) action.Dead.Add(slot);
}

// Who falls by the first hit takes no further ones, so that one shows all.
Slots BattlePlayer::FindFalling(const Action& action) const {
    std::array<int, SlotCount> damage{};
    for (const BattleIncident& incident : action.Log.Incidents)
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
            for (int at = 0; at < incident.Receivers.size() && link->Type == BattleIncidentType::Damage; ++at)
                damage[static_cast<size_t>(incident.Receivers[at])] += link->ValueOf(static_cast<size_t>(at));
    Slots falling;
    for (int slot = 0; slot < SlotCount; ++slot)
        if (!_battleViewHeroState->CheckAliveAfterDamage(slot, damage[static_cast<size_t>(slot)])) falling.Add(slot);
    return falling;
}

void BattlePlayer::ShowNumbers(Action& action, const HitStyle& style) {
    const Slots falling = action.Shown.IntentionHasDone ? Slots() : FindFalling(action);
    for (const BattleIncident& incident : action.Log.Incidents)
        for (int at = 0; at < incident.Receivers.size(); ++at) {
            action.Shown.BuffsToIgnore.clear();
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
                ShownLink shown{incident, *link, at};
                if (link->Type == BattleIncidentType::Damage && !action.Dead.Contains(shown.Receiver())) {
                    HitStyle hit = style;
                    hit.IsFinalHit |= falling.Contains(shown.Receiver());
                    _battleIncidentsManager->DamageIncident(action.Shown, shown, hit);
                } else if (link->Type == BattleIncidentType::Heal) {
                    _battleIncidentsManager->HealIncident(action.Shown, shown, style);
                } else if (link->Type == BattleIncidentType::Kill) {
                    _battleIncidentsManager->KillIncident(action.Shown, shown);
                }
            }
        }
}

// Each reaction is shown at once, then what it set off in turn. One that kills the attacker ends the attack.
void BattlePlayer::PlayAttackIncidentReaction(Action& action, const BattleIncident& source, const Playback& before) {
    if (source.Reactions.empty()) return;
    ResetBattleAvatarBuffInflictedOnHit();
    Playback playback{.PassiveSkillOnIncident = before.PassiveSkillOnIncident};
    int previousReceiver = -1;
    for (const BattleIncident& reaction : source.Reactions) {
        ShowIncident(playback, reaction, {.OnHit = true}, &source, previousReceiver);
        if (!reaction.Receivers.empty()) previousReceiver = reaction.Receivers[reaction.Receivers.size() - 1];
        if (IsDead(action.Log.ActorIdx)) EndAction(action);
    }
    for (const BattleIncident& reaction : source.Reactions) PlayAttackIncidentReaction(action, reaction, playback);
}

// ---- Single incidents

void BattlePlayer::ShowIncident(Playback& playback, const BattleIncident& incident, const HitStyle& style,
    const BattleIncident* reactionSource, int previousReceiver) {
    std::vector<Id> passives;
    for (int at = 0; at < incident.Receivers.size(); ++at) {
        playback.BuffsToIgnore.clear();
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
            ShownLink shown{incident, *link, at};
            if (link->Type == BattleIncidentType::TriggerPassive) passives.push_back(link->Source);
            ShowLink(playback, shown, style, reactionSource, previousReceiver);
            if (reactionSource) SpawnChainableVFX(playback, shown);
        }
        previousReceiver = incident.Receivers[at];
    }
    DisplayPassiveNotification(playback, passives, incident.OwnerIdx);
}

// Gives what a list waits for.
Ref<IAnimating> BattlePlayer::ShowLink(Playback& playback, const ShownLink& shown, const HitStyle& style,
    const BattleIncident* reactionSource, int previousReceiver) {
    BattleIncidentsManager& incidents = *_battleIncidentsManager;
    bool isDead = IsDead(shown.Receiver());
    switch (shown.Link.Type) {
        case BattleIncidentType::Damage:
            return isDead && !style.OnHit ? nullptr : incidents.DamageIncident(playback, shown, style);
        case BattleIncidentType::Heal:
            return isDead && !style.OnHit ? nullptr : incidents.HealIncident(playback, shown, style);
        case BattleIncidentType::PutBuff: return isDead ? nullptr : incidents.PutBuffIncident(playback, shown);
        case BattleIncidentType::AddEnergy: return incidents.AddEnergyIncident(playback, shown);
        case BattleIncidentType::TriggerPassive:
            return incidents.TriggerPassiveIncident(playback, shown, reactionSource, previousReceiver);
        case BattleIncidentType::ReduceEnergy: incidents.ReduceEnergyIncident(playback, shown); break;
        case BattleIncidentType::RemoveBuff: incidents.OnRemoveBuffIncident(playback, shown); break;
        case BattleIncidentType::Kill: incidents.KillIncident(playback, shown); break;
        default: break;  // critical hits and the like are marks of their damage
    }
    return nullptr;
}

void BattlePlayer::ResetBattleAvatarBuffInflictedOnHit() {
    for (int slot = 0; slot < SlotCount; ++slot)
        if (IBattleAvatar* avatar = _stage->GetBattleAvatar(slot)) avatar->ResetBuffInflictedOnHit();
}

void BattlePlayer::DisplayPassiveNotification(
    Playback& playback, const std::vector<Id>& passiveTriggers, int ownerIdx) {
    for (auto at = passiveTriggers.begin(); at != passiveTriggers.end(); ++at) {
        const SkillFrontData* skill = _skillLibrary->TryGetSkillFrontData(*at);
        if (!skill || std::find(passiveTriggers.begin(), at, *at) != at) continue;  // each one once
        _stage->DisplayPassiveSkillNotification(*skill, ownerIdx);
        playback.PassiveSkillOnIncident.push_back(*at);
        _signalManager->Fire(ZiviPassiveSkillSignal(skill->SkillId));
    }
}

void BattlePlayer::SpawnChainableVFX(const Playback& playback, const ShownLink& shown) {
    for (Id passive : playback.PassiveSkillOnIncident)
        if (passive == shown.Link.Source)
            _stage->ShowSkillVFXTarget(*_skillLibrary->TryGetSkillFrontData(passive), shown.Receiver());
}

// ---- Heroes

bool BattlePlayer::IsDead(int slot) const {
    IBattleAvatar* avatar = _stage->GetBattleAvatar(slot);
    return !avatar || avatar->IsDeath;
}

const Hero::HeroFrontData* BattlePlayer::BattleParticipantsHeroData(int slot) const {
    return slot < 0 || slot >= SlotCount ? nullptr : _battleParticipantsHeroData[static_cast<size_t>(slot)];
}

namespace {

Vector3 OnSide(int slot, Vector3 offset) { return {IsPlayerSide(slot) ? offset.X : -offset.X, offset.Y, offset.Z}; }

}  // namespace

Vector3 BattlePlayer::GetProjectileVFXSpawnPosOffset(int slot) const {
    const Hero::HeroFrontData* hero = BattleParticipantsHeroData(slot);
    return hero ? OnSide(slot, hero->ProjectileSpawnPosOffset) : Vector3();
}

Vector3 BattlePlayer::GetHitVFXSpawnPosOffset(int slot) const {
    const Hero::HeroFrontData* hero = BattleParticipantsHeroData(slot);
    return hero ? OnSide(slot, hero->ProjectileHitPosOffset) : Vector3();
}

bool BattlePlayer::GetDamageEffectiveness(int attackerIndex, int defenderIndex) const {
    const Hero::HeroFrontData* attacker = BattleParticipantsHeroData(attackerIndex);
    const Hero::HeroFrontData* defender = BattleParticipantsHeroData(defenderIndex);
    return attacker && defender && Beats(attacker->HeroData.Faction, defender->HeroData.Faction);
}

}  // namespace ZVK::Battle
