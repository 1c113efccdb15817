#include "Figures.h"
#include "data/records/Heroes.h"
#include "engine/Json.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

// A reply of 5 MB, read into its records and written back. The baseline only parses it, or only writes what it parsed.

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
            owned->Equipments = {{Hero::EquipSlotType::Weapon, "EQ" + std::to_string(i)},
                                 {Hero::EquipSlotType::Head, ""}};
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

}  // namespace

Figure ReadReply() {
    const std::string& text = Text();
    auto reply = Engine::ReadJson<Reply>(text);
    if (!reply || Engine::WriteJson(*reply) != text) throw std::runtime_error("a reply is changed by reading it");
    double ours = Fastest([&] { Engine::ReadJson<Reply>(text); });
    return {ours, "ms", ours / Fastest([&] { auto parsed = nlohmann::json::parse(text); })};
}

Figure WriteReply() {
    auto reply = Engine::ReadJson<Reply>(Text());
    auto parsed = nlohmann::json::parse(Text());
    double ours = Fastest([&] { Engine::WriteJson(*reply); });
    return {ours, "ms", ours / Fastest([&] { parsed.dump(); })};
}
