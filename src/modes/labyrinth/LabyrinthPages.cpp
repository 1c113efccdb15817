#include "modes/labyrinth/LabyrinthPages.h"

#include "data/player/PlayerHeroes.h"
#include "engine/Clock.h"
#include "engine/Scenes.h"
#include "hub/HubPages.h"
#include "modes/labyrinth/LabyrinthController.h"
#include "modes/labyrinth/LabyrinthMenuUiHandler.h"
#include "modes/labyrinth/LabyrinthPopups.h"

#include <algorithm>

namespace ZVK {

namespace {

using RoomType = Shared::LabyrinthRoomType;

constexpr int StairsRoom = 5, BossRoom = 4, Nowhere = -1;

// Three floors that are alike: a battle, something else and a challenge in each room, then the master, then the stairs.
// No real one has fewer rooms, so the server can tell what lies in them.
std::shared_ptr<Shared::LabyrinthModel> SampleLabyrinth(DateTime now) {
    auto labyrinth = std::make_shared<Shared::LabyrinthModel>();
    labyrinth->LabyrinthId = "gallery";
    labyrinth->ResetTime = now + TimeSpan::FromHours(31.4);
    std::vector<Shared::LabyrinthRoom> floor;
    for (int room = 0; room < BossRoom; ++room) {
        static constexpr RoomType others[] = {RoomType::Heal, RoomType::Resurrect, RoomType::Event};
        floor.push_back({RoomType::Battle, {}, room + 1, 0, 10 + room});
        floor.push_back({others[room % 3], {}, room + 1, 1, 0});
        floor.push_back({RoomType::Challenge, {}, room + 1, 2, 12 + room});
    }
    floor.push_back({RoomType::BossBattle, {}, BossRoom + 1, 1, 99});
    floor.push_back({RoomType::Stairs, {}, StairsRoom + 1, 1, 0});
    labyrinth->Floors = {floor, floor, floor};
    return labyrinth;
}

// Heroes have fought there. A door that was opened leads to what stands behind it.
void EnterLabyrinth(Pilot& pilot, int floor, int room, int openedDoor = Nowhere) {
    Application& client = pilot.Client();
    LabyrinthDataResponse data;
    data.LabyrinthData = SampleLabyrinth(client.Get<Clock>().UtcNow());
    data.PlayerData = std::make_shared<Shared::LabyrinthPlayerModel>();
    data.PlayerData->Floor = floor;
    data.PlayerData->Room = room;
    data.PlayerData->ExplorerLevel = 5;
    std::vector<int32_t> way{0, 0, 0, 0, 1, 1};
    data.PlayerData->Route.assign(static_cast<size_t>(floor), way);
    data.PlayerData->Route.emplace_back(way.begin(), way.begin() + room);
    if (openedDoor != Nowhere) data.PlayerData->Route.back().push_back(openedDoor);
    float health = 1;
    for (const auto& hero : client.Get<PlayerHeroes>().HeroRosters()) {
        data.PlayerData->HeroesCondition.push_back({hero->RosterId, health, 1 - health / 2});
        health = health > 0 ? std::max(0.f, health - 0.36f) : 1;
    }
    client.Get<LabyrinthDataManager>().SetLabyrinthData(data, client.Get<LabyrinthController>());
    client.Get<Scenes>().Load("Labyrinth");
    pilot.WaitUntil([&] { return client.Get<Scenes>().Active()->Name() == "Labyrinth"; });
    pilot.Wait(1);
}

template <int Floor, int Room, int OpenedDoor = Nowhere>
void ShowLabyrinthRoom(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, Floor, Room, OpenedDoor);
    pilot.Wait(3);
}

void ShowLabyrinthHeroes(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    pilot.Tap("Panels/Heroes");
    pilot.Wait(0.5);
}

void ShowElixir(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    pilot.Tap("Panels/Elixir");
    pilot.Wait(0.5);
}

void ShowHealing(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    InScene<LabyrinthMenuUiHandler>(pilot).HealPopup();
    pilot.Wait(0.5);
}

LabyrinthDataManager::Reward SomeReward() {
    Shared::RewardDataModel reward;
    reward.Rewards = {std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Gold, 1200),
        std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Soul, 300),
        std::make_shared<Shared::GameItemRewardItem>(LabyrinthDataManager::ElixirId, 1)};
    return reward;
}

void ShowLabyrinthBattle(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    LabyrinthDataManager::Enemies enemies;
    for (const auto& hero : pilot.Client().Get<PlayerHeroes>().HeroRosters()) {
        auto enemy = std::make_shared<Shared::HeroNPCWithRatio>();
        enemy->HeroId = hero->HeroId;
        enemy->Level = 12;
        enemy->HealthRatio = 1;
        if (enemies.size() < 6) enemies.push_back(enemy);
    }
    InScene<LabyrinthBattlePopupUiHandler>(pilot).SetupBattlePopup(0, 12, enemies, 4200, SomeReward());
    pilot.Wait(0.5);
}

void ShowChest(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    InScene<LabyrinthEventPopupUiHandler>(pilot).SetupEventPopup(SomeReward(), {}, {}, RoomType::Event);
    pilot.Wait(0.5);
}

void ShowOpenChest(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    InScene<LabyrinthEventPopupUiHandler>(pilot).SetupEventClaimPopup(SomeReward(), {});
    pilot.Wait(0.5);
}

void ShowLearned(Pilot& pilot, SceneObject&) {
    EnterLabyrinth(pilot, 1, 2);
    InScene<LabyrinthRewardPopupUiHandler>(pilot).SetupRewardPopup(121, 127, 4, 5, {});
    pilot.Wait(0.5);
}

constexpr GalleryPage labyrinthPages[] = {
    {"labyrinth", &ShowLabyrinthRoom<1, 2>},
    {"labyrinth healing fountain", &ShowLabyrinthRoom<0, 3, 1>},
    {"labyrinth awakening fountain", &ShowLabyrinthRoom<0, 1, 1>},
    {"labyrinth chest", &ShowLabyrinthRoom<0, 2, 1>},
    {"labyrinth master's door", &ShowLabyrinthRoom<1, BossRoom>},
    {"labyrinth stairs", &ShowLabyrinthRoom<0, StairsRoom>},
    {"labyrinth last room", &ShowLabyrinthRoom<2, StairsRoom>},
    {"labyrinth heroes", &ShowLabyrinthHeroes},
    {"labyrinth elixir", &ShowElixir},
    {"labyrinth popup healing", &ShowHealing},
    {"labyrinth popup battle", &ShowLabyrinthBattle},
    {"labyrinth popup chest", &ShowChest},
    {"labyrinth popup open chest", &ShowOpenChest},
    {"labyrinth popup progress", &ShowLearned},
};

}  // namespace

GalleryPages LabyrinthPages() { return labyrinthPages; }

}  // namespace ZVK
