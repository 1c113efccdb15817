#pragma once

#include "server/Call.h"

namespace Server {

// Refuses what the premium store doesn't list.
const Shared::PremiumStoreItem& FindPremiumItem(
    const Call& call, const std::string& storeId, const std::string& itemId);

// Whoever watches an advert for a free deal gets it twice: a second portion, which the store doesn't list, can be taken
// once for each purchase of the deal. Null for an id that names none; refuses one that was taken already.
std::shared_ptr<const Shared::PremiumStoreSubItem> FindSecondPortion(
    const Call& call, const Shared::PlayerDataModel& player, const std::string& storeId, const std::string& itemId);
// Before the store's purchases are forgotten: one portion of each deal waits on. Its advert may have been
// watched, which only the client knows.
void KeepSecondPortions(
    const Call& call, const Shared::PlayerDataModel& player, const Shared::PremiumStoreDataModel& store);

void AddAdDeals(Endpoints& endpoints);

}  // namespace Server
