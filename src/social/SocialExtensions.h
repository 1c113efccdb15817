#pragma once

#include "records/Friends.h"

// Small rules about other players.

namespace ZVK {

using namespace Engine;

class FriendDataManager;

using OtherPlayer = std::shared_ptr<const Shared::IPlayerFriendData>;

// What can be done with another player: flags, since a row or a profile offers several of them.
enum class FriendButtonType {
    None = 0,
    AddFriend = 1,
    Accept = 2,
    Decline = 4,
    Detail = 8,
    Block = 16,
    Unblock = 32,
    Unfriend = 64,
    Requested = 128  // a mark: there is nothing to do
};
ENUM_NAMES(FriendButtonType, None, AddFriend, Accept, Decline, Detail, Block, Unblock, Unfriend, Requested)
constexpr FriendButtonType operator|(FriendButtonType a, FriendButtonType b) {
    return static_cast<FriendButtonType>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool operator&(FriendButtonType a, FriendButtonType b) {
    return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

// For a player who was met outside of the lists of friends and requests.
FriendButtonType GetActiveButtonFor(const FriendDataManager& friends, const Shared::IPlayerFriendData& player);

// Codes of 16 characters in groups of four, others as they are.
std::string FormatAsFriendCode(const std::string& friendCode);

std::string AsLastActivityInfo(const Shared::PlayerLastLoginInfo* login, DateTime now);

}  // namespace ZVK
