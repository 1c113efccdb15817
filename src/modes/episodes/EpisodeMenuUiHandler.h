#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Button;
class Image;
class ProgressBar;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class CampaignDataManager;
class CampaignPlayer;
class ChronicleBannerUIHandler;
class ChronicleDataManager;
class ChronicleView;
class ComingSoonContentUIView;
class DisplayPlayerDataHandler;
class EpisodeDataManager;
class EpisodeSprites;
class EpisodeView;
struct Landing;
class LocalSettingsUtility;
class LocalizationObject;
class MainMenuController;
class PlayerProgress;
class RewardListView;
class SideUiHandler;
class SubEpisodeView;
struct StoryChapterVisualPreset;
namespace Shared {
struct ChapterDataModel;
}

struct EpisodeSignalBase : ISignal {
    explicit EpisodeSignalBase(std::string chapterId = {}) : ChapterId(std::move(chapterId)) {}
    std::string_view SoundName() const override { return "SFX_ButtonAccept"; }
    std::string ChapterId;
};
struct DisplayEpisodeSignal : EpisodeSignalBase {};  // the lists
struct CloseEpisodeSignal : EpisodeSignalBase {};
struct DisplayEpisodeSegmentSignal : EpisodeSignalBase {
    using EpisodeSignalBase::EpisodeSignalBase;
};
struct EpisodeClaimSignal : EpisodeSignalBase {
    using EpisodeSignalBase::EpisodeSignalBase;
};
struct PlayEpisodeSegmentSignal : EpisodeSignalBase {
    PlayEpisodeSegmentSignal(std::string chapterId, std::string segmentId)
        : EpisodeSignalBase(std::move(chapterId)), SegmentId(std::move(segmentId)) {}
    std::string SegmentId;
};

EARNED_SIGNAL(EpisodeChapterRewardAnalyticSignal, "Episode");

// What can be played again: on one page the chapters of the campaign, each with its episodes and a prize, on the other
// the chronicles that are highlighted, from where a banner leads to their heroes. A story covers the screen and leaves
// it as it is; after a battle the main menu opens it again, at the same chapter.
class EpisodeMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(EpisodeMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    // "campaign" or "chronicle" for one of the pages, or a hero whose chronicle is meant.
    void Open(const std::string& id) override;
    void GetNotification(Callback<int> answer) override;

    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    using Chapter = std::shared_ptr<Shared::ChapterDataModel>;

    void ShowPage(bool isCampaign);
    void Display();
    void DisplayLists();
    void DisplayChapters();
    void DisplayChronicles();
    void DisplaySegments();
    void DisplayPrize();
    void DisplayBanner(std::string_view chronicleId);
    void PlaySegment(const std::string& segmentId);
    void ClaimPrize();

    Ref<SceneObject> _list, _segments;  // the two panels
    Ref<LocalizationObject> _title;     // of the lists
    Ref<Toggle> _campaignToggle, _chronicleToggle;
    Ref<SceneObject> _campaignBadge, _chronicleBadge;
    Rows<EpisodeView> _chapterCells;
    Rows<ChronicleView> _chronicleCells;
    Rows<SubEpisodeView> _segmentCells;
    Ref<ComingSoonContentUIView> _comingSoon;
    Ref<LocalizationObject> _chapterNumber;
    Ref<Text> _chapterTitle, _progressText;
    Ref<Image> _background;
    Ref<ProgressBar> _progress;
    Ref<SceneObject> _prizeClaimed;
    Ref<RewardListView> _prize;
    Ref<Button> _claimButton, _backButton;

    Inject<EpisodeDataManager> _episodes;
    Inject<CampaignDataManager> _campaign;
    Inject<ChronicleDataManager> _chronicles;
    Inject<CampaignPlayer> _campaignPlayer;
    Inject<ChronicleBannerUIHandler> _banner;
    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
    Inject<DisplayPlayerDataHandler> _playerPanel;
    Inject<SideUiHandler> _sideBar;
    Inject<PlayerProgress> _playerProgress;
    Inject<Landing> _landing;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<EpisodeSprites> _sprites;
    Inject<const StoryChapterVisualPreset> _visuals;
    Chapter _chapter;         // whose episodes are shown; none for the lists
    bool _isLeaving = false;  // for an episode
};

}  // namespace ZVK
