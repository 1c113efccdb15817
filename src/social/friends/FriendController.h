#pragma once

#include "foundation/SignalManager.h"
#include "social/SocialExtensions.h"

namespace ZVK {

class FriendDataManager;

// What the friends' screens can ask for. It loads the friends whenever a player was loaded, and keeps to the limits of
// friends and requests; how an action went is told by the signals of FriendSignals.h.
class FriendController : public Service, public IInitializable {
public:
    void Initialize() override;

    // The action behind a button. Requests are found by the player.
    void Do(FriendButtonType action, const Shared::IPlayerFriendData& player);
    void AcceptAllFriendRequest();
    void DeclineAllFriendRequest();

private:
    void AskBefore(const char* question, const Shared::IPlayerFriendData& player,
        void (FriendDataManager::*act)(const std::string&));
    bool HasRoomForFriends();
    void SendFriendRequest(const std::string& friendCode);
    bool HasReceivedRequest();

    Inject<FriendDataManager> _dataManager;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
