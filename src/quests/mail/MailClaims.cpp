#include "quests/mail/MailClaims.h"

#include "data/player/PlayerDataManager.h"
#include "foundation/PopupSignals.h"
#include "heroes/HeroSignals.h"
#include "quests/mail/MailRules.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

void MailClaims::Collect(const std::string& mailId, Done done) {
    _requests->Collect({_player->PlayerId(), mailId},
        On([this, done](std::shared_ptr<CollectMailResponse> reply) { OnReply(*reply, done); }));
}

void MailClaims::CollectAll(Done done) {
    _requests->CollectAll({_player->PlayerId()}, On([this, done](std::shared_ptr<CollectAllMailResponse> reply) {
        bool isAnyLeft = reply->PlayerMail && std::ranges::any_of(reply->PlayerMail->Mails,
                                                  [](const auto& mail) { return CanBeClaimed(*mail); });
        OnReply(*reply, done, isAnyLeft);
    }));
}

void MailClaims::TellProblem(MailClaim claim) {
    if (claim == MailClaim::Failed) _signalManager->Fire(ShowPopupSignal("popup.mail_claim_failed"));
    if (claim == MailClaim::NoRoom)
        _signalManager->Fire(ShowChoicePopupSignal("popup.mail_claim_failed_insufficient_zivi_capacity", {},
            On([this] { _signalManager->Fire(MoreRoomSignal()); })));
}

void MailClaims::OnReply(const BaseResponse& reply, const Done& done, bool isAnyLeft) {
    if (!reply.IsSuccess) return done(HasPopupOfItsOwn(reply) ? MailClaim::Told : MailClaim::Failed, {});
    auto taken = reply.Get<RewardsAttachment>();
    if (!taken) return done(MailClaim::Claimed, {});  // there is nothing to show
    const RewardItems& rewards = taken->Rewards.Rewards;
    if (rewards.empty()) return done(MailClaim::NoRoom, {});
    _player->AddRewards(rewards);
    done(isAnyLeft ? MailClaim::Partly : MailClaim::Claimed, rewards);
}

}  // namespace ZVK
