#pragma once

#include <string>
#include <utility>
#include <vector>

// The texts of what the server tells: in the player's language where there is one, or else as the server wrote them.

namespace ZVK {

namespace Hero {
enum class EquipSlotType;
enum class StatType;
enum class StatusModifierType;
}  // namespace Hero
namespace Skill {
struct BuffFrontData;
struct SkillFrontData;
}  // namespace Skill
namespace Shared {
struct ChapterDataModel;
struct ChronicleDataModel;
struct ChronicleSegment;
struct CommunityQuestDataModel;
struct CommunityQuestItem;
struct EquipmentSetDataModel;
struct ErrandDataModel;
struct EventStoreDeal;
struct EventStoreFrontModel;
struct FAQModel;
struct HeroVisualDataModel;
struct ItemDataModel;
struct ItemSubscription;
struct MilestoneItem;
struct PremiumStoreItem;
struct QuestDataModel;
struct QuestItem;
struct SegmentDataModel;
struct SpecialOfferDataModel;
struct SubscriptionBenefitInfo;
}  // namespace Shared

std::string GetName(const Shared::ItemDataModel& item);
std::string GetDescription(const Shared::ItemDataModel& item);
std::string GetName(const Shared::EquipmentSetDataModel& set);
std::string GetGiftBenefitDescription(
    const Shared::ItemSubscription& gift, const Shared::SubscriptionBenefitInfo& benefit);

std::string GetQuestDescription(const Shared::QuestDataModel& quest, const Shared::QuestItem& item);
std::string GetMilestoneDescription(const Shared::MilestoneItem& milestone);
std::string GetQuestDescription(const Shared::CommunityQuestDataModel& quest, const Shared::CommunityQuestItem& item);

std::string GetChapterTitle(const Shared::ChapterDataModel& chapter);
std::string GetEpisodeName(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment);
std::string GetEpisodeDescription(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment);

std::string GetChronicleName(const Shared::ChronicleDataModel& chronicle);
std::string GetChronicleEpisode(const Shared::ChronicleDataModel& chronicle, const Shared::ChronicleSegment& segment);

std::string GetTitle(const Shared::ErrandDataModel& errand);
std::string GetDescription(const Shared::ErrandDataModel& errand);

std::string GetName(const Shared::SpecialOfferDataModel& offer);
std::string GetCaption(const Shared::SpecialOfferDataModel& offer);
std::string GetDescription(const Shared::SpecialOfferDataModel& offer);

std::string GetName(const Shared::PremiumStoreItem& item);
std::string GetName(const Shared::EventStoreFrontModel& store);  // empty for one without a name
std::string GetName(const Shared::EventStoreDeal& deal);

// What players often ask: the topic, and its questions with their answers.
std::string GetTopic(const Shared::FAQModel& topic);
std::vector<std::pair<std::string, std::string>> GetAnswers(const Shared::FAQModel& topic);

std::string GetName(const Skill::SkillFrontData& skill);
// With its figures in round brackets. The text names them by tags, all counted from 1, buffs through all waves:
// "[potency 1]" and "[astral 1]" of a wave; "[strength 1]" and "[second 1]", a buff's potency and astral; "[chance]" of
// the skill, and "[chance 1]", how often it comes to put a buff; "[mod 1]" of a permanent skill.
std::string GetDescription(const Skill::SkillFrontData& skill);
std::string GetBuffInfoText(const Skill::BuffFrontData& buff);  // empty for one that battles don't list

std::string GetLore(const Shared::HeroVisualDataModel& skin);

// Equipment: the word for its rarity, its slot, and its stats. Some stats are shown in percent.
std::string GetEquipmentRarityText(const Shared::ItemDataModel& equipment);
std::string GetEquipmentType(Hero::EquipSlotType slot);
std::string GetEquipmentStatusText(Hero::StatType stat, bool usePercentage);
std::string GetEquipmentStatusText(Hero::StatusModifierType modifier);
std::string ToEquipmentStatusValue(float value, bool usePercentage = false);
bool NeedPercentage(Hero::StatType stat);

}  // namespace ZVK
