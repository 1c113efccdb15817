#include "social/friends/UnreadItemSocialDataManager.h"

#include "data/requests/RequestSignals.h"
#include "foundation/RecordRules.h"
#include "records/Attachments.h"
#include "social/friends/FriendSignals.h"

namespace ZVK {

using Shared::NewFriendReadStatus;
using Shared::NewFriendRequestReadStatus;

void UnreadItemSocialDataManager::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &UnreadItemSocialDataManager::Take);
    _signalManager->Subscribe<FriendDataInitializedSignal>(this, [this] {
        Read<NewFriendReadStatus>();
        Read<NewFriendRequestReadStatus>();
    });
    _signalManager->Subscribe<FriendDataListUpdatedSignal>(this, [this] { Read<NewFriendReadStatus>(); });
    _signalManager->Subscribe<FriendRequestListUpdatedSignal>(this, [this] { Read<NewFriendRequestReadStatus>(); });
}

bool UnreadItemSocialDataManager::NewFriends() const { return GetInfo<NewFriendReadStatus>(_readStatusList); }
bool UnreadItemSocialDataManager::NewFriendRequests() const {
    return GetInfo<NewFriendRequestReadStatus>(_readStatusList);
}

void UnreadItemSocialDataManager::Take(const ResponseReceivedSignal& received) {
    auto news = received.Is<HttpRequest::BaseZvkResponse>()
                    ? received.Response->Get<HttpRequest::UnreadItemAttachment>()
                    : nullptr;
    if (!news || news->Unreads.empty()) return;
    _readStatusList = news->Unreads;
    _signalManager->Fire(UnreadSocialUpdatedSignal());
}

template <class Kind>
void UnreadItemSocialDataManager::Read() {
    std::erase_if(
        _readStatusList, [](const auto& status) { return std::dynamic_pointer_cast<Kind>(status) != nullptr; });
    _signalManager->Fire(UnreadSocialUpdatedSignal());
}

}  // namespace ZVK
