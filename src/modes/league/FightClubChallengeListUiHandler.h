#pragma once

#include "engine/widgets/Rows.h"
#include "modes/league/FightClubChallengeListItemUiHandler.h"
#include "modes/league/VersusCharacterDisplay.h"

namespace ZVK {

class FightClubController;
class GameClock;
struct IHeroFrontLibrary;

// One opponent with his party, and the button that challenges him.
class FightClubChallengeOpponentPopupHandler : public BasePopupUiHandler {
    COMPONENT(FightClubChallengeOpponentPopupHandler, BasePopupUiHandler)
public:
    void SetOpponent(const FightClubChallengeListItemUiHandler::CardData& data,
        const std::vector<std::shared_ptr<Shared::HeroPossession>>& party);

protected:
    void OnCreate() override;

private:
    Ref<FightClubChallengeListItemUiHandler> _opponentInfo;
    std::vector<Ref<VersusCharacterDisplay>> _opponenetCharacters;
    Ref<Button> _challenge, _back;
    Inject<FightClubController> _controller;
    Inject<IHeroFrontLibrary> _heroes;
};

// The opponents whom the server proposes. The club's screen opens it, and hands it the list.
class FightClubChallengeListUiHandler : public BasePopupUiHandler {
    COMPONENT(FightClubChallengeListUiHandler, BasePopupUiHandler)
public:
    using List = std::shared_ptr<Shared::PlayerMatchingOpponents>;

    using BasePopupUiHandler::Cancel;
    void Show() override;
    void Cancel(Callback<> onHideAction) override;
    const List& MatchingOpponents() const { return _matchingOpponents; }
    void SetMatchingOpponents(List opponents);
    void Invalidate() { _invalid = true; }

    bool Opening = false;         // from the tap that opens it until it is closed, or couldn't be filled
    bool ShouldLoadData = false;  // other opponents have to be found before it is shown

protected:
    void OnCreate() override;
    void OnEnable() override { Invalidate(); }
    void Update() override;

private:
    void ShowWait();
    void OnOpponentTapped(const FightClubChallengeListItemUiHandler::CardData& data);

    Rows<FightClubChallengeListItemUiHandler> _items;
    Ref<Text> _arenaTokenAmountText, _combatPointText;
    Ref<Button> _refillArenaButton, _refreshButton, _backButton;
    Ref<LocalizationObject> _refreshText;
    List _matchingOpponents;
    bool _invalid = true;
    std::optional<int> _secondsToWait;  // as the button shows them
    Inject<FightClubChallengeOpponentPopupHandler, Maybe> _challengeOpponentPopup;
    Inject<FightClubController> _controller;
    Inject<PlayerDataManager> _player;
    Inject<GameClock> _clock;
};

// "3/5", bright as long as there are some.
std::string DescribeTokens(int count);

}  // namespace ZVK
