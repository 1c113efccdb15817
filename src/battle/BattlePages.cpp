/*
 * Drives the client into battle screens that a gallery can show: the rising numbers, the
 * formation, the running fight, its pause and its two endings. Most pages build on one another:
 * ShowFormation opens a made-up campaign battle, ShowBattle starts it from there, and the pause
 * and the endings go on from the running fight. So a change to the party, the enemies or the waits
 * in ShowFormation reaches every page but the numbers. The steps wait for named controls to
 * appear, which ties them to the paths of those controls in the scene.
 */
#include "battle/BattlePages.h"

#include "battle/IBattleManager.h"
#include "battle/view/BattleNumberManager.h"
#include "battle/view/BattleViewController.h"
#include "battle/view/EnemyDetailPopupInfoHandler.h"
#include "battle/view/FormationDragHandler.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "integrations/Tester.h"

namespace ZVK {

using namespace Battle;

namespace {

// Every look of the labels that rise over the figures, held in the middle of their way.
void ShowNumbers(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    auto* numbers = layouts.Build("battle/numbers", stage)->Get<BattleNumberManager>();
    using enum BattleIncidentType;
    const BattleNumber shown[] = {
        {.IncidentType = Damage, .Value = 1284},
        {.IncidentType = Damage, .Value = 1284, .IsCrit = true},
        {.IncidentType = Damage, .Value = 999'999, .IsEffective = true},
        {.IncidentType = Damage, .Value = 12'345'678},
        {.IncidentType = Damage, .Value = 7, .IsBlock = true},
        {.IncidentType = Damage, .Value = 460, .IsExtra = true},
        {.IncidentType = Damage, .BuffEffectType = BuffEffectType::Burn, .Status = DamageStatus::Inflict, .Value = 380},
        {.IncidentType = Damage, .BuffEffectType = BuffEffectType::Venom, .Status = DamageStatus::Active, .Value = 55},
        {.IncidentType = Heal, .BuffEffectType = BuffEffectType::Heal, .Value = 320},
        {.IncidentType = AddEnergy, .Value = 50},
        {.IncidentType = ReduceEnergy, .Value = 30},
        {.IncidentType = Heal, .BuffEffectType = BuffEffectType::Heal},
        {.BuffEffectType = BuffEffectType::Stun, .Status = DamageStatus::Active},
        {.BuffEffectType = BuffEffectType::Freeze, .Status = DamageStatus::Inflict},
    };
    int place = 0;
    for (BattleNumber number : shown) {
        // The list leaves this flag out, as it follows from the type: it is false for a number
        // whose incident type is None.
        number.DamageOrHealIncident = number.IncidentType != None;
        numbers->ShowBattleNumber(number, {});
        // The number just shown is taken to be the last child and is moved into a grid of two
        // columns. Place 3, for instance, gives x = 1 * 330 + 190 = 520 and y = 180 + 1 * 140 =
        // 320; the row comes from an integer division, so places 2 and 3 share it.
        numbers->Object().Children().back()->SetPosition(
            {static_cast<float>(place % 2) * 330 + 190, 180 + static_cast<float>(place / 2) * 140, 0});
        ++place;
    }
    // The labels need some time to rise before the clock stops; with the scale at zero first they
    // would stay at their start.
    pilot.Wait(0.3);
    pilot.Client().Get<Engine::Time>().Scale = 0;
}

// Opens a battle whose party stands on the board already, as after one that was fought before.
void ShowFormation(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    auto& player = client.Get<PlayerDataManager>();
    auto& heroes = client.Get<PlayerHeroes>();
    std::vector<std::string> party;
    int level = 36;
    for (const char* id : {"041", "072", "061", "063", "069", "046"}) {
        auto hero = std::make_shared<Shared::HeroRosterData>();
        hero->HeroId = id;
        hero->RosterId = std::string("fighting ") + id;
        // Lowered before it is used, so the six heroes get levels 33, 30, 27, 24, 21 and 18.
        hero->Level = level -= 3;
        heroes.UpdateHeroDetail(hero);
        party.push_back(hero->RosterId);
    }
    // Stored under the same battle type that the command below names, so that the formation screen
    // finds this party.
    client.Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, party);
    auto battle = std::make_shared<FrontBattleInfo>(7);
    int slot = 0;
    // The slots count from 0 within the enemies' side, and AddRightSide shifts them behind the
    // player's. Five enemies take places 0 to 4, and the sixth place stays empty.
    for (const char* id : {"011", "012", "559", "011", "012"})
        battle->AddRightSide(client.Get<Hero::FrontDetailBuilder>().Build(id, 12, 1).get(), slot++);
    // Takes the place of a mode that would ask the server: it makes up fixed rewards and hands
    // them to the screen at once, within the same call.
    WonBattleAction win{&player, [](const BattleConfirmResult&, ShowRewardCallback show) {
                            using enum Shared::CurrencyType;
                            std::vector<std::shared_ptr<Shared::RewardItem>> rewards;
                            for (auto [type, amount] : {std::pair{Gold, 1200}, {Soul, 40}, {XP, 300}})
                                rewards.push_back(std::make_shared<Shared::CurrencyRewardItem>(type, amount));
                            show(rewards);
                        }};
    // The visuals copy the skins out of the roster here, so the heroes must have been added to it
    // before. The callback for a defeat is left out, which a command allows.
    client.Get<IBattleManager>().OpenBattle(battle,
        {.BattleType = BattleType::Campaign, .ReturnScreen = "Main", .OnBattleWon = win},
        BattleBackgroundInfo(StageName::Tunnel), std::make_shared<BattleZiviVisualInfo>(heroes.HeroFrontDetails));
    // The button shows that the battle's scene has loaded; the further wait gives the figures time
    // to settle.
    pilot.WaitFor("SelectionFooter/ToBattle");
    pilot.Wait(2);
}

void ShowStage(Pilot& pilot, SceneObject& stage) {
    ShowFormation(pilot, stage);
    pilot.Client().Get<Scenes>().Active()->GetAll<QXT::Tester>().at(0)->ToggleInterface();
}

void ShowEnemy(Pilot& pilot, SceneObject& stage) {
    ShowFormation(pilot, stage);
    // Picks the second handler in the order in which the scene yields them, so a change to that
    // order shows another figure's details.
    pilot.Client().Get<Scenes>().Active()->GetAll<FormationTapHandler>().at(1)->OnTap({});
}

void ShowBattle(Pilot& pilot, SceneObject& stage) {
    ShowFormation(pilot, stage);
    pilot.Tap("SelectionFooter/ToBattle");
    // The pause button is the sign that the fight has begun; the wait after it lets some of the
    // action happen.
    pilot.WaitFor("Header/Pause");
    pilot.Wait(3);
}

void ShowPause(Pilot& pilot, SceneObject& stage) {
    ShowBattle(pilot, stage);
    pilot.Tap("Header/Pause");
}

// The outcome is a template argument because the table below holds plain function addresses,
// through which a page could not be given a flag.
template <bool IsWon>
void ShowEnd(Pilot& pilot, SceneObject& stage) {
    ShowBattle(pilot, stage);
    // The view controller is bound for the battle's scene, not for the application, so it is
    // looked up in the active scene's container, and that works once ShowBattle has got there.
    auto& view = *pilot.Client().Get<Scenes>().Active()->GetContainer()->Find<IBattleViewController>();
    pilot.Client().Get<PlayerProgress>().IsBattleWon = true;
    // Calls the result screen directly, without waiting for the fight to be decided; the victory
    // carries an empty result.
    IsWon ? view.DisplayVictory(BattleConfirmResult::EmptyWin()) : view.DisplayDefeat();
    pilot.Wait(2);
}

constexpr GalleryPage battlePages[] = {
    {"battle numbers", &ShowNumbers},
    {"battle formation", &ShowFormation},
    {"battle stage", &ShowStage},
    {"battle enemy", &ShowEnemy},
    {"battle", &ShowBattle},
    {"battle pause", &ShowPause},
    {"battle victory", &ShowEnd<true>},
    {"battle defeat", &ShowEnd<false>},
};

}  // namespace

GalleryPages BattlePages() { return battlePages; }

}  // namespace ZVK
