#include "../../tools/pack/Figures.h"
#include "../shell/Title.h"
#include "battle/FrontBattleInfo.h"
#include "battle/IBattleManager.h"
#include "battle/view/AvatarAnimHandler.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Content.h"
#include "engine/Pictures.h"
#include "engine/widgets/Image.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "records/Records.h"
#include "server/Tables.h"
#include "shell/Gallery.h"

#include <fstream>

namespace ZVK {

// A player whose first hero wears a skin that was bought, and a server that gives out the figures.
struct FiguresTest : Title {
    FiguresTest() {
        AddRecords();
        Content assets({SOURCE_DIR "/assets"});
        std::map<std::string, Server::BundleRecipe> recipes;
        for (auto& [name, layout] : MakeFigures(assets, Server::Tables(SOURCE_DIR "/assets/server").Items))
            recipes["battle_char"].Files[name + ".json"] = layout;
        Server::SaveBundles(Server::PackBundles(recipes), Shelf);
        Game = std::make_unique<Server::GameServer>(Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server",
            .Bundles = Shelf,
            .SkipsPrologue = true,
            .Adapt = [](Server::Tables& tables) {
                auto faelyn = std::make_shared<Shared::HeroRosterData>();
                faelyn->HeroId = "069";
                faelyn->Level = 50;
                faelyn->Skin = "SKN0691";
                tables.NewPlayer.Heroes.Heroes = {faelyn};
            }});
        std::filesystem::create_directories(Folder + "/content/baked");
        std::ofstream(Folder + "/content/baked/pictures.json")
            << R"({ "hero/faelynscout/stage": { "File": "baked/scout.png" },
                "hero/faelyn": { "File": "baked/scout.png" }, "hero/faelyn/portrait": { "File": "baked/scout.png" } })";
        std::ofstream(Folder + "/content/baked/scout.png") << SdlGraphics(8, 4).Capture();
    }
};

TEST_F(FiguresTest, ABoughtSkinIsWornInBattle) {
    Start(Data, Folder + "/content");
    EnterAsGuest();
    auto& player = Client->Get<PlayerDataManager>();
    auto& heroes = Client->Get<PlayerHeroes>();
    ASSERT_TRUE(Wait([&] { return player.IsPlayerDataAvailable() && !heroes.HeroFrontDetails.empty(); }));
    ASSERT_TRUE(WaitForSignal<InitialAssetBundleLoadedSignal>());

    auto battle = std::make_shared<Battle::FrontBattleInfo>(7);
    battle->AddRightSide(Client->Get<Hero::FrontDetailBuilder>().Build("011", 3, 1).get(), 0);
    Client->Get<Battle::IBattleManager>().OpenBattle(battle,
        {.BattleType = Battle::BattleType::Campaign, .ReturnScreen = "Front"},
        Battle::BattleBackgroundInfo(Battle::StageName::Tunnel),
        std::make_shared<Battle::BattleZiviVisualInfo>(heroes.HeroFrontDetails));
    ASSERT_TRUE(Wait([this] { return Player->Find("SelectionFooter/ToBattle"); }));
    Player->Wait(2.5);
    ASSERT_TRUE(Tap("Content/Box"));
    Sprite scout = Client->Get<Pictures>().Get("hero/faelynscout/stage");
    ASSERT_TRUE(scout);
    auto isWorn = [&] {
        for (Scene* scene : Client->Get<Scenes>().All())
            for (auto* figure : scene->GetAll<Battle::AvatarAnimHandler>())
                if (figure->IdleSprite == scout) return true;
        return false;
    };
    EXPECT_TRUE(Wait(isWorn));
    ASSERT_TRUE(Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Wait([this] { return Player->Find("Header/Auto"); }));
    EXPECT_TRUE(Wait(isWorn));
}

TEST_F(FiguresTest, WhoIsSummonedIsSeenAloneAndAmongOthers) {
    Start({}, Folder + "/content");
    ASSERT_TRUE(SignIn(*Client));
    Client->Get<Scenes>().Load("Main");
    ASSERT_TRUE(Player->WaitFor("DailyBonus/Content"));  // or it would lie over them
    Client->Get<Scenes>().Active()->GetAll<GachaPopupUiHandler>().at(0)->DisplayGacha(
        GachaType::Summon, {2, Client->Get<PlayerHeroes>().HeroRosters().front()}, 0);
    ASSERT_TRUE(Player->Tap("Reveal/Auto"));
    ASSERT_TRUE(Player->WaitFor("Reveal/About/Name"));
    EXPECT_TRUE(Player->Find("Figure/Stand/Hero")->Get<Image>()->Shown);
    EXPECT_TRUE(Player->WaitFor("SummonResult/Scroll/Rows/First/2/Root", 30));
}

}  // namespace ZVK
