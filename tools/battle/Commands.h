#pragma once

#include "simulation/BattleCatalogue.h"
#include "simulation/BattleResult.h"

// What the program does, see main.cpp. Each answers whether all went well.

// Plays random battles from a number on, and checks them by the rules that hold for all. Battles that go wrong are
// written to files.
bool CheckBattles(const ZVK::Battle::BattleCatalogue& catalogue, int count, int first);

// Prints how often each hero, rarity and class wins when heroes of one level meet at random.
bool MeasureBalance(const ZVK::Battle::BattleCatalogue& catalogue, int count, int level);

std::string RecordToJson(const ZVK::Battle::BattleResult& result);
