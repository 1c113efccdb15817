#include "records/EventMessages.h"
#include "server/FightClubSeasons.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

using Shared::MailDataModel;

bool IsMet(const Call& call, const Shared::PlayerDataModel& player, const Shared::AutoMailRequirement& requirement) {
    const auto& campaign = player.Campaign;
    if (auto segment = dynamic_cast<const Shared::AutoMailSegmentRequirement*>(&requirement))
        return PlaceOf(campaign) > PlaceOf(*segment);
    if (auto chapter = dynamic_cast<const Shared::AutoMailChapterRequirement*>(&requirement))
        return call.Content.IsCompleted(campaign, chapter->ChapterId);
    auto range = dynamic_cast<const Shared::AutoMailDateRangeRequirement*>(&requirement);
    return range && range->StartDate <= call.Now && call.Now < range->EndDate;
}

bool HasReward(const MailDataModel& mail) { return !mail.IsClaimed && !mail.Reward.Rewards.empty(); }

int CountHeroes(const MailDataModel& mail) {
    return static_cast<int>(std::ranges::count_if(mail.Reward.Rewards,
        [](const auto& reward) { return std::dynamic_pointer_cast<Shared::HeroRewardItem>(reward) != nullptr; }));
}

// Two weeks are enough for what was opened, unless a hero waits in it. Notices stay until they are deleted.
bool IsOver(const MailDataModel& mail, Engine::DateTime now) {
    bool canExpire = mail.IsClaimed || (mail.IsRead && HasReward(mail) && CountHeroes(mail) == 0);
    return canExpire && mail.ReceivedTime + Engine::TimeSpan::FromDays(14) <= now;
}

// With the mails that the game sends by itself, each once.
std::vector<std::shared_ptr<MailDataModel>>& MailsOf(Call& call, const std::string& playerId) {
    const Shared::PlayerDataModel& player = call.Player(playerId);
    PaySeason(call);
    Ledger& notes = call.Notes();
    for (const auto& letter : call.Content.Mails) {
        bool isDue =
            letter->Active && !std::ranges::count(notes.MailsSent, letter->Mail->MailId) &&
            std::ranges::all_of(letter->Requirements, [&](const auto& needed) { return IsMet(call, player, *needed); });
        if (!isDue) continue;
        auto mail = std::make_shared<MailDataModel>(*letter->Mail);
        mail->ReceivedTime = call.Now;
        notes.Mails.push_back(mail);
        notes.MailsSent.push_back(mail->MailId);
    }
    std::erase_if(notes.Mails, [&](const auto& mail) { return IsOver(*mail, call.Now); });
    return notes.Mails;
}

std::shared_ptr<Shared::PlayerMailDataModel> Inbox(Call& call, const std::string& playerId) {
    auto inbox = std::make_shared<Shared::PlayerMailDataModel>();
    inbox->PlayerId = playerId;
    inbox->Mails = MailsOf(call, playerId);
    return inbox;
}

MailDataModel& FindMail(Call& call, const std::string& playerId, const std::string& mailId) {
    for (const auto& mail : MailsOf(call, playerId))
        if (mail->MailId == mailId) return *mail;
    throw Refusal{10911, "There is no such mail"};
}

// An empty attachment tells that the heroes in it have no place.
void Collect(Call& call, Shared::PlayerDataModel& player, MailDataModel& mail, BaseResponse& reply) {
    reply.AddAttach(std::make_shared<RewardsAttachment>());
    int heroes = CountHeroes(mail);
    if (heroes > 0 && static_cast<int64_t>(player.Heroes.Heroes.size()) + heroes > player.Heroes.Capacity) return;
    GiveAndTell(call, player, mail.Reward, reply);
    mail.IsClaimed = true;
    mail.ClaimTime = call.Now;
}

void GetMails(Call& call, const GetMailMessage& body, GetMailResponse& reply) {
    reply.PlayerMail = Inbox(call, body.PlayerId);
}

void ConfirmMail(Call& call, const ConfirmMailMessage& body, ConfirmMailResponse&) {
    FindMail(call, body.PlayerId, body.MailId).IsRead = true;
}

void CollectOne(Call& call, const CollectMailMessage& body, CollectMailResponse& reply) {
    MailDataModel& mail = FindMail(call, body.PlayerId, body.MailId);
    if (!HasReward(mail)) throw Refusal{10912, "There is nothing in this mail"};
    Collect(call, call.Player(body.PlayerId), mail, reply);
    mail.IsRead |= mail.IsClaimed;  // it lies open before the player
}

// Whoever empties all of them has read none.
void CollectAll(Call& call, const CollectAllMailMessage& body, CollectAllMailResponse& reply) {
    for (const auto& mail : MailsOf(call, body.PlayerId))
        if (HasReward(*mail)) Collect(call, call.Player(body.PlayerId), *mail, reply);
    reply.PlayerMail = Inbox(call, body.PlayerId);
}

void DeleteRead(Call& call, const DeleteReadMailMessage& body, DeleteReadMailResponse& reply) {
    std::erase_if(MailsOf(call, body.PlayerId), [](const auto& mail) { return mail->IsRead && !HasReward(*mail); });
    reply.PlayerMail = Inbox(call, body.PlayerId);
}

}  // namespace

void AddMails(Endpoints& endpoints) {
    endpoints.Add("GetMail", GetMails);
    endpoints.Add("ConfirmMail", ConfirmMail);
    endpoints.Add("CollectMail", CollectOne);
    endpoints.Add("CollectAllMail", CollectAll);
    endpoints.Add("DeleteReadMail", DeleteRead);
}

}  // namespace Server
