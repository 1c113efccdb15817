#pragma once

#include "../../ErrorLines.h"
#include "battle/BattleManager.h"
#include "battle/view/BattleScreenController.h"
#include "data/heroes/HeroDataLibrary.h"
#include "engine/Clock.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"
#include "simulation/SkillDataLibrary.h"

#include <random>

namespace ZVK::Battle {

// Battles in the scene itself, with its figures, clips and effects, on a screen that nobody looks at.
struct BattleClient : testing::Test {
    // With the name of a folder in PICTURES, tests leave pictures there of what they see.
    const char* Folder = std::getenv("PICTURES");
    Server::GameServer Game{
        {.Content = SOURCE_DIR "/assets/server", .Now = [] { return ManualClock().Start; }, .SkipsPrologue = true}};
    std::unique_ptr<Application> Client =
        MakeClient({.Device = Folder ? std::make_shared<SdlGraphics>(720, 1280) : std::make_shared<SdlGraphics>(18, 32),
            .Assets = SOURCE_DIR "/assets",
            .Content = Folder ? SOURCE_DIR "/build/content" : "",
            .Server = Game.Address()});
    Pilot Hand{*Client};

    BattleClient() { EXPECT_TRUE(SignIn(*Client)); }

    template <class T>
    T& Get() {
        return Client->Get<T>();
    }
    template <class T>
    T& InScene() {
        return *Get<Scenes>().Active()->GetContainer()->template Find<T>();
    }
    BattleScreenController::State State() { return InScene<BattleScreenController>().CurState(); }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) Client->Frame(1 / 60.0);
    }
    void Look(const std::string& name) {
        if (Folder) Hand.SavePicture(std::string(Folder) + "/" + name + ".png");
    }

    void Add(FrontBattleInfo& info, int slot, const Hero::HeroFrontData& hero, int level = 40) {
        auto detail = HeroDetailStat::Build(hero, level, 3, Get<SkillDataLibrary>(), Get<BuffDataLibrary>());
        static_cast<BattleInfo&>(info).Add(detail.get(), slot);
    }
    // Heroes of this level on those slots.
    std::shared_ptr<FrontBattleInfo> RandomSides(int seed, int level = 40, int first = 0, int last = SlotCount - 1) {
        std::minstd_rand random(static_cast<unsigned>(seed) + 1);
        const auto& heroes = Get<const AllHeroesPreset>().HeroList;
        auto info = std::make_shared<FrontBattleInfo>(seed);
        for (int slot = first; slot <= last; ++slot) Add(*info, slot, *heroes[random() % heroes.size()], level);
        return info;
    }
    void Open(std::shared_ptr<FrontBattleInfo> info, BattleCommand command) {
        Get<BattleManager>().OpenBattle(std::move(info), std::move(command), BattleBackgroundInfo(StageName::Tunnel),
            std::make_shared<BattleZiviVisualInfo>());
        Run(1);
        ASSERT_EQ(Get<Scenes>().Active()->Name(), "Battle");
    }
};

}  // namespace ZVK::Battle
