#pragma once

#include "records/Attachments.h"
#include "server/Call.h"

namespace Server {

// Gives a player what a bundle lists; negative amounts take. Levels gained are attached to the reply with their
// rewards.
void Give(Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& reward, BaseResponse& reply);
// The same for what the reply doesn't tell in a field of its own: it is attached.
void GiveAndTell(
    Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& reward, BaseResponse& reply);

// How far the player is towards the next level.
void TellExperience(const Call& call, const Shared::PlayerDataModel& player, BaseResponse& reply);

// Adds what has come in since the last time, at the rate of the segment at which the player stands.
void GatherIncome(Call& call, Shared::PlayerDataModel& player);

// Takes a price, or refuses when the player can't pay it.
void Pay(Shared::PlayerDataModel& player, const Engine::Dictionary<Shared::CurrencyType, int32_t>& price);
// Puts items into the bag; a negative amount takes them out, or refuses when there aren't so many.
void PutIntoBag(Shared::PlayerDataModel& player, const std::string& itemId, int32_t amount);

// Several such bundles in one.
Shared::RewardDataModel Times(const Shared::RewardDataModel& bundle, int32_t times);
// Prices are listed in positive amounts, payments in negative ones.
Shared::RewardDataModel Negated(const Shared::RewardDataModel& price);
// Takes a price and tells the client of it.
void PayAndTell(Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& price, BaseResponse& reply);
void PayAndTell(
    Call& call, Shared::PlayerDataModel& player, Shared::CurrencyType type, int32_t price, BaseResponse& reply);

// Adds to a bundle. What is of one currency or item becomes one entry.
void AddTo(Shared::RewardDataModel& bundle, const std::shared_ptr<Shared::RewardItem>& entry);
void AddTo(Shared::RewardDataModel& bundle, const std::vector<std::shared_ptr<Shared::RewardItem>>& entries);

}  // namespace Server
