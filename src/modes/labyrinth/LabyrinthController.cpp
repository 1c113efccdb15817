#include "modes/labyrinth/LabyrinthController.h"

#include "battle/BattleFormationData.h"
#include "battle/ResultReporter.h"
#include "battle/view/BattleViewController.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/ModeRequests.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/ISceneLoaderService.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/UiSignals.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/ErrorCodes.h"
#include "simulation/Exploration.h"

namespace ZVK {

using Shared::LabyrinthRoomType;

namespace {

struct LabyrinthBattleInfo : Battle::FrontBattleInfo, Battle::IBattleStartListener {
    explicit LabyrinthBattleInfo(Callback<Callback<>> start)
        : FrontBattleInfo(Battle::NewBattleSeed()), Start(std::move(start)) {}
    void OnBattleStart(Callback<> startBattle) override { Start(std::move(startBattle)); }
    Callback<Callback<>> Start;
};

}  // namespace

// ---- In

void LabyrinthController::OpenLabyrinth(
    const std::string& returnScene, Callback<Callback<>> onLabyrinthDataFetchSuccess, Callback<> onFailed) {
    _returnScene = returnScene;
    GetLabyrinthData(std::move(onLabyrinthDataFetchSuccess), std::move(onFailed));
}

void LabyrinthController::GetLabyrinthData(Callback<Callback<>> onOpenLabyrinth, Callback<> onFailed) {
    FetchRecord(On([this, onOpenLabyrinth, onFailed](Data reply) {
        if (!IsWhole(*reply)) {
            Log::Error("Get Labyrinth Data Failed : {} (Code {})", reply->ErrorDesc, reply->ErrorCode);
            TellRefusal(*_signalManager, *reply, "popup.labyrinth_failed");
            return onFailed();
        }
        Callback<> enter = On([this, reply] { LoadLabyrinth(*reply); });
        if (onOpenLabyrinth)
            onOpenLabyrinth(enter);
        else
            enter();
    }));
}

void LabyrinthController::LoadLabyrinthData(Callback<> onLoadFinish) {
    FetchRecord(On([this, onLoadFinish](Data reply) {
        if (IsWhole(*reply)) _dataManager->SetLabyrinthData(*reply, *this);
        onLoadFinish();
    }));
}

void LabyrinthController::LoadForBadge(Callback<> onLoadFinish) {
    _requests->GetData.Quietly({_playerDataManager->PlayerId(), PlayerRating()}, On([this, onLoadFinish](Data reply) {
        bool isNewer = !IsRequesting && _dataManager->LabyrinthTimeLeft() <= TimeSpan();
        if (isNewer && IsWhole(*reply)) _dataManager->NoteLabyrinth(*reply);
        onLoadFinish();
    }));
}

// Whoever asks while an answer is on its way gets that one.
void LabyrinthController::FetchRecord(Callback<Data> done) {
    _waitingForData.push_back(std::move(done));
    if (!IsRequesting) TryToFetch(1);
}

void LabyrinthController::TryToFetch(int attempt) {
    constexpr int MaxAttempts = 3;
    IsRequesting = true;
    _requests->GetData({_playerDataManager->PlayerId(), PlayerRating()}, On([this, attempt](Data reply) {
        // The labyrinth shifts this very moment.
        if (!reply->IsSuccess && reply->ErrorCode == ErrorCodes::LabyrinthShifted && attempt < MaxAttempts) {
            _scheduler->AddScheduledAction(1, On([this, attempt] { TryToFetch(attempt + 1); }));
            return;
        }
        IsRequesting = false;
        for (auto& waiting : std::exchange(_waitingForData, {})) waiting(reply);
    }));
}

void LabyrinthController::LoadLabyrinth(const LabyrinthDataResponse& reply) {
    _isKicking = false;
    ForgetLastStep();
    _dataManager->SetLabyrinthData(reply, *this);
    _settings->SetText(LastLabyrinthKey, LabyrinthId());
    _sceneLoaderService->LoadSceneAsync("Labyrinth");
}

void LabyrinthController::ForgetLastStep() {
    LastBusinessDone = true;
    LastActionIsBattle = LastActionIsClaimStairs = LastBattleWasWon = false;
}

int LabyrinthController::PlayerRating() const {
    std::vector<int> ratings;
    for (const auto& [id, hero] : _playerHeroes->HeroFrontDetails) {
        const Battle::BattleStat& stat = hero->HeroDetail->BattleStat;
        ratings.push_back(Battle::GetRating(stat));
    }
    return Battle::CalculateRating(ratings);
}

// ---- Out

bool LabyrinthController::KickWhenOver() {
    bool isOver = _dataManager->LabyrinthTimeLeft() <= TimeSpan();
    if (isOver) KickPlayer();
    return isOver;
}

void LabyrinthController::KickPlayer() {
    if (std::exchange(_isKicking, true)) return;
    _signalManager->Fire(ShowPopupSignal("popup.labyrinth_shifting", {}, On([this] {
        _returnScene = "Main";
        _signalManager->Fire(BackToCityMenuSignal());
        _signalManager->Fire(GlobalFadeOutSignal(On(&LabyrinthController::QuitLabyrinth)));
    })));
}

void LabyrinthController::QuitLabyrinth() {
    if (IsRequesting && !_isKicking) return;
    ForgetLastStep();
    _dataManager->ClaimReward({});  // what was opened, but not taken
    _sceneLoaderService->LoadSceneAsync(_returnScene.empty() ? "Main" : _returnScene);
}

void LabyrinthController::ShowLabyrinthCompletedPopup(Callback<> okAction) {
    _signalManager->Fire(ShowPopupSignal("popup.labyrinth_ending", {}, std::move(okAction)));
}

// ---- What all actions share

template <class Message, class Reply>
void LabyrinthController::Act(const char* name, Endpoint<Message, Reply>& endpoint, const Message& message,
    Callback<std::shared_ptr<Reply>> taken, Callback<> onFailed) {
    if (IsRequesting || endpoint.IsRequesting()) return onFailed();
    IsRequesting = true;
    endpoint(message, On([this, name, taken, onFailed](std::shared_ptr<Reply> reply) {
        IsRequesting = false;
        if (reply->IsSuccess && reply->PlayerData)
            taken(reply);
        else
            OnRefused(name, *reply, onFailed);
        if (!_waitingForData.empty() && !IsRequesting) TryToFetch(1);
    }));
}

void LabyrinthController::OnRefused(const char* name, const BaseResponse& refusal, const Callback<>& onFailed) {
    Log::Error("{} Request Failed : {} (Code {})", name, refusal.ErrorDesc, refusal.ErrorCode);
    if (refusal.ErrorCode == ErrorCodes::LabyrinthShifted) {
        _signalManager->Fire(ShowPopupSignal("popup.labyrinth_shifted"));
        return GetLabyrinthData({}, onFailed);
    }
    if (HasPopupOfItsOwn(refusal)) return onFailed();
    // The player may have gone on elsewhere, or the server has done what it never answered.
    auto place = [this] {
        const Shared::LabyrinthPlayerModel& player = *_dataManager->LabyrinthPlayerModel;
        return std::tuple(player.LabyrinthId, player.Floor, player.Room, player.Route);
    };
    LoadLabyrinthData(On([this, onFailed, place, before = place()] {
        if (place() == before) {
            _signalManager->Fire(ShowPopupSignal("popup.labyrinth_refused"));
            return onFailed();
        }
        ForgetLastStep();
        _playerDataManager->ReloadPlayerData();
        OnLabyrinthViewReset();
    }));
}

// ---- Doors

void LabyrinthController::InitiateBattle(int doorIndex, OnDoorAnimationDone onInitiateSuccess, Callback<> onFailed) {
    if (KickWhenOver()) return;
    if (_dataManager->HasUnfinishedBusiness) {
        if (doorIndex != _dataManager->UnfinishedDoorIndex) return onFailed();
        LastBusinessDone = false;
        return onInitiateSuccess(On([this, doorIndex] {
            _signalManager->Fire(LabyrinthStartBattleSignal());
            OpenBattle(doorIndex);
        }));
    }
    Act<LabyrinthOpenDoorMessage, LabyrinthOpenDoorResponse>("Open Door", _requests->OpenDoor,
        {_playerDataManager->PlayerId(), LabyrinthId(), doorIndex},
        On([this, doorIndex, onInitiateSuccess](std::shared_ptr<LabyrinthOpenDoorResponse> reply) {
            LastBusinessDone = false;
            _dataManager->OpenDoor(*reply);
            if (reply->PlayerData->Floor == 0 && reply->PlayerData->Room == 0)
                _analyticDataManager->TrackLabyrinth_Enter();
            onInitiateSuccess(On([this, doorIndex] { OpenBattle(doorIndex); }));
            _signalManager->Fire(LabyrinthOpenDoorSignal());
        }),
        std::move(onFailed));
}

void LabyrinthController::OpenDoor(int doorIndex, OnDoorAnimationDone onDoorAnimationDone, bool bypassDoorAnimation,
    bool bypassViewReset, Callback<> requestSuccessCallbackIfBypassAny, Callback<> onFailed) {
    if (KickWhenOver()) return;
    Callback<> open = On([=, this] {
        ResolveOpenDoorSuccessSequence(
            onDoorAnimationDone, bypassDoorAnimation, bypassViewReset, requestSuccessCallbackIfBypassAny);
    });
    if (_dataManager->HasUnfinishedBusiness)
        return doorIndex == _dataManager->UnfinishedDoorIndex ? open() : onFailed();
    Act<LabyrinthOpenDoorMessage, LabyrinthOpenDoorResponse>("Open Door", _requests->OpenDoor,
        {_playerDataManager->PlayerId(), LabyrinthId(), doorIndex},
        On([this, open](std::shared_ptr<LabyrinthOpenDoorResponse> reply) {
            _dataManager->OpenDoor(*reply);
            LastActionIsBattle = LastActionIsClaimStairs = false;
            open();
        }),
        std::move(onFailed));
}

void LabyrinthController::ResolveOpenDoorSuccessSequence(
    const OnDoorAnimationDone& showWay, bool bypassDoorAnimation, bool bypassViewReset, const Callback<>& done) {
    if (bypassDoorAnimation || !showWay) {
        if (!bypassViewReset) OnLabyrinthViewReset();
        return done();
    }
    showWay(On([this, bypassViewReset, done] {
        if (bypassViewReset)
            done();
        else
            OnLabyrinthViewReset();
    }));
}

// ---- Rooms

void LabyrinthController::InitiateEvent(Callback<> onInitiateEventSuccess, Callback<> onFailed) {
    Callback<> open = On([=, this] {
        Resolve<LabyrinthEventMessage>(
            "Event", _requests->FinishEvent, &LabyrinthDataManager::Event, onInitiateEventSuccess, onFailed);
    });
    if (_dataManager->CurrentReward) return open();
    // Nobody could tell yet what lies in it.
    _dataManager->GetDoorReward(_dataManager->GetLastXDoorIndex(1), On([open](const Reward&) { open(); }));
}
void LabyrinthController::InitiateHeal(Callback<> onInitiateHealSuccess, Callback<> onFailed) {
    Resolve<LabyrinthHealMessage>(
        "Heal", _requests->Heal, &LabyrinthDataManager::Heal, std::move(onInitiateHealSuccess), std::move(onFailed));
}
void LabyrinthController::InitiateResurrect(Callback<> onInitiateResurrectSuccess, Callback<> onFailed) {
    Resolve<LabyrinthResurrectMessage>("Resurrect", _requests->Resurrect, &LabyrinthDataManager::Resurrect,
        std::move(onInitiateResurrectSuccess), std::move(onFailed));
}

template <class Message, class Reply>
void LabyrinthController::Resolve(const char* name, Endpoint<Message, Reply>& endpoint,
    void (LabyrinthDataManager::*take)(const Reply&), Callback<> done, Callback<> onFailed) {
    if (KickWhenOver()) return;
    Act<Message, Reply>(name, endpoint, {_playerDataManager->PlayerId(), LabyrinthId()},
        On([this, take, done](std::shared_ptr<Reply> reply) {
            ((*_dataManager).*take)(*reply);
            LastActionIsBattle = LastActionIsClaimStairs = false;
            done();
        }),
        std::move(onFailed));
}

void LabyrinthController::InitiateStaircase(Callback<> onInitiateStaircaseSuccess, Callback<> onFailed) {
    Callback<> climb = On([=, this] { InitiateStairs(onInitiateStaircaseSuccess, onFailed); });
    const bool isAfterBoss = _dataManager->CurrentRoomType == LabyrinthRoomType::BossBattle;
    auto stairs =
        std::ranges::find(_dataManager->CurrentRoomDoors, LabyrinthRoomType::Stairs, &Shared::LabyrinthRoom::RoomType);
    if (stairs == _dataManager->CurrentRoomDoors.end() ||
        (!isAfterBoss && _dataManager->UnfinishedRoomType != LabyrinthRoomType::Stairs))
        return climb();
    // The lookup leaves the reward where the player will claim it.
    _dataManager->GetDoorReward(stairs->DoorNo, On([=, this, door = stairs->DoorNo](const Reward&) {
        if (isAfterBoss)
            OpenDoor(door, {}, true, true, climb, onFailed);
        else
            climb();
    }));
}

void LabyrinthController::InitiateStairs(Callback<> onInitiateStairsSuccess, Callback<> onFailed) {
    if (KickWhenOver()) return;
    Act<LabyrinthAdvanceMessage, LabyrinthAdvanceResponse>("Advance", _requests->Advance,
        {_playerDataManager->PlayerId(), LabyrinthId(), PlayerRating()},
        On([this, onInitiateStairsSuccess](std::shared_ptr<LabyrinthAdvanceResponse> reply) {
            _dataManager->Advance(*reply);
            LastActionIsBattle = false;
            LastActionIsClaimStairs = true;
            onInitiateStairsSuccess();
        }),
        std::move(onFailed));
}

// ---- Battles

void LabyrinthController::OpenBattle(int doorIndex) {
    const Shared::LabyrinthRoom* door = _dataManager->GetCurrentRoomDoor(doorIndex);
    const int level = door ? door->Value : 0;
    _lastEnemiesFought = _dataManager->GetEnemiesInDoor(doorIndex);
    auto battle = std::make_shared<LabyrinthBattleInfo>(On([this](Callback<> start) {
        // It may have shifted while the player chose his party.
        if (_dataManager->LabyrinthTimeLeft() > TimeSpan()) return start();
        _signalManager->Fire(GlobalFadeOutSignal(On([this] { _battleManager->CancelBattle(); })));
    }));
    auto visuals = std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails);
    bool isAnybodyThere = false;
    for (int place = 0; place < std::min<int>(Battle::SideSize, static_cast<int>(_lastEnemiesFought.size())); ++place) {
        const Shared::HeroNPCWithRatio& enemy = *_lastEnemiesFought[static_cast<size_t>(place)];
        if (enemy.HealthRatio <= 0 || !_heroDataLibrary->TryGetHeroFrontData(enemy.HeroId)) continue;
        auto detail = _frontDetailBuilder->Build(enemy.HeroId, enemy.Level);
        if (!detail) continue;
        battle->AddRightSide(detail.get(), place, Battle::HeroInfoModifier{enemy.HealthRatio, enemy.EnergyRatio},
            Battle::ExplorerBoost(level), enemy.Type);
        visuals->AddBattleParticipantVisualId(place + Battle::SideSize, "", detail->CurrentSkinVisualAssetId);
        isAnybodyThere = true;
    }
    if (!isAnybodyThere) {
        Log::Error("Nobody waits behind the labyrinth's door {}", doorIndex);
        _signalManager->Fire(ShowPopupSignal("popup.labyrinth_refused"));
        return OnLabyrinthViewReset();
    }
    LastActionIsClaimStairs = LastBattleWasWon = false;
    LastActionIsBattle = true;
    _battleManager->TeamPreset = nullptr;  // another mode may have left one
    auto stage = _dataManager->IsBossDoor(level) ? Battle::StageName::Graveyard : Battle::StageName::Labyrinth;
    // It has grown dark behind the door, and the battle's scene begins with the curtain.
    _signalManager->Fire(GlobalFadeOutSignal(On([this, battle, visuals, stage] {
        _battleManager->OpenBattle(battle,
            {.BattleType = Battle::BattleType::Labyrinth,
                .ReturnScreen = "Labyrinth",
                .OnBattleWon = On(&LabyrinthController::OnBattleWon),
                .OnBattleLost = On(&LabyrinthController::OnBattleLost)},
            Battle::BattleBackgroundInfo(stage), visuals);
    })));
}

void LabyrinthController::OnBattleWon(
    const Battle::BattleConfirmResult& confirmResult, Battle::ShowRewardCallback onBattleWon) {
    SendBattleResult(confirmResult, On([this, onBattleWon](bool counts) {
        std::vector<std::shared_ptr<Shared::RewardItem>> rewards;
        if (counts) {
            if (_dataManager->CurrentReward) rewards = _dataManager->CurrentReward->Rewards;
            _dataManager->ProcessBattleReward(true, {});
            if (_dataManager->CurrentRoomIndex == _dataManager->MaxRoomIndex)
                _analyticDataManager->TrackLabyrinth_Finish(_dataManager->CurrentFloorIndex + 1);
        }
        onBattleWon(rewards);
    }));
}

void LabyrinthController::OnBattleLost(Callback<> callback) {
    SendBattleResult(Battle::BattleConfirmResult::Lost(), On([callback](bool) { callback(); }));
}

LabyrinthBattleMessage LabyrinthController::Describe(const Battle::BattleConfirmResult& confirmResult) const {
    const Battle::BattleResult& result = _battleManager->LastBattleResult();
    LabyrinthBattleMessage message{.PlayerId = _playerDataManager->PlayerId(),
        .LabyrinthId = LabyrinthId(),
        .IsWin = confirmResult.IsWin,
        .BattleSeed = confirmResult.BattleSeed,
        .Formation = _formationData->TempPlayerParty,
        .SkillInputs = confirmResult.SkillInputs};
    for (int slot = 0; slot < static_cast<int>(message.Formation.size()); ++slot) {
        const std::string& hero = message.Formation[static_cast<size_t>(slot)];
        if (hero.empty()) continue;
        auto condition = Battle::ConditionAfter(result, slot);
        message.Heroes.push_back({hero, condition.HealthRatio, condition.EnergyRatio});
    }
    for (int place = 0; place < static_cast<int>(_lastEnemiesFought.size()); ++place) {
        auto condition = Battle::ConditionAfter(result, place + Battle::SideSize);
        message.Enemies.push_back(
            {_lastEnemiesFought[static_cast<size_t>(place)]->HeroId, condition.HealthRatio, condition.EnergyRatio});
    }
    return message;
}

void LabyrinthController::SendBattleResult(const Battle::BattleConfirmResult& confirmResult, Callback<bool> done) {
    using Reply = std::shared_ptr<LabyrinthBattleResponse>;
    const bool isWon = confirmResult.IsWin;
    Log::Info("Sending Labyrinth Battle Result. IsWIn : {}", isWon);
    _results->Report<LabyrinthBattleResponse>(
        On([this, message = Describe(confirmResult), done](Callback<Reply> answer) {
            _requests->Battle(message, On([this, answer, done](Reply reply) {
                if (!reply->IsSuccess)
                    Log::Error("Battle Request Failed : {} (Code {}", reply->ErrorDesc, reply->ErrorCode);
                if (!reply->IsSuccess && reply->ErrorCode == ErrorCodes::LabyrinthShifted)
                    OnShiftedInBattle(done);  // no second try could help
                else
                    answer(reply);
            }));
        }),
        On([this, isWon, done](Reply reply) {
            if (!reply) return StartAnew(done);
            _dataManager->Battle(*reply);
            LastBusinessDone = LastBattleWasWon = isWon;
            Log::Info("Sending Labyrinth Battle Result Success. IsWin : {}", isWon);
            done(true);
        }));
}

void LabyrinthController::OnShiftedInBattle(const Callback<bool>& done) {
    _playerProgress->IsBattleWon = false;
    _signalManager->Fire(ShowPopupSignal("popup.labyrinth_shifted"));
    StartAnew(done);
}

// The battle doesn't count, or nobody knows whether it does: what the server says of the labyrinth now is where the
// player goes on, behind the battle's result.
void LabyrinthController::StartAnew(const Callback<bool>& done) {
    LoadLabyrinthData(On([this, done] {
        ForgetLastStep();
        LastBusinessDone = !_dataManager->HasUnfinishedBusiness;
        done(false);
    }));
}

const std::string& LabyrinthController::LabyrinthId() const { return _dataManager->LabyrinthModel->LabyrinthId; }

bool LabyrinthController::IsWhole(const LabyrinthDataResponse& reply) {
    return reply.IsSuccess && reply.PlayerData && reply.LabyrinthData;
}

}  // namespace ZVK
