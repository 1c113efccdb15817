#include "battle/view/mini/MiniBattleController.h"

#include "battle/view/BattleVfxManager.h"
#include "battle/view/mini/MiniBattleViewer.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"

#include <algorithm>
#include <tuple>

namespace ZVK::Battle {

// ---- Who fights

MiniBattleController::Participants MiniBattleController::SetupPlayerParticipants() const {
    Participants players;
    auto party = _playerMemory->GetLastWonCampaignParty();
    for (size_t i = 0; i < party.size(); ++i)
        if (auto detail = _playerHeroes->HeroFrontDetails.ValueOr(party[i], nullptr))
            players.push_back(
                {static_cast<int>(i), detail->HeroId(), detail->CurrentSkinVisualAssetId, detail->HeroDetail});
    return players;
}

// Those of the last battle before the player's present segment.
std::vector<EnemyData> MiniBattleController::GetLastCampaignBattleEnemies() const {
    CampaignPlace now = _playerProgress->Place();
    const auto& chapters = _campaign->ChapterList();
    for (auto chapter = chapters.rbegin(); chapter != chapters.rend(); ++chapter) {
        const auto& segments = (*chapter)->Segments;
        for (auto segment = segments.rbegin(); segment != segments.rend(); ++segment) {
            if (ReadCampaignPlace((*chapter)->ChapterId, (*segment)->SegmentId) >= now) continue;
            auto enemies = CampaignDataManager::GetEnemies(segment->get());
            if (!enemies.empty()) return enemies;
        }
    }
    return {};
}

MiniBattleController::Participants MiniBattleController::SetupEnemyParticipants() const {
    std::vector<EnemyData> found = GetLastCampaignBattleEnemies();
    Participants enemies;
    for (size_t i = 0; i < found.size(); ++i) {
        auto detail = Shared::IsSomebody(found[i].Id) ? _detailBuilder->Build(found[i].Id, found[i].Level) : nullptr;
        if (detail)
            enemies.push_back({static_cast<int>(i) + SideSize, detail->HeroId(), {},
                detail->HeroDetail->Copy(found[i].StatMultiplier), found[i].IsShadow});
    }
    return enemies;
}

// ---- The battle

void MiniBattleController::StartMiniAutoBattle() {
    _formation->SetSpawnPositionsActive(false);
    if (_playerProgress->Place() < CampaignPlaces::SmallBattles) return;
    _party = SetupPlayerParticipants();
    Participants participants = _party, enemies = SetupEnemyParticipants();
    if (participants.empty() || enemies.empty()) return;
    participants.insert(participants.end(), enemies.begin(), enemies.end());
    ChangeBattleState(MiniBattleState::Prepare);
    _effects->InitMini();
    _generator.Init(participants);
    _formation->SetSpawnPositionsActive(true);
    _viewer->Init(participants);
}

bool MiniBattleController::HasPartyChanged() const {
    return !std::ranges::equal(_party, SetupPlayerParticipants(), [](const auto& before, const auto& now) {
        return std::tie(before.PartyIndex, before.HeroId, before.AssetId) ==
               std::tie(now.PartyIndex, now.HeroId, now.AssetId);
    });
}

void MiniBattleController::Tick() {
    bool wasHidden = std::exchange(_wasHidden, !_formation->IsActiveAndEnabled());
    if (wasHidden && !_wasHidden && _currentBattleState != MiniBattleState::None && HasPartyChanged()) {
        _viewer->Init({});
        _currentRoundMiniIncidents.clear();
        _currentBattleState = MiniBattleState::None;
        StartMiniAutoBattle();
    }
    if (_currentBattleState == MiniBattleState::Prepare && _viewer->AllParticipantsCreated())
        ChangeBattleState(MiniBattleState::Action);
}

void MiniBattleController::ChangeBattleState(MiniBattleState state) {
    if (std::exchange(_currentBattleState, state) == state || state != MiniBattleState::Action) return;
    PlayNextRound();
    _viewer->SpawnInitialParticipants(_generator.InitialZiviHealth());
    NextTurn();
}

void MiniBattleController::PlayNextRound() {
    MiniBattleGenerator::Hits replacements;
    _currentRoundMiniIncidents = _generator.GenerateRound(replacements);
    _viewer->InitRound(std::move(replacements));
}

void MiniBattleController::NextTurn() {
    if (_currentRoundMiniIncidents.empty()) PlayNextRound();
    if (_currentRoundMiniIncidents.empty()) return;
    MiniIncident next = _currentRoundMiniIncidents.front();
    _currentRoundMiniIncidents.pop_front();
    _viewer->PlayTurn(next, On(&MiniBattleController::NextTurn));
}

// ---- Its beginning

DEFINE_COMPONENT(MiniAutoBattleActivator, FIELDS(_activeState), EVENTS())

void MiniAutoBattleActivator::Start() {
    if (_activeState) StartRoutine(Begin());
}

Routine MiniAutoBattleActivator::Begin() {
    co_await Seconds(3.5f);
    _controller->StartMiniAutoBattle();
}

}  // namespace ZVK::Battle
