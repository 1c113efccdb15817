#include "story/CampaignPlayer.h"

#include "battle/BattleFormationData.h"
#include "battle/ResultReporter.h"
#include "battle/TeamPresets.h"
#include "bundles/AssetBundleManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/ActivitySignals.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/StartupSignals.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "story/StorySignals.h"
#include "story/novel/VNManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

bool HasOpponents(const std::vector<EnemyData>& enemies) {
    return std::ranges::any_of(enemies, [](const EnemyData& enemy) { return enemy.Id != "0"; });
}

PlayerDataManager::Rewards RewardsOf(const BaseResponse* reply) {
    auto rewards = reply ? reply->Get<RewardsAttachment>() : nullptr;
    return rewards ? rewards->Rewards.Rewards : PlayerDataManager::Rewards();
}

}  // namespace

void CampaignPlayer::Initialize() {
    _battleCommand = {.BattleType = Battle::BattleType::Campaign,
        .ReturnScreen = "Main",
        .OnBattleDone = On(&CampaignPlayer::OnDoneBattle),
        .OnBattleWon = On(&CampaignPlayer::OnBattleWon),
        .OnBattleLost = On(&CampaignPlayer::OnBattleLost),
        .OnBattleClose = On(&CampaignPlayer::EndVN)};
    _signalManager->Subscribe<VNSkipSignal>(this, [this] { _isVNSkipped = true; });
}

// ---- Which segment

const SegmentDataModel* CampaignPlayer::GetCurrentSegment() const {
    if (!_playerDataManager->IsPlayerDataAvailable()) return nullptr;
    const PlayerCampaign& campaign = _playerDataManager->Player().Campaign;
    return _campaignDataManager->GetSegment(campaign.CurrentChapter, campaign.CurrentSegment);
}

bool CampaignPlayer::IsCurrentSegmentVN() const {
    const Segment* segment = GetCurrentSegment();
    return segment && segment->SegmentType == SegmentType::Story;
}

// A scene that was left in the midst of a story has taken it along.
bool CampaignPlayer::IsVNPlaying() const { return _isVNPlaying && _vnManager->HasSet(); }

void CampaignPlayer::Tell(const char* popup, Callback<> then) {
    _signalManager->Fire(ShowPopupSignal(popup, {}, std::move(then)));
}

void CampaignPlayer::LoadTeamPreset(Callback<TeamPreset> loaded, Callback<> failed) {
    const PlayerCampaign& campaign = _playerDataManager->Player().Campaign;
    _campaignDataManager->GetTeamPreset(campaign.CurrentChapter, campaign.CurrentSegment,
        On([this, loaded](TeamPreset preset) {
            _battleManager->TeamPreset = preset;
            loaded(preset);
        }),
        On([this, failed](const BaseResponse& refusal) {
            if (HasPopupOfItsOwn(refusal)) return failed();
            Tell("popup.segment_failed", failed);
        }));
}

// ---- Playing one

void CampaignPlayer::PlaySegment(Callback<> finish) {
    const Segment* segment = GetCurrentSegment();
    if (!segment) return Tell("popup.segment_missing", std::move(finish));
    if (segment->SegmentType == SegmentType::Story)
        InternalPlaySegment(*segment, std::move(finish));
    else
        LoadTeamPreset(On([this, segment, finish](TeamPreset) {
            // An answer that came meanwhile may have led further.
            if (segment != GetCurrentSegment()) return PlaySegment(finish);
            InternalPlaySegment(*segment, finish);
        }),
            finish);
    _signalManager->Fire(CampaignPlaySegmentSignal(segment));
}

void CampaignPlayer::InternalPlaySegment(const Segment& segment, Callback<> finish) {
    if (segment.SegmentType == SegmentType::Story)
        return PlayStory(_playerDataManager->Player().Campaign.CurrentChapter, segment, false,
            On([this, finish] { OnDoneStory(finish); }));
    PlayBattle(segment, _battleCommand, On([this, finish] {
        EndVN();
        finish();
    }));
}

void CampaignPlayer::PlayStory(const std::string& chapterId, const Segment& segment, bool isReplay, Callback<> finish) {
    auto content = dynamic_cast<const StorySegmentContent*>(segment.Content.get());
    OnVNStartsPlaying();
    _wasVNPlayed = _isVNPlaying = true;
    if (!isReplay) _currentSegment = &segment;
    _vnManager->Play(
        "Chapter" + chapterId, segment.Name, content ? content->SceneId : "", !isReplay, std::move(finish), !isReplay);
}

// The battle's scene takes a story's last picture away. `failed` runs when there is nobody to fight.
void CampaignPlayer::PlayBattle(const Segment& segment, const Battle::BattleCommand& command, Callback<> failed) {
    std::vector<EnemyData> enemies = CampaignDataManager::GetEnemies(&segment);
    if (!HasOpponents(enemies)) {
        Log::Error("Segment {} has no enemies", segment.SegmentId);
        return Tell("popup.segment_missing", std::move(failed));
    }
    _isVNPlaying = false;
    _audioManager->SaveBgm(segment.BGM);
    PlayBattle(enemies, command, Battle::BattleBackgroundInfo(segment.Background));
}

void CampaignPlayer::PlayBattle(const std::vector<EnemyData>& enemies, const Battle::BattleCommand& command,
    const Battle::BattleBackgroundInfo& background) {
    int seed = Battle::NewBattleSeed();
    if (_battleManager->TeamPreset)
        if (auto fixed = ZVK::TeamPreset::GetSetting<UseStaticBattleSeed>(*_battleManager->TeamPreset))
            seed = fixed->Seed;
    auto battle = std::make_shared<Battle::FrontBattleInfo>(seed);
    auto visuals = std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails);
    for (int i = 0; i < std::min<int>(6, static_cast<int>(enemies.size())); ++i) {
        const EnemyData& enemy = enemies[static_cast<size_t>(i)];
        auto detail = enemy.Id == "0" ? nullptr : _frontDetailBuilder->Build(enemy.Id, enemy.Level);
        if (!detail) continue;
        battle->AddRightSide(detail.get(), i, {}, enemy.StatMultiplier, enemy.Type);
        visuals->AddBattleParticipantVisualId(i + 6, "", detail->CurrentSkinVisualAssetId);
        if (enemy.IsShadow) visuals->AddShadow(i + 6);
    }
    _battleManager->OpenBattle(battle, command, background, visuals);
    _currentSegment = GetCurrentSegment();
}

// ---- How it went

void CampaignPlayer::Report(
    const Battle::BattleConfirmResult& result, const PlayerProgress::Ids& formation, ResultAnswer done) {
    using Reply = std::shared_ptr<CampaignBattleResultResponse>;
    _results->Report<CampaignBattleResultResponse>(On([this, result, formation](Callback<Reply> answer) {
        _playerProgress->BattleResult(result, formation, std::move(answer));
    }),
        On([done](Reply reply) { done(reply.get()); }));
}

void CampaignPlayer::OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback) {
    Report(result, _formationData->TempPlayerParty,
        On([this, chapter = _playerDataManager->Player().Campaign.CurrentChapter, callback](
               const CampaignBattleResultResponse* reply) {
            // A chapter can end with a battle, and the last story with it.
            if (_playerDataManager->Player().Campaign.CurrentChapter != chapter) _wasVNPlayed = true;
            callback(RewardsOf(reply));
        }));
}

// Nothing is lost with an answer that doesn't come, so nobody is asked about it.
void CampaignPlayer::OnBattleLost(Callback<> callback) {
    _playerProgress->LoseBattle();
    callback();
}

void CampaignPlayer::OnDoneStory(Callback<> onFinish) {
    std::string chapter = _playerDataManager->Player().Campaign.CurrentChapter,
                segment = _playerDataManager->Player().Campaign.CurrentSegment;
    Log::Info("END VN :{}-{}", chapter, segment);
    _signalManager->Fire(NarrativeCompletedSignal(EventPayload{
        {"episode_id", chapter}, {"chapter_id", segment}, {"is_skipped", static_cast<int32_t>(_isVNSkipped)}}));
    _signalManager->Fire(FinishedVNSignal(chapter + "-" + segment));
    _isVNSkipped = false;
    auto place = ReadCampaignPlace(chapter, segment);
    if (IsFirstStory(place))
        _signalManager->Fire(TrackAnalyticSignal("ftue_main", {{"main_id", std::string("ftue01_VNScene1")}}, true));
    _analyticDataManager->TrackCampaignEnd_Story(chapter, segment);
    _analyticDataManager->SendUserPropertiesProgression(chapter, segment);
    bool isIntroOver = place == CampaignPlaces::IntroEnd;
    // The server takes a story for a battle won without heroes.
    Report(Battle::BattleConfirmResult::EmptyWin(), {},
        On([this, isIntroOver, onFinish](const CampaignBattleResultResponse* reply) {
            Callback<> goOn = On([this, offersDownload = isIntroOver && reply, onFinish] {
                if (offersDownload) OfferDownload();
                CheckNextSegment(onFinish);
            });
            PlayerDataManager::Rewards rewards = RewardsOf(reply);
            if (rewards.empty()) return goOn();
            Callback<> show = On([this, rewards, goOn] {
                EndVN();  // whose last picture would lie over them
                _signalManager->Fire(DisplayRewardPopupSignal(rewards, goOn));
            });
            // Behind the picture the result of the battle before it still stands.
            if (_scenes->Active()->Name() == "Battle")
                _signalManager->Fire(GlobalFadeOutSignal(show));
            else
                show();
        }));
}

// All that the intro shows comes with the client. What is left is downloaded now, by the title.
void CampaignPlayer::OfferDownload() {
    uint64_t size = _bundles->PreloadAllBundle()->CalculatedSizeTotal();
    if (size == 0) return;
    Log::Warning("show asset update popup");
    ShowEitherPopupSignal question("popup.update_asset_bundle", {{"DownloadSize", std::to_string(size / 1000)}},
        On([this] {
            _bundles->BYPASS_POPUP = true;
            _signalManager->RemoveHistory<InitialAssetBundleLoadedSignal>();
            _signalManager->RemoveHistory<InitialLoadDoneSignal>();
            _scenes->Load("Front");
        }),
        {_lifecycle.get(), &Lifecycle::Quit});
    question.OnBack = On(&CampaignPlayer::OfferDownload);  // the No would end the game
    _signalManager->Fire(question);
}

// ---- What comes next

void CampaignPlayer::CheckNextSegment(Callback<> onSequenceDone) {
    const Segment* played = std::exchange(_currentSegment, nullptr);
    const Segment* segment = GetCurrentSegment();
    // One that is still the current one was lost, or the server didn't take it.
    if (!segment || !segment->IsContinue || segment == played) {
        EndVN();
        return onSequenceDone();
    }
    if (segment->SegmentType == SegmentType::Story) return InternalPlaySegment(*segment, onSequenceDone);
    LoadTeamPreset(On([this, segment, onSequenceDone](TeamPreset) { InternalPlaySegment(*segment, onSequenceDone); }),
        On([this, onSequenceDone] {
            EndVN();
            onSequenceDone();
        }));
}

void CampaignPlayer::EndVN() {
    if (!std::exchange(_isVNPlaying, false)) return;
    _vnManager->DestroyVN();
    _vnManager->EnableCamera();
}

void CampaignPlayer::VNEndStoryCheck(
    Callback<> onVNCheckDone, const std::string& customChapterId, const std::string& customSegmentId) {
    if (IsVNPlaying()) return;
    if (std::exchange(_wasVNPlayed, false)) {
        bool isCustom = !customChapterId.empty() && !customSegmentId.empty();
        const std::string& current = _playerDataManager->Player().Campaign.CurrentChapter;
        if (_campaignDataManager->HasStoryFinished(isCustom ? customChapterId : current)) {
            ShowEndStoryPopupSignal popup;
            popup.OkAction = std::move(onVNCheckDone);
            return _signalManager->Fire(popup);
        }
    }
    onVNCheckDone();
}

// ---- Once more

// Behind the notice everything would stay dark.
void CampaignPlayer::CannotPlay(const Callback<>& failed) {
    _signalManager->Fire(GlobalFadeInSignal());
    Tell("popup.segment_missing", {});
    failed();
}

Battle::BattleCommand CampaignPlayer::IndividualBattle(Callback<> onDone) {
    _battleManager->TeamPreset = nullptr;  // it may be left from another segment
    return {.BattleType = Battle::BattleType::Chronicle,
        .ReturnScreen = "Main",
        .OnBattleDone = On([onDone](Callback<> close) {
            close();
            onDone();
        }),
        .OnBattleWon = On([](const Battle::BattleConfirmResult&, Battle::ShowRewardCallback show) { show({}); }),
        .OnBattleLost = On([](Callback<> callback) { callback(); })};
}

void CampaignPlayer::PlaySegmentIndividually(
    const std::string& chapterId, const std::string& segmentId, Callback<> onDone, Callback<> failed) {
    const Segment* segment = _campaignDataManager->GetSegment(chapterId, segmentId);
    if (!segment) return CannotPlay(failed);
    if (segment->SegmentType == SegmentType::Story)
        return PlayStory(chapterId, *segment, true, On([this, onDone] { OnIndividualStoryDone(onDone); }));
    std::vector<EnemyData> enemies = CampaignDataManager::GetEnemies(segment);
    if (!HasOpponents(enemies)) return CannotPlay(failed);
    _audioManager->SaveBgm(segment->BGM);
    PlayBattle(enemies, IndividualBattle(std::move(onDone)), Battle::BattleBackgroundInfo(segment->Background));
}

void CampaignPlayer::OnIndividualStoryDone(Callback<> onDone) {
    _isVNSkipped = false;
    EndVN();
    onDone();
}

// ---- Chronicles

void CampaignPlayer::PlayChronicleSegmentIndividually(
    const ChronicleModel& chronicle, const std::string& segmentId, Callback<> onDone, Callback<> failed) {
    const ChronicleSegment* segment = ChronicleDataManager::GetSegment(*chronicle, segmentId);
    if (!segment) return CannotPlay(failed);
    if (auto battle = dynamic_cast<const ChronicleBattleContent*>(segment->Content.get()))
        return PlayChronicleBattle(chronicle, segmentId, *battle, std::move(onDone), failed);
    PlayChronicleStory(chronicle, *segment, std::move(onDone), failed);
}

void CampaignPlayer::PlayChronicleBattle(const ChronicleModel& chronicle, const std::string& segmentId,
    const ChronicleBattleContent& content, Callback<> onDone, const Callback<>& failed) {
    std::vector<EnemyData> enemies = ChronicleDataManager::GetEnemies(&content);
    if (!HasOpponents(enemies)) return CannotPlay(failed);
    const std::string& id = chronicle->ChronicleId;
    const std::string hero = chronicle->RelatedHeroes.empty() ? "" : chronicle->RelatedHeroes.front();
    auto tell = [this, id, segmentId](const char* status) {
        _signalManager->Fire(MetaBattleChronicleSignal(id, segmentId, _formationData->TempPlayerParty, status));
    };
    Battle::BattleCommand command = IndividualBattle(std::move(onDone));
    command.OnBattleWon = On(
        [this, id, segmentId, hero, tell](const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback show) {
            tell("WIN");
            _landing->LastChronicleZiviId = hero;
            _landing->QuickMenu = QuickMenu::CHRONICLE;
            const std::vector<std::string> formation = _formationData->TempPlayerParty;
            _results->Report<CompleteChronicleResponse>(
                On([this, id, segmentId, formation, result](Callback<ChronicleReply> answer) {
                    _chronicleDataManager->CompleteBattleSegment(id, segmentId, formation, result, std::move(answer));
                }),
                On([this, show](ChronicleReply reply) {
                    show(RewardsOf(reply.get()));
                    if (reply) _signalManager->Fire(ChronicleBattleEndSignal());
                }));
        });
    command.OnBattleLost = On([tell](Callback<> callback) {
        tell("LOSE");
        callback();
    });
    _landing->LastChronicleZiviId = hero;  // for the way back
    int background = content.Background.empty() ? 0 : Battle::ToBattleBackgroundIndex(content.Background);
    PlayBattle(enemies, command, Battle::BattleBackgroundInfo(background));
}

// The set of scenes is named in the server's language, whatever the player's is.
void CampaignPlayer::PlayChronicleStory(
    const ChronicleModel& chronicle, const ChronicleSegment& segment, Callback<> onDone, const Callback<>& failed) {
    std::string set = GetOriginalName(*chronicle) + "Chronicle";
    if (!_vnManager->HasChronicle(set)) {
        Log::Error("There is no set of scenes {}", set);
        return CannotPlay(failed);
    }
    OnVNStartsPlaying();
    _isVNPlaying = true;
    Callback<> finish{
        this, [this, id = chronicle->ChronicleId, segmentId = segment.SegmentId, name = segment.Name, onDone] {
            if (_isVNSkipped) _signalManager->Fire(StoryChronicleSkipSignal(name));
            _signalManager->Fire(StoryChronicleEndSignal(name));
            OnIndividualStoryDone(onDone);
            _results->Report<CompleteChronicleResponse>(On([this, id, segmentId](Callback<ChronicleReply> answer) {
                _chronicleDataManager->CompleteSegment(id, segmentId, std::move(answer));
            }),
                On([this](ChronicleReply reply) {
                    if (!reply) return;
                    if (auto rewards = RewardsOf(reply.get()); !rewards.empty())
                        _signalManager->Fire(DisplayRewardPopupSignal(std::move(rewards)));
                    _signalManager->Fire(ChronicleVNEndSignal());
                }));
        }};
    _vnManager->PlayChronicle(set, segment.Name, segment.SegmentId, false, std::move(finish), false);
    if (segment.Name.empty()) return;
    _signalManager->Fire(NarrativeStartedSignal(EventPayload{{"scene_name", segment.Name}}));
    _signalManager->Fire(StoryChronicleStartSignal(segment.Name));
}

}  // namespace ZVK
