#pragma once

#include "foundation/AnalyticSignals.h"
#include "records/Friends.h"

// What `FriendDataManager` tells, each time after its lists have changed.

namespace ZVK {

struct FriendDataInitializedSignal : ISignal {};
struct FriendDataListUpdatedSignal : ISignal {};
struct FriendRequestListUpdatedSignal : ISignal {};
struct FriendSearchResultSignal : ISignal {};
struct FriendSuggestionsUpdateSignal : ISignal {
    explicit FriendSuggestionsUpdateSignal(bool isAwaited) : IsAwaited(isAwaited) {}
    bool IsAwaited;  // by a player who asked for others
};

struct FriendRequestSentSignal : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Friend_Add", {{"add_amount", 1}}); }
};
struct FriendRequestAcceptedSignal : AnalyticSignal {
    explicit FriendRequestAcceptedSignal(size_t amount) : Amount(static_cast<int>(amount)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Friend_Accept", {{"accept_amount", Amount}});
    }
    int Amount;  // of new friends
};
struct FriendRequestDeclinedSignal : ISignal {};
struct FriendRemovedSignal : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Friend_Unfriend", {{"unfriend_amount", 1}});
    }
};
struct AddedToBlackListSignal : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Friend_Block", {{"block_amount", 1}}); }
};
struct RemoveFromBlackListSignal : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Friend_Unblock", {{"unblock_amount", 1}});
    }
};

}  // namespace ZVK
