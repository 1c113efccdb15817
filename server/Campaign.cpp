#include "data/heroes/LentHeroes.h"
#include "foundation/RecordRules.h"
#include "records/CampaignMessages.h"
#include "server/Judge.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Rental.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

// Answers how strong the player's own heroes were. Stories, and battles against nobody, are won by coming to their end.
int CheckVictory(const Call& call, const Shared::PlayerDataModel& player, const Shared::SegmentDataModel& segment,
    const CampaignBattleResultMessage& body) {
    auto content = std::dynamic_pointer_cast<Shared::BattleSegmentContent>(segment.Content);
    if (!content || !HasEnemies(content->Enemies)) return 0;
    auto team = call.Content.Team(player.Campaign.CurrentChapter, player.Campaign.CurrentSegment);
    ZVK::Battle::BattleInfo battle(body.BattleSeed);
    call.Battles.AddParty(battle, call, player, body.Formation, team.get());
    call.Battles.AddEnemies(battle, content->Enemies);
    Judge::Confirm(battle, body.SkillInputs);
    int power = 0;
    for (size_t slot = 0; slot < body.Formation.size(); ++slot) {
        const ZVK::Battle::HeroDetailStat* hero = battle.GetParticipant(static_cast<int>(slot));
        if (hero && std::ranges::count(player.Heroes.Heroes, body.Formation[slot], &Shared::HeroRosterData::RosterId))
            power += ZVK::Battle::GetRating(hero->BattleStat);
    }
    return power;
}

void CampaignBattleResult(Call& call, const CampaignBattleResultMessage& body, CampaignBattleResultResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const Shared::SegmentDataModel* segment =
        call.Content.Segment(player.Campaign.CurrentChapter, player.Campaign.CurrentSegment);
    if (!segment) throw Refusal{10301, "There is no such segment"};
    const bool isBattle = segment->SegmentType == Shared::SegmentType::Battle;
    if (body.IsWin) {
        int power = CheckVictory(call, player, *segment, body);
        if (power > 0) {
            auto& party = player.Parties.PartyList[Shared::PartyType::Campaign].RosterIds;
            party = ZVK::WithoutGuests(body.Formation, party, [&player](const std::string& id) {
                return std::ranges::count(player.Heroes.Heroes, id, &Shared::HeroRosterData::RosterId) > 0;
            });
        }
        CountGuests(call, player, body.Formation, true);
        SendHome(call, body.Formation, reply);
        GiveAndTell(call, player, ZVK::ClearRewardOf(*segment, player.Campaign), reply);
        if (isBattle) Did<Shared::WinCampaignQuestItem>(call, player);
        auto isHere = [&](const Shared::CompleteChapterQuestItem& task) {
            return task.Chapter == player.Campaign.CurrentChapter && task.Segment == player.Campaign.CurrentSegment;
        };
        Did<Shared::CompleteSegmentQuestItem>(call, player, 1, isHere);
        Did<Shared::UnlockFeatureQuestItem>(call, player, 1, isHere);
        GatherIncome(call, player);  // the next segment has another
        const std::string chapter = player.Campaign.CurrentChapter;
        const bool wasCompleted = call.Content.IsCompleted(player.Campaign, chapter);
        call.Content.CompleteSegment(player.Campaign);
        if (!wasCompleted && call.Content.IsCompleted(player.Campaign, chapter))
            Did<Shared::CompleteChapterQuestItem>(
                call, player, 1, [&](const auto& task) { return task.Chapter == chapter; });
        player.Heroes.HighestCombatPoint = std::max(player.Heroes.HighestCombatPoint, power);
    } else {
        PutOffRating(call);
    }
    if (isBattle) Did<Shared::PlayCampaignQuestItem>(call, player);
    reply.PlayerCurrency = player.Currency;
    reply.PlayerCampaign = player.Campaign;
}

// Only says that a battle begins. What counts is how it ends.
void StartBattle(Call& call, const StartBattleMessage& body, StartBattleResponse&) {
    call.Player(body.PlayerId);
    if (!call.Content.Segment(body.ChapterId, body.SegmentId)) throw Refusal{10301, "There is no such segment"};
}

// A segment that was played again. What the campaign hasn't come to yet can't be completed so.
void CompleteSegment(Call& call, const CompleteSegmentMessage& body, CompleteSegmentResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Shared::PlayerCampaign& campaign = player.Campaign;
    if (!call.Content.Segment(body.ChapterId, body.SegmentId)) throw Refusal{10301, "There is no such segment"};
    bool isKnown = call.Content.IsCompleted(campaign, body.ChapterId, body.SegmentId);
    if (!isKnown && PlaceOf(body) >= PlaceOf(campaign)) throw Refusal{10304, "The campaign hasn't come so far"};
    if (!isKnown) campaign.CompletedCampaign.push_back({body.ChapterId, body.SegmentId});
    auto isOfChapter = [&](const auto& task) { return task.ChapterId.empty() || task.ChapterId == body.ChapterId; };
    Did<Shared::EpisodeQuestItem>(call, player, 1, isOfChapter);
    reply.Campaign = campaign;
}

// Most segments lend no heroes and prescribe no formation.
void GetTeamPreset(Call& call, const GetChapterTeamPresetMessage& body, GetChapterSegmentTeamPresetResponse& reply) {
    reply.TeamPreset = call.Content.Team(body.chapterId, body.segmentId);
}

void ClaimCompletion(
    Call& call, const ClaimCampaignCompletionRewardMessage& body, ClaimCampaignCompletionRewardResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const Shared::ChapterDataModel* chapter = call.Content.Chapter(body.ChapterId);
    auto& claimed = player.Campaign.ClaimedChapterReward;
    if (!chapter || chapter->TotalEpisode == 0 ||
        std::find(claimed.begin(), claimed.end(), body.ChapterId) != claimed.end())
        throw Refusal{ErrorCodes::PlayerOutdated, "This reward isn't there any more"};
    auto done = std::ranges::count_if(chapter->Segments, [&](const auto& segment) {
        return segment->IsEpisode && call.Content.IsCompleted(player.Campaign, body.ChapterId, segment->SegmentId);
    });
    if (done < chapter->TotalEpisode) throw Refusal{10303, "The chapter isn't finished"};
    claimed.push_back(body.ChapterId);
    Give(call, player, chapter->CompletionReward, reply);
    Did<Shared::ClaimEpisodeRewardQuestItem>(call, player);
    reply.Reward = chapter->CompletionReward;
    reply.CompletedChapterId = body.ChapterId;
}

}  // namespace

void AddCampaign(Endpoints& endpoints) {
    endpoints.Add("CampaignBattleResult", CampaignBattleResult);
    endpoints.Add("StartBattle", StartBattle);
    endpoints.Add("CompleteSegment", CompleteSegment);
    endpoints.Add("ClaimCampaignCompletionReward", ClaimCompletion);
    endpoints.Add("GetChapterSegmentTeamPreset", GetTeamPreset);
}

}  // namespace Server
