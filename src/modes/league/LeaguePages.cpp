#include "modes/league/LeaguePages.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Layouts.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "modes/league/ArenaResultViews.h"
#include "modes/league/FightClubController.h"
#include "modes/league/FightClubMenuUiHandler.h"
#include "modes/league/FightClubVersusUiHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

// The sample player joins with whom he has; the campaign hasn't come so far.
void JoinClub(Pilot& pilot) {
    auto& data = pilot.Client().Get<FightClubDataManager>();
    auto& player = pilot.Client().Get<PlayerDataManager>();
    auto& heroes = pilot.Client().Get<PlayerHeroes>();
    data.ForgetWhatIsOver();
    if (!data.IsActiveSeasonsLoaded) {
        data.LoadData({});
        pilot.WaitUntil([&] { return data.IsActiveSeasonsLoaded; });
    }
    std::vector<std::string> party(6);
    for (size_t i = 0; i < std::min<size_t>(6, heroes.HeroRosters().size()); ++i)
        party[i] = heroes.HeroRosters()[i]->RosterId;
    if (!data.IsPlayerDataLoaded()) {
        data.Join(data.Current()->SeasonId, 0, party, {&player, [](const PlayerFightClubDataLoadedEvent&) {}});
        pilot.WaitUntil([&] { return data.IsPlayerDataLoaded(); });
    }
    auto isOpen = std::make_shared<bool>(false);  // the answer may come when nobody waits any more
    pilot.Client().Get<FightClubController>().Open({&player, [isOpen](bool canOpen) { *isOpen = canOpen; }});
    pilot.WaitUntil([&] { return *isOpen; });
}

void ShowClub(Pilot& pilot, SceneObject&) {
    JoinClub(pilot);
    EnterMain(pilot, MainTabScreen::City);
    InScene<FightClubMenuUiHandler>(pilot).Open({});
    pilot.Wait(1);
}

void ShowRewards(Pilot& pilot, SceneObject& stage) {
    ShowClub(pilot, stage);
    pilot.Tap("Holder/Tabs/Rewards");
    pilot.Wait(0.5);
}

void ShowFights(Pilot& pilot, SceneObject& stage) {
    ShowClub(pilot, stage);
    pilot.Tap("Holder/Tabs/Fights");
    pilot.Wait(0.5);
}

void ShowOpponents(Pilot& pilot, SceneObject& stage) {
    ShowClub(pilot, stage);
    pilot.Tap("Holder/Challenge");
    pilot.Wait(1);
}

void ShowOpponent(Pilot& pilot, SceneObject& stage) {
    ShowOpponents(pilot, stage);
    pilot.Tap("Challenges/Panel/Scroll/Content/Player");
    pilot.Wait(1);
}

void ShowPoints(Pilot& pilot, SceneObject& stage) {
    JoinClub(pilot);
    auto& popup = *pilot.Client().Get<Layouts>().Build("league/points", stage)->Get<ArenaResultPointUiHandler>();
    popup.ShowNewTier(pilot.Client().Get<FightClubDataManager>().GetTier(3).get());
    popup.ShowArenaBattlePointResult(148, 173);
    pilot.Wait(1.2);
}

void ShowVersusScreen(Pilot& pilot, SceneObject& stage) {
    JoinClub(pilot);
    Application& client = pilot.Client();
    auto& data = client.Get<FightClubDataManager>();
    auto isFound = std::make_shared<bool>(false);
    data.MatchMaking(
        data.Current()->SeasonId, {&stage, [isFound](const PlayerFightClubDataLoadedEvent&) { *isFound = true; }});
    pilot.WaitUntil([&] { return *isFound; });
    auto& versus = *client.Get<Layouts>().Build("league/versus", stage)->Get<FightClubVersusUiHandler>();
    versus.SetPlayerData(data.PlayerFightClub);
    HeroParty ours;
    for (const auto& hero : client.Get<PlayerHeroes>().HeroRosters()) ours.push_back(hero);
    versus.SetPlayerCharacters(ours);
    if (auto list = GetItem<Shared::PlayerMatchingOpponents>(data.PlayerFightClub)) {
        versus.SetOpponentData(list->Opponents.back());
        HeroParty theirs;
        for (const auto& item : list->Opponents.back()->Formation.Items)
            theirs.push_back(std::dynamic_pointer_cast<Shared::HeroPossesionItem>(item)->Hero);
        versus.SetOpponenetCharacters(theirs);
    }
    versus.Show();
    pilot.Wait(1);
}

constexpr GalleryPage leaguePages[] = {
    {"fight club", &ShowClub},
    {"fight club rewards", &ShowRewards},
    {"fight club fights", &ShowFights},
    {"fight club opponents", &ShowOpponents},
    {"fight club opponent", &ShowOpponent},
    {"fight club points", &ShowPoints},
    {"fight club versus", &ShowVersusScreen},
};

}  // namespace

GalleryPages LeaguePages() { return leaguePages; }

}  // namespace ZVK
