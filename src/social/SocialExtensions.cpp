#include "social/SocialExtensions.h"

#include "engine/Format.h"
#include "foundation/LocalizationManager.h"
#include "social/friends/FriendDataManager.h"

namespace ZVK {

FriendButtonType GetActiveButtonFor(const FriendDataManager& friends, const Shared::IPlayerFriendData& player) {
    using enum FriendButtonType;
    if (auto request = friends.GetRequest(player.FriendCode))
        return request->Type == Shared::FriendRequestType::Received ? Accept | Decline : Requested;
    return friends.GetFriend(player.FriendCode) ? Requested : AddFriend;
}

std::string FormatAsFriendCode(const std::string& friendCode) {
    if (friendCode.size() != 16) return friendCode;
    auto group = [&](size_t at) { return friendCode.substr(at, 4); };
    return Format("{}-{}-{}-{}", group(0), group(4), group(8), group(12));
}

std::string AsLastActivityInfo(const Shared::PlayerLastLoginInfo* login, DateTime now) {
    if (!login) return "-";
    auto minutes = static_cast<int64_t>((now - login->LastLogin).TotalMinutes());
    int64_t hours = minutes / 60, days = hours / 24;
    auto say = [](const char* unit, const char* usual, int64_t value) {
        return Format(Localize("LAST_ACTIVITY", unit, usual), value);
    };
    if (days >= 365) return say("YEAR", "{} year(s) ago", days / 365);
    if (days >= 1) return say("DAY", "{} day(s) ago", days);
    if (hours >= 1) return say("HOUR", "{} hours(s) ago", hours);
    return say("MINUTE", "{} min(s) ago", std::max<int64_t>(minutes, 1));
}

}  // namespace ZVK
