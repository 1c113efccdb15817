#include "Figures.h"
#include "engine/Json.h"
#include "records/Player.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

// Records are read and written back. The baseline only parses the text, or only writes what it parsed.

using namespace ZVK;
using namespace ZVK::Shared;

namespace {

struct Reply {
    std::vector<std::shared_ptr<HeroRosterData>> HeroRoster;
    std::vector<std::shared_ptr<HeroDataModel>> Heroes;
    std::vector<HeroVisualDataModel> Visuals;
    RECORD(Reply, HeroRoster, Heroes, Visuals)
};

const std::string& Text() {
    static const std::string text = [] {
        Reply reply;
        for (int i = 0; i < 8200; ++i) {
            auto owned = std::make_shared<HeroRosterData>();
            owned->HeroId = std::to_string(100 + i % 300);
            owned->RosterId = "65a1f0c2e4b0" + std::to_string(100000000000 + i * 7919);
            owned->Level = i % 120;
            owned->Rank = i % 7;
            owned->ObtainedTime = Engine::DateTime::FromUnixSeconds(1700000000 + i * 3607);
            owned->Equipments = {
                {Hero::EquipSlotType::Weapon, "EQ" + std::to_string(i)}, {Hero::EquipSlotType::Head, ""}};
            reply.HeroRoster.push_back(owned);

            auto hero = std::make_shared<HeroDataModel>();
            hero->HeroId = owned->HeroId;
            hero->Name = "Keeper of the \"Lantern\" " + std::to_string(i);
            hero->Faction = static_cast<Hero::FactionType>(i % 7);
            hero->PrimaryStatus = {1000 + i, 200 + i % 90, 100 + i % 50, 80 + i % 40, 0.1f * i};
            hero->Tags = {"tag", "starter"};
            hero->Skills = {"SK" + std::to_string(i), "SK" + std::to_string(i + 1)};
            reply.Heroes.push_back(hero);

            if (i % 4) continue;
            HeroVisualDataModel visual;
            visual.AssetId = "visual" + std::to_string(i);
            visual.AppearanceData.DetailScaling = {1.25f, 0.1f * i, 1};
            visual.MiscData.Lore = "She carried the flame over the pass, and nobody asked her what it had cost.";
            reply.Visuals.push_back(visual);
        }
        return Engine::WriteJson(reply);
    }();
    return text;
}

// One who has been here for years.
const std::string& PlayerText() {
    static const std::string text = [] {
        PlayerDataModel player;
        player.PlayerId = "65a1f0c2e4b0100000000000";
        player.PlayerInfo.Name = "Kirana";
        for (int i = 0; i < 500; ++i) {
            auto hero = std::make_shared<HeroRosterData>();
            hero->HeroId = std::to_string(100 + i % 43);
            hero->RosterId = "65a1f0c2e4b0" + std::to_string(100000000000 + i * 7919);
            hero->Level = i % 250;
            hero->Rank = i % 10;
            hero->Equipments = {{Hero::EquipSlotType::Weapon, "W06"}, {Hero::EquipSlotType::Body, "B06"}};
            player.Heroes.Heroes.push_back(hero);
        }
        for (int i = 0; i < 2000; ++i) player.Inventory.Items["ITEM" + std::to_string(i)] = i;
        for (int i = 0; i < 300; ++i)
            player.Campaign.CompletedCampaign.push_back({std::to_string(i / 20), std::to_string(i % 20)});
        return Engine::WriteJson(player);
    }();
    return text;
}

template <class T>
Figure Read(const std::string& text) {
    auto record = Engine::ReadJson<T>(text);
    if (!record || Engine::WriteJson(*record) != text) throw std::runtime_error("a record is changed by reading it");
    double ours = Fastest([&] { Engine::ReadJson<T>(text); });
    return {ours, "ms", ours / Fastest([&] { auto parsed = nlohmann::json::parse(text); })};
}

template <class T>
Figure Write(const std::string& text) {
    auto record = Engine::ReadJson<T>(text);
    auto parsed = nlohmann::json::parse(text);
    double ours = Fastest([&] { Engine::WriteJson(*record); });
    return {ours, "ms", ours / Fastest([&] { parsed.dump(); })};
}

}  // namespace

Figure ReadReply() { return Read<Reply>(Text()); }
Figure WriteReply() { return Write<Reply>(Text()); }
Figure ReadPlayer() { return Read<PlayerDataModel>(PlayerText()); }
Figure WritePlayer() { return Write<PlayerDataModel>(PlayerText()); }
