#pragma once

#include "data/requests/EventRequests.h"
#include "integrations/analytics/Economy.h"

namespace ZVK {

class PlayerDataManager;

enum class MailClaim {
    Claimed,
    Partly,  // the heroes in some of them had no room
    NoRoom,  // for any of them
    Failed,
    Told  // failed, and the player knows it already
};
// Takes out what came with mails. It outlives the inbox, so that nothing is lost when the player leaves meanwhile.
class MailClaims : public Service {
public:
    using Done = Callback<MailClaim, const RewardItems&>;
    void Collect(const std::string& mailId, Done done);
    void CollectAll(Done done);
    void TellProblem(MailClaim claim);  // why there was nothing, unless the player knows

private:
    void OnReply(const BaseResponse& reply, const Done& done, bool isAnyLeft = false);

    Inject<SignalManager> _signalManager;
    Inject<MailRequestManager> _requests;
    Inject<PlayerDataManager> _player;
};

}  // namespace ZVK
