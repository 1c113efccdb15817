#include "story/CampaignPlayer.h"

#include "battle/BattleFormationData.h"
#include "battle/ResultReporter.h"
#include "bundles/AssetBundleManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/ActivitySignals.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"
#include "records/CampaignMessages.h"
#include "story/SegmentStage.h"
#include "story/StorySignals.h"
#include "story/novel/VNManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void CampaignPlayer::Initialize() {
    _battleCommand = {.BattleType = Battle::BattleType::Campaign,
        .ReturnScreen = "Main",
        .OnBattleDone = On(&CampaignPlayer::OnDoneBattle),
        .OnBattleWon = On(&CampaignPlayer::OnBattleWon),
        .OnBattleLost = On(&CampaignPlayer::OnBattleLost),
        .OnBattleClose = {_vnManager.get(), &VNManager::EndVN}};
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

bool CampaignPlayer::IsVNPlaying() const { return _vnManager->IsPlaying(); }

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
    PlayBattle(segment, _battleCommand, On([this, finish] { Tell("popup.segment_missing", AfterStory(finish)); }));
}

void CampaignPlayer::PlayStory(const std::string& chapterId, const Segment& segment, bool isReplay, Callback<> finish) {
    auto content = dynamic_cast<const StorySegmentContent*>(segment.Content.get());
    OnVNStartsPlaying();
    _wasVNPlayed = true;
    _isVNSkipped = false;
    if (!isReplay) _currentSegment = &segment;
    _vnManager->Play(
        "Chapter" + chapterId, segment.Name, content ? content->SceneId : "", !isReplay, std::move(finish), !isReplay);
}

// The battle's scene takes a story's last picture away. `failed` runs when there is nobody to fight.
void CampaignPlayer::PlayBattle(const Segment& segment, const Battle::BattleCommand& command, Callback<> failed) {
    if (!_stage->PlayBattle(
            CampaignDataManager::GetEnemies(&segment), command, Battle::BattleBackgroundInfo(segment.Background))) {
        Log::Error("Segment {} can't be fought", segment.SegmentId);
        return failed();
    }
    _vnManager->LeaveToNextScene();
    _audioManager->SaveBgm(segment.BGM);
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
            callback(reply ? RewardsOf(*reply) : PlayerDataManager::Rewards());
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
            if (!reply || RewardsOf(*reply).empty()) return goOn();
            // The story's last picture would lie over them.
            AfterStory(On([this, rewards = RewardsOf(*reply), goOn] {
                _signalManager->Fire(DisplayRewardPopupSignal(rewards, goOn));
            }))();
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
    if (!segment || !segment->IsContinue || segment == played) return AfterStory(onSequenceDone)();
    if (segment->SegmentType == SegmentType::Story) return InternalPlaySegment(*segment, onSequenceDone);
    LoadTeamPreset(On([this, segment, onSequenceDone](TeamPreset) { InternalPlaySegment(*segment, onSequenceDone); }),
        AfterStory(onSequenceDone));
}

Callback<> CampaignPlayer::AfterStory(Callback<> then) {
    Callback<> end = On([this, then] {
        _vnManager->EndVN();
        then();
    });
    return On([this, end] {
        // Behind the last picture the result of the battle before it still stands.
        if (IsVNPlaying() && _scenes->Active()->Name() == "Battle")
            _signalManager->Fire(GlobalFadeOutSignal(end));
        else
            end();
    });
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

void CampaignPlayer::PlaySegmentIndividually(
    const std::string& chapterId, const std::string& segmentId, Callback<> onDone, Callback<> failed) {
    const Segment* segment = _campaignDataManager->GetSegment(chapterId, segmentId);
    Callback<> cannotPlay = On([this, failed] { _stage->CannotPlay(failed); });
    if (!segment) return cannotPlay();
    if (segment->SegmentType == SegmentType::Story) return PlayStory(chapterId, *segment, true, AfterStory(onDone));
    PlayBattle(*segment, _stage->IndividualBattle(std::move(onDone)), cannotPlay);
}

}  // namespace ZVK
