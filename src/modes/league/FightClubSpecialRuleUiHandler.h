#pragma once

#include "battle/view/BattleModes.h"
#include "foundation/BaseUiHandler.h"

namespace ZVK {

class LocalizationObject;

// A rule for parties in one sentence: "Only Fire heroes". Its layout is "league/rule".
class FightClubSpecialRuleUiHandler : public BaseUiHandler {
    COMPONENT(FightClubSpecialRuleUiHandler, BaseUiHandler)
public:
    const std::shared_ptr<const Shared::IFormationRestriction>& Restriction() const { return _restriction; }
    void SetRestriction(std::shared_ptr<const Shared::IFormationRestriction> restriction);
    void UpdateUI();

    // Empty when there is nothing to say.
    static std::string GetRuleText(const Shared::IFormationRestriction* restriction);

protected:
    void OnCreate() override;

private:
    Ref<LocalizationObject> _ruleText;
    Inject<SignalManager> _signalManager;
    std::shared_ptr<const Shared::IFormationRestriction> _restriction;
};

// Tells it while a party is put together.
class BattleRulePanel : public Service, public Battle::ISpecialRulePanel {
public:
    void ShowRule(std::shared_ptr<const Shared::IFormationRestriction> restriction) override;
    void HideRule() override;

private:
    Inject<FightClubSpecialRuleUiHandler> _panel;
};

}  // namespace ZVK
