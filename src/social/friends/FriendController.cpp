#include "social/friends/FriendController.h"

#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "social/friends/FriendDataManager.h"

namespace ZVK {

using Shared::FriendRequestType;

namespace {

// A name as it was typed: no tag in it changes how the rest is shown.
std::string WithoutTags(std::string_view name) {
    std::string shown;
    for (char c : name) {
        shown += c;
        if (c == '<') shown += "<b></b>";
    }
    return shown;
}

}  // namespace

void FriendController::Initialize() {
    auto load = [this] { _dataManager->Initialize(); };
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, load);
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, load);
}

void FriendController::Do(FriendButtonType action, const Shared::IPlayerFriendData& player) {
    auto request = _dataManager->GetRequest(player.FriendCode);
    switch (action) {
        case FriendButtonType::AddFriend: return SendFriendRequest(player.FriendCode);
        case FriendButtonType::Accept:
            if (request && HasRoomForFriends()) _dataManager->AcceptFriendRequest(request->RequestId);
            return;
        case FriendButtonType::Decline:
            if (request) _dataManager->DeclineFriendRequest(request->RequestId);
            return;
        case FriendButtonType::Unfriend:
            return AskBefore("popup.friend_unfriend_confirmation", player, &FriendDataManager::RemoveFriend);
        case FriendButtonType::Block:
            return AskBefore("popup.friend_block_confirmation", player, &FriendDataManager::AddToBlacklist);
        case FriendButtonType::Unblock: return _dataManager->RemoveFromBlacklist(player.FriendCode);
        default: return;
    }
}

// What can't be taken back.
void FriendController::AskBefore(
    const char* question, const Shared::IPlayerFriendData& player, void (FriendDataManager::*act)(const std::string&)) {
    ShowChoicePopupSignal signal(question, {{"playerName", WithoutTags(player.Name)}},
        On([this, act, friendCode = player.FriendCode] { ((*_dataManager).*act)(friendCode); }));
    signal.IsDestructive = true;
    _signalManager->Fire(signal);
}

bool FriendController::HasRoomForFriends() {
    if (static_cast<int>(_dataManager->FriendList().size()) < _dataManager->MaxFriend()) return true;
    _signalManager->Fire(ShowPopupSignal("popup.max_friend_notice"));
    return false;
}

void FriendController::SendFriendRequest(const std::string& friendCode) {
    if (!HasRoomForFriends()) return;
    if (_dataManager->CountRequests(FriendRequestType::Sent) >= _dataManager->MaxSentRequest())
        return _signalManager->Fire(ShowPopupSignal("popup.max_sent_request_notice"));
    _dataManager->SendFriendRequest(friendCode);
}

bool FriendController::HasReceivedRequest() {
    if (_dataManager->CountRequests(FriendRequestType::Received) > 0) return true;
    _signalManager->Fire(ShowPopupSignal("popup.friend_no_received_request"));
    return false;
}

// Whether all of them fit is for the server to decide.
void FriendController::AcceptAllFriendRequest() {
    if (HasReceivedRequest()) _dataManager->AcceptAllFriendRequest();
}
void FriendController::DeclineAllFriendRequest() {
    if (HasReceivedRequest()) _dataManager->DeclineAllFriendRequest();
}

}  // namespace ZVK
