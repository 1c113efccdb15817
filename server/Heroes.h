#pragma once

#include "server/Call.h"

namespace Server {

// One of the player's heroes, or a refusal.
Shared::HeroRosterData& OwnedHero(Shared::PlayerDataModel& player, const std::string& rosterId);
const Shared::HeroDataModel& DefinitionOf(const Call& call, const Shared::HeroRosterData& hero);

// Whether summons and shards can bring this hero.
bool CanBeDrawn(const Shared::HeroDataModel& hero);
// A hero as a reward, at level 1. Its roster id comes when it is given.
std::shared_ptr<Shared::HeroRewardItem> NewHero(const std::string& heroId);
// Takes a hero from the player; what it wore goes into the bag. Locked heroes stay.
void LetGo(Call& call, Shared::PlayerDataModel& player, const std::string& rosterId);

}  // namespace Server
