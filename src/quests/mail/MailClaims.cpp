#include "quests/mail/MailClaims.h"

#include "data/player/PlayerDataManager.h"
#include "records/Attachments.h"

namespace ZVK {

std::string ProblemOf(MailClaim claim) {
    if (claim == MailClaim::NoRoom) return "popup.mail_claim_failed_insufficient_zivi_capacity";
    return claim == MailClaim::Failed ? "popup.mail_claim_failed" : "";
}

void MailClaims::Collect(const std::string& mailId, Done done) {
    _requests->Collect({_player->PlayerId(), mailId},
        On([this, done](std::shared_ptr<CollectMailResponse> reply) { OnReply(*reply, done); }));
}

void MailClaims::CollectAll(Done done) {
    _requests->CollectAll({_player->PlayerId()},
        On([this, done](std::shared_ptr<CollectAllMailResponse> reply) { OnReply(*reply, done); }));
}

void MailClaims::OnReply(const BaseResponse& reply, const Done& done) {
    if (!reply.IsSuccess) return done(HasPopupOfItsOwn(reply) ? MailClaim::Told : MailClaim::Failed, {});
    auto taken = reply.Get<RewardsAttachment>();
    if (!taken) return done(MailClaim::Claimed, {});  // there is nothing to show
    const RewardItems& rewards = taken->Rewards.Rewards;
    if (rewards.empty()) return done(MailClaim::NoRoom, {});
    _player->AddRewards(rewards);
    done(MailClaim::Claimed, rewards);
}

}  // namespace ZVK
