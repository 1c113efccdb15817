#include "modes/league/FightClubSpecialRuleUiHandler.h"

#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "records/FightClub.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(FightClubSpecialRuleUiHandler, FIELDS(_ruleText), EVENTS())

namespace {

constexpr const char* RuleTexts = "PERMANENT_FIGHTCLUB_RULE";

std::string RuleText(const char* id, const Tags& tags = {}) { return ReplaceTag(Localize(RuleTexts, id), tags); }

template <class T>
std::string NameOfKind(const char* type, T kind) {
    return Localize(type, std::to_string(static_cast<int>(kind)), NameOf(kind));
}

// "★3, ★4", and what isn't drawn by players with an asterisk.
std::string ListRarities(const std::vector<int32_t>& rarities) {
    std::string list;
    for (int32_t rarity : rarities) {
        bool hasStar = rarity >= 3 && rarity <= 6;
        list += (list.empty() ? "" : ", ") + std::string(hasStar ? "<sprite=star>" : "*") + std::to_string(rarity);
    }
    return list;
}

}  // namespace

std::string FightClubSpecialRuleUiHandler::GetRuleText(const IFormationRestriction* restriction) {
    if (!restriction) return "";
    if (auto parts = restriction->Unbundled(); parts != std::vector{restriction}) {
        std::string text;
        for (const IFormationRestriction* part : parts) text += (text.empty() ? "" : "; ") + GetRuleText(part);
        return text;
    }
    if (auto only = dynamic_cast<const IFormationRaritiesRestriction*>(restriction))
        return RuleText("RULE_RARITY_ONLY", {{"rarity", ListRarities(only->AllowedRarities)}});
    if (auto only = dynamic_cast<const IFormationClassRestriction*>(restriction))
        return RuleText("RULE_CLASS_ONLY", {{"class", NameOfKind("SYSTEM_ZIVI_CLASS", only->Class)}});
    if (auto only = dynamic_cast<const IFormationFactionRestriction*>(restriction))
        return RuleText("RULE_FACTION_ONLY", {{"faction", NameOfKind("SYSTEM_ZIVI_FACTION", only->Faction)}});
    if (dynamic_cast<const IFormationNoDuplicatesRestriction*>(restriction)) return RuleText("RULE_NO_DUPLICATE");
    return dynamic_cast<const IgnoreEquipment*>(restriction) ? RuleText("RULE_IGNORE_EQUIPMENT") : "";
}

void FightClubSpecialRuleUiHandler::OnCreate() {
    _signalManager->Fire(ListenOnLanguageChangedSignal(On([this](Language) { UpdateUI(); })));
}

void FightClubSpecialRuleUiHandler::SetRestriction(std::shared_ptr<const IFormationRestriction> restriction) {
    _restriction = std::move(restriction);
    UpdateUI();
}

void FightClubSpecialRuleUiHandler::UpdateUI() { _ruleText->SetTagValue("[rule]", GetRuleText(_restriction.get())); }

void BattleRulePanel::ShowRule(std::shared_ptr<const IFormationRestriction> restriction) {
    if (restriction != _panel->Restriction()) _panel->SetRestriction(std::move(restriction));
    _panel->Show();
}

void BattleRulePanel::HideRule() { _panel->Hide(); }

}  // namespace ZVK
