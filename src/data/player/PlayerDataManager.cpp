#include "data/player/PlayerDataManager.h"

#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/requests/PlayerRequests.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/Checklist.h"
#include "foundation/GameState.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/StartupSignals.h"

#include <algorithm>
#include <charconv>

namespace ZVK {

using namespace Shared;

namespace {

// Chapters and segments are numbered in texts.
std::optional<int> ReadNumber(std::string_view text) {
    int number = 0;
    auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (problem != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace

// ---- Loading

void PlayerDataManager::Initialize() {
    _signalManager->CreateChecklist()
        .Add<LoginCheckedSignal>(Retroactive)
        .Add<RemoteConfigDataLoadedSignal>(Retroactive)
        .SetHandler(this, [this](const MultiSignal& signals) {
        const std::string& playerId = signals.Peek<LoginCheckedSignal>().PlayerId;
        if (playerId.empty())
            CreateNewPlayer();
        else
            GetPlayerData(playerId);
        if (!_localSettings->IsFtueZeroFinished())
            _signalManager->Fire(TrackAnalyticSignal("ftue_sub",
                {{"main_id", "ftue00_init"}, {"sub_id", "ftue00-03_InitPlayerData"}}, true));
    });
    _signalManager->CreateChecklist()
        .Add<PlayerDataLoadedSignal>(Retroactive)
        .Add<HeroDataLoadedSignal>(Retroactive)
        .Add<ItemDataLoadedSignal>(Retroactive)
        .Add<CampaignDataLoadedSignal>(Retroactive)
        .SetHandler(this, &PlayerDataManager::InitData);
    _signalManager->Subscribe<NewZiviAddedSignal>(this, &PlayerDataManager::GetCollectedZivi);
}

void PlayerDataManager::CreateNewPlayer() {
    _playerRequests->CreatePlayer({.Name = "Player Name"}, {this, [this](std::shared_ptr<CreatePlayerResponse> reply) {
        if (!reply->IsSuccess || !reply->Player) return ShowNoPlayer("popup.playerdata_create_failed");
        SetPlayer(reply->Player, PlayerLoadType::CreateNew);
        _settings->SetText("PlayerId", PlayerId());
        _localSettings->MarkIDUsingNewTutorialData();
        _settings->SetInt("AUTO_OPEN_SPECIAL_OFFER", 0);
        if (_player->Campaign.CompletedCampaign.empty()) _localSettings->SaveTutorial(0);
    }});
}

void PlayerDataManager::GetPlayerData(const std::string& playerId) {
    _playerRequests->GetPlayer({playerId}, {this, [this](std::shared_ptr<GetPlayerResponse> reply) {
        constexpr int64_t NotFound = 10003;  // others have screens of their own
        if (reply->IsSuccess && reply->Player) {
            SetPlayer(reply->Player, PlayerLoadType::ExistingNotBound);
            _localSettings->MarkIDUsingNewTutorialData();
        } else if (reply->IsSuccess || reply->ErrorCode == NotFound) {
            ShowNoPlayer("popup.playerdata_notfound");
        }
    }});
}

void PlayerDataManager::ShowNoPlayer(const char* popup) {
    ShowChoicePopupSignal question(popup, {}, {this, [this] { _lifecycle->Quit(); }});
    question.YesText = "Accept";
    question.NoText = "Go To Discord";
    _signalManager->Fire(question);
}

void PlayerDataManager::SetPlayer(std::shared_ptr<PlayerDataModel> player, PlayerLoadType loadType) {
    if (_player && _player->PlayerId != player->PlayerId) {
        _claimedQuestPoints.clear();
        TemporarySkinRosterIdDictionary.clear();
        _offered.clear();
        PendingSpecialOffer = nullptr;
        PlayerFightClub = nullptr;
    }
    _player = std::move(player);
    _signalManager->Fire(PlayerDataLoadedSignal(loadType, _player));
}

void PlayerDataManager::InitData() {
    HeroRosterDictionary.clear();
    HeroFrontDetails.clear();
    for (const auto& hero : HeroRosters()) {
        HeroRosterDictionary[hero->RosterId] = hero;
        if (auto detail = Build(hero)) HeroFrontDetails[hero->RosterId] = detail;
    }
    InitPlayerSetting();
    _playerRequests->GetLockedHero({PlayerId()}, {this, [this](std::shared_ptr<GetLockedHeroResponse> reply) {
        if (reply->IsSuccess) LockedHeroes = reply->RosterIds;
    }});
    GetCollectedZivi();
    LoadPlayerMudras();
}

std::shared_ptr<Hero::HeroFrontDetail> PlayerDataManager::Build(const std::shared_ptr<HeroRosterData>& hero) {
    return _builder->Build(hero);
}

void PlayerDataManager::ReloadData() { InitData(); }

void PlayerDataManager::ReloadData(std::shared_ptr<PlayerDataModel> player) {
    SetPlayer(std::move(player), PlayerLoadType::ResetAccount);
    InitData();
}

void PlayerDataManager::ReloadData(const std::string& playerId, Callback<> done) {
    if (playerId.empty()) {
        InitData();
        return done();
    }
    _playerRequests->GetPlayer({playerId}, {this, [this, done](std::shared_ptr<GetPlayerResponse> reply) {
        if (!reply->IsSuccess || !reply->Player) return;
        ReloadData(reply->Player);
        done();
    }});
}

void PlayerDataManager::ReloadPlayerData() {
    _playerRequests->GetPlayer({PlayerId()}, {this, [this](std::shared_ptr<GetPlayerResponse> reply) {
        if (!reply->IsSuccess || !reply->Player || reply->Player->PlayerId != PlayerId()) return;
        TakeHeroes(*reply->Player);
        _player = reply->Player;
        _signalManager->Fire(PlayerDataReloadedSignal());
    }});
}

void PlayerDataManager::TakeHeroes(PlayerDataModel& fresh) {
    std::vector<std::shared_ptr<HeroRosterData>> news = std::move(fresh.Heroes.Heroes);
    auto& kept = fresh.Heroes.Heroes = std::move(HeroRosters());
    std::erase_if(kept, [&](const auto& hero) {
        auto found = std::ranges::find(news, hero->RosterId, &HeroRosterData::RosterId);
        if (found == news.end()) {
            HeroRosterDictionary.Remove(hero->RosterId);
            HeroFrontDetails.Remove(hero->RosterId);
            return true;
        }
        *hero = **found;
        if (auto detail = Build(hero)) HeroFrontDetails[hero->RosterId] = detail;
        if (auto mudra = GetMudra(hero->RosterId)) SetMudraToDetail(mudra, hero->RosterId);
        news.erase(found);
        return false;
    });
    for (const auto& hero : news) {
        kept.push_back(hero);
        HeroRosterDictionary[hero->RosterId] = hero;
        if (auto detail = Build(hero)) HeroFrontDetails[hero->RosterId] = detail;
    }
}

// ---- Heroes ever collected

bool PlayerDataManager::IsNewZivi(std::string_view heroId) const { return !std::ranges::count(_collectedZivi, heroId); }

void PlayerDataManager::GetCollectedZivi() {
    GetHeroCollectedId({this, [this](std::shared_ptr<GetHeroCollectedIdResponse> reply) {
        if (!reply->IsSuccess) return;
        _collectedZivi = reply->Heroes;
        _signalManager->Fire(PlayerAquiredNewZiviSignal());
    }});
}

void PlayerDataManager::GetHeroCollected(Answer<GetHeroCollectedResponse> done) {
    _playerRequests->GetHeroCollectedAmount({PlayerId()}, std::move(done));
}

void PlayerDataManager::GetHeroCollectedId(Answer<GetHeroCollectedIdResponse> done) {
    _playerRequests->GetHeroCollectedId({PlayerId()}, std::move(done));
}

// ---- How far the player is

int PlayerDataManager::CurrentCampaignChapterInt() const {
    return ReadNumber(_player->Campaign.CurrentChapter).value_or(0);
}
int PlayerDataManager::CurrentCampaignSegmentInt() const {
    return ReadNumber(_player->Campaign.CurrentSegment).value_or(0);
}

bool PlayerDataManager::HasCompletedSegment(std::string_view chapterId, std::string_view segmentId) const {
    return std::ranges::any_of(_player->Campaign.CompletedCampaign, [&](const CompletedCampaignContent& done) {
        return done.ChapterId == chapterId && done.SegmentId == segmentId;
    });
}

bool PlayerDataManager::HasCompletedChapter(std::string_view chapterId) const {
    auto chapter = ReadNumber(chapterId);
    return chapter && *chapter < CurrentCampaignChapterInt();
}

bool PlayerDataManager::HasReachChapter(std::string_view chapterId) const {
    auto chapter = ReadNumber(chapterId);
    return chapter && *chapter <= CurrentCampaignChapterInt();
}

bool PlayerDataManager::HasSurpassedSegment(std::string_view chapterId, std::string_view segmentId) const {
    auto chapter = ReadNumber(chapterId), segment = ReadNumber(segmentId);
    return chapter && segment &&
           std::pair(*chapter, *segment) < std::pair(CurrentCampaignChapterInt(), CurrentCampaignSegmentInt());
}

bool PlayerDataManager::HasClaimedChapterReward(std::string_view chapterId) const {
    return std::ranges::count(_player->Campaign.ClaimedChapterReward, chapterId) > 0;
}

bool PlayerDataManager::IsFirstChapterCompleted() const { return _player && HasCompletedSegment("0", "1"); }

bool PlayerDataManager::IsBattleButtonAccessible() const {
    return (_player && HasSurpassedSegment("0", "3")) || _localSettings->IsMarkedInFreePlay();
}

bool PlayerDataManager::IsInFreePlay() const {
    return (_player && HasSurpassedSegment("0", "4")) || _localSettings->IsMarkedInFreePlay();
}

bool PlayerDataManager::IsFTUECompleted() const {
    return _player && HasSurpassedSegment("0", "4") && _localSettings->IsMarkedInFreePlay();
}

bool PlayerDataManager::IsEligibleToPremiumShop() const {
    return _purchasing && _purchasing->IsReadyToPurchase() && IsInFreePlay();
}

// ---- Correction

void PlayerDataCorrection::Initialize() {
    constexpr int64_t OutOfDate = 10103;
    _signalManager->Subscribe<RequestFailedSignal>(this, [this](const RequestFailedSignal& failure) {
        if (failure.ErrorCode == OutOfDate)
            _scheduler->AddScheduledAction(0.1f, {this, [this] { _player->ReloadPlayerData(); }});
    });
}

}  // namespace ZVK
