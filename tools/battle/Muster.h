#pragma once

#include "battle/FrontBattleInfo.h"
#include "engine/Container.h"
#include "records/Mudras.h"
#include "simulation/BattleCatalogue.h"

namespace ZVK::Hero {
class FrontDetailBuilder;
class FrontDetailEquiper;
}  // namespace ZVK::Hero

// Who fights in a single battle. The heroes are built as the game builds them, with what they wear.
class Muster {
public:
    // `tables` is the folder with the server's items and mudras.
    Muster(const ZVK::Battle::BattleCatalogue& catalogue, const std::string& tables);

    // Heroes as ID, ID:LEVEL or ID:LEVEL:RANK, with commas between them, from a slot on.
    void AddParty(int firstSlot, const std::string& party);
    // A battle from the client's log, with its seed.
    void AddCode(const std::string& code);
    // A mudra for the hero on a slot, as SLOT:MUDRA:LEVEL, with all that it can give, or with :STAT,STAT behind that.
    void Wear(const std::string& mudra);

    int Seed = 0;
    ZVK::Battle::FrontBattleInfo MakeInfo() const;

private:
    struct Fighter {
        std::shared_ptr<ZVK::Hero::HeroFrontDetail> Hero;
        std::optional<ZVK::Battle::HeroStatMultiplier> Multiplier;
    };
    void Add(int slot, const std::string& id, int level, int rank);

    std::array<Fighter, ZVK::Battle::SlotCount> _fighters;
    std::string _tables;
    std::shared_ptr<Engine::Container> _container;
    ZVK::Hero::FrontDetailBuilder* _builder;
    ZVK::Hero::FrontDetailEquiper* _equiper;
};

// The mudra of that id. Throws when there is none.
std::shared_ptr<ZVK::Shared::MudraDataModel> FindMudra(const std::string& tables, const std::string& id);
// Throws when it is none.
int ReadNumber(const std::string& text);
std::vector<std::string> Split(const std::string& text, char separator);
