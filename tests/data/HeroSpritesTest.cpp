#include "World.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StartupSignals.h"

using namespace ZVK;

namespace {

// Has every picture but those of the skin "Lost".
struct Shelf : Service, ISpriteLoader {
    std::vector<std::string> Asked;
    void LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) override {
        Asked.push_back(bundle + " " + asset);
        done(asset.find("Lost") == std::string::npos ? std::make_shared<const Picture>() : nullptr);
    }
};

}  // namespace

struct HeroSprites : World {
    HeroSprites() {
        Presets = [](Container& container) { container.Bind<Shelf, ISpriteLoader>(); };
        Start();
        Get<SignalManager>().Fire(GameValidationDoneSignal());
        EXPECT_TRUE(RunUntil([this] { return Get<Hero::HeroDataLibrary>().IsDataReady(); }));
    }
    HeroSpriteManager& Sprites() { return Get<HeroSpriteManager>(); }
    Service Owner;
    Callback<Sprite> Come{&Owner, [this](Sprite) { ++Arrived; }};
    Callback<BundleError> Fail{&Owner, [this](auto) { ++Failed; }};
    int Arrived = 0, Failed = 0;
};

TEST_F(HeroSprites, StandUnderTheNameOfTheSkin) {
    Sprites().LoadIconSprite("Pyra", Come);
    Sprites().LoadPotraitSprite("Pyra", Come);
    Sprites().LoadGachaLSprite("Pyra", Come);
    Sprites().LoadGachaSSprite("Pyra", Come);
    Sprites().LoadIllustration("IL_Pyra_01", Come);
    Sprites().LoadChronicleBanner("Dawn", Come);
    EXPECT_EQ(
        Get<Shelf>().Asked, (std::vector<std::string>{"zivi/zivi_pyra_icon CI_Pyra", "zivi/zivi_pyra_battle CP_Pyra",
                                "zivi/zivi_pyra_gacha CG_Pyra_L", "zivi/zivi_pyra_gacha CG_Pyra_S",
                                "zivi/zivi_pyra_illustration IL_Pyra_01", "chronicle/banner Dawn"}));
    Sprites().LoadIllustration("IL_", Come, Fail);
    EXPECT_EQ(Arrived * 10 + Failed, 61);
}

TEST_F(HeroSprites, FallBackToTheDefaultSkin) {
    auto roster = std::make_shared<Shared::HeroRosterData>();
    roster->HeroId = "050";
    roster->RosterId = "mine";
    roster->Level = 1;
    auto detail = Get<PlayerHeroes>().Build(roster);
    Get<PlayerHeroes>().HeroFrontDetails["mine"] = detail;
    const std::string own = detail->CurrentSkinVisualAssetId;
    detail->SetAssetId(own, "Lost");
    Sprites().LoadIconSprite(roster.get(), Come, Fail);
    EXPECT_EQ(Arrived * 10 + Failed, 10);
    EXPECT_TRUE(Get<Shelf>().Asked.back().ends_with("CI_" + own));

    Get<PlayerMemory>().Setting.IllustAsIconSetting = false;
    EXPECT_EQ(Sprites().CurrentIconSprite(roster.get()), own);
    EXPECT_EQ(Get<Shelf>().Asked.size(), 2u);
    Sprites().LoadIconSprite("Lost", Come, Fail);
    EXPECT_EQ(Arrived * 10 + Failed, 11);
}
