#include "heroes/HeroScreenPages.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "engine/Layouts.h"
#include "engine/Pictures.h"
#include "engine/Scenes.h"
#include "engine/widgets/Image.h"
#include "foundation/LocalSettingsUtility.h"
#include "heroes/AscensionPopups.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/HeroDetailPopup.h"
#include "heroes/SkinRedirectPopUpUiHandler.h"
#include "heroes/ZiviDetailNotifManager.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviRankUpConfirmationUiHandler.h"
#include "heroes/chronicles/ChronicleBannerUIHandler.h"
#include "heroes/mudra/MudraDetailPopupUiHandler.h"
#include "heroes/mudra/MudraPopups.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"
#include "records/VisualPresets.h"

#include <algorithm>

namespace ZVK {

using namespace Engine;

namespace {

void MakeRich(Application& client) {
    auto& player = client.Get<PlayerDataManager>();
    auto& heroes = client.Get<PlayerHeroes>();
    if (heroes.HeroRosters().size() > 30) return;
    using enum Shared::CurrencyType;
    for (auto [currency, amount] : {std::pair{Gold, 128450}, {Premium, 2340}, {Soul, 5210}, {XP, 3120}})
        player.AddCurrencies(currency, amount - player.GetCurrency(currency));
    int level = 60;
    for (const auto& [id, hero] : client.Get<Hero::HeroDataLibrary>().GetAllData()) {
        if (id.starts_with('5')) continue;
        auto owned = std::make_shared<Shared::HeroRosterData>();
        owned->HeroId = id;
        owned->RosterId = "sample " + id;
        owned->Level = std::max(1, --level);
        owned->Rank = std::min(4, hero->HeroData.Star);
        heroes.UpdateHeroDetail(owned);
    }
    heroes.LockedHeroes.push_back("sample 041");
}

// The small battle needs a party that has won, and somebody that it has beaten.
void ShowSmallBattle(Pilot& pilot, SceneObject&) {
    auto& player = pilot.Client().Get<PlayerDataManager>();
    MakeRich(pilot.Client());
    pilot.Client().Get<PlayerMemory>().SetLastWonCampaignParty(
        {"sample 041", "sample 072", "sample 061", "sample 063", "", ""});
    player.Player().Campaign.CurrentSegment = "8";
    player.Player().Campaign.SegmentId = 8;
    pilot.Client().Get<LocalSettingsUtility>().SaveTutorial(100);  // no lesson shall lie over the menu
    EnterMain(pilot, MainTabScreen::Campaign);
    pilot.Wait(6.1);
}

// Opens the heroes' tab of the main menu.
void EnterHeroes(Pilot& pilot) {
    MakeRich(pilot.Client());
    EnterMain(pilot, MainTabScreen::ZiviList);
}

void ShowHeroes(Pilot& pilot, SceneObject&) { EnterHeroes(pilot); }

void ShowAltar(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    pilot.Tap("Heroes/Tabs/Altar");
    for (size_t card : {2, 5, 6}) {
        auto& cards = pilot.Find("Heroes/Scroll/Cards")->Children();
        pilot.TapAt(cards[card]->ScreenArea().Center());
    }
}

void ShowFarewell(Pilot& pilot, SceneObject& stage) {
    ShowAltar(pilot, stage);
    pilot.Tap("Retire/Button");
}

// Opens a hero by its place in the list.
template <int Place>
void ShowHero(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    pilot.TapAt(pilot.Find("Heroes/Scroll/Cards")->Children()[Place + 1]->ScreenArea().Center());
    pilot.Wait(0.5);
}

void ShowHeroAlone(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    pilot.Tap("HeroDetail/View");
}

void ShowSkill(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    pilot.Tap("Skills/1");
}

void ShowStats(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    pilot.Tap("Paper/Stats");
}

// Faelyn, who has more than one look.
void ShowFittingRoom(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    auto& player = pilot.Client().Get<PlayerDataManager>();
    player.AddItems("SKN0691", 1 - player.GetItemCount("SKN0691"));
    const auto& heroes = pilot.Client().Get<PlayerHeroes>().HeroRosters();
    auto faelyn = std::ranges::find(heroes, "069", [](const auto& hero) { return hero->HeroId; });
    auto& screen = InScene<ZiviDetailUiHandler>(pilot);
    screen.Open(static_cast<int>(faelyn - heroes.begin()));
    pilot.Wait(0.3);
    pilot.Tap("Right/Skin");
    pilot.Wait(0.5);
    pilot.Tap("Wardrobe/Next");
}

void ShowInSkin(Pilot& pilot, std::string_view heroId, const std::string& skinId) {
    EnterHeroes(pilot);
    auto& heroes = pilot.Client().Get<PlayerHeroes>();
    const auto& all = heroes.HeroRosters();
    auto hero = std::ranges::find(all, heroId, [](const auto& owned) { return owned->HeroId; });
    heroes.EquipTemporarySkin((*hero)->RosterId, skinId, {});
    InScene<ZiviDetailUiHandler>(pilot).Open(static_cast<int>(hero - all.begin()));
    pilot.Wait(1.5);
}

void ShowIllustration(Pilot& pilot, SceneObject&) { ShowInSkin(pilot, "073", "SKN0731"); }

void ShowIllustrationAlone(Pilot& pilot, SceneObject&) {
    ShowInSkin(pilot, "044", "SKN0441");
    pilot.Tap("HeroDetail/View");
    pilot.Wait(0.5);
}

void ShowPose(Pilot& pilot, SceneObject&) { ShowInSkin(pilot, "046", "SKN0461"); }

void ShowSkin(Pilot& pilot, SceneObject& stage) {
    ShowFittingRoom(pilot, stage);
    pilot.Tap("Wardrobe/Info");
}

void ShowSkinList(Pilot& pilot, SceneObject& stage) {
    ShowSkin(pilot, stage);
    pilot.Wait(0.3);
    pilot.Tap("SkinDetail/Panel/Change");
}

void ShowAscension(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    InScene<MainMenuController>(pilot).ShowSubMenu(SubMenu::Ascension, true);
    pilot.Wait(0.5);
}

// Chooses the first hero that can be made, and opens the place of its first material.
void ShowMaterials(Pilot& pilot, SceneObject& stage) {
    ShowAscension(pilot, stage);
    pilot.TapAt(pilot.Find("Ascension/List/Scroll/Cards")->Children()[1]->ScreenArea().Center());
    pilot.Wait(0.5);
    pilot.Tap("Slots/1");
    pilot.Wait(0.4);
    pilot.TapAt(pilot.Find("Materials/Panel/Scroll/Cards")->Children()[1]->ScreenArea().Center());
}

void ShowRecipe(Pilot& pilot, SceneObject& stage) {
    ShowMaterials(pilot, stage);
    pilot.Tap("Materials/Panel/Accept");
}

void ShowLastQuestion(Pilot& pilot, SceneObject& stage) {
    ShowRecipe(pilot, stage);
    pilot.Wait(0.4);
    pilot.Tap("Slots/2");
    pilot.Wait(0.4);
    for (size_t card : {1, 2})
        pilot.TapAt(pilot.Find("Materials/Panel/Scroll/Cards")->Children()[card]->ScreenArea().Center());
    pilot.Tap("Materials/Panel/Accept");
    pilot.Wait(0.4);
    pilot.Tap("Ascension/Fuse");
}

void ShowNewHero(Pilot& pilot, SceneObject& stage) {
    ShowAscension(pilot, stage);
    auto& builder = pilot.Client().Get<Hero::FrontDetailBuilder>();
    auto& result = InScene<AscensionResultUiHandler>(pilot);
    result.SetFuseResultData(*builder.Build("046", 80), *builder.Build("041", 140));
    result.ShowFuseResults();
}

auto SampleMudra(const std::string& hero, int level, int rank, int highest, Shared::PlayerMudraPower power) {
    auto mudra = std::make_shared<Shared::PlayerMudraModel>();
    mudra->HeroRosterId = hero;
    mudra->MudraSettingId = "MDR01";
    auto levels = std::make_shared<Shared::PlayerMudraLevelState>();
    auto ranks = std::make_shared<Shared::PlayerMudraRankState>();
    auto powers = std::make_shared<Shared::PlayerMudraPowerState>();
    auto slots = std::make_shared<Shared::PlayerMudraStatusSlotState>();
    levels->Current = level, levels->Max = 10;
    ranks->Current = rank, ranks->Max = highest;
    powers->Power = power;
    for (auto status : {Shared::MudraStatus::HP, Shared::MudraStatus::CRD}) {
        slots->Slots.push_back(std::make_shared<Shared::MudraStatusSlotPercent>());
        slots->Slots.back()->Status = status;
        slots->Slots.back()->Initial = 0.04f;
        slots->Slots.back()->BonusPerLevel = 0.005f;
    }
    mudra->States = {levels, ranks, powers, slots};
    return mudra;
}

// As battles show it.
void ShowHeroPopup(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    MakeRich(pilot.Client());
    layouts.Build("gallery/backdrop", stage);
    for (const char* popup : {"heroes/stats", "heroes/skill-info", "heroes/mudra-info", "heroes/hero-equipment"})
        layouts.Build(popup, stage);
    auto hero = pilot.Client().Get<PlayerHeroes>().HeroFrontDetails["sample 072"];
    hero->SetEquipment(Hero::EquipSlotType::Weapon, "WPN05");
    hero->SetEquipment(Hero::EquipSlotType::Leg, "BOT03");
    layouts.Build("heroes/hero-popup", stage)
        ->Get<HeroDetailPopupHandler>()
        ->ShowHero(hero, SampleMudra("sample 072", 4, 1, 3, Shared::PlayerMudraPower::Low));
}

// The mudra is the last thing that a hero wears.
template <bool IsMudra>
void ShowWorn(Pilot& pilot, SceneObject& stage) {
    ShowHeroPopup(pilot, stage);
    pilot.Wait(0.4);
    std::vector<SceneObject*> worn;
    for (const auto& slot : pilot.Find("HeroPopup/Panel/Worn")->Children())
        if (slot->IsActive()) worn.push_back(slot.get());
    pilot.TapAt((IsMudra ? worn.back() : worn.front())->ScreenArea().Center());
}

void ShowRankUp(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    InScene<ZiviRankUpConfirmationUiHandler>(pilot).ShowZiviRankUpConfirmation(
        *InScene<ZiviDetailUiHandler>(pilot).Hero(), {});
}

// So far no screen tells this.
void ShowMissing(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    using enum Shared::CurrencyType;
    InScene<ZiviDetailNotifManager>(pilot).ShowZiviDetailInsufficientResourceNotif({XP, Gold, Soul});
    pilot.Wait(0.8);
}

void ShowSkinDeal(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    InScene<SkinRedirectPopUpUiHandler>(pilot).Display("skincorvan", {});
}

void ShowFirstMudra(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    InScene<MudraUnlockPopupUiHandler>(pilot).ShowPopup({});
}

// What the hero could wear, and what it wears.
void ShowEquipmentList(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    auto& player = pilot.Client().Get<PlayerDataManager>();
    auto& playerHeroes = pilot.Client().Get<PlayerHeroes>();
    for (const char* item : {"WPN01", "WPN02", "WPN03", "WPN04", "WPN06"}) player.AddItems(item, 1);
    auto hero = std::ranges::find(playerHeroes.HeroRosters(), "072", [](const auto& owned) { return owned->HeroId; });
    playerHeroes.HeroFrontDetails[(*hero)->RosterId]->SetEquipment(Hero::EquipSlotType::Weapon, "WPN05");
    auto& screen = InScene<ZiviDetailUiHandler>(pilot);
    screen.Open(static_cast<int>(hero - playerHeroes.HeroRosters().begin()));
    pilot.Wait(0.3);
    pilot.Tap("Left/Weapon");
    pilot.Tap("EquipmentDetail/Panel/Buttons/Change");
}

void ShowEquipment(Pilot& pilot, SceneObject& stage) {
    ShowEquipmentList(pilot, stage);
    pilot.Wait(0.5);
    pilot.Tap("EquipmentList/Panel/Worn/Slot");
}

// A hero with a mudra at one of its turning points.
template <int Level, int Rank, int Highest, Shared::PlayerMudraPower Power>
void ShowMudra(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    std::string hero = InScene<ZiviDetailUiHandler>(pilot).Hero()->RosterId;
    pilot.Client().Get<PlayerBag>().SetMudraToDetail(SampleMudra(hero, Level, Rank, Highest, Power), hero);
    InScene<MudraDetailPopupUiHandler>(pilot).ShowMudraDetail(hero);
    pilot.Wait(0.4);
}

void ShowMudraLevel(Pilot& pilot, SceneObject& stage) {
    ShowMudra<4, 1, 3, Shared::PlayerMudraPower::Low>(pilot, stage);
    pilot.Tap("MudraDetail/Panel/Evolve");
}

void ShowMudraRank(Pilot& pilot, SceneObject& stage) {
    ShowMudra<10, 1, 3, Shared::PlayerMudraPower::Low>(pilot, stage);
    pilot.Tap("MudraDetail/Panel/RankUp");
}

void ShowMudraReroll(Pilot& pilot, SceneObject& stage) {
    ShowMudra<10, 3, 3, Shared::PlayerMudraPower::High>(pilot, stage);
    pilot.Tap("MudraDetail/Panel/Reroll");
}

void ShowCompendium(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    pilot.Tap("Heroes/Tabs/Compendium");
}

void ShowCompendiumPage(Pilot& pilot, SceneObject& stage) {
    ShowCompendium(pilot, stage);
    InScene<CompendiumUiHandler>(pilot).Display("028", SubMenu::Compendium);
    pilot.Wait(0.3);
}

void ShowCompendiumGoal(Pilot& pilot, SceneObject& stage) {
    ShowCompendium(pilot, stage);
    InScene<CompendiumUiHandler>(pilot).Display("042", SubMenu::Ascension);
    pilot.Wait(0.3);
}

void ShowChronicle(Pilot& pilot, SceneObject& stage) {
    ShowCompendium(pilot, stage);
    InScene<CompendiumUiHandler>(pilot).Open("050");
    pilot.Wait(0.5);
}

void ShowChronicleEnd(Pilot& pilot, SceneObject& stage) {
    ShowChronicle(pilot, stage);
    auto hero = pilot.Client().Get<Hero::HeroDataLibrary>().TryGetHeroFrontData("016");
    auto chronicle = pilot.Client().Get<ChronicleDataManager>().GetChronicle("016");
    if (!chronicle) return;
    InScene<ChronicleMudraClaimUIHandler>(pilot).Init(*hero, *chronicle);
    pilot.Wait(1);
}

// Nothing leads to these settings, so they are built here.
void ShowChronicleSettings(Pilot& pilot, SceneObject& stage) {
    ShowChronicle(pilot, stage);
    Application& client = pilot.Client();
    client.Get<Layouts>().Build("heroes/chronicle-settings", *client.Get<Scenes>().Active()->Find("Interface/Overlay"));
    pilot.Wait(0.1);
}

void ShowChronicleSettingsBanner(Pilot& pilot, SceneObject& stage) {
    ShowChronicleSettings(pilot, stage);
    pilot.Tap("ChronicleSettings/Menu/Banner");
    auto chronicle = pilot.Client().Get<ChronicleDataManager>().GetChronicle("016");
    pilot.Find("ChronicleSettings/Banner/Card")->Get<ChronicleBannerUIHandler>()->Init(chronicle, false);
}

void ShowChronicleSettingsMudra(Pilot& pilot, SceneObject& stage) {
    ShowChronicleSettingsBanner(pilot, stage);
    pilot.Tap("ChronicleSettings/Banner/Back");
    pilot.Tap("ChronicleSettings/Menu/Mudra");
    const auto& look = pilot.Client().Get<const ChronicleAssetTransformPreset>().ChronicleTransformDatas.back();
    SceneObject& picture = *pilot.Find("ChronicleSettings/Mudra/Hero/Picture");
    picture.Get<Image>()->Shown = pilot.Client().Get<Pictures>().Get(look.IllustSprite);
    picture.SetPosition(look.ChronicleMudra.ILTransform);
    picture.SetScale(look.ChronicleMudra.ILScale);
}

constexpr GalleryPage heroScreenPages[] = {
    {"main menu with a battle", &ShowSmallBattle},
    {"heroes", &ShowHeroes},
    {"heroes altar", &ShowAltar},
    {"heroes farewell", &ShowFarewell},
    {"hero", &ShowHero<3>},
    {"hero of water", &ShowHero<2>},
    {"hero alone", &ShowHeroAlone},
    {"hero skill", &ShowSkill},
    {"hero stats", &ShowStats},
    {"hero rank", &ShowRankUp},
    {"hero missing", &ShowMissing},
    {"hero skin deal", &ShowSkinDeal},
    {"hero popup", &ShowHeroPopup},
    {"hero popup equipment", &ShowWorn<false>},
    {"hero popup mudra", &ShowWorn<true>},
    {"compendium", &ShowCompendium},
    {"compendium page", &ShowCompendiumPage},
    {"compendium goal", &ShowCompendiumGoal},
    {"hero illustration", &ShowIllustration},
    {"hero illustration alone", &ShowIllustrationAlone},
    {"hero pose", &ShowPose},
    {"chronicle", &ShowChronicle},
    {"chronicle end", &ShowChronicleEnd},
    {"chronicle settings", &ShowChronicleSettings},
    {"chronicle settings banner", &ShowChronicleSettingsBanner},
    {"chronicle settings mudra", &ShowChronicleSettingsMudra},
    {"fitting room", &ShowFittingRoom},
    {"skin list", &ShowSkinList},
    {"equipment list", &ShowEquipmentList},
    {"equipment", &ShowEquipment},
    {"mudra", &ShowMudra<4, 1, 3, Shared::PlayerMudraPower::Low>},
    {"mudra first", &ShowFirstMudra},
    {"mudra level", &ShowMudraLevel},
    {"mudra rank", &ShowMudraRank},
    {"mudra reroll", &ShowMudraReroll},
    {"fitting room skin", &ShowSkin},
    {"ascension", &ShowAscension},
    {"ascension materials", &ShowMaterials},
    {"ascension recipe", &ShowRecipe},
    {"ascension question", &ShowLastQuestion},
    {"ascension result", &ShowNewHero},
};

}  // namespace

GalleryPages HeroScreenPages() { return heroScreenPages; }

}  // namespace ZVK
