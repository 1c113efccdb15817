#include "battle/view/MiniBattleViewer.h"

#include "battle/view/BattleNumberManager.h"
#include "battle/view/BattleVfxManager.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/records/HeroDefinitions.h"
#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/SceneObject.h"

namespace ZVK::Battle {

// ---- Places

DEFINE_COMPONENT(MiniFormationManager, FIELDS(_spawnPositions, _spawnEffects), EVENTS())

void MiniFormationManager::SetSpawnPositionsActive(bool isActive) {
    for (const auto& place : _spawnPositions) place->SetActive(isActive);
}

void MiniFormationManager::SpawnBattleAvatar(BattleAvatar& avatar) {
    size_t first = IsPlayerSide(avatar.Idx) ? 0 : MiniBattleGenerator::ZiviPerTeam;
    for (size_t at = first; at < first + MiniBattleGenerator::ZiviPerTeam; ++at) {
        if (_avatars[at]) continue;
        _avatars[at] = &avatar;
        avatar.Object().SetParent(*_spawnPositions[at], false);
        avatar.Object().SetPosition({});
        if (at < _spawnEffects.size()) _spawnEffects[at]->Play();
        return;
    }
    Log::Error("All Spawn Positions For PartyIndex {0} Are Occupied", avatar.Idx);
}

void MiniFormationManager::DespawnBattleAvatar(int partyIndex) {
    for (auto& avatar : _avatars)
        if (avatar && avatar->Idx == partyIndex) {
            avatar = nullptr;
            return;
        }
    Log::Error("No Spawn Positions With Party Index {0} Found", partyIndex);
}

// ---- Figures

void MiniBattleViewer::Init(const std::vector<MiniBattleParticipant>& participants) {
    _participants.clear();
    _created = 0;
    for (const MiniBattleParticipant& participant : participants)
        _participants.push_back(
            {participant.PartyIndex, &_formation->Object().AddChild("Avatar").Add<BattleAvatar>()});
    for (size_t i = 0; i < participants.size(); ++i)
        _participants[i].Avatar->OnSpawned(participants[i].PartyIndex, participants[i].AssetId, participants[i].HeroId,
                                           {this, [this](int, const std::string&, BattleAvatar* avatar) {
                                                avatar->Object().SetActive(false);
                                                ++_created;
                                            }});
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
    _formation->SpawnBattleAvatar(avatar);
    avatar.Object().SetActive(true);
    avatar.StandUp();
    avatar.Handler()->Init(partyIndex);
}

// ---- Turns

void MiniBattleViewer::PlayTurn(const MiniIncident& incident, Callback<> onTurnDone) {
    _onTurnDone = std::move(onTurnDone);
    Participant *attacker = Find(incident.AttackerIndex), *target = Find(incident.TargetIndex);
    if (!attacker || !target || !attacker->Avatar->HeroData() || !target->Avatar->HeroData())
        return _onTurnDone.RunOnce();
    _isAttackDone = false;
    const Hero::HeroFrontData &striking = *attacker->Avatar->HeroData(), &struck = *target->Avatar->HeroData();
    auto hasHit = std::make_shared<bool>(false);  // one hit for each turn, however often the effect strikes
    auto hit = [this, incident, hasHit](float, bool) {
        Participant* struckNow = Find(incident.TargetIndex);
        if (!std::exchange(*hasHit, true) && struckNow) TakeDamage(*struckNow, incident);
    };
    Vector3 from = attacker->Avatar->Object().WorldPosition(), to = target->Avatar->Object().WorldPosition();
    attacker->Avatar->DoAttack(std::make_shared<AnimationCommand>(
        from + striking.ProjectileSpawnPosOffset, to + struck.ProjectileHitPosOffset, &target->Avatar->Object(),
        striking.AttackType, Callback<float, bool>(this, hit), Callback<>(this, [this, hit]() mutable {
            hit(1, true);
            _isAttackDone = true;
            CheckTurnDone();
        })));
}

void MiniBattleViewer::TakeDamage(Participant& target, const MiniIncident& incident) {
    if (_numbers)
        _numbers->ShowBattleNumber({.IncidentType = BattleIncidentType::Damage,
                                    .Value = incident.DummyDamageValue,
                                    .DamageOrHealIncident = true},
                                   target.Avatar->Object().WorldPosition());
    target.HealthPoint -= incident.DamageValue;
    if (target.HealthPoint > 0) return target.Avatar->Hit();
    ++_dying;
    target.Avatar->Die();
    Tween end = _tweens->Sequence(*this);
    end.Wait(1.1f).Append({this, [this, index = target.PartyIndex] { OnDieAnimationDone(index); }});
}

void MiniBattleViewer::OnDieAnimationDone(int partyIndex) {
    _formation->DespawnBattleAvatar(partyIndex);
    if (Participant* fallen = Find(partyIndex)) fallen->Avatar->Object().SetActive(false);
    --_dying;
    if (!_toSpawn.empty()) {
        auto [index, hits] = _toSpawn.front();
        _toSpawn.erase(_toSpawn.begin());
        Spawn(index, hits);
    }
    CheckTurnDone();
}

void MiniBattleViewer::CheckTurnDone() {
    if (_isAttackDone && _dying == 0) _onTurnDone.RunOnce();
}

// ---- The battle

std::vector<MiniBattleParticipant> MiniBattleController::GetPlayers() const {
    std::vector<MiniBattleParticipant> players;
    auto party = _playerDataManager->GetLastWonCampaignParty();
    for (size_t i = 0; i < party.size(); ++i)
        if (auto detail = _playerDataManager->HeroFrontDetails.ValueOr(party[i], nullptr))
            players.push_back({static_cast<int>(i), detail->HeroId(), detail->CurrentSkinVisualAssetId, detail->HeroDetail});
    return players;
}

// Those of the last battle before the player's present segment.
std::vector<MiniBattleParticipant> MiniBattleController::GetEnemies() const {
    int chapter = _playerDataManager->CurrentCampaignChapterInt();
    int segment = _playerDataManager->CurrentCampaignSegmentInt();
    std::vector<EnemyData> found;
    while (found.empty()) {
        if (--segment <= 0) {
            if (--chapter < 0) return {};
            const auto* before = _campaign->GetChapter(std::to_string(chapter));
            if (!before) return {};
            segment = static_cast<int>(before->Segments.size());
        }
        found = CampaignDataManager::GetEnemies(_campaign->GetSegment(std::to_string(chapter), std::to_string(segment)));
    }
    std::vector<MiniBattleParticipant> enemies;
    for (size_t i = 0; i < found.size(); ++i) {
        auto detail = found[i].Id == "0" ? nullptr : _detailBuilder->Build(found[i].Id, found[i].Level);
        if (detail) enemies.push_back({static_cast<int>(i) + SideSize, detail->HeroId(), {}, detail->HeroDetail});
    }
    return enemies;
}

void MiniBattleController::StartMiniAutoBattle() {
    _formation->SetSpawnPositionsActive(false);
    if (_playerDataManager->CurrentCampaignChapterInt() < 1 && _playerDataManager->CurrentCampaignSegmentInt() < 9)
        return;
    auto participants = GetPlayers(), enemies = GetEnemies();
    if (participants.empty() || enemies.empty()) return;
    participants.insert(participants.end(), enemies.begin(), enemies.end());
    _state = State::Prepare;
    if (_effects) _effects->InitMini();
    _generator.Init(participants);
    _formation->SetSpawnPositionsActive(true);
    _viewer->Init(participants);
}

void MiniBattleController::Tick() {
    if (_state != State::Prepare || !_viewer->AllParticipantsCreated()) return;
    _state = State::Action;
    PlayNextRound();
    NextTurn();
}

void MiniBattleController::PlayNextRound() {
    bool isFirst = _generator.InitialZiviHealth().empty();
    MiniBattleGenerator::Hits replacements;
    _incidents = _generator.GenerateRound(replacements);
    if (isFirst) _viewer->SpawnInitialParticipants(_generator.InitialZiviHealth());
    _viewer->InitRound(std::move(replacements));
}

void MiniBattleController::NextTurn() {
    if (_incidents.empty()) PlayNextRound();
    if (_incidents.empty()) return;
    MiniIncident next = _incidents.front();
    _incidents.pop_front();
    _viewer->PlayTurn(next, {this, &MiniBattleController::NextTurn});
}

DEFINE_COMPONENT(MiniAutoBattleActivator, FIELDS(_activeState), EVENTS())

void MiniAutoBattleActivator::Start() {
    if (_activeState) StartRoutine(Begin());
}

Routine MiniAutoBattleActivator::Begin() {
    co_await Seconds(3.5f);
    _controller->StartMiniAutoBattle();
}

}  // namespace ZVK::Battle
