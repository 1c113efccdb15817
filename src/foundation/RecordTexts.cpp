#include "foundation/RecordTexts.h"

#include "engine/Format.h"
#include "foundation/DeviceCulture.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/Campaign.h"
#include "records/Errands.h"
#include "records/Events.h"
#include "records/Quests.h"
#include "records/SkillDefinitions.h"
#include "records/SpecialOffers.h"
#include "records/Store.h"
#include "records/System.h"

#include <cmath>

namespace ZVK {

namespace {

std::string OfferText(const Shared::SpecialOfferDataModel& offer, std::string_view suffix, std::string_view fallback) {
    return Localize("SPECIAL_OFFER", ToUpper(offer.SpecialOfferId).append(suffix), fallback);
}

// Shield Wall, Protection, Might and Feeble, whose potency is in hundredths of a percent.
bool CountsHundredths(std::string_view buffId) {
    return buffId == "025" || buffId == "027" || buffId == "038" || buffId == "039";
}

}  // namespace

std::string GetName(const Shared::ItemDataModel& item) {
    return Localize("ITEM", ToUpper(item.ItemId) + "_NAME", item.Name);
}
std::string GetDescription(const Shared::ItemDataModel& item) {
    return Localize("ITEM", ToUpper(item.ItemId) + "_DESCRIPTION", item.Description);
}
std::string GetName(const Shared::EquipmentSetDataModel& set) {
    return Localize("EQUIPMENT_SET", ToUpper(set.SetId) + "_NAME", set.Name);
}
std::string GetGiftBenefitDescription(
    const Shared::ItemSubscription& gift, const Shared::SubscriptionBenefitInfo& benefit) {
    return Localize("ITEM_GIFT", ToUpper(gift.ItemId) + "_BENEFIT_DESCRIPTION",
        benefit.Description.empty() ? "N/A" : benefit.Description);
}

std::string GetQuestDescription(const Shared::QuestDataModel& quest, const Shared::QuestItem& item) {
    return Localize("QUEST_" + ToUpper(quest.QuestId), ToUpper(item.QuestItemId) + "_DESCRIPTION", item.Description);
}
std::string GetMilestoneDescription(const Shared::MilestoneItem& milestone) {
    std::string text =
        Localize("QUEST_MILESTONE", std::string(milestone.LocalizationId()) + "_DESCRIPTION", milestone.Description);
    auto chapter = dynamic_cast<const Shared::CompleteChapterMilestoneItem*>(&milestone);
    return ReplaceTag(text, {{"amount", chapter ? chapter->Chapter : std::to_string(milestone.Amount)}});
}

std::string GetQuestDescription(const Shared::CommunityQuestDataModel& quest, const Shared::CommunityQuestItem& item) {
    return Localize("COMMUNITY_QUEST_" + ToUpper(quest.CommunityQuestId), ToUpper(item.ItemId) + "_DESCRIPTION",
        item.CustomName.empty() && item.Item ? item.Item->Description : item.CustomName);
}

std::string GetChapterTitle(const Shared::ChapterDataModel& chapter) {
    return Localize("CAMPAIGN_CHAPTER", chapter.ChapterId + "_TITLE", chapter.Name);
}
std::string GetEpisodeName(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment) {
    return Localize("CAMPAIGN_CHAPTER_" + chapter.ChapterId, segment.SegmentId + "_EPISODE", segment.Name);
}
std::string GetEpisodeDescription(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment) {
    return Localize("CAMPAIGN_CHAPTER_" + chapter.ChapterId, segment.SegmentId + "_DESCRIPTION",
        "CAMPAIGN_CHAPTER_WALL", "DESCRIPTION", segment.Description);
}

std::string GetChronicleName(const Shared::ChronicleDataModel& chronicle) {
    return Localize("CHRONICLE_CHAPTER", chronicle.ChronicleId + "_TITLE", GetOriginalName(chronicle));
}
std::string GetChronicleEpisode(const Shared::ChronicleDataModel& chronicle, const Shared::ChronicleSegment& segment) {
    return Localize(
        "CHRONICLE_CHAPTER_" + ToUpper(chronicle.ChronicleId), ToUpper(segment.SegmentId) + "_EPISODE", segment.Name);
}

std::string GetTitle(const Shared::ErrandDataModel& errand) {
    return Localize("ERRAND", errand.ErrandId + "_NAME", errand.Title);
}
std::string GetDescription(const Shared::ErrandDataModel& errand) {
    return Localize("ERRAND", errand.ErrandId + "_DESCRIPTION", errand.Description);
}

std::string GetName(const Shared::SpecialOfferDataModel& offer) { return OfferText(offer, "_NAME", offer.Name); }
std::string GetCaption(const Shared::SpecialOfferDataModel& offer) {
    auto part = GetInfo<Shared::SpecialOfferCaption>(offer.Items);
    return OfferText(offer, "_CAPTION", part ? part->Caption : "");
}
std::string GetDescription(const Shared::SpecialOfferDataModel& offer) {
    auto part = GetInfo<Shared::SpecialOfferCaptionDescription>(offer.Items);
    return OfferText(offer, "_DESCRIPTION", part ? part->Description : "");
}

std::string GetName(const Shared::PremiumStoreItem& item) {
    return Localize("PREMIUM_STORE", ToUpper(item.StoreItemId) + "_NAME", item.Name);
}
std::string GetName(const Shared::EventStoreFrontModel& store) {
    auto name = GetInfo<Shared::EventStoreName>(store.Infos);
    return Localize("EVENT_STORE_" + ToUpper(store.StoreId), "NAME", name ? name->Name : "");
}
std::string GetName(const Shared::EventStoreDeal& deal) {
    return Localize("EVENT_STORE_" + ToUpper(deal.StoreId), ToUpper(deal.StoreDealId) + "_NAME", deal.Name);
}

std::string GetTopic(const Shared::FAQModel& topic) {
    return Localize("FAQ", ToUpper(topic.FAQId) + "_TOPIC", topic.Topic);
}
std::vector<std::pair<std::string, std::string>> GetAnswers(const Shared::FAQModel& topic) {
    std::vector<std::pair<std::string, std::string>> answers;
    for (const auto& [question, answer] : topic.QA) {
        std::string id = Format("{}_{}_", ToUpper(topic.FAQId), answers.size() + 1);
        answers.emplace_back(Localize("FAQ", id + "QUESTION", question), Localize("FAQ", id + "ANSWER", answer));
    }
    return answers;
}

std::string GetName(const Skill::SkillFrontData& skill) {
    return Localize("SKILL", skill.SkillId + "_NAME", skill.DefaultName);
}
std::string GetDescription(const Skill::SkillFrontData& skill) {
    Tags figures;
    auto add = [&figures](const char* name, int number, float value) {
        figures[Format("[{} {}]", name, number)] = std::to_string(std::lround(value));
    };
    int waves = 0, buffs = 0, mods = 0;
    for (const Skill::SkillWaveData& wave : skill.SkillWaves) {
        add("potency", ++waves, wave.Potency);
        add("astral", waves, wave.Astral);
        for (const Skill::SkillBuffInfo& buff : wave.BuffInfos) {
            add("chance", ++buffs, skill.TriggerChance * buff.Chance / 100.f);
            add("strength", buffs, CountsHundredths(buff.BuffId) ? buff.Potency / 100 : buff.Potency);
            add("second", buffs, buff.Astral);
        }
    }
    for (const Skill::StatModInfo& mod : skill.PermanentMods) add("mod", ++mods, mod.Value);
    figures["[chance]"] = std::to_string(skill.TriggerChance);
    return ReplaceTag(Localize("SKILL", skill.SkillId + "_DESCRIPTION", skill.DefaultDescription), figures);
}
std::string GetBuffInfoText(const Skill::BuffFrontData& buff) {
    return buff.ShowInHandler ? Localize("BUFF", buff.BuffId + "_INFORMATION", buff.BuffInfoText) : "";
}

std::string GetLore(const Shared::HeroVisualDataModel& skin) {
    return Localize("SKIN", ToUpper(skin.AssetId) + "_LORE", skin.MiscData.Lore);
}

std::string GetEquipmentRarityText(const Shared::ItemDataModel& equipment) {
    int rarity = equipment.Rarity;
    return Localize("SYSTEM_ITEM_RARITY", rarity < 0     ? "SPECIAL"
                                          : rarity == 0  ? "NONE"
                                          : rarity <= 6  ? "COMMON"
                                          : rarity <= 12 ? "UNCOMMON"
                                          : rarity <= 15 ? "RARE"
                                          : rarity <= 19 ? "EPIC"
                                                         : "LEGENDARY");
}

std::string GetEquipmentType(Hero::EquipSlotType slot) {
    return Localize("SYSTEM_EQUIPMENT_TYPE", std::to_string(static_cast<int>(slot)));
}

std::string GetEquipmentStatusText(Hero::StatType stat, bool usePercentage) {
    std::string id;
    switch (stat) {
        case Hero::StatType::Health: id = "HP"; break;
        case Hero::StatType::Attack: id = "ATK"; break;
        case Hero::StatType::Defense: id = "DEF"; break;
        case Hero::StatType::Speed: id = "SPD"; break;
        case Hero::StatType::Astral: id = "AST"; break;
        case Hero::StatType::SkillDamage: id = "SKD"; break;
        case Hero::StatType::Block: id = "BLK"; break;
        case Hero::StatType::Critical: id = "CRT"; break;
        case Hero::StatType::CriticalDamage: id = "CRD"; break;
        default: return "NONE";
    }
    return Localize("SYSTEM_STAT_TYPE", usePercentage && NeedPercentage(stat) ? id + "%" : id);
}

std::string GetEquipmentStatusText(Hero::StatusModifierType modifier) {
    return Localize("SYSTEM_STATUS_MODIFIER", std::to_string(static_cast<int>(modifier)));
}

std::string ToEquipmentStatusValue(float value, bool usePercentage) {
    return InDeviceCulture(Format(usePercentage ? "{0}%" : "{0}", value));
}

bool NeedPercentage(Hero::StatType stat) { return stat > Hero::StatType::Speed; }

}  // namespace ZVK
