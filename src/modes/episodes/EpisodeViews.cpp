#include "modes/episodes/EpisodeViews.h"

#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "modes/episodes/EpisodeDataManager.h"
#include "records/VisualPresets.h"
#include "views/EpisodeSprites.h"
#include "views/TimeLabel.h"

namespace ZVK {

// ---- A chapter

DEFINE_COMPONENT(EpisodeView,
    FIELDS(_titleText, _progressText, _chapterNumber, _progressSlider, _completeText, _lock, _notification,
        _characterImage, _backgroundImage, _button),
    EVENTS())

void EpisodeView::SetView(const Shared::ChapterDataModel& chapter) {
    _chapterNumber->SetTagValue("[chapter]", chapter.ChapterId);
    _titleText->SetValue(GetChapterTitle(chapter));
    ShowPictures(_visuals->GetEpisodeVisualData(chapter.ChapterId));
    ShowProgress(_episodes->CompletedCount(chapter), chapter.TotalEpisode);
    bool isOpen = _episodes->IsReached(chapter);
    _lock->SetActive(!isOpen);
    _progressSlider->Object().SetActive(isOpen && _progressSlider->Object().IsActive());
    _button->SetInteractable(isOpen);
    _notification->SetActive(isOpen && _episodes->HasNews(chapter));
}

void EpisodeView::ShowPictures(const StoryVisual& visual) {
    _sprites->Load(visual.Background, _backgroundImage);
    _sprites->Load(visual.Character, _characterImage);
}

void EpisodeView::ShowProgress(int done, int all) {
    bool isComplete = all > 0 && done >= all;
    _completeText->SetActive(isComplete);
    _progressSlider->Object().SetActive(!isComplete);
    _progressSlider->SetValue(all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 0);
    _progressText->SetValue(Format("{}/{}", done, all));
}

// ---- A chronicle

DEFINE_COMPONENT(ChronicleView, FIELDS(_segmentTitle), EVENTS())

void ChronicleView::SetView(const Shared::ChronicleDataModel& chronicle) {
    _titleText->SetValue(GetChronicleName(chronicle));
    const Shared::ChronicleSegment* latest = _chronicles->GetLatestSegment(chronicle);
    _segmentTitle->SetValue(latest ? GetChronicleEpisode(chronicle, *latest) : "");
    auto dates = GetChronicleDate(chronicle);
    _chapterNumber->Object().SetActive(dates != nullptr);
    if (dates) AvailabilityLabel(dates->To - _clock->UtcNow()).ShowIn(*_chapterNumber);
    ShowPictures(_chronicleVisuals->GetEpisodeVisualData(chronicle.ChronicleId));
    ShowProgress(_chronicles->ChronicleCompletedCount(chronicle), static_cast<int>(chronicle.Segments.size()));
    _lock->SetActive(false);
    _notification->SetActive(!_localSettings->IsChronicleRead(chronicle) || _chronicles->IsPrizeWaiting(chronicle));
}

// ---- An episode

DEFINE_COMPONENT(SubEpisodeView,
    FIELDS(_number, _title, _storyIcon, _battleIcon, _completeMarker, _notification, _lock, _button), EVENTS())

void SubEpisodeView::SetView(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment) {
    bool isStory = segment.SegmentType == Shared::SegmentType::Story;
    bool isCompleted = _episodes->IsCompleted(chapter, segment), isPlayable = _episodes->IsPlayable(chapter, segment);
    _number->SetValue(chapter.ChapterId + "-" + segment.SegmentId);
    _title->SetValue(GetEpisodeName(chapter, segment));
    _storyIcon->SetActive(isStory);
    _battleIcon->SetActive(!isStory);
    _completeMarker->SetActive(isCompleted);
    _notification->SetActive(isPlayable && !isCompleted);
    _lock->SetActive(!isPlayable);
    _button->SetInteractable(isPlayable);
}

}  // namespace ZVK
