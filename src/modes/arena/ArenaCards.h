#pragma once

#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "modes/arena/ArenaDataManager.h"

namespace Engine {
class Animator;
class Button;
class Image;
class Text;
}  // namespace Engine

// The cards that the older arena's boards list.

namespace ZVK {

class ZiviListView;
struct IHeroFrontLibrary;

enum class ArenaBattleCardType { None, Battle, Record };
ENUM_NAMES(ArenaBattleCardType, None, Battle, Record)

// Somebody to be challenged, or a fight that is over; who has beaten the player can be challenged there.
class ArenaBattleCardHandler : public Component {
    COMPONENT(ArenaBattleCardHandler, Component)
public:
    using Member = ArenaDataManager::Member;
    using ClickAction = Callback<const Member&>;

    void InitOnInstantiated();
    void InitOnSpawned(Member member, int battleCost, ClickAction onClick);
    void InitOnSpawned(const Shared::LeaderboardMemberBatleRecord& record, Member member, ClickAction onClick);
    void AnimEventInvokeOnClickAction();  // called by its clip when it was pressed

private:
    void Fill(ArenaBattleCardType type, Member member, std::string cost, ClickAction onClick);
    void ShowFace();
    void ShowCardType();
    void OnPressed();

    bool _invokeInstantly = false;
    Ref<Button> _battleButton;
    Ref<Text> _nameText, _battlePowerText, _ladderPointText, _costText;
    Ref<Image> _tokenImage;
    Sprite _ladderPointSprite, _arenaTokenSprite;
    Optional<ZiviListView> _face;  // of the greatest in the party
    Inject<IHeroFrontLibrary> _heroes;
    Ref<Animator> _animator;
    Member _member;
    ClickAction _onClick;
    ArenaBattleCardType _type = ArenaBattleCardType::None;
    bool _onClickCalled = false, _isWin = false;
};

// A place on the leaderboard.
class ArenaLeaderboardCardHandler : public Component {
    COMPONENT(ArenaLeaderboardCardHandler, Component)
public:
    void InitOnInstantiated();
    void InitOnSpawned(bool isMyRank, int rank, const std::string& name, int battlePower, int ladderPoint);
    bool IsTopRank() const { return _rank >= 1 && _rank <= 3; }

private:
    std::vector<Sprite> _topRankIcons;  // for the first three
    Ref<SceneObject> _topRankContainer;
    Ref<Image> _topRankImage;
    Ref<Text> _rankText, _nameText, _battlePowerText, _ladderPointText;
    int _rank = 0;
    Ref<Animator> _animator;
};

// What a range of places brings.
class ArenaRewardCardHandler : public Component {
    COMPONENT(ArenaRewardCardHandler, Component)
public:
    void InitOnSpawned(int playerRank, int startRank, int endRank, int dailyReward, int seasonReward);

private:
    Ref<Text> _rankRangeText, _dailyRewardText, _seasonRewardText, _currentRankText;
    Ref<SceneObject> _currentPlayerBadge;
};

// The rewards by place, as the layout lists them.
class ArenaRewards : public Component {
    COMPONENT(ArenaRewards, Component)
public:
    struct Reward {
        int32_t StartRank = 0, EndRank = 0, DailyReward = 0, SeasonReward = 0;
        RECORD(Reward, StartRank, EndRank, DailyReward, SeasonReward)
    };
    const std::vector<Reward>& Rewards() const { return _arenaRewardList; }
    const Reward* GetReward(int rank) const;  // null, with a line in the log, beyond the last

private:
    std::vector<Reward> _arenaRewardList;
};

}  // namespace ZVK
