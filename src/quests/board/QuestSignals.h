#pragma once

#include "integrations/analytics/Economy.h"

// What quests tell the rest: the sounds of a claim, and what analytics wants to know of the rewards.

namespace ZVK {

struct ClaimQuestSuccessSignal : ISignal {
    explicit ClaimQuestSuccessSignal(std::string questId) : QuestId(std::move(questId)) {}
    std::string_view SoundName() const override { return "SFX_Reward"; }
    std::string QuestId;
};
struct ClaimChestSuccessSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ChestOpen"; }
};

struct QuestRewardAnalyticSignal : BaseEconomyEarnedAnalyticWithSourceDetailSignal {
    using BaseEconomyEarnedAnalyticWithSourceDetailSignal::BaseEconomyEarnedAnalyticWithSourceDetailSignal;
    std::string_view EarnedFrom() const override { return "Quest"; }
};
struct QuestDailyChestAnalyticSignal : QuestRewardAnalyticSignal {
    QuestDailyChestAnalyticSignal(int32_t amount, std::string currency)
        : QuestRewardAnalyticSignal(amount, std::move(currency), "DailyQuest") {}
};
struct QuestWeeklyChestAnalyticSignal : QuestRewardAnalyticSignal {
    QuestWeeklyChestAnalyticSignal(int32_t amount, std::string currency)
        : QuestRewardAnalyticSignal(amount, std::move(currency), "WeeklyQuest") {}
};
struct QuestBeginnerChestAnalyticSignal : QuestRewardAnalyticSignal {
    QuestBeginnerChestAnalyticSignal(int32_t amount, std::string currency)
        : QuestRewardAnalyticSignal(amount, std::move(currency), "BeginnerQuest") {}
};
struct QuestMilestoneRewardAnalyticSignal : QuestRewardAnalyticSignal {
    QuestMilestoneRewardAnalyticSignal(int32_t amount, std::string currency)
        : QuestRewardAnalyticSignal(amount, std::move(currency), "CampaignQuest") {}
};

// ---- Events

struct OutgameQuestRewardAnalyticSignal : BaseEconomyEarnedAnalyticWithSourceDetailSignal {
    using BaseEconomyEarnedAnalyticWithSourceDetailSignal::BaseEconomyEarnedAnalyticWithSourceDetailSignal;
    std::string_view EarnedFrom() const override { return "OutgameQuest"; }
};

struct OutgameQuestSignal : AnalyticSignal {
    explicit OutgameQuestSignal(std::string eventName) : EventName(std::move(eventName)) {}
    std::string EventName;
};
struct OutgameQuestOpenSignal : OutgameQuestSignal {
    using OutgameQuestSignal::OutgameQuestSignal;
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("open_outgame_screen", {{"event_name", EventName}});
    }
};
struct OutgameQuestClaimSignal : OutgameQuestSignal {
    OutgameQuestClaimSignal(std::string eventName, std::string task)
        : OutgameQuestSignal(std::move(eventName)), Task(std::move(task)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("complete_outgame_quest", {{"event_name", EventName}, {"quest_name", Task}});
    }
    std::string Task;
};
struct OutgameQuestTrophyClaimSignal : OutgameQuestSignal {
    OutgameQuestTrophyClaimSignal(std::string eventName, int32_t point)
        : OutgameQuestSignal(std::move(eventName)), Point(point) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("claim_outgame_trophy", {{"event_name", EventName}, {"trophy_point", Point}});
    }
    int32_t Point;
};

}  // namespace ZVK
