#include "modes/episodes/EpisodeMenuUiHandler.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/player/Landing.h"
#include "data/player/PlayerProgress.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "heroes/chronicles/ChronicleBannerUIHandler.h"
#include "hub/HubWidgets.h"
#include "hub/MainMenuController.h"
#include "hub/SideUiHandler.h"
#include "modes/episodes/EpisodeDataManager.h"
#include "modes/episodes/EpisodeViews.h"
#include "records/VisualPresets.h"
#include "story/CampaignPlayer.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/EpisodeSprites.h"
#include "views/RewardListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(EpisodeMenuUiHandler,
    FIELDS(_list, _segments, _title, _campaignToggle, _chronicleToggle, _campaignBadge, _chronicleBadge, _chapterCells,
        _chronicleCells, _segmentCells, _comingSoon, _chapterNumber, _chapterTitle, _progressText, _background,
        _progress, _prizeClaimed, _prize, _claimButton, _backButton),
    EVENTS())

// ---- For the main menu

void EpisodeMenuUiHandler::Initialize() {
    _features->Add(HubFeature::Episode, this);
    // The hero's page lies below this one.
    WhileShown<ChronicleOpenSignal>(*_signalManager, this, [this] { FadeOut(); });
    WhileShown<PlayerChronicleUpdateSignal>(*_signalManager, this, [this] { Display(); });
}

void EpisodeMenuUiHandler::Open(const std::string& id) {
    _chronicles->Refresh();
    _isLeaving = false;
    _chapter = nullptr;
    bool isCampaign = id == "campaign" || (id.empty() && _chronicles->Highlighted().empty());
    if (isCampaign && _episodes->LastChapterId) {
        auto chapter = std::ranges::find(
            _campaign->ChapterList(), *_episodes->LastChapterId, &Shared::ChapterDataModel::ChapterId);
        if (chapter != _campaign->ChapterList().end()) _chapter = *chapter;
        _episodes->LastChapterId.reset();
    }
    // Behind the banner stands what was on the screen when it opened.
    if (auto chronicle = _chronicles->GetChronicle(id))
        SetOnUiAnimationDoneAction(On([this, chronicle] { DisplayBanner(chronicle->ChronicleId); }));
    Show();
    ShowPage(isCampaign);
}

void EpisodeMenuUiHandler::GetNotification(Callback<int> answer) { answer(_episodes->NotificationCount()); }

void EpisodeMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    for (const auto& toggle : {_campaignToggle, _chronicleToggle})
        toggle->Changed.Add(On([this](bool isOn) {
            if (isOn) DisplayLists();
        }));
    _backButton->Clicked.Add(On(&EpisodeMenuUiHandler::OnBackButtonPressed));
    _claimButton->Clicked.Add(On(&EpisodeMenuUiHandler::ClaimPrize));
}

// ---- The pages

void EpisodeMenuUiHandler::OnBackButtonPressed() {
    if (_chapter) return DisplayLists();
    // It may lead back to another screen.
    CloseScreen(On([this] { _signalManager->Fire(CloseEpisodeSignal()); }));
}

void EpisodeMenuUiHandler::DisplayLists() {
    _chapter = nullptr;
    Display();
    _signalManager->Fire(DisplayEpisodeSignal());
}

void EpisodeMenuUiHandler::ShowPage(bool isCampaign) {
    (isCampaign ? _campaignToggle : _chronicleToggle)->SetOnQuietly(true);
    Display();
}

void EpisodeMenuUiHandler::Display() {
    _list->SetActive(!_chapter);
    _segments->SetActive(_chapter != nullptr);
    if (_chapter) return DisplaySegments();
    _title->SetStringID(_campaignToggle->IsOn() ? "HEADER_EPISODE" : "HEADER_CHRONICLE");
    DisplayChapters();
    DisplayChronicles();
    _comingSoon->Object().MoveToFront();
}

void EpisodeMenuUiHandler::DisplayChapters() {
    std::vector<Chapter> chapters;
    for (const auto& chapter : _campaign->ChapterList())
        if (_campaign->HasStory(chapter->ChapterId)) chapters.push_back(chapter);
    std::ranges::sort(chapters, {}, [](const auto& chapter) { return std::atoi(chapter->ChapterId.c_str()); });
    _campaignBadge->SetActive(std::ranges::any_of(chapters,
        [this](const auto& chapter) { return _episodes->IsReached(*chapter) && _episodes->HasNews(*chapter); }));
    if (!_campaignToggle->IsOn()) return _chapterCells.Clear();
    _chapterCells.Show(chapters.size(), [&](EpisodeView& cell, size_t place) {
        cell.SetView(*chapters[place]);
        cell.Button().Clicked.Set(On([this, chapter = chapters[place]] {
            _signalManager->Fire(DisplayEpisodeSegmentSignal(chapter->ChapterId));
            _chapter = chapter;
            Display();
        }));
    });
    _comingSoon->Show();
    _comingSoon->SetTextAsStory(true);
}

void EpisodeMenuUiHandler::DisplayChronicles() {
    _chronicleBadge->SetActive(std::ranges::any_of(_chronicles->Chronicle(), [this](const auto& chronicle) {
        return _chronicles->IsHighlighted(chronicle->ChronicleId) &&
               (!_localSettings->IsChronicleRead(*chronicle) || _chronicles->IsPrizeWaiting(*chronicle));
    }));
    _chronicleCells.Clear();
    if (!_chronicleToggle->IsOn()) return;
    for (const auto& chronicle : _chronicles->Chronicle())
        if (_chronicles->IsHighlighted(chronicle->ChronicleId))
            _chronicleCells.Add([&](ChronicleView& cell) {
                cell.SetView(*chronicle);
                cell.Button().Clicked.Set(On([this, id = chronicle->ChronicleId] { DisplayBanner(id); }));
            });
    _comingSoon->Object().SetActive(_chronicleCells.Count() == 0);
    _comingSoon->SetTextAsStory(false);
}

void EpisodeMenuUiHandler::DisplayBanner(std::string_view chronicleId) {
    if (_playerProgress->Place() < CampaignPlaces::ChapterOne)
        return _signalManager->Fire(ShowPopupSignal("popup.feature_locked", {{"Chapter", "1"}, {"Segment", "1"}}));
    _banner->Show();
    _banner->Init(_chronicles->GetChronicleByChronicleId(chronicleId), true);
}

// ---- A chapter

void EpisodeMenuUiHandler::DisplaySegments() {
    _chapterNumber->SetTagValue("[chapter]", _chapter->ChapterId);
    _chapterTitle->SetValue(GetChapterTitle(*_chapter));
    _sprites->Load(_visuals->GetEpisodeVisualData(_chapter->ChapterId).Background, _background);
    _segmentCells.Clear();
    for (const auto& segment : _chapter->Segments)
        if (segment->IsEpisode)
            _segmentCells.Add([&](SubEpisodeView& cell) {
                cell.SetView(*_chapter, *segment);
                cell.Button().Clicked.Set(On([this, id = segment->SegmentId] { PlaySegment(id); }));
            });
    DisplayPrize();
}

void EpisodeMenuUiHandler::DisplayPrize() {
    int done = _episodes->CompletedCount(*_chapter), all = _chapter->TotalEpisode;
    bool canClaim = _episodes->HasPrize(*_chapter), isClaimed = _episodes->IsPrizeClaimed(*_chapter);
    _progress->SetValue(all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 0);
    _progressText->SetValue(Format("{}/{}", done, all));
    _progress->Object().SetActive(!canClaim && !isClaimed);
    _claimButton->Object().SetActive(canClaim);
    _claimButton->SetInteractable(true);
    _prizeClaimed->SetActive(isClaimed);
    _prize->Show(_chapter->CompletionReward.Rewards, true);
    _prize->SetTaken(isClaimed);
}

void EpisodeMenuUiHandler::ClaimPrize() {
    _claimButton->SetInteractable(false);
    _signalManager->Fire(EpisodeClaimSignal(_chapter->ChapterId));
    _playerProgress->ClaimeChapterCompletionReward(
        _chapter->ChapterId, On([this](std::shared_ptr<ClaimCampaignCompletionRewardResponse> reply) {
            Display();
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.story_claim_failed");
            _playerPanel->DisplayPlayerData();
            _sideBar->CheckEpisodeNotif();
            if (!reply->Reward) return;
            _signalManager->Fire(DisplayRewardPopupSignal(reply->Reward->Rewards));
            TrackRewardAnalytic<EpisodeChapterRewardAnalyticSignal>(*_signalManager, reply->Reward->Rewards);
        }));
}

// ---- Once more

void EpisodeMenuUiHandler::PlaySegment(const std::string& segmentId) {
    if (std::exchange(_isLeaving, true)) return;
    const std::string chapterId = _chapter->ChapterId;
    const Shared::SegmentDataModel* segment = _campaign->GetSegment(chapterId, segmentId);
    _playerProgress->CompleteSegment(chapterId, segmentId, On([this](std::shared_ptr<CompleteSegmentResponse>) {
        _sideBar->CheckEpisodeNotif();
        if (IsActiveAndEnabled()) Display();
    }));
    _signalManager->Fire(PlayEpisodeSegmentSignal(chapterId, segmentId));
    // From a battle the way leads back here, unless its result leads elsewhere.
    const QuickMenu landing = _landing->QuickMenu;
    const std::string hero = _landing->LastChronicleZiviId;
    if (segment && segment->SegmentType == Shared::SegmentType::Battle) {
        _landing->QuickMenu = QuickMenu::EPISODE;
        _landing->LastChronicleZiviId.clear();
        _episodes->LastChapterId = chapterId;
    }
    Callback<> done = On([this, chapterId, segmentId] {
        _isLeaving = false;
        _controller->PlayBgm();
        Display();
        _campaignPlayer->VNEndStoryCheck({}, chapterId, segmentId);
    });
    Callback<> failed = On([this, landing, hero] {
        _isLeaving = false;
        _landing->QuickMenu = landing;
        _landing->LastChronicleZiviId = hero;
        _episodes->LastChapterId.reset();
    });
    _signalManager->Fire(GlobalFadeOutSignal(On([this, chapterId, segmentId, done, failed] {
        _campaignPlayer->PlaySegmentIndividually(chapterId, segmentId, done, failed);
    })));
}

}  // namespace ZVK
