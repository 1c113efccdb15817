#pragma once

#include "foundation/BaseUiHandler.h"
#include "modes/league/FightClubDataExtensions.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;
class PlayerAvatarView;
class PlayerDataManager;
class Scheduler;

// What a player's card shows. What is absent isn't shown.
struct IFightClubOpponentData {
    std::string Name, Avatar, Frame;
    std::optional<int> CombatPoint, LadderPoint, LadderPointIncrease;
    std::optional<bool> LadderIncreaseLabel, Glow, Win, Background;
    bool IsOnGuard = false;  // others have come to fight the player's guard
    std::shared_ptr<Shared::MatchingOpponent> Opponent;
};

// How others know a player, from his record or as an opponent.
template <class Owner>
std::shared_ptr<IFightClubOpponentData> Portray(const std::shared_ptr<Owner>& of) {
    auto data = std::make_shared<IFightClubOpponentData>();
    data->Name = GetPlayerName(GetItem<Shared::PlayerNameItem>(of).get(), of ? of->PlayerId : "");
    if (auto avatar = GetItem<Shared::PlayerAvatarItem>(of)) data->Avatar = avatar->Avatar;
    if (auto frame = GetItem<Shared::PlayerFrameItem>(of)) data->Frame = frame->Frame;
    if (auto combat = GetItem<Shared::PlayerCombatPoint>(of)) data->CombatPoint = combat->Point;
    if (of) data->LadderPoint = of->LadderPoint;
    data->LadderIncreaseLabel = false;
    return data;
}

// A player in the fight club: an opponent to be challenged, one of whom a fight tells, or a side of a duel. Its layout
// is "league/player".
class FightClubChallengeListItemUiHandler : public BaseUiHandler {
    COMPONENT(FightClubChallengeListItemUiHandler, BaseUiHandler)
public:
    using CardData = std::shared_ptr<const IFightClubOpponentData>;
    using Action = Callback<const CardData&>;

    void SetOpponent(std::shared_ptr<Shared::MatchingOpponent> opponent);  // can be tapped: `OnChallengeOnClick`
    void SetHistory(const Shared::FightClubBattleHistoryDataModel& fight, Action onClick = {});
    void SetData(CardData data, Action onClick = {});
    const CardData& Data() const { return _data; }
    void Invalidate() { _invalid = true; }
    Action OnChallengeOnClick;

protected:
    void OnEnable() override;
    void Update() override;

private:
    void ChallengeTap(const CardData& data);
    void Redraw();

    Ref<PlayerAvatarView> _playerAvatar;
    Ref<LocalizationObject> _nameText;
    Ref<Text> _combatPointText, _ladderPointText, _ladderPointIncText;
    Ref<Image> _background;
    Ref<Button> _button;
    Ref<SceneObject> _ladderPointContainer, _glow, _label, _win, _lose, _guard;
    CardData _data;
    bool _invalid = true, _challenging = false;
    std::optional<size_t> _combatTextPlace;  // among its siblings, while it stands first
    Inject<PlayerDataManager> _player;
    Inject<SignalManager> _signalManager;
    Inject<Scheduler> _scheduler;
};

}  // namespace ZVK
