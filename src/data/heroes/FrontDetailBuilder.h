#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "engine/Container.h"

namespace ZVK {

struct IHeroFrontLibrary;
class AnalyticDataManager;

namespace Battle {
class BuffDataLibrary;
class SkillDataLibrary;
}  // namespace Battle
namespace Item {
class ItemDataLibrary;
}

}  // namespace ZVK

namespace ZVK::Hero {

// Puts equipment on heroes. What it gives them is computed anew from all they wear, by client and server alike.
// `removed` gets the items that came off.
class FrontDetailEquiper : public Engine::Service {
public:
    // Of a new hero.
    void InitEquipments(HeroFrontDetail& hero, std::shared_ptr<HeroFrontDetail::EquipmentSlots> equipments);
    void EquipOne(
        HeroFrontDetail& hero, EquipSlotType slot, const std::string& itemId, std::vector<std::string>& removed);
    void UnequipOne(
        HeroFrontDetail& hero, EquipSlotType slot, const std::string& itemId, std::vector<std::string>& removed);
    // By slot; empty ids leave a slot as it is.
    void EquipMany(HeroFrontDetail& hero, const std::vector<std::string>& itemIds, std::vector<std::string>& removed);
    void UnequipMany(HeroFrontDetail& hero, const std::vector<std::string>& itemIds, std::vector<std::string>& removed);
    void EquipMudra(HeroFrontDetail& hero, HeroFrontDetail::BonusStats stats) { hero.SetMudraStats(std::move(stats)); }
    // Of everything the hero wears.
    void CheckBonus(HeroFrontDetail& hero);

private:
    void CheckEquipmentStats(HeroFrontDetail& hero);
    void CheckHeroSetBonus(HeroFrontDetail& hero);
    void CheckHeroClassBonus(HeroFrontDetail& hero);

    Engine::Inject<Item::ItemDataLibrary> _items;
    Engine::Inject<AnalyticDataManager, Engine::Maybe> _analytics;  // the game server has none
};

class FrontDetailBuilder : public Engine::Service {
public:
    // Null for an unknown hero. A level above the hero's maximum is lowered to it.
    std::shared_ptr<HeroFrontDetail> Build(std::string_view heroId, int level, int rank = Battle::HighestRank);
    // The player's own, in its skin and with what it wears.
    std::shared_ptr<HeroFrontDetail> Build(const std::shared_ptr<Shared::HeroRosterData>& owned);

private:
    void SetSkin(HeroFrontDetail& hero, const std::string& itemId);

    Engine::Inject<IHeroFrontLibrary> _heroes;
    Engine::Inject<Item::ItemDataLibrary> _items;
    Engine::Inject<Battle::SkillDataLibrary> _skills;
    Engine::Inject<Battle::BuffDataLibrary> _buffs;
    Engine::Inject<FrontDetailEquiper> _equiper;
};

}  // namespace ZVK::Hero
