#pragma once

#include "engine/widgets/Rows.h"
#include "modes/league/FightClubChallengeListItemUiHandler.h"
#include "views/InventoryItemView.h"

namespace Engine {
class ScrollView;
}

namespace ZVK {

class Countdown;
class IconManager;
struct IHeroFrontLibrary;

class FightClubController;
class FightClubDataManager;
class FightClubSpecialRuleUiHandler;
class ZiviListView;
struct FightClubHighlightLoadedEvent;

// The pages of the fight club's screen, by the order of its tabs.
enum class FightClubSubMenu { Stats, Reward, Record };
ENUM_NAMES(FightClubSubMenu, Stats, Reward, Record)

// A page draws itself in its first frame, and again in the next frame after `Invalidate`.
class FightClubSubMenuUiHandler : public BaseUiHandler {
    COMPONENT(FightClubSubMenuUiHandler, BaseUiHandler)
public:
    virtual FightClubSubMenu Type() const { return FightClubSubMenu::Stats; }
    virtual void UpdateUI() {}
    void Invalidate() { _invalid = true; }

protected:
    void OnCreate() override;
    void OnEnable() override { Invalidate(); }
    void Update() override;

    Inject<FightClubDataManager> _data;
    Inject<FightClubController> _controller;
    Inject<SignalManager> _signalManager;

private:
    bool _invalid = true;
};

// Where the player stands: tier, points and wins, the season's rule, and the frames that his tier has earned.
class FightClubStatsSubMenuUiHandler : public FightClubSubMenuUiHandler {
    COMPONENT(FightClubStatsSubMenuUiHandler, FightClubSubMenuUiHandler)
public:
    FightClubSubMenu Type() const override { return FightClubSubMenu::Stats; }
    void UpdateUI() override;

protected:
    void OnCreate() override;

private:
    struct FrameRewardItem {
        std::string FrameId;
        Ref<SceneObject> Got;
        Ref<InventoryItemView> View;
        Optional<Text> Tier;  // the first that brings it
        RECORD(FrameRewardItem, FrameId, Got, View, Tier)
        void Init() const;
        void SetGet(bool isObtained) const;
    };
    struct FrameRewards {
        std::vector<FrameRewardItem> _items;  // from the first frame that a player earns to the last
        RECORD(FrameRewards, _items)
        void Init() const;
        void ShowTiers(const FightClubDataManager& data) const;
        // Marks all up to the one that the present tier earns; none when there is no such frame.
        void UpdateGetItem(const std::string& currentFrameId) const;
    };
    void ShowTier();

    Ref<Text> _tierNameText, _ladderPointText, _totalWinsText;
    Ref<LocalizationObject> _nextTierText;
    Ref<SceneObject> _nextTierContainer;
    Ref<Image> _badge;
    Ref<FightClubSpecialRuleUiHandler> _specialRule;
    FrameRewards _frameRewards;
    Inject<IconManager> _iconManager;
};

// A tier among the rewards.
class FightClubRewardItemUiHandler : public BaseUiHandler {
    COMPONENT(FightClubRewardItemUiHandler, BaseUiHandler)
public:
    void UpdateUI(bool playerRank, const Shared::FightClubTierDataModel& tier);

private:
    Ref<LocalizationObject> _tierNameText, _dailyRewardText, _seasonRewardText;
    Ref<SceneObject> _playerTierFlag;
};

// What every tier brings for a day and for a season, the highest first.
class FightClubRewardSubMenuUiHandler : public FightClubSubMenuUiHandler {
    COMPONENT(FightClubRewardSubMenuUiHandler, FightClubSubMenuUiHandler)
public:
    FightClubSubMenu Type() const override { return FightClubSubMenu::Reward; }
    void UpdateUI() override;

private:
    Ref<LocalizationObject> _playerTierText;
    Ref<Countdown> _seasonEndText;
    Ref<SceneObject> _emptyPlaceholder, _dailyRoot, _seasonRoot;
    Ref<InventoryItemView> _dailyView, _seasonView;
    Rows<FightClubRewardItemUiHandler> _rows;
    Ref<ScrollView> _scroll;
};

// The player's fights of this season, the latest first.
class FightClubRecordSubMenuUiHandler : public FightClubSubMenuUiHandler {
    COMPONENT(FightClubRecordSubMenuUiHandler, FightClubSubMenuUiHandler)
public:
    using Fights = std::vector<std::shared_ptr<Shared::FightClubBattleHistoryDataModel>>;

    FightClubSubMenu Type() const override { return FightClubSubMenu::Record; }
    void UpdateUI() override;
    const Fights& Histories() const { return _histories; }
    void SetHistories(Fights histories);

protected:
    void OnEnable() override;

private:
    Ref<SceneObject> _empty;
    Rows<FightClubChallengeListItemUiHandler> _rows;
    Fights _histories;
    bool _isLoaded = false;
};

// The heroes who bring more points in this season.
class FightClubHighlightHeroUiHandler : public BaseUiHandler {
    COMPONENT(FightClubHighlightHeroUiHandler, BaseUiHandler)
public:
    void UpdateUI(const std::vector<std::string>& heroIds);
    void DataLoaded(const FightClubHighlightLoadedEvent& loaded);
    void OpenHelp();

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Rows<ZiviListView> _cells;
    Ref<SceneObject> _emptyPlaceholder;
    Ref<Button> _helpButton;
    Inject<FightClubDataManager> _data;
    Inject<FightClubController> _controller;
    Inject<SignalManager> _signalManager;
    Inject<IHeroFrontLibrary> _heroes;
};

}  // namespace ZVK
