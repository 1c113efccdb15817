#include "hub/campaign/DisplayCampaignHandler.h"

#include "battle/view/BattleViewSettings.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/Checklist.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PlayerSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "hub/campaign/CampaignBackDropUtil.h"
#include "records/VisualPresets.h"
#include "views/EpisodeSprites.h"
#include "views/RewardListView.h"
#include "views/ZiviListView.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(CampaignPopupView,
    FIELDS(EpisodeNumber, EpisodeTitle, EpisodeDesc, OpponentCombatPoint, ZiviListViews, ZiviBossContainer,
        ZiviBossView, Rewards),
    EVENTS())

DEFINE_COMPONENT(DisplayCampaignHandler,
    FIELDS(_currentSegmentView, _prevSegmentView, _nextSegmentView, _caption, _episodeName, _moreSoon, _backdrop),
    EVENTS())

namespace {

void Show(const Optional<SceneObject>& part, bool isThere) {
    if (part) part->SetActive(isThere);
}

}  // namespace

// ---- The position in the story

void DisplayCampaignHandler::Start() {
    _signalManager->CreateChecklist()
        .Add<PlayerDataLoadedSignal>(Retroactive)
        .Add<CampaignDataLoadedSignal>(Retroactive)
        .SetHandler(this, [this] {
            DisplayCampaignInfo();
            _signalManager->Fire(ListenOnLanguageChangedSignal(On([this](Language) { DisplayCampaignInfo(); })));
            // The player may have gone on with it on another device.
            _signalManager->Subscribe<PlayerDataReloadedSignal>(this, &DisplayCampaignHandler::DisplayCampaignInfo);
            // What a story has brought is shown over the next segment.
            _signalManager->Subscribe<PlayerRewardAddedSignal>(this, [this] {
                if (_player->Player().Campaign.CurrentSegment != _segmentShown) DisplayCampaignInfo();
            });
        });
}

void DisplayCampaignHandler::DisplayCampaignInfo() {
    const PlayerCampaign& place = _player->Player().Campaign;
    auto [current, previous, next] = _campaign->GetThreeSegment(place.CurrentChapter, place.CurrentSegment);
    _segmentShown = place.CurrentSegment;

    std::string segmentId = current ? current->SegmentId : place.CurrentSegment;
    ShowIds(_currentSegmentView, segmentId);
    if (_caption) {
        _caption->SetTagValue("[chapter]", place.CurrentChapter);
        _caption->SetTagValue("[segment]", segmentId);
    }
    // Only the last of all stays the current one when it is won.
    bool isOver = _progress->HasCompletedSegment(place.CurrentChapter, segmentId) && !next;
    Show(_currentSegmentView.Open, !isOver);
    Show(_currentSegmentView.Done, isOver);
    Show(_moreSoon, isOver);
    if (current) {
        bool isStory = current->SegmentType == SegmentType::Story;
        Show(_currentSegmentView.StoryIcon, isStory && !isOver);
        Show(_currentSegmentView.BattleIcon, !isStory && !isOver);
        if (_caption) _caption->SetStringID(isStory ? "STORY" : "BATTLE");
        SetSegmentViewVisual(_currentSegmentView, segmentId);
        const ChapterDataModel* chapter = _campaign->GetChapter(place.CurrentChapter);
        if (_episodeName && chapter) _episodeName->SetValue(GetEpisodeName(*chapter, *current));
    }

    Show(_prevSegmentView.SceneRoot, previous != nullptr);
    Show(_prevSegmentView.LockedImage, false);
    _prevSegmentView.TextRoot->SetActive(previous != nullptr);
    if (previous) {
        ShowIds(_prevSegmentView, previous->SegmentId);
        SetSegmentViewVisual(_prevSegmentView, previous->SegmentId);
    }

    Show(_nextSegmentView.SceneRoot, false);
    Show(_nextSegmentView.LockedImage, next != nullptr);
    _nextSegmentView.TextRoot->SetActive(next != nullptr);
    if (next) ShowIds(_nextSegmentView, next->SegmentId);

    DisplayCampaignBackdrop(current);
}

void DisplayCampaignHandler::ShowIds(const CampaignSegmentView& view, const std::string& segmentId) {
    view.SegmentText->SetTagValue("[chapter]", _player->Player().Campaign.CurrentChapter);
    view.SegmentText->SetTagValue("[segment]", segmentId);
}

void DisplayCampaignHandler::SetSegmentViewVisual(const CampaignSegmentView& view, const std::string& segmentId) {
    StoryVisual visual = _visuals->GetChapterSegmentVisualData(_player->Player().Campaign.CurrentChapter, segmentId);
    _sprites->Load(visual.Background, view.SceneImage);
    _sprites->Load(visual.Character, view.ZiviImage);
}

void DisplayCampaignHandler::DisplayCampaignBackdrop(const SegmentDataModel* segment) {
    _backdrops->LoadBackdrop(segment ? segment->Background : 0, On([this](Sprite picture) {
        _backdrop->Object().SetActive(picture != nullptr);
        _backdrop->Shown = std::move(picture);
    }));
}

// ---- The next battle

void DisplayCampaignHandler::DisplayCampaignPopup() {
    if (!_popup) return;
    const CampaignPopupView& popup = *_popup;
    const PlayerCampaign& place = _player->Player().Campaign;
    const SegmentDataModel* segment = _campaign->GetSegment(place.CurrentChapter, place.CurrentSegment);
    popup.EpisodeNumber->SetTagValue("[chapter]", place.CurrentChapter);
    popup.EpisodeNumber->SetTagValue("[segment]", place.CurrentSegment);

    for (const auto& card : popup.ZiviListViews) card->Object().Parent()->SetActive(false);
    popup.ZiviBossContainer->SetActive(false);
    auto enemies = CampaignDataManager::GetEnemies(segment);
    int rating = 0;
    for (size_t i = 0; i < enemies.size(); ++i) rating += ShowEnemy(popup, i, enemies[i]);
    popup.OpponentCombatPoint->SetValue(std::to_string(rating));

    const ChapterDataModel* chapter = segment ? _campaign->GetChapter(place.CurrentChapter) : nullptr;
    if (!chapter) return;
    popup.EpisodeTitle->SetValue(GetEpisodeName(*chapter, *segment));
    popup.EpisodeDesc->SetValue(GetEpisodeDescription(*chapter, *segment));
    popup.Rewards->Show(ClearRewardOf(*segment, place).Rewards, true);
}

int DisplayCampaignHandler::ShowEnemy(const CampaignPopupView& popup, size_t place, const EnemyData& enemy) {
    const Hero::HeroFrontData* hero = _heroes->TryGetHeroFrontData(enemy.Id);
    if (!hero) return 0;
    bool isBoss = enemy.Type == NPCType::Boss;
    if (!isBoss && place >= popup.ZiviListViews.size()) return 0;
    popup.ZiviBossContainer->SetActive(popup.ZiviBossContainer->IsActive() || isBoss);
    ZiviListView& card = isBoss ? *popup.ZiviBossView : *popup.ZiviListViews[place];
    card.Object().SetActive(true);
    card.Object().Parent()->SetActive(true);
    card.Init(*hero, enemy.Level);
    if (enemy.IsShadow) card.SetFaceColor(Battle::BattleViewSettings().ShadowTint);
    if (isBoss) card.LevelRoot->SetActive(false);

    auto detail = _frontDetailBuilder->Build(enemy.Id, enemy.Level);
    if (!detail) return 0;
    auto stats = detail->HeroDetail->Copy(enemy.StatMultiplier);
    return Battle::GetRating(stats->BattleStat);
}

}  // namespace ZVK
