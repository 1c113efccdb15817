#pragma once

#include <cstdint>

// The codes of refusals that client or server act on. All others are only read in the log: where the server throws
// them, they are numbers beside their sentence. The client says nothing about the "silent" ones: whoever asked does.

namespace ZVK::ErrorCodes {

enum : int64_t {
    PlayerNotFound = 10003,
    Silent = 10006,
    ClientOld = 10007,
    ServerOld = 10008,
    ClientOldToo = 10013,
    Maintenance = 10014,
    InvalidBattle = 10015,
    PlayerOutdated = 10103,  // the client is wrong about what the player has: if he waited for this, it loads him again
    PlayerNotActive = 10112,
    InvalidDevice = 10118,
    HeroLocked = 10508,
    SummonOver = 10521,
    ErrandGone = 10802,
    RedeemCodeUnknown = 10921,
    RedeemCodeUsed = 10922,
    DungeonClosed = 10951,
    NoSuchFriendRequest = 11102,
    FriendAlready = 11103,
    FriendListFull = 11104,
    TooManyFriendRequests = 11105,
    HeroNotThere = 11212,      // a friend was asked for him, but somebody else has him
    LabyrinthShifted = 20001,  // there is a new one: the client loads it then
    ReceiptUsed = 20403,
    Silent2 = 21001,
    Silent3 = 21002,
    Silent4 = 21003,
};

}  // namespace ZVK::ErrorCodes
