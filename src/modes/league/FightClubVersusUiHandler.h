#pragma once

#include "modes/league/FightClubChallengeListItemUiHandler.h"
#include "modes/league/VersusCharacterDisplay.h"

namespace ZVK {

struct IHeroFrontLibrary;

// Both sides of a duel, right before it. A tap closes it, and the fight begins. One is made from "league/versus" for
// each fight.
class FightClubVersusUiHandler : public BaseUiHandler {
    COMPONENT(FightClubVersusUiHandler, BaseUiHandler)
public:
    using HeroParty = std::vector<std::shared_ptr<Shared::HeroPossession>>;

    void SetPlayerData(std::shared_ptr<Shared::PlayerFightClubDataModel> player);
    void SetOpponentData(std::shared_ptr<Shared::MatchingOpponent> opponent);
    void SetPlayerCharacters(const HeroParty& party) { ShowParty(_playerCharacters, party, *_heroes); }
    void SetOpponenetCharacters(const HeroParty& party) { ShowParty(_opponenetCharacters, party, *_heroes); }
    void Invalidate() { _valid = false; }

    void Show() override;
    void Hide() override;
    void FadeInComplete();  // its clip calls this; nobody can close it before

protected:
    void OnCreate() override;
    void Update() override;

private:
    Ref<FightClubChallengeListItemUiHandler> _playerUiInfo, _opponentUiInfo;
    std::vector<Ref<VersusCharacterDisplay>> _playerCharacters, _opponenetCharacters;
    Ref<Button> _backgroundButton;
    std::shared_ptr<Shared::PlayerFightClubDataModel> _playerData;
    std::shared_ptr<Shared::MatchingOpponent> _opponentData;
    bool _valid = false;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
