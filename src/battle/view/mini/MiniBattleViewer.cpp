#include "battle/view/mini/MiniBattleViewer.h"

#include "battle/view/BattleNumberManager.h"
#include "battle/view/BattleViewSettings.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "records/HeroDefinitions.h"

namespace ZVK::Battle {

// ---- Figures

void MiniBattleViewer::Init(const std::vector<MiniBattleParticipant>& participants) {
    _tweens->Kill(*this);
    _onTurnDone = {};
    ++_turn;
    _dying = 0;
    for (const Participant& former : _participants)
        if (former.Avatar) former.Avatar->Object().Destroy();
    _participants.clear();
    _created = 0;
    for (const MiniBattleParticipant& participant : participants)
        _participants.push_back({participant.PartyIndex, &_formation->Object().AddChild("Avatar").Add<BattleAvatar>()});
    for (size_t i = 0; i < participants.size(); ++i)
        _participants[i].Avatar->OnSpawned(participants[i].PartyIndex, participants[i].AssetId, participants[i].HeroId,
            On([this, isShadow = participants[i].IsShadow](int, const std::string&, BattleAvatar* avatar) {
                if (isShadow) avatar->Handler()->SpriteRenderer->Tint = BattleViewSettings().ShadowTint;
                avatar->Object().SetActive(false);
                ++_created;
            }));
}

MiniBattleViewer::Participant* MiniBattleViewer::Find(int partyIndex) {
    for (Participant& participant : _participants)
        if (participant.PartyIndex == partyIndex && participant.Avatar) return &participant;
    return nullptr;
}

void MiniBattleViewer::SpawnInitialParticipants(const MiniBattleGenerator::Hits& heroes) {
    for (const auto& [index, hits] : heroes) Spawn(index, hits);
}

void MiniBattleViewer::Spawn(int partyIndex, int hits) {
    Participant* participant = Find(partyIndex);
    if (!participant) return;
    participant->HealthPoint = hits;
    BattleAvatar& avatar = *participant->Avatar;
    avatar.StandUp();  // where it fell
    _formation->SpawnBattleAvatar(avatar);
    avatar.Object().SetActive(true);
    AvatarAnimHandler& figure = *avatar.Handler();
    figure.ProjectileSpeed = 50;  // the field is smaller
    figure.FallSeconds = 1;
    figure.FlashesWhenHit = false;  // so near the menu's buttons
    figure.Init(partyIndex);
}

// Being hidden has cut short what they did.
void MiniBattleViewer::StandInPlace() {
    for (const Participant& participant : _participants) {
        if (!participant.Avatar) continue;
        SceneObject& figure = participant.Avatar->Object();
        _tweens->Kill(figure);
        figure.SetPosition({});
        if (participant.Avatar->IsDeath) figure.SetActive(false);
    }
}

// ---- Turns

void MiniBattleViewer::PlayTurn(const MiniIncident& incident, Callback<> onTurnDone) {
    _incident = incident;
    _onTurnDone = std::move(onTurnDone);
    _hasHit = _isAttackDone = false;
    Participant *attacker = Find(incident.AttackerIndex), *target = Find(incident.TargetIndex);
    const Hero::HeroFrontData* striking = attacker ? attacker->Avatar->HeroData() : nullptr;
    const Hero::HeroFrontData* struck = target ? target->Avatar->HeroData() : nullptr;
    if (!striking || !struck) {
        _isAttackDone = true;
        return;
    }
    Vector3 from = attacker->Avatar->Object().WorldPosition(), to = target->Avatar->Object().WorldPosition();
    Vector3 muzzle = striking->ProjectileSpawnPosOffset;
    if (!IsPlayerSide(incident.AttackerIndex)) muzzle.X = -muzzle.X;
    // The effects of an earlier blow may still strike.
    int turn = ++_turn;
    auto hit = [this, turn](float, bool) {
        if (turn == _turn) HitTarget();
    };
    auto done = [this, turn] { _isAttackDone |= turn == _turn; };
    attacker->Avatar->DoAttack(std::make_shared<AnimationCommand>(from + muzzle, to + struck->ProjectileHitPosOffset,
        &target->Avatar->Object(), striking->AttackType, Callback<float, bool>(this, hit), Callback<>(this, done)));
}

void MiniBattleViewer::Tick() {
    bool wasHidden = std::exchange(_wasHidden, !_formation->IsActiveAndEnabled());
    if (_wasHidden) return;
    if (wasHidden) StandInPlace();
    if (!_onTurnDone || !_isAttackDone) return;
    HitTarget();  // a blow that was cut short counts all the same
    if (_dying == 0) _onTurnDone.RunOnce();
}

// Once in a turn, however often its effect strikes: the generator has counted one hit.
void MiniBattleViewer::HitTarget() {
    Participant* target = Find(_incident.TargetIndex);
    if (std::exchange(_hasHit, true) || !target) return;
    _numbers->ShowBattleNumber(
        {.IncidentType = BattleIncidentType::Damage, .Value = _incident.DummyDamageValue, .DamageOrHealIncident = true},
        target->Avatar->Object().WorldPosition());
    target->HealthPoint -= _incident.DamageValue;
    if (target->HealthPoint > 0) return target->Avatar->Hit();
    ++_dying;
    target->Avatar->Die();
    Tween end = _tweens->Sequence(*this);
    end.Wait(1.1f).Append(On([this, index = target->PartyIndex] { OnDieAnimationDone(index); }));
}

void MiniBattleViewer::OnDieAnimationDone(int partyIndex) {
    _formation->DespawnBattleAvatar(partyIndex);
    if (Participant* fallen = Find(partyIndex)) fallen->Avatar->Object().SetActive(false);
    --_dying;
    if (_toSpawn.empty()) return;
    auto [index, hits] = _toSpawn.front();
    _toSpawn.erase(_toSpawn.begin());
    Spawn(index, hits);
}

}  // namespace ZVK::Battle
