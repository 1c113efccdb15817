#include "Muster.h"

#include "battle/BattleCode.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/items/ItemDataLibrary.h"
#include "data/mudras/MudraSimHelper.h"
#include "engine/Content.h"
#include "engine/Json.h"
#include "records/Records.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

template <class T>
std::vector<std::shared_ptr<T>> ReadTable(const std::string& folder, const std::string& name) {
    AddRecords();
    auto text = Engine::Content({folder}).Read(name + ".json");
    std::string problem = text ? "it holds no list" : "there is no such file";
    auto rows =
        text ? Engine::ReadJson<std::vector<std::shared_ptr<T>>>(*text, {.IsContent = true}, &problem) : nullptr;
    if (!rows) throw std::invalid_argument(folder + "/" + name + ".json: " + problem);
    return *rows;
}

struct HeroTable : IHeroFrontLibrary {
    explicit HeroTable(const BattleCatalogue& catalogue) : Catalogue(catalogue) {}
    const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view heroId) const override {
        for (const auto& hero : Catalogue.HeroList)
            if (hero->HeroData.HeroId == heroId) return hero.get();
        return nullptr;
    }
    const BattleCatalogue& Catalogue;
};

}  // namespace

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, separator);) parts.push_back(part);
    return parts;
}

int ReadNumber(const std::string& text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size())
        throw std::invalid_argument("\"" + text + "\" is no number");
    return number;
}

std::shared_ptr<Shared::MudraDataModel> FindMudra(const std::string& tables, const std::string& id) {
    for (const auto& mudra : ReadTable<Shared::MudraDataModel>(tables, "game_mudra"))
        if (mudra->MudraId == id) return mudra;
    throw std::invalid_argument("there is no mudra " + id);
}

Muster::Muster(const BattleCatalogue& catalogue, const std::string& tables)
    : _tables(tables), _container(std::make_shared<Engine::Container>()) {
    auto heroes = std::make_shared<HeroTable>(catalogue);
    _container->BindInstance<HeroTable, IHeroFrontLibrary>(heroes);
    _container->BindInstance(std::shared_ptr<const SkillDataLibrary>(heroes, &catalogue.Skills));
    _container->BindInstance(std::shared_ptr<const BuffDataLibrary>(heroes, &catalogue.Buffs));
    _container->Bind<Item::ItemDataLibrary>();
    _container->Bind<Hero::FrontDetailEquiper>();
    _container->Bind<Hero::FrontDetailBuilder>();
    _builder = _container->Find<Hero::FrontDetailBuilder>();
    _equiper = _container->Find<Hero::FrontDetailEquiper>();
}

void Muster::Add(int slot, const std::string& id, int level, int rank) {
    auto hero = _builder->Build(id, level, rank);
    if (!hero) throw std::invalid_argument("there is no hero " + id);
    _fighters[static_cast<size_t>(slot)] = {hero, {}};
}

void Muster::AddParty(int firstSlot, const std::string& party) {
    std::vector<std::string> heroes = Split(party, ',');
    if (heroes.size() > SideSize) throw std::invalid_argument("a party has six slots");
    for (size_t i = 0; i < heroes.size(); ++i) {
        std::vector<std::string> parts = Split(heroes[i], ':');
        if (parts.empty()) continue;
        int level = parts.size() > 1 ? ReadNumber(parts[1]) : 1;
        Add(firstSlot + static_cast<int>(i), parts[0], level, parts.size() > 2 ? ReadNumber(parts[2]) : HighestRank);
    }
}

void Muster::AddCode(const std::string& code) {
    std::vector<HeroInfo> heroes;
    if (!BattleCodeGenerator::DecodeFull(code, heroes, Seed)) throw std::invalid_argument("that is no battle's code");
    auto& items = *_container->Find<Item::ItemDataLibrary>();
    items.SetItems(ReadTable<Shared::ItemDataModel>(_tables, "game_item"));
    items.SetSets(ReadTable<Shared::EquipmentSetDataModel>(_tables, "game_equipset"));
    for (size_t slot = 0; slot < heroes.size(); ++slot) {
        const HeroInfo& info = heroes[slot];
        if (info.Id == "000") continue;
        Add(static_cast<int>(slot), info.Id, info.Level, HighestRank);
        _equiper->InitEquipments(
            *_fighters[slot].Hero, std::make_shared<Hero::HeroFrontDetail::EquipmentSlots>(info.Equipments));
        if (info.Multiplier != HeroStatMultiplier()) _fighters[slot].Multiplier = info.Multiplier;
    }
}

void Muster::Wear(const std::string& mudra) {
    std::vector<std::string> parts = Split(mudra, ':');
    if (parts.size() < 3) throw std::invalid_argument("a mudra is worn as SLOT:MUDRA:LEVEL");
    auto slot = static_cast<size_t>(ReadNumber(parts[0]));
    int level = ReadNumber(parts[2]);
    if (slot >= SlotCount || !_fighters[slot].Hero) throw std::invalid_argument("nobody stands on slot " + parts[0]);
    MudraSimHelper helper(*FindMudra(_tables, parts[1]));
    std::vector<std::string> stats;
    if (parts.size() > 3) stats = Split(parts[3], ',');
    for (const std::string& stat : stats)
        if (!helper.GetMudraStat(stat, level)) throw std::invalid_argument("this mudra gives no " + stat);
    if (stats.empty())
        for (const MudraStatView& stat : helper.GetMudraStats(level)) stats.push_back(stat.Name());
    _equiper->EquipMudra(*_fighters[slot].Hero, helper.GetMudraBattleStats(level, stats));
}

FrontBattleInfo Muster::MakeInfo() const {
    FrontBattleInfo info(Seed);
    for (int slot = 0; slot < SlotCount; ++slot) {
        const Fighter& fighter = _fighters[static_cast<size_t>(slot)];
        info.Add(fighter.Hero.get(), slot, {}, fighter.Multiplier);
    }
    return info;
}
