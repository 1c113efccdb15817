#pragma once

#include "foundation/SignalManager.h"

#include <memory>
#include <vector>

namespace ZVK {

namespace Shared {
struct PlayerReadStatusItemDataModel;
}  // namespace Shared

struct ResponseReceivedSignal;

// The server's news of friends are marked, or no longer.
struct UnreadSocialUpdatedSignal : ISignal {};

// Whether there are new friends, or new requests, that the player hasn't looked at. Replies of any kind may tell so;
// loading the list in question ends it.
class UnreadItemSocialDataManager : public Service, public IInitializable {
public:
    void Initialize() override;
    bool NewFriends() const;
    bool NewFriendRequests() const;

private:
    template <class Kind>
    void Read();
    void Take(const ResponseReceivedSignal& received);

    Inject<SignalManager> _signalManager;
    std::vector<std::shared_ptr<Shared::PlayerReadStatusItemDataModel>> _readStatusList;
};

}  // namespace ZVK
