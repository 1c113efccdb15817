#include "data/campaign/ChronicleDataManager.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/items/ItemSignals.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/CampaignRequests.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/RecordRules.h"
#include "foundation/StartupSignals.h"
#include "foundation/StringExtensions.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

std::string KeyOf(std::string_view chronicleId, std::string_view segmentId) {
    return Format("{}-{}", chronicleId, segmentId);
}

}  // namespace

TrackAnalyticSignal MetaBattleChronicleSignal::ToEvent() const {
    EventPayload payload{{"chronicleId", ChronicleId}, {"segmentId", SegmentId}, {"status", Status}};
    for (size_t i = 0; i < Formation.size(); ++i)
        if (!Formation[i].empty()) payload.Add(Format("battleFormation_{}", i), Formation[i]);
    return TrackAnalyticSignal("Meta_Battle_Chronicle", payload);
}

// ---- What there is

void ChronicleDataManager::Initialize() {
    _signalManager->Subscribe<SystemCheckedSignal>(this, &ChronicleDataManager::Refresh, Retroactive);
    auto reload = [this] { ReloadPlayer(); };
    _signalManager->Subscribe<ChronicleVNEndSignal>(this, reload);
    _signalManager->Subscribe<ChronicleBattleEndSignal>(this, reload);
    _signalManager->Subscribe<UnlockChronicleSignal>(this, reload);
    _signalManager->Subscribe<ChronicleRewardClaimedSignal>(this, reload);
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, reload);
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, reload);
}

void ChronicleDataManager::Refresh() {
    DateTime now = _clock->UtcNow();
    if (IsDailyReset(_chronicleCameAt, now) && !_requestManager->Get.IsRequesting())
        _requestManager->Get(On([this](std::shared_ptr<GetChronicleResponse> reply) {
            if (!reply->IsSuccess) return;
            _chronicle.assign(reply->Chronicles.begin(), reply->Chronicles.end());
            std::erase_if(_chronicle, [](const auto& chronicle) { return chronicle->OnHide; });
            _chronicleCameAt = _clock->AnsweredAt();
            Tell();
        }));
    if (IsDailyReset(_highlightedCameAt, now) && !_requestManager->GetHighlighted.IsRequesting())
        _requestManager->GetHighlighted(On([this](std::shared_ptr<GetHighlightedChroniclesResponse> reply) {
            if (!reply->IsSuccess) return;
            _highlighted = reply->Highlighted;
            _highlightedCameAt = _clock->AnsweredAt();
            Tell();
        }));
}

void ChronicleDataManager::ReloadPlayer() {
    if (!_playerDataManager->IsPlayerDataAvailable()) return;
    if (_playerChronicle && _playerChronicle->PlayerId != _playerDataManager->PlayerId()) {
        _playerChronicle = nullptr;
        Tell();
    }
    _requestManager->GetPlayer(
        {_playerDataManager->PlayerId()}, On([this](std::shared_ptr<GetPlayerChronicleResponse> reply) {
            if (!reply->IsSuccess || !reply->PlayerChronicle) return;
            _playerChronicle = reply->PlayerChronicle;
            Tell();
        }));
    if (_signalManager->IsInHistory<SystemCheckedSignal>()) Refresh();
}

void ChronicleDataManager::Tell() { _signalManager->Fire(PlayerChronicleUpdateSignal()); }

// A highlight ends by the clock, however old the list is.
std::vector<std::string> ChronicleDataManager::Highlighted() const {
    std::vector<std::string> now = _highlighted.value_or(std::vector<std::string>());
    std::erase_if(now, [this](const std::string& id) {
        auto chronicle = GetChronicleByChronicleId(id);
        auto dates = chronicle ? GetChronicleDate(*chronicle) : nullptr;
        return dates && dates->To <= _clock->UtcNow();
    });
    return now;
}

// ---- What the player does

void ChronicleDataManager::UnlockChronicle(const std::string& chronicleId, Callback<> unlocked, Refused failed) {
    if (!_highlighted) return failed(false);
    if (std::ranges::count(Highlighted(), chronicleId)) {
        Log::Info("Chronicle {} already unlocked or highlighted", chronicleId);
        return failed(false);
    }
    _requestManager->Unlock({_playerDataManager->PlayerId(), chronicleId},
        On([this, chronicleId, unlocked, failed](std::shared_ptr<UnlockChronicleResponse> reply) {
            if (!reply->IsSuccess) return failed(HasPopupOfItsOwn(*reply));
            for (const auto& item : PaymentOf(*reply))
                if (auto currency = dynamic_cast<const CurrencyRewardItem*>(item.get())) {
                    _playerDataManager->RemoveCurrencies(currency->Type, std::abs(currency->Amount));
                    _signalManager->Fire(PlayerDataUpdatedSignal());
                }
            if (_playerChronicle) _playerChronicle->Unlocked[chronicleId] = {chronicleId, _clock->UtcNow()};
            Tell();
            unlocked();
        }));
}

void ChronicleDataManager::CompleteSegment(
    const std::string& chronicleId, const std::string& segmentId, CompleteAnswer done) {
    CompleteBattleSegment(chronicleId, segmentId, {}, Battle::BattleConfirmResult::EmptyWin(), std::move(done));
}

void ChronicleDataManager::CompleteBattleSegment(const std::string& chronicleId, const std::string& segmentId,
    const std::vector<std::string>& formation, const Battle::BattleConfirmResult& result, CompleteAnswer done) {
    _requestManager->Complete({.PlayerId = _playerDataManager->PlayerId(),
                                  .ChronicleId = chronicleId,
                                  .SegmentId = segmentId,
                                  .IsWin = result.IsWin,
                                  .BattleSeed = result.BattleSeed,
                                  .Formation = formation,
                                  .SkillInputs = result.SkillInputs},
        On([this, chronicleId, segmentId, done](std::shared_ptr<CompleteChronicleResponse> reply) {
            if (!reply->IsSuccess) return done(reply);
            if (auto given = reply->Get<RewardsAttachment>()) _playerDataManager->AddRewards(given->Rewards.Rewards);
            if (_playerChronicle)
                _playerChronicle->Completed[KeyOf(chronicleId, segmentId)] = {chronicleId, segmentId, _clock->UtcNow()};
            Tell();
            done(reply);
        }));
}

void ChronicleDataManager::ClaimChronicleRewards(const std::string& chronicleId, Callback<> claimed, Refused failed) {
    _requestManager->Claim({_playerDataManager->PlayerId(), chronicleId},
        On([this, chronicleId, claimed, failed](std::shared_ptr<ClaimChronicleResponse> reply) {
            if (!reply->IsSuccess) return failed(HasPopupOfItsOwn(*reply));
            if (!RewardsOf(*reply).empty()) _playerDataManager->AddRewards(RewardsOf(*reply));
            for (const auto& reward : RewardsOf(*reply))
                if (auto item = dynamic_cast<const GameItemRewardItem*>(reward.get());
                    item && ToLower(item->ItemId).find("skn") != std::string::npos)
                    _signalManager->Fire(SkinEarnedSignal(item->ItemId, item->Amount, "chronicle"));
            if (_playerChronicle) _playerChronicle->Claimed[chronicleId] = {chronicleId, _clock->UtcNow()};
            Tell();
            claimed();
        }));
}

// ---- Look-ups

ChronicleDataManager::ChronicleModel ChronicleDataManager::GetChronicleByChronicleId(
    std::string_view chronicleId) const {
    auto found = std::ranges::find(_chronicle, chronicleId, &ChronicleDataModel::ChronicleId);
    return found == _chronicle.end() ? nullptr : *found;
}

ChronicleDataManager::ChronicleModel ChronicleDataManager::GetChronicle(std::string_view heroId) const {
    auto found = std::ranges::find_if(
        _chronicle, [&](const auto& chronicle) { return std::ranges::count(chronicle->RelatedHeroes, heroId) > 0; });
    return found == _chronicle.end() ? nullptr : *found;
}

const ChronicleSegment* ChronicleDataManager::GetSegment(
    const ChronicleDataModel& chronicle, std::string_view segmentId) {
    auto found = chronicle.Segments.Find(segmentId);
    return found ? found->get() : nullptr;
}

std::vector<EnemyData> ChronicleDataManager::GetEnemies(const ChronicleBattleContent* content) {
    auto enemies = content ? EnemiesOf(content->Enemies) : std::vector<EnemyData>();
    for (EnemyData& enemy : enemies) enemy.IsShadow = true;  // the heroes themselves have just spoken as friends
    return enemies;
}

bool ChronicleDataManager::IsHighlighted(std::string_view chronicleId) const {
    return std::ranges::any_of(
        Highlighted(), [id = ToLower(chronicleId)](const std::string& other) { return ToLower(other) == id; });
}

bool ChronicleDataManager::IsChronicleUnlocked(std::string_view chronicleId) const {
    return _playerChronicle && _playerChronicle->Unlocked.Contains(chronicleId);
}

bool ChronicleDataManager::IsSegmentCompleted(std::string_view chronicleId, std::string_view segmentId) const {
    return _playerChronicle && _playerChronicle->Completed.Contains(KeyOf(chronicleId, segmentId));
}

bool ChronicleDataManager::IsSegmentReachable(const ChronicleDataModel& chronicle, std::string_view segmentId) const {
    if (segmentId == chronicle.FirstSegment || IsSegmentCompleted(chronicle.ChronicleId, segmentId)) return true;
    return std::ranges::any_of(chronicle.Segments, [&](const auto& entry) {
        return entry.second->NextSegment == segmentId && IsSegmentCompleted(chronicle.ChronicleId, entry.first);
    });
}

int ChronicleDataManager::ChronicleCompletedCount(const ChronicleDataModel& chronicle) const {
    return static_cast<int>(std::ranges::count_if(
        chronicle.Segments, [&](const auto& entry) { return IsSegmentCompleted(chronicle.ChronicleId, entry.first); }));
}

bool ChronicleDataManager::IsChronicleCompleted(const ChronicleDataModel& chronicle) const {
    return _playerChronicle && ChronicleCompletedCount(chronicle) == static_cast<int>(chronicle.Segments.size());
}

bool ChronicleDataManager::IsChronicleRewardsClaimed(std::string_view chronicleId) const {
    return _playerChronicle && _playerChronicle->Claimed.Contains(chronicleId);
}

bool ChronicleDataManager::IsPrizeWaiting(const ChronicleDataModel& chronicle) const {
    return IsChronicleCompleted(chronicle) && !IsChronicleRewardsClaimed(chronicle.ChronicleId);
}

const ChronicleSegment* ChronicleDataManager::GetLatestSegment(const ChronicleDataModel& chronicle) const {
    const ChronicleSegment* latest = nullptr;
    for (const auto& [id, segment] : chronicle.Segments) {
        if (!latest) latest = segment.get();
        if (!IsSegmentCompleted(chronicle.ChronicleId, id)) break;
        latest = segment->NextSegment.empty() ? segment.get() : GetSegment(chronicle, segment->NextSegment);
    }
    return latest;
}

int ChronicleDataManager::UnlockPrice(const ChronicleDataModel& chronicle) const {
    return ChroniclePrice(chronicle, ChronicleCompletedCount(chronicle));
}

}  // namespace ZVK
