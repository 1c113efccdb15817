#include "Figures.h"
#include "Visitor.h"
#include "battle/BattleManager.h"
#include "battle/view/BattleScreenController.h"
#include "engine/Scenes.h"
#include "simulation/SkillDataLibrary.h"

#include <vector>

// Our own part of the busiest frames of a battle: twelve figures, skills that hit six, numbers, sparks. One frame in a
// hundred takes longer. The baseline is the middle one.

using namespace ZVK;
using namespace ZVK::Battle;

Figure BusyBattle() {
    Visitor visitor;
    auto& client = visitor.Client;

    auto info = std::make_shared<FrontBattleInfo>(1);
    const auto& heroes = client->Get<const AllHeroesPreset>().HeroList;
    for (int slot = 0; slot < SlotCount; ++slot)
        static_cast<BattleInfo&>(*info).Add(HeroDetailStat::Build(*heroes[static_cast<size_t>(slot) * 3], 40, 3,
                                                client->Get<SkillDataLibrary>(), client->Get<BuffDataLibrary>())
                                                .get(),
            slot);
    client->Get<BattleManager>().OpenBattle(info, {.BattleType = BattleType::Simulator},
        BattleBackgroundInfo(StageName::Tunnel), std::make_shared<BattleZiviVisualInfo>());
    client->Run(0.1);
    auto& controller = *client->Get<Scenes>().Active()->GetContainer()->Find<BattleScreenController>();
    std::vector<double> frames;
    while (controller.CurState() != BattleScreenController::State::Done) {
        auto start = SteadyClock::now();
        client->Frame(1 / 60.0);
        frames.push_back(MillisecondsSince(start));
    }
    std::sort(frames.begin(), frames.end());
    double busy = frames[frames.size() * 99 / 100];
    return {busy, "ms", busy / frames[frames.size() / 2],
        std::to_string(static_cast<size_t>(visitor.Canvas.Pictures) / frames.size()) + " pictures a frame"};
}
