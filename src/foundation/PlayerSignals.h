#pragma once

#include "foundation/SignalManager.h"
#include "records/Player.h"

// What the player's state tells everybody.

namespace ZVK {

enum class PlayerLoadType { CreateNew, ExistingNotBound, ExistingBound, ResetAccount };

// A whole record was taken.
struct PlayerDataLoadedSignal : ISignal {
    PlayerDataLoadedSignal(PlayerLoadType loadType, std::shared_ptr<Shared::PlayerDataModel> player)
        : LoadType(loadType), Player(std::move(player)) {}
    PlayerLoadType LoadType;
    std::shared_ptr<Shared::PlayerDataModel> Player;
};
// The record changed. Whoever changes it from outside fires this too.
struct PlayerDataUpdatedSignal : ISignal {};
// The server's record took its place.
struct PlayerDataReloadedSignal : PlayerDataUpdatedSignal {};
// The server's balances took the place of the client's.
struct PlayerCurrencySetSignal : ISignal {};
// The player has switched power saving on or off.
struct UpdateFPSSignal : ISignal {};

struct PlayerRewardAddedSignal : ISignal {
    explicit PlayerRewardAddedSignal(std::vector<std::shared_ptr<Shared::RewardItem>> items)
        : RewardItems(std::move(items)) {}
    std::vector<std::shared_ptr<Shared::RewardItem>> RewardItems;
};
struct PlayerAquiredNewZiviSignal : ISignal {};  // the list of heroes ever collected has come anew
struct PlayerMudraLoadedSignal : ISignal {};
struct SpecialOfferOfferedUpdate : ISignal {};

// Asks for that list after a new hero was won.
struct NewZiviAddedSignal : ISignal {};

}  // namespace ZVK
