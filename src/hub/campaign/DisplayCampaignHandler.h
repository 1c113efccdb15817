#pragma once

#include "data/campaign/CampaignDataManager.h"
#include "engine/Component.h"

namespace Engine {
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class CampaignBackDropUtil;
class EpisodeSprites;
class LocalizationObject;
class PlayerDataManager;
class PlayerProgress;
class RewardListView;
class ZiviListView;
struct StoryChapterVisualPreset;

namespace Hero {
class FrontDetailBuilder;
class HeroDataLibrary;
}  // namespace Hero

// How one segment of the campaign is shown: done, next, or still locked.
struct CampaignSegmentView {
    Optional<SceneObject> SceneRoot, LockedImage;
    Ref<SceneObject> TextRoot;
    Optional<Image> SceneImage, ZiviImage;  // its place, and who plays a part in it
    Ref<LocalizationObject> SegmentText;    // with the tags "[chapter]" and "[segment]"
    Optional<SceneObject> BattleIcon, StoryIcon;
    Optional<SceneObject> Open, Done;  // one of them is there
    RECORD(CampaignSegmentView, SceneRoot, LockedImage, TextRoot, SceneImage, ZiviImage, SegmentText, BattleIcon,
        StoryIcon, Open, Done)
};

// What a battle of the campaign is about: the enemies, their strength, and what there is to win. It stands on the popup
// that asks for the battle, and `DisplayCampaignHandler` fills it.
class CampaignPopupView : public Component {
    COMPONENT(CampaignPopupView, Component)
public:
    Ref<LocalizationObject> EpisodeNumber;  // with the tags "[chapter]" and "[segment]"
    Ref<Text> EpisodeTitle, EpisodeDesc, OpponentCombatPoint;
    std::vector<Ref<ZiviListView>> ZiviListViews;  // by the enemy's place
    Ref<SceneObject> ZiviBossContainer;
    Ref<ZiviListView> ZiviBossView;
    Ref<RewardListView> Rewards;
};

// Where the player stands in the story: the segments before and after the next one, with their pictures, before the
// place where it happens.
class DisplayCampaignHandler : public Component {
    COMPONENT(DisplayCampaignHandler, Component)
public:
    void DisplayCampaignInfo();
    void DisplayCampaignPopup();  // fills the popup of the next battle

protected:
    void Start() override;

private:
    void ShowIds(const CampaignSegmentView& view, const std::string& segmentId);
    void SetSegmentViewVisual(const CampaignSegmentView& view, const std::string& segmentId);
    void DisplayCampaignBackdrop(const Shared::SegmentDataModel* segment);
    int ShowEnemy(const CampaignPopupView& popup, size_t place, const EnemyData& enemy);

    CampaignSegmentView _currentSegmentView, _prevSegmentView, _nextSegmentView;
    Optional<LocalizationObject> _caption;  // of the button that plays the segment
    Optional<Text> _episodeName;
    Optional<SceneObject> _moreSoon;  // in the next one's place, after the last victory
    Ref<Image> _backdrop;
    std::string _segmentShown;

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _progress;
    Inject<CampaignDataManager> _campaign;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<const StoryChapterVisualPreset> _visuals;
    Inject<EpisodeSprites> _sprites;
    Inject<CampaignBackDropUtil> _backdrops;
    Inject<CampaignPopupView, Maybe> _popup;
};

}  // namespace ZVK
